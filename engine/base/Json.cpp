#include "engine/base/Json.h"

#include <rapidjson/document.h>
#include <rapidjson/error/en.h>

#include <cctype>
#include <cstring>

namespace engine {
namespace {

constexpr size_t kLongestExponent = 9;

// RapidJSON 1.1 overflows an int on a number like 0.001e-2147483639, and then reads far outside its table of
// powers. Gives the place of such an exponent, or `npos`.
size_t findEndlessExponent(const std::string& text) {
  for (size_t minus = text.find('-', 2); minus != std::string::npos; minus = text.find('-', minus + 1)) {
    const bool isExponent = (text[minus - 1] == 'e' || text[minus - 1] == 'E') &&
                            std::isdigit(static_cast<unsigned char>(text[minus - 2]));
    if (isExponent && std::strspn(text.c_str() + minus + 1, "0123456789") > kLongestExponent) return minus;
  }
  return std::string::npos;
}

std::string faultAt(size_t byte, const char* what) { return "at byte " + std::to_string(byte) + ": " + what; }

}  // namespace

std::optional<std::string> parseJson(const std::string& text, rapidjson::Document& document) {
  if (const size_t place = findEndlessExponent(text); place != std::string::npos)
    return faultAt(place, "The exponent is too long.");
  // Iteratively: deep nesting must not use up the stack.
  if (!document.Parse<rapidjson::kParseIterativeFlag>(text.c_str()).HasParseError()) return std::nullopt;
  return faultAt(document.GetErrorOffset(), rapidjson::GetParseError_En(document.GetParseError()));
}

}  // namespace engine

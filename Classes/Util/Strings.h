// Small edits of texts, and the conversions between texts and numbers.
#pragma once

#include <sstream>
#include <string>
#include <string_view>
#include <vector>

namespace game {

// A null text counts as empty.
bool IsEmptyString(const char* text);

// Appends each byte of `in`, followed by `separator`, to `out`.
void AddCharAfterOneChar(std::string_view in, char separator, std::string& out);

// Replaces every `from`, left to right, without searching what was inserted. Returns whether there was one.
bool string_replace(std::string& text, std::string_view from, std::string_view to);

// Appends the pieces between separators to `out`: at least one, and empty ones too.
void split(std::vector<std::string>& out, std::string_view text, const char* separator = "\t");

// The number at the start of a text, after blanks and a sign.
struct LeadingInteger {
  int value = 0;  // 0 without digits; the nearest int when out of range
  bool outOfRange = false;
};
LeadingInteger readLeadingInteger(std::string_view text);

int Convert_Int(std::string_view text);
double Convert_Double(std::string_view text);

// Read "1,2,3" and "1,2;3". An empty cell leaves `out` as it is.
void Convert_Value(std::vector<int>& out, std::string_view cell);
void Convert_Value(std::vector<std::vector<int>>& out, std::string_view cell);

// The first word of the value as a stream prints it: a number comes back whole, a text up to its first blank.
template <typename Value>
std::string ToString(const Value& value) {
  std::stringstream stream;
  stream << value;
  std::string word;
  stream >> word;
  return word;
}

}  // namespace game

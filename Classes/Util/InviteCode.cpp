/*
 * Turns numbers into codes of base-24 digits and back. Both directions share one digit table, so a
 * change in its order changes what existing codes mean.
 */
#include "Classes/Util/InviteCode.h"

#include <algorithm>
#include <cctype>
#include <string>
#include <string_view>

#include "Classes/Util/Strings.h"

namespace game {
namespace {

constexpr std::string_view kDigits = "bcdfghjkmpqrtvwxy2346789";
constexpr size_t kMostDigits = 8;

int64_t digitValue(unsigned char character) {
  const size_t found = kDigits.find(static_cast<char>(std::tolower(character)));
  return found == std::string_view::npos ? -1 : static_cast<int64_t>(found);
}

}  // namespace

char* itob24(uint64_t value, char* out, unsigned width) {
  std::string code;
  // Runs at least once, so that 0 becomes "b". 25 becomes "cc": remainder 1 gives c, and the
  // quotient 1 gives c again.
  do {
    code.insert(code.begin(), kDigits[value % kDigits.size()]);
    value /= kDigits.size();
  } while (value > 0);
  if (code.size() > kMostDigits) code.clear();
  code.resize(kMostDigits, '\0');
  std::copy_n(code.begin(), std::min<size_t>(width, kMostDigits), out);
  return out;
}

int64_t b24toi(const char* code, unsigned) {
  if (IsEmptyString(code)) return -1;
  // Unsigned, because players may type more digits than any number holds.
  uint64_t value = 0;
  for (; *code; ++code) value = value * kDigits.size() + digitValue(*code);
  return static_cast<int64_t>(value);
}

}  // namespace game

/*
 * Cuts, edits and reads texts such as table cells. The list forms of Convert_Value build on split
 * and Convert_Int, and the nested form on the flat one, so a damaged number reads as its leading
 * digits or 0 and raises no error.
 */
#include "Classes/Util/Strings.h"

#include <algorithm>
#include <climits>
#include <cstdint>
#include <cstdlib>

namespace game {

bool IsEmptyString(const char* text) { return !text || !*text; }

void AddCharAfterOneChar(std::string_view in, char separator, std::string& out) {
  for (const char byte : in) {
    out += byte;
    out += separator;
  }
}

bool string_replace(std::string& text, std::string_view from, std::string_view to) {
  if (from.empty()) return false;
  size_t found = text.find(from);
  const bool occurs = found != std::string::npos;
  // Goes on behind the inserted text, so "aa" with "a" replaced by "ab" ends as "abab" instead of
  // growing forever.
  for (; found != std::string::npos; found = text.find(from, found + to.size())) {
    text.replace(found, from.size(), to);
  }
  return occurs;
}

void split(std::vector<std::string>& out, std::string_view text, const char* separator) {
  const std::string_view mark = separator;
  // An empty separator would be found at once without shortening the text, so it cuts nothing.
  for (size_t found; !mark.empty() && (found = text.find(mark)) != std::string_view::npos;) {
    out.emplace_back(text.substr(0, found));
    text.remove_prefix(found + mark.size());
  }
  out.emplace_back(text);
}

LeadingInteger readLeadingInteger(std::string_view text) {
  // A text of blanks alone gives npos, which min turns into its whole length.
  text.remove_prefix(std::min(text.find_first_not_of(" \t\n\v\f\r"), text.size()));
  const bool negative = text.starts_with('-');
  if (negative || text.starts_with('+')) text.remove_prefix(1);

  // The negative range reaches one further, to 2147483648, which fits only the wider type.
  const int64_t limit = negative ? -int64_t{INT_MIN} : INT_MAX;
  int64_t magnitude = 0;
  for (const char digit : text) {
    if (digit < '0' || digit > '9') break;
    magnitude = magnitude * 10 + (digit - '0');
    if (magnitude > limit) return {negative ? INT_MIN : INT_MAX, true};
  }
  return {static_cast<int>(negative ? -magnitude : magnitude), false};
}

int Convert_Int(std::string_view text) { return readLeadingInteger(text).value; }

// strtod needs a terminating zero, which a view need not have.
double Convert_Double(std::string_view text) { return std::strtod(std::string(text).c_str(), nullptr); }

void Convert_Value(std::vector<int>& out, std::string_view cell) {
  if (cell.empty()) return;
  std::vector<std::string> pieces;
  split(pieces, cell, ",");
  out.clear();
  for (const std::string& piece : pieces) out.push_back(Convert_Int(piece));
}

void Convert_Value(std::vector<std::vector<int>>& out, std::string_view cell) {
  if (cell.empty()) return;
  std::vector<std::string> groups;
  split(groups, cell, ";");
  out.clear();
  // An empty group is one empty piece, which reads as 0.
  for (const std::string& group : groups) Convert_Value(out.emplace_back(1, 0), group);
}

}  // namespace game

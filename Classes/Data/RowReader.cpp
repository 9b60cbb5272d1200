/*
 * Cuts one row into cells and converts them, moving next_ forward cell by cell, so calls must
 * follow the order of the columns. Numbers are read in place, while texts and lists are copied
 * into the store. A flaw does not stop the reading: the first one is noted and a usable value is
 * returned.
 */
#include "Classes/Data/RowReader.h"

#include <algorithm>
#include <cfloat>
#include <charconv>
#include <cmath>

#include "Classes/Util/Charset.h"
#include "Classes/Util/Strings.h"

namespace game {
namespace {

constexpr char kOutOfRange[] = "the number is out of range";

}  // namespace

void RowReader::start(std::string_view row) {
  next_ = row.data();
  end_ = next_ + row.size();
  exhausted_ = false;
  flaw_ = {};
}

void RowReader::note(const char* what, const char* where) {
  if (!flaw_.what) flaw_ = {what, where};
}

std::string_view RowReader::cell() {
  // The flaw points at the row's end, so counting the tabs before it gives the last cell that
  // exists.
  if (exhausted_) note("the row ends after this cell", end_);
  const char* first = next_;
  const char* last = first;
  while (last != end_ && *last != '\t') ++last;
  // A row that ends in a tab is not yet exhausted: one more empty cell follows without a flaw.
  exhausted_ = last == end_;
  next_ = exhausted_ ? end_ : last + 1;
  return {first, last};
}

int RowReader::checkedInteger(std::string_view piece) {
  const LeadingInteger number = readLeadingInteger(piece);
  if (number.outOfRange) note(kOutOfRange, piece.data());
  return number.value;
}

// integer() has not moved next_, so the whole cell is read again here.
int RowReader::unusualInteger() { return checkedInteger(cell()); }

float RowReader::real() {
  const std::string_view digits = cell();
  if (digits.empty()) return 0;
  double value = 0;
  const char* end = digits.data() + digits.size();
  const std::from_chars_result plain = std::from_chars(digits.data(), end, value);
  if (plain.ec != std::errc() || plain.ptr != end) value = Convert_Double(digits);
  if (std::abs(value) <= FLT_MAX) return static_cast<float>(value);
  note(kOutOfRange, digits.data());
  // NaN fails the comparison above as well and becomes 0, since clamp would let it through; 1e39
  // becomes FLT_MAX.
  return std::isnan(value) ? 0 : static_cast<float>(std::clamp<double>(value, -FLT_MAX, FLT_MAX));
}

Text RowReader::text() {
  const std::string_view bytes = cell();
  if (bytes.empty()) return {};
  if (!isWellFormedGBK(bytes)) note("the text is not GBK", bytes.data());
  char* kept = store_.copy<char>(bytes, 1);
  kept[bytes.size()] = '\0';
  return {kept, bytes.size()};
}

// Reads numbers between commas and leaves `at` on `groupEnd` or at `end`.
IntList RowReader::numbersUpTo(const char* end, const char*& at, char groupEnd) {
  const auto atPieceEnd = [&] { return at == end || *at == ',' || *at == groupEnd; };
  numbers_.clear();
  for (;; ++at) {
    const char* piece = at;
    int value = plainInteger(at);
    // Ten digits, for example, leave the last one unread, so the whole piece is read again with a
    // range check.
    if (!atPieceEnd()) {
      while (!atPieceEnd()) ++at;
      value = checkedInteger({piece, at});
    }
    numbers_.push_back(value);
    // At `end` this reads the tab or line end behind the cell. An empty piece counts as 0: "1,,3"
    // gives 1, 0, 3.
    if (*at != ',') return {store_.copy<int>(numbers_), numbers_.size()};
  }
}

IntList RowReader::list() {
  const std::string_view bytes = cell();
  if (bytes.empty()) return {};
  const char* at = bytes.data();
  return numbersUpTo(at + bytes.size(), at, '\t');
}

IntLists RowReader::lists() {
  const std::string_view bytes = cell();
  if (bytes.empty()) return {};
  const char* end = bytes.data() + bytes.size();
  groups_.clear();
  for (const char* at = bytes.data();; ++at) {
    // The stored numbers never move, so earlier groups stay valid while later ones are added;
    // "1,2;3" gives {1,2} and {3}.
    groups_.push_back(numbersUpTo(end, at, ';'));
    if (at == end) return {store_.copy<IntList>(groups_), groups_.size()};
  }
}

}  // namespace game

#pragma once

#include <string_view>
#include <vector>

#include "Classes/Data/CellStore.h"
#include "Classes/Data/Cells.h"

namespace game {

// Hands out the cells of one data row from left to right, each read as the kind that its column has. Cells
// that the row lacks read as empty.
class RowReader {
 public:
  // The first thing that is wrong with a row.
  struct Flaw {
    const char* what = nullptr;  // null: nothing
    const char* where = nullptr;
  };

  // Texts and lists are copied into `store`.
  explicit RowReader(CellStore& store) : store_(store) {}

  // The byte behind `row` must be readable and a line end: it stops every scan without a test for the length.
  void start(std::string_view row);

  int integer();
  float real();
  Text text();
  IntList list();
  IntLists lists();

  const Flaw& flaw() const { return flaw_; }

 private:
  // Reads a sign and up to nine digits, which is nearly every number, and stops behind them.
  static int plainInteger(const char*& at);

  int unusualInteger();
  int checkedInteger(std::string_view piece);
  IntList numbersUpTo(const char* end, const char*& at, char groupEnd);
  std::string_view cell();
  void note(const char* what, const char* where);

  CellStore& store_;
  const char* next_ = nullptr;
  const char* end_ = nullptr;
  bool exhausted_ = false;
  Flaw flaw_;
  std::vector<int> numbers_;
  std::vector<IntList> groups_;
};

inline int RowReader::plainInteger(const char*& at) {
  constexpr int kSafeDigits = 9;
  const bool negative = *at == '-';
  at += negative;
  int value = 0;
  for (int count = 0; count < kSafeDigits; ++count, ++at) {
    const unsigned digit = static_cast<unsigned char>(*at) - '0';
    if (digit > 9) break;
    value = value * 10 + static_cast<int>(digit);
  }
  return negative ? -value : value;
}

inline int RowReader::integer() {
  const char* at = next_;
  const int value = plainInteger(at);
  if (*at == '\t') [[likely]] {
    next_ = at + 1;
    return value;
  }
  if (at != end_ || exhausted_) return unusualInteger();
  next_ = end_;
  exhausted_ = true;
  return value;
}

}  // namespace game

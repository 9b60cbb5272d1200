// What the cells of a table become in a row record. Texts and lists are views into storage that their table
// owns: cheap to copy, and valid as long as the table's rows.
#pragma once

#include <cstddef>
#include <span>
#include <string>
#include <string_view>

namespace game {

// A text as the file has it, in GBK, with a terminating zero.
class Text : public std::string_view {
 public:
  constexpr Text() : std::string_view("") {}
  // `characters[length]` must be zero.
  constexpr Text(const char* characters, size_t length) : std::string_view(characters, length) {}

  const char* c_str() const { return data(); }
  std::string str() const { return {data(), size()}; }
  operator std::string() const { return str(); }
  // As the screen needs it.
  std::string utf8() const;
};

using IntList = std::span<const int>;
using IntLists = std::span<const IntList>;

enum class CellKind { Integer, Real, Text, List, Lists };

// One column as tables.txt declares it.
struct Column {
  const char* name;
  CellKind kind;
  size_t offset;            // of its value in the record
  std::string_view target;  // what the value refers to; empty for nothing
  bool required;
  const char* defaultCell;
};

// One table as tables.txt declares it.
struct TableLayout {
  const char* member;
  const char* file;
  const char* record;
  int progress;  // what the boot shows once the table is read
  std::span<const Column> columns;
};

}  // namespace game

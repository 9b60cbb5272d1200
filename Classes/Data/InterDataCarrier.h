#pragma once

#include <iconv.h>

#include <cstddef>
#include <string>
#include <vector>

namespace game::tables {

// With all three set, GetField can convert from GBK to UTF-8. The game leaves them null.
extern iconv_t (*iconv_open_)(const char* to, const char* from);
extern size_t (*iconv_)(iconv_t converter, char** in, size_t* inLeft, char** out, size_t* outLeft);
extern int (*iconv_close_)(iconv_t converter);

// The records of a CSV file that is already in memory. Quoting is strict; rows whose first field begins with
// "#" are comments, and the first other row is the header.
class InterDataCarrier {
 public:
  // `additionalNote` names the file in error messages. `trim` drops the blanks around fields.
  InterDataCarrier(const char* data, size_t size, const char* additionalNote, bool trim);

  // Without the header.
  unsigned GetRecordCount() const;
  size_t GetFieldCount(size_t row) const;
  // Empty when the record has no such field. `name` only says at the call which column is meant.
  std::string GetField(size_t row, size_t column, const char* name, bool convert) const;

  // Empty when the file was read without error.
  const std::string& errorMessage() const { return errorMessage_; }
  // The line, from 1, at which parsing stopped; 0 when it did not.
  size_t errorLine() const { return errorLine_; }

 private:
  friend void FieldCallback(void* field, size_t length, void* carrier);
  friend void RecordCallback(int terminator, void* carrier);

  void parse(const char* data, size_t size, const std::string& note, bool trim);

  std::vector<std::vector<std::string>> rows_;
  std::vector<std::string> currentRow_;
  std::string errorMessage_;
  size_t errorLine_ = 0;
};

// What the CSV library calls after each field and each record.
void FieldCallback(void* field, size_t length, void* carrier);
void RecordCallback(int terminator, void* carrier);

}  // namespace game::tables

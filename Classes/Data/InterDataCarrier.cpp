/*
 * Parses a CSV file from memory into rows of strings. The constructor checks its arguments and
 * runs the parser, whose callbacks collect fields in currentRow_ and move each finished record to
 * rows_. The first row left after comment rows are removed is the header, which the getters skip.
 * After a parse error the rows already finished stay in rows_, so callers look at the error before
 * they read records.
 */
#include "Classes/Data/InterDataCarrier.h"

#include <csv.h>

#include <algorithm>
#include <cstdint>
#include <memory>
#include <utility>

namespace game::tables {
namespace {

constexpr size_t kBlockBytes = 128;
// A two-byte GBK character takes at most three bytes in UTF-8, so the output buffer cannot run
// out.
constexpr size_t kMostBytesPerByte = 4;

// The field as it is when it does not convert.
std::string convertThroughHooks(std::string field) {
  const iconv_t converter = iconv_open_("UTF-8", "GBK");
  if (reinterpret_cast<intptr_t>(converter) == -1) return field;
  std::string converted(field.size() * kMostBytesPerByte, '\0');
  char* in = field.data();
  char* out = converted.data();
  size_t inLeft = field.size();
  size_t outLeft = converted.size();
  const size_t result = iconv_(converter, &in, &inLeft, &out, &outLeft);
  iconv_close_(converter);
  if (result == static_cast<size_t>(-1) || inLeft > 0) return field;
  // Cuts off the unused tail: a 10-byte field gets 40 bytes, and with 25 left over the text is 15
  // long.
  converted.resize(converted.size() - outLeft);
  return converted;
}

}  // namespace

iconv_t (*iconv_open_)(const char*, const char*) = nullptr;
size_t (*iconv_)(iconv_t, char**, size_t*, char**, size_t*) = nullptr;
int (*iconv_close_)(iconv_t) = nullptr;

InterDataCarrier::InterDataCarrier(const char* data, size_t size, const char* additionalNote, bool trim) {
  const std::string note = additionalNote ? additionalNote : "";
  if (!data) {
    errorMessage_ = "'data' cannot be NULL! [" + note + "]";
  } else if (size == 0) {
    errorMessage_ = "'size' cannot be zero! [" + note + "]";
  } else if (!additionalNote) {
    errorMessage_ = "'additionalNote' cannot be NULL!";
  } else {
    parse(data, size, note, trim);
  }
}

void InterDataCarrier::parse(const char* data, size_t size, const std::string& note, bool trim) {
  csv_parser parser;
  // The appended zero lets FieldCallback read a field as a C string, so a field that itself holds
  // a zero byte ends there.
  csv_init(&parser, CSV_STRICT | CSV_APPEND_NULL);
  const std::unique_ptr<csv_parser, void (*)(csv_parser*)> freeAtEnd(&parser, csv_free);
  csv_set_blk_size(&parser, kBlockBytes);
  // With no character counted as a space, the parser keeps leading and trailing blanks.
  if (!trim) csv_set_space_func(&parser, [](unsigned char) { return 0; });

  const size_t accepted = csv_parse(&parser, data, size, FieldCallback, RecordCallback, this);
  if (accepted != size) {
    errorMessage_ =
        "Error occurred when parsing a table. [" + note + "]\n" + csv_strerror(csv_error(&parser));
    errorLine_ = std::count(data, data + accepted, '\n') + 1;
    currentRow_.clear();
    return;
  }
  // Delivers a last record that has no line break behind it, and does so before comment rows are
  // removed.
  csv_fini(&parser, FieldCallback, RecordCallback, this);
  std::erase_if(rows_, [](const auto& row) { return !row.empty() && row.front().starts_with('#'); });
}

// The test for empty keeps the unsigned subtraction from wrapping around.
unsigned InterDataCarrier::GetRecordCount() const { return rows_.empty() ? 0 : rows_.size() - 1; }

size_t InterDataCarrier::GetFieldCount(size_t row) const {
  return row < GetRecordCount() ? rows_[row + 1].size() : 0;
}

std::string InterDataCarrier::GetField(size_t row, size_t column, const char*, bool convert) const {
  if (column >= GetFieldCount(row)) return {};
  const std::string& field = rows_[row + 1][column];
  return convert && iconv_open_ && iconv_ && iconv_close_ ? convertThroughHooks(field) : field;
}

void FieldCallback(void* field, size_t, void* carrier) {
  static_cast<InterDataCarrier*>(carrier)->currentRow_.emplace_back(field ? static_cast<char*>(field) : "");
}

void RecordCallback(int, void* carrier) {
  auto& self = *static_cast<InterDataCarrier*>(carrier);
  self.rows_.push_back(std::exchange(self.currentRow_, {}));
}

}  // namespace game::tables

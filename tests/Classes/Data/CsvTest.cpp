/*
 * Feeds short tables, written out as strings, to the CSV reader and to the dictionary and digest
 * list that use it, then compares the records, error messages and log lines. The dictionary is
 * strict about quotes and keeps blanks, while the digest list trims them, so the two dialects are
 * tested apart.
 */
#include <gmock/gmock.h>

#include "Classes/Data/DictionaryTable.h"
#include "Classes/Data/Md5List.h"
#include "engine/base/Log.h"

namespace game::tables {
namespace {

using Entries = std::map<int, std::string>;

Entries dictionaryOf(std::string_view file) {
  const DictionaryTable dictionary(file.data(), file.size());
  Entries entries;
  for (const auto& [id, record] : dictionary.records()) entries[id] = record.text;
  return entries;
}

TEST(Csv, TheDictionarysDialect) {
  // The first line that is no comment is the header, even if it looks like a record. Empty lines
  // are skipped, surplus fields dropped, and a lone carriage return ends a line too. A # counts as
  // a comment even inside quotes, but not after a blank: " #6" is read as an id and gives 0, as an
  // empty id does. Of two rows with the same id the later one wins, and a quote left open runs to
  // the end of the file.
  const std::pair<const char*, Entries> cases[] = {
      {"id,text\n", {}},
      {"#1,a\n#2,b\n", {}},
      {"#note\n1,header\r\n\r\n2, blanks ,surplus\r\"#3\",c\n4,last", {{2, " blanks "}, {4, "last"}}},
      {"h\n1,\"a,\"\"b\"\"\nc\"\n2,\"open", {{1, "a,\"b\"\nc"}, {2, "open"}}},
      {"h\n5,old\n5,new\n #6,no comment", {{0, "no comment"}, {5, "new"}}},
      {"h\n,empty id", {{0, "empty id"}}}};
  for (const auto& [file, entries] : cases) EXPECT_EQ(dictionaryOf(file), entries) << file;
}

TEST(Csv, OneQuotingErrorEmptiesTheTableAndIsLoggedWithItsLine) {
  // The three faults are a quote inside a plain field, a blank after a closing quote and a blank
  // before an opening one. Each also costs the good rows 1 and 3.
  for (const char* row : {"2,a\"b", "2,\"a\" ,b", "2, \"a\""}) {
    const engine::LogRecorder log;
    const std::string file = std::string("h\n1,good\n") + row + "\n3,good\n";
    const DictionaryTable dictionary(file.data(), file.size());
    EXPECT_TRUE(dictionary.records().empty()) << row;
    EXPECT_EQ(dictionary.errorMessage(),
              "Error occurred when parsing a table. [Dictionary.csv]\n"
              "error parsing data while strict checking enabled");
    EXPECT_EQ(log.count("Dictionary.csv, line 3"), 1) << row;
  }
}

TEST(Csv, MissingFieldsReadAsEmpty) {
  const engine::LogRecorder log;
  EXPECT_EQ(dictionaryOf("h\n7\n8\n9,a"), (Entries{{7, ""}, {8, ""}, {9, "a"}}));
  // Rows 7 and 8 both lack their text, but only the first of them is logged.
  EXPECT_EQ(log.lines().size(), 1u);
  EXPECT_EQ(log.count("Dictionary.csv, row 7"), 1);
}

TEST(Csv, WrongArgumentsHaveTheirMessages) {
  EXPECT_EQ(InterDataCarrier(nullptr, 1, "f", true).errorMessage(), "'data' cannot be NULL! [f]");
  EXPECT_EQ(InterDataCarrier("a", 0, "f", true).errorMessage(), "'size' cannot be zero! [f]");
  EXPECT_EQ(InterDataCarrier("a", 1, nullptr, true).errorMessage(), "'additionalNote' cannot be NULL!");
}

TEST(Csv, FieldsAreConvertedOnlyThroughTheHooks) {
  const std::string_view file = "h\n\xD6\xD0,\xD6";
  const InterDataCarrier carrier(file.data(), file.size(), "f", false);
  EXPECT_EQ(carrier.GetField(0, 0, "", true), "\xD6\xD0");
  // Until these three hooks are set, a field comes back in its GBK bytes even when conversion is
  // asked for. Afterwards a broken character, such as the lone first byte in field 1, is still
  // returned unchanged.
  iconv_open_ = iconv_open;
  iconv_ = iconv;
  iconv_close_ = iconv_close;
  EXPECT_EQ(carrier.GetField(0, 0, "", true), "中");
  EXPECT_EQ(carrier.GetField(0, 0, "", false), "\xD6\xD0");
  EXPECT_EQ(carrier.GetField(0, 1, "", true), "\xD6");
}

TEST(Csv, ADigestListTrimsBlanksAndCanBeChanged) {
  // Unlike in the dictionary, a comment may follow a blank here and blanks may surround a quoted
  // field. A size that is no number reads as 0.
  const std::string_view file = "Id,Name,Md5,FileSize\n #note\n9, a/b.png , \"abc\" ,12\n2,c,def,big\n";
  Md5List list(file.data(), file.size());
  list.AddMd5Item(5, "new", "123", 7);
  EXPECT_TRUE(list.modifyMd5Item(2, "fed"));
  EXPECT_FALSE(list.modifyMd5Item(3, "fed"));

  using Row = std::tuple<int, std::string, std::string, int>;
  std::vector<Row> rows;
  for (const auto& [id, record] : list.records()) rows.emplace_back(id, record.name, record.md5, record.size);
  EXPECT_EQ(rows, (std::vector<Row>{{2, "c", "fed", 0}, {5, "new", "123", 7}, {9, "a/b.png", "abc", 12}}));
}

}  // namespace
}  // namespace game::tables

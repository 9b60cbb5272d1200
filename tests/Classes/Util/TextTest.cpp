#include <gmock/gmock.h>

#include <climits>

#include "Classes/Util/Charset.h"
#include "Classes/Util/Format.h"
#include "Classes/Util/Strings.h"
#include "engine/base/Log.h"

namespace game {
namespace {

using testing::ElementsAre;

constexpr char kChinaInGBK[] = "\xD6\xD0\xB9\xFA";

TEST(Charset, ConvertsBothWaysAndGivesNothingForWhatDoesNotConvert) {
  EXPECT_EQ(GBK2Utf8("\xD6\xD0\xB9"), "");
  EXPECT_EQ(GBK2Utf8(kChinaInGBK), "中国");
  EXPECT_EQ(Utf8ToGBK("a😀"), "");
  EXPECT_EQ(Utf8ToGBK("中国"), kChinaInGBK);
  EXPECT_EQ(GBK2Utf8(static_cast<const char*>(nullptr)), "");
  EXPECT_EQ(Utf8ToGBK(static_cast<const char*>(nullptr)), "");
}

TEST(Charset, CodeConvertZeroesItsBufferAndReportsFailure) {
  char out[8] = "xxxxxxx";
  EXPECT_EQ(code_convert("GBK", "UTF-8", kChinaInGBK, 4, out, sizeof out), 0);
  EXPECT_STREQ(out, "中国");
  EXPECT_EQ(code_convert("GBK", "UTF-8", kChinaInGBK, 4, out, 5), -1);
  EXPECT_EQ(code_convert("no such set", "UTF-8", "a", 1, out, sizeof out), -1);
}

TEST(Charset, CountsCharactersByTheirLeadBytes) {
  const struct {
    const char* text;
    int characters, multiByte;
  } cases[] = {{nullptr, 0, 0}, {"ab中", 3, 1},  {"é😀", 2, 2},
               {"a\xE4", 2, 1}, {"\xFFz", 2, 0}, {"\x80zz", 2, 1}};
  for (const auto& expected : cases) {
    int multiByte = -1;
    EXPECT_EQ(calculateUtf8StringLength(expected.text, &multiByte), expected.characters) << expected.text;
    EXPECT_EQ(multiByte, expected.multiByte) << expected.text;
  }
}

TEST(Charset, CutsBetweenCharactersOnly) {
  EXPECT_EQ(utf8_substr("魏蜀吴", 1, 2), "蜀吴");
  EXPECT_EQ(utf8_substr("魏a吴", 1, 99), "a吴");
  EXPECT_EQ(utf8_substr("魏", 2, 1), "");
  EXPECT_EQ(utf8_substr("魏", 0, -1), "");
  EXPECT_EQ(utf8_substr_by_charlength("a魏蜀", 6), "a魏");
  EXPECT_EQ(utf8_substr_by_charlength("a魏蜀", 7), "a魏蜀");
  EXPECT_EQ(utf8_substr_by_charlength("a", -1), "");
  EXPECT_EQ(cutGBK("a\xD6\xD0\xB9\xFA", 4), "a\xD6\xD0");
  EXPECT_EQ(cutGBK("a\xD6\xD0\xB9\xFA", 3), "a\xD6\xD0");
}

TEST(Strings, SplitAppendsAndKeepsEmptyPieces) {
  std::vector<std::string> pieces;
  split(pieces, "a\t\tb\t");
  split(pieces, "");
  split(pieces, "c::d", "::");
  split(pieces, "e f", "");
  EXPECT_THAT(pieces, ElementsAre("a", "", "b", "", "", "c", "d", "e f"));
}

TEST(Strings, Edits) {
  std::string text = "aXa";
  string_replace(text, "a", "aa");
  string_replace(text, "", "!");
  AddCharAfterOneChar("12", '.', text);
  EXPECT_EQ(text, "aaXaa1.2.");
  EXPECT_TRUE(IsEmptyString(nullptr));
  EXPECT_FALSE(IsEmptyString(" "));
  EXPECT_EQ(ToString(std::string("a b")), "a");
  EXPECT_EQ(ToString(int64_t{-5000000000}), "-5000000000");
}

TEST(Strings, ReadsLeadingNumbers) {
  const std::pair<const char*, int> cases[] = {{"", 0},
                                               {" +12abc", 12},
                                               {"abc", 0},
                                               {"- 1", 0},
                                               {"-2147483648", INT_MIN},
                                               {"2147483648", INT_MAX},
                                               {"-99999999999999999999999", INT_MIN}};
  for (const auto& [text, value] : cases) EXPECT_EQ(Convert_Int(text), value) << text;
  EXPECT_EQ(Convert_Double(" 1.5e1x"), 15);
}

TEST(Strings, ReadsListsAndLeavesThemForAnEmptyCell) {
  std::vector<int> list{9};
  Convert_Value(list, "");
  EXPECT_THAT(list, ElementsAre(9));
  Convert_Value(list, "1,,3");
  EXPECT_THAT(list, ElementsAre(1, 0, 3));

  std::vector<std::vector<int>> lists{{9}};
  Convert_Value(lists, "1,2;3;");
  EXPECT_THAT(lists, ElementsAre(ElementsAre(1, 2), ElementsAre(3), ElementsAre(0)));
}

TEST(Format, FillsInArgumentsOfEveryKind) {
  enum { kSeven = 7 };
  EXPECT_EQ(formatText("%s有%d%%, %02d:%-3s|%.1f", std::string("曹操"), -5, kSeven, "a", 2.25f),
            "曹操有-5%, 07:a  |2.2");
  EXPECT_EQ(formatText("%lld %u %x %c", int64_t{1} << 40, -1, 255u, 'z'), "1099511627776 4294967295 ff z");
  EXPECT_EQ(formatText("%d", 1, "surplus"), "1");
}

TEST(Format, AFormatThatDoesNotFitStandsAsItIsAndIsLoggedOnce) {
  const engine::LogRecorder log;
  for (const char* format : {"%s", "%n", "%d %d", "%f", "%*d", "%1$d", "%999999999d", "%d %", "%p"}) {
    EXPECT_EQ(formatText(format, 1), format);
    formatText(format, 2);
    EXPECT_EQ(log.count('"' + std::string(format) + '"'), 1) << format;
  }
  EXPECT_EQ(formatText("%d", "text"), "%d");
  EXPECT_EQ(formatText("50% of %s"), "50% of %s");
  EXPECT_EQ(log.count("50%"), 0);
}

}  // namespace
}  // namespace game

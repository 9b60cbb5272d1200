/*
 * Checks the static lookups that turn ids into paths, texts, amounts and building rules. A test
 * fills the global tables with rows written by column name, or points the shared file system at
 * its own folder and has the global texts load from there, and then asks TableHelper. Tables,
 * texts and folder settings outlive a test, so each must be set before it is relied on.
 */
#include "Classes/Data/TableHelper.h"

#include <gmock/gmock.h>

#include "Classes/Data/Table.h"
#include "Classes/Data/Texts.h"
#include "Classes/Util/Charset.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "tests/Classes/Data/PackFolder.h"

namespace game {
namespace {

// The dictionary is written as GBK, while the two XML files stay in UTF-8. All three are loaded
// before the folder object goes out of scope, though the package root still names that folder
// afterwards.
void loadTexts(const std::string& dictionaryRows) {
  const PackFolder folder;
  folder.write("Dictionary.csv", Utf8ToGBK("id,text\n" + dictionaryRows));
  folder.write("config/stringtable.xml",
               "<plist><dict><key>ten_thousand</key><string>万</string>"
               "<key>err_not_enough_money</key><string>银两不足</string></dict></plist>");
  folder.write("config/gameconfig.xml", "<plist><dict><key>port</key><integer>7</integer></dict></plist>");
  engine::files().setPackageRoot(folder.path());
  GetTexts().loadDictionary();
  GetTexts().loadStringTable();
  GetTexts().loadGameConfig();
}

TEST(TableHelper, Paths) {
  GetTable().icon.loadNamed("id=3 path=head.png");
  GetTable().item.loadNamed("id=9 icon=3");
  GetTable().sound.loadNamed("id=1 fileName=drum extension=mp3");
  // Item 9 names icon 3, which holds the path, so a head takes two lookups. 3 is an icon but no
  // item and gives an empty string, whereas a sound without a row gives null.
  EXPECT_STREQ(TableHelper::PlayerHeadPath(9), "head.png");
  EXPECT_STREQ(TableHelper::PlayerHeadPath(3), "");
  EXPECT_STREQ(TableHelper::IconPath(-1), "");
  EXPECT_STREQ(TableHelper::SoundPath(1), "sound_android/drum.mp3");
  EXPECT_EQ(TableHelper::SoundPath(2), nullptr);
}

TEST(TableHelper, TextsFallBackWhenTheirFilesAreMissing) {
  const PackFolder empty;
  engine::files().setPackageRoot(empty.path());
  const engine::LogRecorder log;
  GetTexts().loadDictionary();
  GetTexts().loadStringTable();
  EXPECT_EQ(TableHelper::GetLocalDictUtf8Content(1), "");
  EXPECT_STREQ(TableHelper::GetLocalString("key"), "key");
  EXPECT_EQ(TableHelper::GetGameConfig("port"), nullptr);
  EXPECT_EQ(log.lines(engine::LogLevel::Warning).size(), 2u);
}

TEST(TableHelper, ADownloadedFileThatIsOfNoUseGivesWayToThePackagedOne) {
  const auto config = [](const std::string& key, const std::string& value) {
    return "<plist><dict><key>" + key + "</key><string>" + value + "</string></dict></plist>";
  };
  const PackFolder package, device;
  package.write("config/gameconfig.xml", config(Texts::kDirectoryAddressKey, "tcp://packaged:1"));
  package.write("config/stringtable.xml", config("word", "packaged"));
  package.write("Dictionary.csv", "id,text\n1,packaged\n");
  engine::files().setPackageRoot(package.path());
  engine::files().setWritableFolder(device.path());
  engine::files().setSearchPaths({device.path() + "tempData"});
  constexpr char kAllPackaged[] = "tcp://packaged:1 packaged packaged";
  // Each case puts one file in front of its packaged twin and states the three answers joined by
  // spaces. The tcp address is taken with the white space around it. A blank address, one without
  // a scheme, an http one, a missing key, broken XML, an empty file or a dictionary with only its
  // heading brings back the packaged text.
  const struct {
    const char* file;
    std::string content, expected;
  } cases[] = {
      {"config/gameconfig.xml", config(Texts::kDirectoryAddressKey, " tcp://new:1\n"),
       " tcp://new:1\n packaged packaged"},
      {"config/gameconfig.xml", config(Texts::kDirectoryAddressKey, " "), kAllPackaged},
      {"config/gameconfig.xml", config(Texts::kDirectoryAddressKey, "127.0.0.1:27100"), kAllPackaged},
      {"config/gameconfig.xml", config(Texts::kDirectoryAddressKey, "http://new:1"), kAllPackaged},
      {"config/gameconfig.xml", config("port", "7"), kAllPackaged},
      {"config/gameconfig.xml", "<plist><dict>", kAllPackaged},
      {"config/stringtable.xml", config("word", "new"), "tcp://packaged:1 new packaged"},
      {"config/stringtable.xml", "", kAllPackaged},
      {"Dictionary.csv", "id,text\n1,new\n", "tcp://packaged:1 packaged new"},
      {"Dictionary.csv", "id,text\n", kAllPackaged},
      {"Dictionary.csv", "", kAllPackaged},
  };
  for (const auto& [file, content, expected] : cases) {
    device.write(std::string("tempData/") + file, content);
    GetTexts().loadGameConfig();
    GetTexts().loadStringTable();
    GetTexts().loadDictionary();
    EXPECT_EQ(TableHelper::GetGameConfig(Texts::kDirectoryAddressKey) + std::string(" ") +
                  TableHelper::GetLocalString("word") + " " + TableHelper::GetLocalDictUtf8Content(1),
              expected)
        << file << ": " << content;
    // Left in place, the file would also be found in the later cases, which expect packaged texts
    // beside their own.
    std::filesystem::remove(device.path() + "tempData/" + file);
  }
  engine::files().setSearchPaths({});
}

TEST(TableHelper, DictionaryTextsByIdAndByReference) {
  loadTexts("0,zero\n12,%s得%d金\n13,将军\n");
  EXPECT_EQ(TableHelper::GetLocalDictUtf8Content(12, "曹操", 5), "曹操得5金");
  EXPECT_EQ(TableHelper::GetDictionaryContent(12, "a", 5), Utf8ToGBK("a得5金"));
  EXPECT_EQ(TableHelper::GetLocalDictUtf8Content("#{Dictionary,13}"), "将军");
  EXPECT_EQ(TableHelper::GetDictionaryContent("#{Dictionary,13}"), Utf8ToGBK("将军"));
  // A reference gives the row as written, with its placeholders unfilled. An id that is no number
  // reads as 0, even without the closing brace, and other text comes back byte for byte, valid
  // UTF-8 or not.
  EXPECT_EQ(TableHelper::GetLocalDictUtf8Content("#{Dictionary,12}"), "%s得%d金");
  EXPECT_EQ(TableHelper::GetDictionaryContent("#{Dictionary,x"), "zero");
  EXPECT_EQ(TableHelper::GetLocalDictUtf8Content("#{Dict\xD6\xD0"), "#{Dict\xD6\xD0");

  const engine::LogRecorder log;
  EXPECT_EQ(TableHelper::GetLocalDictUtf8Content(14), "");
  EXPECT_EQ(log.count("Dictionary.csv has no row 14"), 1);
}

TEST(TableHelper, LongTextsAreCutBetweenCharacters) {
  std::string text;
  for (int i = 0; i < 600; ++i) text += "兵";
  loadTexts("1,ab" + text);
  // The character takes 3 bytes in UTF-8 and 2 in GBK. 2 + 340 * 3 and 2 + 510 * 2 both make 1022;
  // one more would reach 1025 or 1024, so the cut falls before it.
  EXPECT_EQ(TableHelper::GetLocalDictUtf8Content(1).size(), 1022u);
  EXPECT_EQ(TableHelper::GetDictionaryContent(1).size(), 1022u);
}

TEST(TableHelper, ErrorTextsSettingsAndAmounts) {
  loadTexts("");
  // Only code 16 has an entry in the string table that loadTexts wrote. 0, 56 and 196 show their
  // keys, and codes without a key give null, even between valid ones.
  const std::pair<int, const char*> errors[] = {{0, "err_ok"},
                                                {16, "银两不足"},
                                                {56, "ERR_SKILL_LVUP_HERO_CANNOT_EAT_SELF"},
                                                {196, "ERR_REDEMPTION_CODE_GROUPUSED"},
                                                {-1, nullptr},
                                                {97, nullptr},
                                                {148, nullptr},
                                                {500, nullptr}};
  for (const auto& [code, text] : errors) EXPECT_STREQ(TableHelper::GetErrorString(code), text) << code;
  EXPECT_STREQ(TableHelper::GetGameConfig("port"), "7");
  EXPECT_EQ(TableHelper::getBigNumString(100000), "100000");
  // Above 100000 the amount is divided by 10000 and the rest dropped, and the string ten_thousand
  // follows. Negative amounts stay whole.
  EXPECT_EQ(TableHelper::getBigNumString(100001), "10万");
  EXPECT_EQ(TableHelper::getBigNumString(-500000), "-500000");
}

TEST(TableHelper, BuildingRules) {
  GetTable().building.loadNamed("id=0 buildType=0 funcId=1\nid=1 buildType=18 funcId=2\nid=2 buildType=5");
  GetTable().buildingFunction.loadNamed(R"(
      id=1 storeType0=9 storeAmount0=100 storeType1=9 storeAmount1=20
      id=2 storeType0=9 storeAmount0=-5 storeType1=10 storeAmount1=30)");
  GetTable().buildingRules.loadNamed("id=5 maxCount3=2 maxCount10=4");

  std::vector<bool> buildable;
  std::vector<int> wood;
  // Building 0 stores 100 + 20 of resource 9 through function 1. Building 1 reaches function 2,
  // where -5 counts as nothing and the 30 belong to resource 10. Building 3 has no row.
  for (const int building : {0, 1, 2, 3}) {
    buildable.push_back(TableHelper::isCanBuildType(building));
    wood.push_back(TableHelper::getBuildCanStoreResources(building, 9));
  }
  EXPECT_THAT(buildable, testing::ElementsAre(false, false, true, false));
  EXPECT_THAT(wood, testing::ElementsAre(120, 0, 0, 0));
  EXPECT_EQ(TableHelper::getMaxCanBuildCountByType(5), 4);
  EXPECT_EQ(TableHelper::getMaxCanBuildCountByType(6), 0);
  // Each pair is the number already built and the level that allows one more. With 1 built, that
  // is level 3 with its limit of 2; with 4 built, no level has a higher limit, which gives -1.
  for (const auto& [count, level] : {std::pair(0, 1), {1, 3}, {3, 10}, {4, -1}}) {
    EXPECT_EQ(TableHelper::getUnLockBaseBuildLevel(5, count), level) << count;
  }
}

TEST(TableHelper, TheWordFilter) {
  GetTable().wordFilter.loadNamed(R"(
      id=1 word=坏人 mask=3 matchKind=1
      id=2 word=chat mask=1 matchKind=1
      id=3 word=abc mask=2 matchKind=2
      id=4 word=never mask=3 matchKind=3
      id=5 word= mask=3 matchKind=1
      id=6 word=* mask=8 matchKind=1)");
  // A word applies if its mask shares a bit with the mode. Kind 1 hides it wherever it stands, one
  // star per character; kind 2 needs the whole text to match, so abcd stays. The empty word must
  // hide nothing.
  const struct {
    const char* text;
    int mode;
    const char* shown;
  } cases[] = {{"坏人和坏人chat", 1, "**和******"},
               {"chat never", 2, "chat never"},
               {"abc", 2, "***"},
               {"abcd", 2, "abcd"},
               {"坏人", 8, "坏人"}};
  for (const auto& expected : cases) {
    std::string out;
    const bool masked = TableHelper::strFilter(expected.text, out, expected.mode);
    EXPECT_EQ(out, expected.shown);
    EXPECT_EQ(masked, out != expected.text) << expected.text;
  }
  std::string out;
  // A star hidden by a star leaves the text looking the same, so the result must come from the
  // match and not from comparing texts.
  EXPECT_TRUE(TableHelper::strFilter("**", out, TableHelper::kFilterMail));
  EXPECT_TRUE(IsHaveIllegalChar("abc"));
  EXPECT_FALSE(IsHaveIllegalChar("chat"));
}

}  // namespace
}  // namespace game

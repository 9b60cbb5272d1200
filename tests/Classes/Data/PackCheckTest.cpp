/*
 * Lays out a small pack that the checker accepts, breaks it in one place after another and
 * compares the problems reported with the expected text. The fixture writes a file for each table
 * of the TableSet and the few others that the rows name. writeRows() then replaces one table, and
 * broken() checks the whole folder again. A further test turns to the second list of the report,
 * what the client asks for and the pack lacks, and the last one expects both lists to be empty for
 * build/pack.
 */
#include "tools/packcheck/PackCheck.h"

#include <gmock/gmock.h>

#include "TableRecords.h"
#include "tests/Classes/Data/PackFolder.h"

namespace game {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;
using testing::StartsWith;

// Rows in the named form, by their table's member name.
using Rows = std::map<std::string, std::string>;

// The rows lean on one another: stage 1 needs fight 1, which needs hero 1, whose skill leads to a
// buff, an effect and at last a sound with its file. If one link is cut, the cases below report
// that fault along with their own. Skill 3 stands here without a skill 2 because one of the cases
// needs the gap.
const Rows kSoundPack = {
    {"stage", "id=1 sceneId=1 fightId=1 starCondition0=1 starCondition1=1 starCondition2=1"},
    {"chapter", "id=1"},
    {"star", "id=1"},
    {"fight", "id=1 mapFile=a.tmx rows=1 columns=2 terrain=1,30 slotHeroes0=1,-1 slotPositions0=0,1"},
    {"hero", "id=1 name=曹操 troopType=1 growthGrade=1 defaultSkill0=1 topSkill0=1"},
    {"growth", "id=1"},
    {"troop", "id=1 troopClass=0"},
    {"movement", "id=0"},
    {"skill", "id=1 targetBuff0=1 castScript=-1\nid=3"},
    {"buff", "id=1 effectAnim=1"},
    {"effect", "id=1 file=a.png sound=1"},
    {"sound", "id=1 fileName=drum"},
    {"story", "id=1 lineText0=#{Dictionary,1}"},
    {"buildingRules", "id=0"},
    {"buildingLook", "id=0 picture=a.png"},
    {"missionType", "id=1"},
    {"component", "id=1 children=2,3 handler=Shop::onBuy\nid=2 children=3\nid=3 image=a.png"}};

std::vector<std::string> described(const std::vector<DataProblem>& problems) {
  std::vector<std::string> lines;
  for (const DataProblem& problem : problems) lines.push_back(problem.describe());
  return lines;
}

class PackCheck : public testing::Test {
 protected:
  PackCheck() {
    // Tables without sound rows are written as well, since a missing file is a fault in itself.
    for (const TableBase* table : tables_.all()) writeRows(table->layout().member, "");
    // For these files it is enough to exist: a single letter as content passes the check.
    for (const char* file : {"iphone/a.png", "a.json", "scene/map/a.tmx", "sound_android/drum.ogg"}) {
      folder_.write(file, "x");
    }
    folder_.write("Dictionary.csv", "id,text\n1,hello\n");
    folder_.write("config/stringtable.xml", "<plist><dict/></plist>");
    folder_.write("config/gameconfig.xml", "<plist><dict/></plist>");
  }

  // Writes a table's sound rows and these after them.
  void writeRows(const std::string& member, const std::string& more) {
    // The file is written anew each time, so an empty second argument takes back an earlier fault.
    // A row in more that repeats a sound id takes that row's place, as component 3 does in one
    // case. A member name that no table has writes nothing.
    const std::string sound = kSoundPack.contains(member) ? kSoundPack.at(member) : "";
    for (const TableBase* table : tables_.all()) {
      if (table->layout().member != member) continue;
      folder_.write(std::string("config/") + table->layout().file, table->fileFromNamed(sound + "\n" + more));
    }
  }

  std::vector<std::string> broken() const {
    // The key given here is the one that component 1 uses, so any other handler in a row is
    // reported as unknown.
    return described(checkPack(folder_.path(), HandlerKeys{"Shop::onBuy"}).broken);
  }

  PackFolder folder_;
  TableSet tables_;
};

TEST_F(PackCheck, NamesFileRowAndColumnOfEachBrokenCell) {
  // The cases below expect exactly one problem each, which only works if the pack has none to
  // begin with.
  ASSERT_THAT(broken(), IsEmpty());
  // The row in a message is the record's id, and columns count from 0. Some faults lie in how
  // cells fit together. Going from defaultSkill6=1 to topSkill6=3 takes in skill 2, which does not
  // exist. Component 3 with child 1 closes a ring, as component 1 already has child 3. A boss at
  // 0,1 stands outside a field of one row and one column. Surnames 0 and 2 leave a gap at 1, which
  // is reported at row 2.
  const struct {
    const char *table, *rows, *problem;
  } cases[] = {
      {"stage", "id=2 sceneId=1 fightId=9 starCondition0=1 starCondition1=1 starCondition2=1",
       "Fuben.txt, row 2, column 8 (fightId): Fight.txt has no row 9"},
      {"fight", "id=2 rows=1 columns=1 terrain=1 slotHeroes15=1,9 slotPositions15=0,0",
       "Fight.txt, row 2, column 42 (slotHeroes15): hero.txt has no row 9"},
      {"fight", "id=2 rows=1 columns=2 terrain=1,31",
       "Fight.txt, row 2, column 5 (terrain): must be 1 rows of 2"},
      {"fight", "id=2 rows=1 columns=1 terrain=1 boss1=1 boss1Positions=0,1", "Fight.txt, row 2, column 7"},
      {"fight", "id=2 mapFile=a.png",
       "Fight.txt, row 2, column 2 (mapFile): there is no file \"scene/map/a.png\""},
      {"hero", "id=2 growthGrade=1", "hero.txt, row 2, column 10 (troopType): a value is required"},
      {"hero", "id=2 troopType=1 growthGrade=1 defaultSkill6=1 topSkill6=3",
       "hero.txt, row 2, column 46 (topSkill6): Skill.txt has no row 2"},
      {"skill", "id=4 splashBuff1=9", "Skill.txt, row 4, column 20 (splashBuff1): Buff.txt has no row 9"},
      {"skill", "id=4 castCard=a.json",
       "Skill.txt, row 4, column 26 (castCard): there is no file \"a.armature.json\""},
      {"buildingLook", "id=1 picture=a.png effectImage0=smoke effectImage1=b.png",
       "buildingres.txt, row 1, column 16 (effectImage1): there is no file"},
      {"buff", "id=2 effectKind1=28 effectParam1_0=1 effectParam1_1=9",
       "Buff.txt, row 2, column 24 (effectParam1_1): area.txt has no row 9"},
      {"effect", "id=2 file=a.json", "effect.txt, row 2, column 1 (file): there is no file \"a.atlas\""},
      {"sound", "id=2 fileName=horn", "soundinfo.txt, row 2, column 1 (fileName): there is no file"},
      {"icon", "id=2 path=b.png", "IconInfo.txt, row 2, column 1 (path): there is no file \"b.png\""},
      {"story", "id=2 lineText1=#{Dictionary,9}",
       "Story.txt, row 2, column 8 (lineText1): Dictionary.csv has no"},
      {"story", "id=2 lineText0=你好", "Story.txt, row 2, column 5 (lineText0): this text would be shown"},
      {"component", "id=4 children=3,9",
       "UIComponent.txt, row 4, column 4 (children): UIComponent.txt has no"},
      {"component", "id=3 children=1",
       "UIComponent.txt, row 3, column 4 (children): component 1 contains itself"},
      {"component", "id=4 handler=Shop::onSell",
       "UIComponent.txt, row 4, column 21 (handler): no screen has"},
      {"item", "id=5 type=10000 linkId=9", "item.txt, row 5, column 8 (linkId): hero.txt has no row 9"},
      {"item", "id=9 bag=-1 bagMask=10", "item.txt, row 9, column 3 (bagMask): must equal the id"},
      {"building", "id=0 buildType=0 resId=0 maxLevel=2",
       "building.txt, row 0, column 2 (nextLevelId): must be"},
      {"mission", "id=1 type=1 jumpKind=0 jumpTarget=9", "MissionTable.txt, row 1, column 24 (jumpTarget)"},
      {"condition", "id=1 requiredFlags0=2048", "CheckConditionTable.txt, row 1, column 17 (requiredFlags0)"},
      {"surname", "id=0\nid=2", "surname.txt, row 2, column 0 (id): keys must run without gaps"},
      {"help", "id=1 category=1 titleText=1 bodyText=1", "Help.txt, row 1, column 1 (category)"},
      {"level", "id=1 expToNext=50", "level.txt, row 1, column 2 (expToNext): the last level"}};
  for (const auto& fault : cases) {
    writeRows(fault.table, fault.rows);
    // A list of one matcher also proves that the fault is reported once and drags no other problem
    // behind it. Only the start of the message is compared, so its wording may go on.
    EXPECT_THAT(broken(), ElementsAre(StartsWith(fault.problem)));
    // Puts the sound table back, or the next case would find this fault again.
    writeRows(fault.table, "");
  }
}

TEST_F(PackCheck, NamesDamagedAndMissingFiles) {
  std::filesystem::remove(folder_.path() + "config/bag.txt");
  // Two faults in one file: row 0 has its name in UTF-8, and row 1 ends after its id.
  folder_.write("config/surname.txt", "h\nh\n0\t诸葛\n1\n");
  // A quote inside a plain field spoils the whole dictionary, so story 1, which refers to its
  // entry 1, is reported too.
  folder_.write("Dictionary.csv", "id,text\n1,say \"hello\"\n");
  folder_.write("config/gameconfig.xml", "<plist><dict>");
  // The order is part of the test. Faults met while reading the files come first and those in the
  // cells after them, which is why surname.txt appears in both places.
  EXPECT_THAT(broken(),
              ElementsAre("bag.txt: the file is missing", StartsWith("surname.txt, row 1, column 0"),
                          StartsWith("Dictionary.csv, line 2"), StartsWith("config/gameconfig.xml"),
                          StartsWith("Story.txt, row 1"),
                          "surname.txt, row 0, column 1 (name): the text is UTF-8, not GBK"));
}

TEST_F(PackCheck, NamesWhatTheClientAsksForByFixedId) {
  // Of the rows from 0 to 3 only row 3 is left out, so the league table must be named exactly
  // once.
  writeRows("leagueRights", "id=0\nid=1\nid=2\nid=10");
  const std::vector<std::string> missing = described(checkPack(folder_.path()).missing);
  EXPECT_THAT(missing, Contains(StartsWith("leagueqx.txt")).Times(1));
  EXPECT_THAT(missing, Contains("leagueqx.txt, row 3: missing (league posts)"));
  EXPECT_THAT(missing, Contains("ConstValue.txt, row 23: missing (kRaidsPerDay, a tuning constant)"));
  EXPECT_THAT(missing, Not(Contains(StartsWith("ConstValue.txt, row 3:")))) << "no constant has this row";
  EXPECT_THAT(missing, Not(Contains(StartsWith("consumption.txt, row 6:")))) << "nothing reads this price";
  // Times(1) makes a second line about the same row a failure.
  EXPECT_THAT(missing, Contains(StartsWith("consumption.txt, row 13:")).Times(1));
  // The fixture's dictionary holds entry 1 alone and its gameconfig.xml an empty dict, so this row
  // and the key below are bound to be missing.
  EXPECT_THAT(missing, Contains(StartsWith("Dictionary.csv, row 1448")));
  EXPECT_THAT(missing, Contains(StartsWith("config/gameconfig.xml, key url_directory_server")));
}

TEST(SamplePack, HasNothingBrokenOrMissing) {
  // The path is relative, so the test has to be run from the folder that holds build/pack.
  const PackReport report = checkPack("build/pack");
  EXPECT_THAT(described(report.broken), IsEmpty());
  EXPECT_THAT(described(report.missing), IsEmpty());
}

}  // namespace
}  // namespace game

// A sensible player plays from a new home, by touch alone, and comes back three times a day. He plays the
// first chapter and the first quarter of an hour, or as many chapters as PLAY_CHAPTERS says. RANDOM_SEED
// picks his first hero and his luck.
#include <cstdio>

#include "Classes/Core/Global.h"
#include "Classes/Layers/Activity/ActButtonData.h"
#include "Classes/Layers/Campaign/Stages.h"
#include "Classes/Layers/City/ServiceHelpers.h"
#include "Classes/Layers/Mission/MissionModel.h"
#include "Classes/Object/Fight/Fight_PVE.h"
#include "Classes/Object/Fight/MyRandom.h"
#include "engine/base/Clock.h"
#include "host/desktop/tour/Newcomer.h"
#include "host/desktop/tour/NumberSetting.h"
#include "host/desktop/tour/playthrough/Campaigner.h"
#include "host/desktop/tour/playthrough/Chores.h"
#include "host/desktop/tour/playthrough/Hands.h"
#include "host/desktop/tour/playthrough/Roster.h"
#include "peer/Server.h"

namespace desktop {
namespace {

using namespace game;

struct Chore {
  const char* name;
  bool (*attend)(Hands&);
};
constexpr Chore kChores[] = {{"mail", takeMail},
                             {"growth awards", claimGrowthAward},
                             {"sales", sellSpares},
                             {"gifts opened", openGifts},
                             {"heroes composed", composeHero},
                             {"harvests", collectHarvest},
                             {"levies", levySilver},
                             {"teas", drinkTea},
                             {"building works", build},
                             {"casts", castForFree},
                             {"feasts", recruit},
                             {"line-ups", arrangeLineup},
                             {"pieces put on", equip},
                             {"lessons", teachSkill},
                             {"evolutions", evolveHero},
                             {"feedings", strengthen},
                             {"forgings", forge},
                             {"gifts sent", sendGift}};
constexpr int kHoursADay = 24, kQuarterOfAnHour = kSecondsInHour / 4;
// From noon to the evening, to the morning, to noon.
constexpr int kHoursAway[] = {8, 11, 5};
constexpr int kMostDays = 30, kMostChoresInARow = 200;

// In percent, by fights that are only computed.
int chanceAgainst(const fubenRecord& stage, const Lineup& lineup) {
  constexpr int kFights = 20;
  int wins = 0;
  for (int seed = 1; seed <= kFights; ++seed) {
    MyRandom::getInstance(seed);
    wins += Fight_PVE(stage.fightId, 0, lineup).won();
  }
  return 100 * wins / kFights;
}

class Playthrough {
 public:
  explicit Playthrough(Tour& tour) : tour_(tour), hands_(tour), campaigner_(hands_) {}

  void play(int chapters) {
    for (int sitting = 0;; ++sitting) {
      while (!isDone(chapters) && act()) {
      }
      if (isDone(chapters)) break;
      if (sitting == 0) std::printf("the first wait comes after %d minutes\n", secondsPlayed() / 60);
      tour_.require(secondsPlayed() >= kQuarterOfAnHour, "the first quarter of an hour holds no waiting");
      tour_.require(secondsPlayed() < kMostDays * kSecondsInDay, "the campaign can be finished in a month");
      stayAway(kHoursAway[sitting % std::size(kHoursAway)]);
    }
    stayAway(kHoursADay);
    for (const Chore& chore : kChores) std::printf("%s %d, ", chore.name, timesDone_[chore.name]);
    std::printf("\n");
  }

 private:
  static int secondsPlayed() { return static_cast<int>(global().now() - Tour::kStartTime); }
  bool isDone(int chapters) const { return chapter_ >= chapters && secondsPlayed() >= kQuarterOfAnHour; }

  bool act() {
    int done = 0;
    while (attendToAChore()) tour_.require(++done < kMostChoresInARow, "the chores come to an end");
    if (!campaigner_.goOn()) return false;
    compareWithServer("a fight");
    const fubenRecord* stage = Campaigner::nextStage();
    if (!stage || stage->sceneId != chapter_) finishChapter();
    return true;
  }

  bool attendToAChore() {
    const auto chore =
        std::ranges::find_if(kChores, [this](const Chore& each) { return each.attend(hands_); });
    if (chore == std::end(kChores)) return false;
    ++timesDone_[chore->name];
    compareWithServer(chore->name);
    return true;
  }

  void compareWithServer(const std::string& deed) {
    for (const std::string& line : tour_.differencesFromServer()) tour_.fail("after " + deed + ", " + line);
  }

  void finishChapter() {
    const fubenRecord& last = GetTable().stage.row(openStagesOf(chapter_).back());
    const int chanceBefore = chanceAgainst(last, lineupAtStart_);
    std::printf(
        "chapter %d after %.1f days: level %d, %d wins and %d defeats so far; his line-up of its start would "
        "win its last stage %d%% of the time\n",
        ++chapter_, static_cast<double>(secondsPlayed()) / kSecondsInDay, GetPlayer()->level(),
        campaigner_.wins(), campaigner_.defeats(), chanceBefore);
    std::fflush(stdout);
    tour_.require(chanceBefore < 50, "the chapter calls for stronger heroes");
    lineupAtStart_ = GetPlayer()->lineup();
    tour_.snapshot("chapter-" + std::to_string(chapter_));
  }

  void stayAway(int hours) {
    hands_.goToCity();
    tour_.toBackground();
    engine::clock().advance(hours * kSecondsInHour);
    tour_.toForeground();
    tour_.hurry(5);
    if (std::exchange(closesGame_, !closesGame_)) tour_.signInAgain();
    hands_.sitThrough();
    compareWithServer("his return");
  }

  Tour& tour_;
  Hands hands_;
  Campaigner campaigner_;
  int chapter_ = 0;
  // Every other time he only leaves it in the background.
  bool closesGame_ = false;
  Lineup lineupAtStart_ = GetPlayer()->lineup();
  std::map<std::string, int> timesDone_;
};

void requireEverythingUnlocked(Tour& tour) {
  for (int type = BT_BASE; type < BT_ITEM; ++type)
    tour.require(GetPlayer()->isHaveBuildByType(type),
                 "a building of type " + std::to_string(type) + " stands");
  for (const ActButtonUnit& activity : ActButtonData::getInstance().buttons())
    tour.require(GetPlayer()->level() >= activity.minLevel, "every activity is open");
  for (const missionRecord& mission : GetTable().mission) {
    tour.require(mission.type != kStoryMissionType || GetPlayer()->hasExFlag(mission.doneFlag),
                 "the mission " + mission.name.utf8() + " is done");
  }
}

void playThrough(Tour& tour) {
  constexpr const char* kFirstHeroes[] = {"孙策", "关羽", "张辽"};
  const int seed = numberSetting("RANDOM_SEED", 1);
  arrive(tour, kFirstHeroes[seed % std::size(kFirstHeroes)]);
  tour.peer().world().dice.seed(seed);
  followTutorial(tour);
  Hands hands(tour);
  leaveBuilding(hands);
  Playthrough(tour).play(numberSetting("PLAY_CHAPTERS", 1));
  if (!Campaigner::nextStage()) requireEverythingUnlocked(tour);
}

const EnlistLeg playthrough{{"playthrough", playThrough}};

}  // namespace
}  // namespace desktop

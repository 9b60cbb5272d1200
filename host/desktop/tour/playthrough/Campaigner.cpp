/*
 * Plays one step of the campaign for each call of goOn, chosen from the tables and the player's
 * data. The chosen step runs through showChapter, openPanel and, unless it is a chest or a sweep,
 * fight. What comes of it flows back through failedWith_, which holds his might at the last
 * failure, and isWorthATry compares that with his present might before a stage is tried again.
 */
#include "host/desktop/tour/playthrough/Campaigner.h"

#include "Classes/Layers/Campaign/Stages.h"
#include "Classes/Layers/Campaign/TollGate1.h"
#include "Classes/Layers/Campaign/TollGate2.h"
#include "Classes/Layers/Campaign/TollGate3.h"
#include "Classes/Layers/Campaign/TollGateProgress.h"
#include "Classes/Layers/Common/Items/ItemNodeWithTouch.h"
#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "Classes/Object/Player/PlayerFights.h"
#include "Classes/Rules/Formation.h"
#include "Classes/Rules/Stages.h"
#include "Classes/Scene/Fight/Fightfriend.h"
#include "host/desktop/tour/playthrough/Hands.h"
#include "host/desktop/tour/playthrough/Roster.h"

namespace desktop {
namespace {

using namespace engine;
using namespace game;

// After a failure with a might of 1000, 1040 is not yet enough and 1041 is.
constexpr double kGrowthForAnotherTry = 1.04;
// He sweeps a stage in place of fighting a later one if it lies no further back than this.
constexpr int kStagesBackForASweep = 3;

bool mayEnter(const fubenRecord& stage) { return entryState(stage) == EntryState::Ready; }

// The latest first.
std::vector<const fubenRecord*> stagesToFightAgain() {
  // Each stage goes in at the front, which reverses the table's order. The distance in
  // gatherSpoils counts on this.
  std::vector<const fubenRecord*> stages;
  for (const fubenRecord& stage : GetTable().stage)
    if (isCleared(stage) && mayEnter(stage)) stages.insert(stages.begin(), &stage);
  return stages;
}

}  // namespace

// Whether he may enter it is left to the callers.
const fubenRecord* Campaigner::nextStage() {
  for (const fubenRecord& stage : GetTable().stage)
    if (!isCleared(stage)) return &stage;
  return nullptr;
}

bool Campaigner::goOn() {
  const fubenRecord* next = nextStage();
  // He keeps his stamina for a stage that he can attack.
  const bool savesUp = next && isWorthATry(*next) && entryState(*next) == EntryState::StaminaShort &&
                       GetPlayer()->level() >= next->minLevel;
  // The chain ends with the first step that did something. While he saves up, only the last two
  // are barred, so the answer is false unless a chest is waiting.
  return takeChest() || advance() || (!savesUp && (tryForStar() || gatherSpoils()));
}

bool Campaigner::isWorthATry(const fubenRecord& stage) const {
  const auto failure = failedWith_.find(stage.id);
  return failure == failedWith_.end() || might() > failure->second * kGrowthForAnotherTry;
}

bool Campaigner::advance() {
  const fubenRecord* stage = nextStage();
  if (!stage || !mayEnter(*stage) || !isWorthATry(*stage)) return false;
  // The guest comes only after a defeat alone. A win erases the record, or the old failure would
  // hold back the tries for this stage's missing stars.
  if (fight(*stage, kAlone) || fight(*stage, kWithGuest))
    failedWith_.erase(stage->id);
  else
    failedWith_[stage->id] = might();
  return true;
}

bool Campaigner::takeChest() {
  for (const sceneRecord& chapter : GetTable().chapter) {
    for (int box = 0; box < std::ssize(chapter.boxStars); ++box) {
      // Passed over are places without an item, boxes that need more stars than the chapter has,
      // and boxes already flagged as taken.
      if (chapter.boxItem[box] < 0 || GetPlayer()->GetExData(chapter.starExData) < chapter.boxStars[box] ||
          GetPlayer()->hasExFlag(chapter.boxFlag[box]))
        continue;
      showChapter(chapter.id);
      hands_.press(*findShown(hands_.tour.find<TollGateProgress>(), [&](Node& node) {
        return as<ItemNodeWithTouch>(&node) &&
               as<ItemNodeWithTouch>(&node)->getItemId() == chapter.boxItem[box];
      }));
      hands_.sitThrough();
      return true;
    }
  }
  return false;
}

bool Campaigner::tryForStar() {
  constexpr int kMostTriesForAStar = 3;
  for (const fubenRecord* stage : stagesToFightAgain()) {
    const int stars = starsOf(*stage);
    // The first look at a stage creates its counter with 0. After three fruitless tries it is out
    // for good, however much he grows.
    if (stars == std::ssize(stage->starFlag) || !isWorthATry(*stage) ||
        starTries_[stage->id] == kMostTriesForAStar)
      continue;
    fight(*stage, kAlone);
    // The stars decide, not the outcome of the fight: a win without a new star counts as a failure
    // too.
    if (starsOf(*stage) == stars) {
      failedWith_[stage->id] = might();
      ++starTries_[stage->id];
    }
    return true;
  }
  return false;
}

bool Campaigner::gatherSpoils() {
  std::vector<const fubenRecord*> stages = stagesToFightAgain();
  // Only a defeat met here bars a stage. One that merely withheld a star stays, as it can still be
  // won for its spoils.
  std::erase_if(stages, [this](const fubenRecord* stage) {
    return lostAgain_.contains(stage->id) && !isWorthATry(*stage);
  });
  if (stages.empty()) return false;
  const auto swept = std::ranges::find_if(stages, [](const fubenRecord* stage) { return maySweep(*stage); });
  // The distance counts the stages left in the list: one at index 3 is swept, but for one at index
  // 4 he fights the latest instead.
  if (swept == stages.end() || swept - stages.begin() > kStagesBackForASweep) {
    if (!fight(*stages.front(), kAlone)) {
      lostAgain_.insert(stages.front()->id);
      failedWith_[stages.front()->id] = might();
    }
    return true;
  }
  openPanel(**swept);
  hands_.press(TollGate2::kRowSweep);
  hands_.sitThrough();
  hands_.press(TollGate2::kRowClose);
  // A sweep counts as a win without any look at the outcome.
  ++wins_;
  return true;
}

void Campaigner::showChapter(int chapter) {
  hands_.goToMap();
  // The tab is pressed only if another chapter is on show.
  if (now_look != chapter)
    hands_.press(hands_.seekEntry(hands_.tour.awaitRow(TollGate1::kRowTabBar), chapter));
}

void Campaigner::openPanel(const fubenRecord& stage) {
  showChapter(stage.sceneId);
  // The name hangs below the marker, which takes the tap.
  hands_.press(*hands_.tour.awaitText(stageName(stage).utf8()).parent()->parent()->parent());
  // Makes sure that the tap met the right marker; otherwise the next press would start another
  // stage's fight.
  hands_.tour.require(now_fuben == stage.id, "the stage's panel opens");
}

void Campaigner::inviteGuest() {
  TollGate3& lineUp = *TollGate3::shown();
  const Node* guest = shownBelow<Fightfriend>(lineUp);
  for (int slot = 0; guest && slot < TollGate3::kSlots; ++slot) {
    // Slots run row by row: if a row had three columns, slot 4 would be row 1, column 1. The first
    // cell without a hero gets the guest; with no guest or no free cell nothing is dragged.
    const GridPos cell{slot / kFormationColumns, slot % kFormationColumns};
    if (std::ranges::count(itemsIn(HEROUSED), cellKey(cell),
                           [](const DBItem& hero) { return itemExData(hero, HEDT_POSITION); }) > 0)
      continue;
    const Point from = guest->worldBox().center(), to = lineUp.slot(slot)->worldBox().center();
    hands_.tour.drag(from, to);
    return hands_.tour.hurry(1);
  }
}

// A defeat costs no stamina, but brings no experience either.
bool Campaigner::fight(const fubenRecord& stage, Help help) {
  // Compared as a pair, so that a level gained counts as a win even if the experience held comes
  // out the same. It must be read before the fight starts.
  const auto progress = [] { return std::pair(GetPlayer()->level(), held(PDT_EXPERIENCE)); };
  const auto before = progress();
  openPanel(stage);
  hands_.press(TollGate2::kRowFight);
  hands_.tour.await<TollGate3>();
  hands_.tour.hurry(0.5);
  if (help == kWithGuest) inviteGuest();
  hands_.press(TollGate3::kRowFight);
  hands_.sitThrough();
  const bool won = progress() != before;
  ++(won ? wins_ : defeats_);
  return won;
}

}  // namespace desktop

/*
 * Builds the ladder screen as three pages behind three toggles and turns ladder notices into what
 * the screen shows. A rank notice replaces the red line with a new button; the near ranks are
 * merely stored until a finger presses that button. The first page posts both notices, and a tab
 * tap has it post them again. A notice about records marks the third page as out of date, so that
 * it asks the server when next shown.
 */
#include "Classes/Layers/Arena/ChallengeContainLayer.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Arena/ChallengeAllRangeLayer.h"
#include "Classes/Layers/Arena/ChallengeMyRangeLayer.h"
#include "Classes/Layers/Arena/ChallengeRecordLayer.h"
#include "Classes/Layers/Common/ResourceBar/ValueLayer.h"
#include "Classes/Layers/Common/Toolkit/LayoutLayer.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Util/Charset.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

enum Text { kTextBeforeRank = 1468, kTextAfterRank = 1469, kTextHoldForMore = 1470 };
enum Z { kControlZ = 1, kNearAwardsZ = 100 };
constexpr Point kRankButtonPlace{60, 400}, kNearAwardsPlace{425, 205};
constexpr float kRankFontSize = 18;
constexpr Color kRankColor{255, 0, 0};
constexpr int kNearRanksShown = 5;

}  // namespace

// Writes to all five labels, with blanks past the end of the list, so that none keeps its text
// from the layout. Three ranks fill Label_1 to Label_3 and empty the other two; a sixth rank would
// be ignored.
bool NearAwardLayer::init(const std::vector<int>& ranks) {
  Layer::init();
  const auto layout = LayoutLayer::create("ui/layers/CommonRes/challenge_near_award_layer.json");
  setSize(layout->size());
  setCover(Cover::Box);
  for (int line = 0; line < kNearRanksShown; ++line) {
    layout->setText("Label_" + std::to_string(line + 1),
                    line < std::ssize(ranks) ? ChallengeContainLayer::getRankInfo(ranks[line]) : "");
  }
  add(layout);
  return true;
}

// The first band that holds the rank wins, so the order of the table counts. A negative rankTo
// leaves a band open at its end: one from 101 to -1 holds rank 5000. Without a fitting band the
// text ends after the colon.
std::string ChallengeContainLayer::getRankInfo(int rank) {
  const std::string place =
      localText(kTextBeforeRank) + std::to_string(rank) + localText(kTextAfterRank) + ": ";
  for (const pvpawardRecord& band : GetTable().ladderReward) {
    if (band.rankFrom <= rank && (rank <= band.rankTo || band.rankTo < 0)) return place + GBK2Utf8(band.text);
  }
  return place;
}

// The pages keep the layer's own priority, which is ahead of any building frame's.
bool ChallengeContainLayer::init(int createId, int /*touchPriority*/) {
  // The order must match the Page enum, since page(kRecordPage) and page(kMyRankPage) are cast to
  // these types by their index.
  PageSwitcher::init({ChallengeMyRangeLayer::create(createId, touchPriority()),
                      ChallengeAllRangeLayer::create(touchPriority()),
                      ChallengeRecordLayer::create(touchPriority())});
  const auto menu = addMenu(this, touchPriority(), kControlZ);
  for (int page = 0; page < kPageCount; ++page) {
    tabs_[page] = Rows(this).add<ToggleItem>(kOwnRankTab + page, menu);
    tabs_[page]->setHandler([this](Node& item) { onTabClick(item); });
    tabs_[page]->setIndex(page == kMyRankPage);
  }
  // Not only while on stage: a fight's scene covers this one when the pages hear of its outcome.
  notices().observe(this, notice::kLadderRecords,
                    [this] { as<ChallengeRecordLayer>(page(kRecordPage))->needReloadData(); });
  // A payload of another type makes any_cast give null, and the notice is then ignored.
  notices().observe(this, notice::kLadderRank, [this](const std::any& rank) {
    if (const int* number = std::any_cast<int>(&rank)) setRankInfo(*number);
  });
  notices().observe(this, notice::kLadderNearRanks, [this](const std::any& ranks) {
    if (const auto* list = std::any_cast<std::vector<int>>(&ranks)) setNearRanks(*list);
  });
  return true;
}

void ChallengeContainLayer::onEnter() {
  PageSwitcher::onEnter();
  ValueLayer::refresh();
}

void ChallengeContainLayer::onExit() {
  // A finger may still rest on the line when the screen goes, so the list can't wait for its
  // release.
  if (nearAwards_) nearAwards_->remove();
  PageSwitcher::onExit();
}

void ChallengeContainLayer::onTabClick(const Node& item) {
  int chosen = kMyRankPage;
  for (int page = 0; page < kPageCount; ++page) {
    if (tabs_[page].get() == &item) chosen = page;
  }
  // Sets each toggle, so one stays lit even if the player taps the tab that he is on.
  for (int page = 0; page < kPageCount; ++page) tabs_[page]->setIndex(page == chosen);
  switchTo(chosen);
  // The top list told the award of each place that the player looked up.
  as<ChallengeMyRangeLayer>(page(kMyRankPage))->postRanks();
}

void ChallengeContainLayer::setRankInfo(int rank) {
  if (rankButton_) rankButton_->remove();
  rankButton_ = Button::create(getRankInfo(rank) + localText(kTextHoldForMore), {},
                               {.size = kRankFontSize, .color = kRankColor});
  rankButton_->setTitleColor(kRankColor);
  rankButton_->setZoomOnPress(false);
  rankButton_->setTouchPriority(touchPriority());
  rankButton_->on(Button::kAllEvents, [this](Button&, int event) { onNearAwardClick(event); });
  addAt(*this, rankButton_, kRankButtonPlace, {0, 0.5}, kControlZ);
}

void ChallengeContainLayer::onNearAwardClick(int event) {
  // Taken down first on each event, so a second press can't stack two lists, and any event but a
  // press leaves none.
  if (nearAwards_) nearAwards_->remove();
  if (event != Button::Press) return;
  const auto list = NearAwardLayer::create(nearRanks_);
  addAt(*this, list, kNearAwardsPlace, {0.5, 0.5}, kNearAwardsZ);
  nearAwards_ = list.get();
}

}  // namespace game

/*
 * Draws the day's missions and the activity chests, and handles claims and paid refreshes. `init`
 * builds the fixed parts once; `refresh` fills in the price, score and chests, and `resetdata`
 * rebuilds the mission lines when the player's data is at hand. The actions are static and work on
 * the player, not on a page, so they check the current score and chest state themselves and then
 * ask the mission screen, if one is shown, to redraw.
 */
#include "Classes/Layers/Mission/EveryDayMission.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Common/Items/FlyItemLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Mission/MissionLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/FixedIds.h"
#include "Classes/Rules/Limits.h"
#include "Classes/Util/Charset.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

// The rows of a mission that is worth the most lie this far behind the plain ones.
constexpr int kHighlightedRows = 3;
enum Text {
  kTextNoSuchChest = 1402,
  kTextTooFewPoints = 1403,
  kTextAlreadyClaimed = 1404,
  kTextClaimed = 1405,
  kTextClaimFailed = 1406,
  kTextFraction = 1450,
  kTextPoints = 1451,
  kTextFinished = 1707,
  kTextRefreshQuestion = 1878,
  kTextNothingToRefresh = 62040,
};
constexpr int kRootTag = 1;

constexpr int kHighlightedPoints = 20;
constexpr float kFirstLineY = 300, kLineHeight = 30;
constexpr Point kCostIconCorner{700, 180}, kTroughCorner{40, 60}, kFillInset{0, 3};
constexpr Color kNameColor{242, 208, 157};

// The handler names count from 0 and the chests from 1, so `award0` claims chest 1. The page
// passed in goes unused because the claim is static.
template <int chest>
void claim(EveryDayMission&) {
  EveryDayMission::gethuoyueaward(chest);
}

const Handlers<EveryDayMission> handlers{{"EveryDayMission::award0", claim<1>},
                                         {"EveryDayMission::award1", claim<2>},
                                         {"EveryDayMission::award2", claim<3>},
                                         {"EveryDayMission::award3", claim<4>},
                                         {"EveryDayMission::award4", claim<5>},
                                         {"EveryDayMission::RefreshDailyMission",
                                          [](EveryDayMission&) { EveryDayMission::RefreshDailyMission(); }}};

int score() { return GetPlayer()->GetExData(DayMissionScore); }

void refreshScreen() {
  if (MissionLayer* screen = MissionLayer::shown()) screen->RefreshLayer();
}

// Runs when the claim is answered and holds only the chest's number, so it does not need the page
// to exist still. The items' places are worked out before they fly; a refusal leaves them where
// they are and posts no notice.
void onChestReply(int chest, bool granted) {
  if (!granted) return toast(kTextClaimFailed);
  const auto flying = FlyItemLayer::shareFly();
  FlyItemGroup& items = flying->getGroup(awardOfChest(chest));
  items.calLocation(true);
  items.flyAllItem();
  notices().post(notice::kMissionStatus);
  toastSuccess(kTextClaimed);
}

}  // namespace

// Chests reached, less those claimed: points for three chests with one claimed give 3 - 1 = 2. The
// upper cap keeps points beyond the last chest from counting as more chests, and the lower one
// covers claimed marks that outnumber the chests reached.
int EveryDayMission::waitingChests() {
  int waiting = std::min(score() / kPointsPerChest, kActivityChests);
  for (int chest = 1; chest <= kActivityChests; ++chest) waiting -= GetPlayer()->isActivityChestOpened(chest);
  return std::max(waiting, 0);
}

bool EveryDayMission::init() {
  Layer::init();
  setTouchPriority(0);
  root_ = rows_.add(kRoot, {.tag = kRootTag});
  rows_.add(kRefresh, root_, {.priority = touchPriority() - 1});
  costIcon_ = rows_.add(kCostIcon, root_, {.anchor = Point{}, .position = kCostIconCorner});
  costLabel_ = rows_.add<Label>(kCost, root_);
  freeMark_ = rows_.add(kFree, root_);
  addActivityPanel();
  // The lines get a node of their own, so that `resetdata` can clear them without touching the
  // price or the panel. It has to exist before `refresh`, as do the parts made by
  // `addActivityPanel`.
  lines_ = Node::create();
  lines_->setSize(root_->size());
  root_->add(lines_);
  refresh();
  return true;
}

void EveryDayMission::refresh() {
  showRefreshPrice();
  scoreLabel_->setText(std::to_string(score()));
  chests_->removeAll();
  for (int chest = 1; chest <= kActivityChests; ++chest) addChest(chest);
  resetdata();
}

void EveryDayMission::showRefreshPrice() {
  // A price of 0 stands for a free refresh: the mark then replaces both the icon and the figure.
  const int price = GetPlayer()->dailyRefreshPrice();
  const bool isFree = price == 0;
  freeMark_->setVisible(isFree);
  costIcon_->setVisible(!isFree);
  costLabel_->setVisible(!isFree);
  costLabel_->setText(std::to_string(price));
}

void EveryDayMission::addActivityPanel() {
  const auto panel = rows_.add(kActivityPanel, root_);
  const auto trough = rows_.add(kTrough, panel, {.anchor = Point{}, .position = kTroughCorner});
  activityBar_ = Gauge::create(rows_.make<Sprite>(kFill)->picture());
  addAt(*trough, activityBar_, kFillInset, {0, 0}, 1);
  rows_.add(kScoreCaption, panel);
  scoreLabel_ = rows_.add<Label>(kScore, panel);
  chests_ = Node::create();
  chests_->setSize(panel->size());
  panel->add(chests_);
}

void EveryDayMission::addChest(int chest) {
  // The further chests' rows follow the first one's, so chest 3 has index 2 and uses row 2086 when
  // locked, 2091 when open and 2203 for its claimed mark.
  const int index = chest - 1;
  if (score() < chest * kPointsPerChest) {
    rows_.add(kFirstLockedChest + index, chests_);
    return;
  }
  const auto button = rows_.add(kFirstOpenChest + index, chests_, {.priority = -1});
  // Its flying items have the number of its award.
  const int award = awardOfChest(chest);
  const auto flying = FlyItemLayer::shareFly();
  // Every `refresh` comes through here again, so without the clearing the group would gather the
  // same award twice and keep icons for buttons already removed.
  flying->getGroup(award).clearItem();
  flying->getGroup(award).pushItemByAward(award, button);
  if (GetPlayer()->isActivityChestOpened(chest)) rows_.add(kFirstClaimedMark + index, chests_);
}

void EveryDayMission::resetdata() {
  GetPlayer()->getMyMissionsAndDayMissionIds(guard(this, [this] {
    lines_->removeAll();
    for (int line = 0; line < std::min(GetPlayer()->GetDayMissionIdCount(), kDailyMissions); ++line)
      addLine(GetPlayer()->GetDayMissionId(line), kFirstLineY - line * kLineHeight);
    // The points serve directly as the percentage, so 40 points fill 40 percent of the bar.
    if (activityBar_) activityBar_->setPercent(score());
  }));
}

void EveryDayMission::addLine(int missionId, float y) {
  const missionRecord* row = GetTable().mission[missionId];
  if (!row) return;
  // Picks the row set by worth: a mission of 20 points takes its name from row 2078 + 3 = 2081 and
  // its points from 2083.
  const int style = row->completeValue == kHighlightedPoints ? kHighlightedRows : 0;
  rows_.add(kName + style, lines_, {.text = GBK2Utf8(row->name), .color = kNameColor})->setY(y);

  const std::vector<MissionInfo>& held = playerData().missions;
  const auto mission = std::ranges::find(held, missionId, &MissionInfo::missionid);
  // A mission counts as finished when it has reached its need or is no longer among those held.
  // With 2 of 5 done the line shows the fraction; with 5 of 5, or no entry, it shows the finished
  // text.
  if (mission != held.end() && mission->missiondata() < mission->needvalue()) {
    const std::string progress = localText(kTextFraction, mission->missiondata(), mission->needvalue());
    rows_.add(kProgress + style, lines_, {.text = progress})->setY(y);
  } else {
    const std::string finished = localText(kTextFinished);
    rows_.add(kProgress, lines_, {.text = finished, .anchor = Point{0.5, 0.5}})->setY(y);
  }
  const std::string points = localText(kTextPoints, row->completeValue);
  rows_.add(kPoints + style, lines_, {.text = points})->setY(y);
}

// The number is checked before it is used, so 0 or one past the last chest ends in a message, as
// do too few points and a chest already opened. The redraw follows the request at once and does
// not wait for `onChestReply`.
void EveryDayMission::gethuoyueaward(int chest) {
  if (chest < 1 || chest > kActivityChests) return toast(kTextNoSuchChest);
  if (score() < chest * kPointsPerChest) return toast(kTextTooFewPoints);
  if (GetPlayer()->isActivityChestOpened(chest)) return toast(kTextAlreadyClaimed);
  GetPlayer()->openActivityChest(chest, std::bind_front(onChestReply, chest));
  refreshScreen();
}

void EveryDayMission::RefreshDailyMission() {
  // Checked before the price, so the player is never asked to pay for a refresh that has nothing
  // to replace.
  if (!GetPlayer()->hasOpenDayMission()) return toast(kTextNothingToRefresh);
  const int price = GetPlayer()->dailyRefreshPrice();
  if (price == 0) return RealRefreshDailyMission();
  showOnTop(ConfirmDialog::create(localText(kTextRefreshQuestion, price), ConfirmDialog::kLatestPriority,
                                  [] { RealRefreshDailyMission(); }));
}

// Repeats none of the checks of `RefreshDailyMission`, which is the entry for a player's tap.
void EveryDayMission::RealRefreshDailyMission() {
  GetPlayer()->refreshDayMissions();
  refreshScreen();
}

}  // namespace game

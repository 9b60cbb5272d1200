/*
 * Lists long-running goals and lets the player claim those that are complete. `GrowthAward` keeps
 * the sorted models and a list that reads them through callbacks; each entry is a
 * `GrowthAwardInfoLayer` with its own copy of one model. A claim travels by mission id alone, from
 * `touchReceiveAward` through `StoryMission` to `onSubmitted`, because rows can be rebuilt on the
 * way. The flying reward icons are shared through a group with the mission's number.
 */
#include "Classes/Layers/Mission/GrowthAward.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SettingKeys.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Items/FlyItemLayer.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Items/ItemNodeWithTouch.h"
#include "Classes/Layers/Mission/MissionLayer.h"
#include "Classes/Layers/Mission/StoryMission.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "engine/base/Notices.h"
#include "engine/base/Settings.h"
#include "engine/draw/Gauge.h"

namespace game {
namespace {

using namespace engine;

using enum GrowthAward::Row;
enum Tag { kPageTag = 1, kClaimTag = 123 };
constexpr int kTextFraction = 1450;
constexpr int kClaimPriority = -2;
constexpr int kAwardsShown = 3;
constexpr float kTextSize = 18;
constexpr Color kGoalColor{242, 208, 157};
constexpr Point kListCorner{20, 10}, kFillInset{1, 2};
constexpr Size kListMargins{50, 30};
constexpr float kEdge = 5, kLineHeight = 30, kGap = 20, kBarToAwards = 105;

const Handlers<GrowthAwardInfoLayer> handlers{
    {"GrowthAwardInfoLayer::touchReceiveAward", &GrowthAwardInfoLayer::touchReceiveAward}};

// The stored status flag is cleared only if it belongs to this mission, and before the notice, so
// that observers read the new value. The notice goes out after a refusal too; the success message
// does not.
void onSubmitted(int missionId, bool accepted) {
  if (accepted && settings().integer(setting::kMissionId, -1) == missionId)
    settings().setFlag(setting::kMissionStatus, false);
  notices().post(notice::kMissionStatus);
  if (accepted) toastSuccess(localText("success_receive_growth_award"));
}

}  // namespace

bool GrowthAwardInfoLayer::init(const MissionModel* model, int touchPriority) {
  Layer::init();
  setTouchPriority(touchPriority);
  // The entry's picture gives the layer its size, from which the container and everything placed
  // in `resetGrowAward` are measured.
  setSize(rows_.add(kEntry, {.anchor = Point{}, .position = Point{}})->size());
  container_ = Node::create();
  container_->setSize(size());
  add(container_);
  resetGrowAward(model);
  return true;
}

void GrowthAwardInfoLayer::resetGrowAward(const MissionModel* model) {
  container_->removeAll();
  // The claim button hangs on the layer itself, not in the container, so it has to be removed
  // separately or a second one would join it.
  removeChild(kClaimTag);
  model_.Copy(model);
  FlyItemLayer::shareFly()->getGroup(model_.missionId).clearItem();
  // A negative id means no mission: the row has been cleared by now and stays blank.
  if (model_.missionId < 0) return;

  const missionRecord& row = GetTable().mission.row(model_.missionId);
  const auto goal = Label::create(localText(row.goalText), {.size = kTextSize, .color = kGoalColor});
  addAt(*container_, goal, {kEdge, size().height - kLineHeight}, {0, 0});
  const float barWidth = addProgress(row.targetIndex >= 0);
  // A goal without awards shows its progress but gets neither icons nor a claim button.
  if (model_.awards.empty()) return;
  addAwards(barWidth + kBarToAwards);
  // Shown for unfinished goals as well, but disabled until the model is complete. Its right edge
  // lies 20 units inside the row.
  rows_
      .add<Button>(kClaim, {.anchor = Point{1, 0.5},
                            .position = Point{size().width - kGap, size().height / 2},
                            .tag = kClaimTag,
                            .priority = kClaimPriority})
      ->setEnabled(model_.completed);
}

float GrowthAwardInfoLayer::addProgress(bool hasGoal) {
  const Point corner{kEdge, size().height / 2 - kLineHeight};
  const auto trough = rows_.add(kTrough, container_, {.anchor = Point{}, .position = corner});
  if (const auto bar = Gauge::create(rows_.make<Sprite>(kFill)->picture())) {
    // The float factor comes first to avoid whole-number division: 3 of 4 gives 75, not 0. Without
    // a goal, or with a need of 0, the bar stays empty and nothing is divided.
    bar->setPercent(hasGoal && GetNeedValue() > 0 ? 100.f * GetCurValue() / GetNeedValue() : 0);
    addAt(*container_, bar, corner + kFillInset, {0, 0});
  }
  const auto figures = Label::create(localText(kTextFraction, GetCurValue(), GetNeedValue()),
                                     {.size = kTextSize, .outline = kInkOutline});
  addAt(*container_, figures, trough->boundingBox().center());
  return trough->size().width;
}

void GrowthAwardInfoLayer::addAwards(float x) {
  for (int slot = 0; slot < kAwardsShown; ++slot) {
    const auto [itemId, count] = model_.awards[slot];
    // A negative id marks an empty slot. Its place stays free, since the x position counts slots:
    // with icons 60 wide, slot 2 starts 160 units after slot 0 even if slot 1 is empty.
    if (itemId < 0) continue;
    const auto icon = ItemNodeWithTouch::create(itemId, touchPriority() - 1, count);
    addAt(*container_, icon, {x + (icon->size().width + kGap) * slot, kEdge}, {0, 0});
    FlyItemLayer::shareFly()->getGroup(model_.missionId).pushItem(itemId, icon, 0);
  }
}

void GrowthAwardInfoLayer::touchReceiveAward() {
  const int missionId = model_.missionId;
  // The icons' places are taken now, while this row still stands; by the time a question is
  // answered the row may be gone. For the same reason `claim` captures the id and not the layer.
  FlyItemLayer::shareFly()->getGroup(missionId).calLocation(true);
  const auto claim = [missionId] { onReceiveAward(missionId); };
  if (StoryMission::checkBeforeSubmit(missionId, MissionLayer::shown(), {}, claim)) claim();
}

void GrowthAwardInfoLayer::onReceiveAward(int missionId) {
  StoryMission::submitMission(missionId, std::bind_front(onSubmitted, missionId));
  // The icons must fly before the screen is redrawn, because a row built anew clears its mission's
  // group.
  FlyItemLayer::shareFly()->getGroup(missionId).flyAllItem();
  if (MissionLayer* screen = MissionLayer::shown()) screen->RefreshLayer();
}

bool GrowthAward::init() {
  Layer::init();
  setTouchPriority(0);
  const auto page = Rows(this).add(kPage, {.tag = kPageTag});
  setSize(page->size());
  setAnchor({0, 0});
  // The models must be in place before the list is made, since its callbacks read `models_` for
  // the row count and the entries.
  updateGrowthAwardMission();
  const Size window{size().width - kListMargins.width, size().height - kListMargins.height};
  list_ = ListView::create(
      {.size = window, .entrySize = {window.width, kRowHeight}, .priority = kClaimPriority},
      [this] { return rowCount(); },
      [this](Node& entry, int index) {
        // The pointer is needed only during creation: the entry copies the model, so a later
        // change of `models_` leaves no entry pointing into it.
        entry.add(GrowthAwardInfoLayer::create(&models_[index], touchPriority()));
      });
  addAt(*page, list_, kListCorner, {0, 0});
  list_->setEmptyHint(Rows(this).add(kEmptyHint, page));
  return true;
}

void GrowthAward::updateGrowthAwardMission() {
  models_ = MissionModel::ofType(kGrowthAwardType);
  // The partition moves completed goals to the front in their given order and returns the rest,
  // which alone is sorted by id. Open 7, complete 3 and open 5 become 3, 5, 7.
  const auto unfinished = std::ranges::stable_partition(models_, &MissionModel::completed);
  std::ranges::stable_sort(unfinished, {}, &MissionModel::missionId);
}

void GrowthAward::refresh() {
  updateGrowthAwardMission();
  list_->refresh();
}

}  // namespace game

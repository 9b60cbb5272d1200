/*
 * Builds the frame that building pages share: root picture, title, close and back buttons, the
 * cost of a building step and the level it still lacks. init makes the frame in content_, to which
 * addResourceCostUI then adds, so it must have run first. The cost row and the requirement are
 * kept as members, so that each new call replaces the former ones.
 */
#include "Classes/Layers/City/BuildCommonFrameLayer.h"

#include "Classes/Core/Durations.h"
#include "Classes/Core/Global.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/City/HomeLayerHelper.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Buildings.h"

namespace game {
namespace {

using namespace engine;

enum Row {
  kTitle = 505,
  kClock = 510,
  kTime = 511,
  kCostRow = 512,
  kRequirement = 513,
  kHallLevelNeeded = 514,
  kPlayerLevelNeeded = 515,
};
struct CostSlot {
  int icon, amount;
};
constexpr CostSlot kCostSlots[] = {{506, 507}, {508, 509}};

constexpr float kFrameScale = 1.1f;
constexpr Point kFrameShift{-2, -60};
constexpr int kBackPriority = -12333, kOverPictureZ = 1;

}  // namespace

// A missing owner fails before anything is built, as the close and back buttons are made through
// its Rows.
bool BuildCommonFrameLayer::init(Object* owner, const FrameSpec& spec) {
  if (!owner) return false;
  Layer::init();
  makeModal(*this, spec.priority);
  addCommonFrame(owner, spec);
  return true;
}

void BuildCommonFrameLayer::addCommonFrame(Object* owner, const FrameSpec& spec) {
  const Rows rows(this);
  content_ = rows.add(spec.frameId);
  // These two roots keep their own size and place and leave the head-up buttons alone; any other
  // frame is enlarged, shifted and hides them.
  const bool fillsScreen = spec.frameId == FrameSpec::kPondRoot || spec.frameId == FrameSpec::kTavernRoot;
  if (!fillsScreen) {
    content_->setScale(kFrameScale);
    content_->setPosition(content_->position() + kFrameShift);
    global().SetFunBtnVisible(false);
  }
  for (const int id : spec.components) rows.add(id, content_);
  if (!spec.title.empty()) rows.add(kTitle, content_, {.text = spec.title});
  const Rows ownersRows(owner);
  // Below what the building fills in, whose questions cover them. A picture that fills the screen would hide
  // them, and asks nothing.
  const int z = fillsScreen ? kOverPictureZ : 0;
  ownersRows.add(spec.closeId, content_, {.z = z, .priority = spec.priority});
  if (spec.showBack) ownersRows.add(spec.backId, content_, {.z = z, .priority = kBackPriority});
}

void BuildCommonFrameLayer::addResourceCostUI(int tableId) {
  const buildingRecord& building = GetTable().building.row(tableId);
  const Rows rows(this);
  // Remembered for refreshCost, which draws the same building again, for instance to renew the
  // colour of an amount.
  costedTableId_ = tableId;
  if (costRow_) costRow_->remove();
  costRow_ = rows.add(kCostRow, content_, {.tag = kCostRowTag});

  const CostSlot* slot = kCostSlots;
  for (size_t k = 0; k < std::size(kCostSlots); ++k) {
    const int attribute = building.costType[k], price = building.costAmount[k];
    // A negative type means no cost. The slot moves on only for a real one, so with types -1 and 3
    // the second cost takes the first slot, rows 506 and 507, and leaves no gap.
    if (attribute < 0) continue;
    rows.add(slot->icon, costRow_, {.picture = itemIconPath(attribute)});
    const auto amount = rows.add(slot->amount, costRow_, {.text = std::to_string(price)});
    if (GetPlayer()->GetAttribute(attribute) < price) amount->setColor(kLackingColor);
    ++slot;
  }
  const int rest = GetPlayer()->getBuildRecTime(tableId, GetPlayer()->getHouseAccRate());
  // A build time below one second shows no clock.
  if (rest >= 1) {
    rows.add(kClock, costRow_, {.picture = kClockIcon});
    rows.add(kTime, costRow_, {.text = durationText(rest)});
  }
  showRequirement(tableId);
}

void BuildCommonFrameLayer::refreshCost() {
  // Does nothing until a cost has been shown, as costedTableId_ means nothing before that.
  if (costRow_) addResourceCostUI(costedTableId_);
}

void BuildCommonFrameLayer::showRequirement(int tableId) {
  const buildingRecord& building = GetTable().building.row(tableId);
  // The requirement hangs on content_, not on the cost row, so it has to be removed separately.
  // The member is cleared in the same step and stays null if no level is lacking.
  if (requirement_) std::exchange(requirement_, nullptr)->remove();
  const auto show = [&](Row row, int text) {
    const Rows rows(this);
    requirement_ = rows.add(kRequirement, content_);
    rows.add(row, requirement_, {.text = localText(text, building.requireLevel)});
  };
  // One obstacle is reported at a time, so at most one of the two texts appears. Both take their
  // number from requireLevel.
  const Obstacle obstacle = obstacleTo(building, GetPlayer()->buildings(), GetPlayer()->level());
  if (obstacle == Obstacle::PlayerLevel) show(kPlayerLevelNeeded, kTextNeedsPlayerLevel);
  if (obstacle == Obstacle::HallLevel) show(kHallLevelNeeded, kTextNeedsHallLevel);
}

}  // namespace game

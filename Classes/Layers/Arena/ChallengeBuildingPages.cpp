/*
 * Fills two pages about an arena building: one with its present yield, the other with what its
 * next level would bring. Both take the yield from arenaValueOf and show it plain and doubled
 * through addValues. Without a building, either init returns false before it sets anything up.
 */
#include "Classes/Layers/Arena/ChallengeBuildingPages.h"

#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/City/HomeLayerHelper.h"
#include "Classes/Layers/Common/Maps/BuildingPicture.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Buildings.h"
#include "Classes/Rules/Yields.h"

namespace game {
namespace {

using namespace engine;

enum Row { kPicture = 770, kDescription = 771, kHeading = 10135, kValue = 10136, kDoubledValue = 10137 };
enum Text {
  kTextHeading = 2155,
  kTextValue = 2156,
  kTextDoubledValue = 2157,
  kTextValueRises = 2158,
  kTextDoubledValueRises = 2159,
};

void addValues(Node& page, const std::string& value, const std::string& doubled) {
  const Rows rows(&page);
  rows.add(kHeading, {.text = localText(kTextHeading)});
  rows.add(kValue, {.text = value});
  rows.add(kDoubledValue, {.text = doubled});
}

// The value is clamped before it is doubled, so the product can't overflow: INT_MAX becomes
// 1073741823 and then 2147483646.
int twice(int value) { return std::clamp(value, INT_MIN / 2, INT_MAX / 2) * 2; }

}  // namespace

int arenaValueOf(int buildingId) { return challengeSilver(functionRow(buildingId)); }

bool ChallengeMainLayer::init(const DBBuild* building, int touchPriority) {
  if (!building) return false;
  Layer::init();
  setTouchPriority(touchPriority);
  showBuildingOn(*Rows(this).add<Sprite>(kPicture), building->id());
  HomeLayerHelper::CreateBuildingDesc(building->id(), kDescription, this, this);
  const int value = arenaValueOf(building->id());
  addValues(*this, localText(kTextValue, value), localText(kTextDoubledValue, twice(value)));
  return true;
}

bool ChallengeLevelLayer::init(const DBBuild* building, int touchPriority) {
  if (!building) return false;
  Layer::init();
  setTouchPriority(touchPriority);
  const int nextId = buildingRow(*building).nextLevelId;
  // A negative id means that there is no further level. The page then shows the building as it is
  // now and leaves the values out.
  showBuildingOn(*Rows(this).add<Sprite>(kPicture), nextId < 0 ? building->id() : nextId);
  if (nextId >= 0) setChallengeInfo(building->id(), nextId);
  return true;
}

void ChallengeLevelLayer::setChallengeInfo(int buildingId, int nextId) {
  const int now = arenaValueOf(buildingId), next = arenaValueOf(nextId);
  // With a yield of 300 now and 450 at the next level, the lines get the pairs 300, 450 and 600,
  // 900.
  addValues(*this, localText(kTextValueRises, now, next),
            localText(kTextDoubledValueRises, twice(now), twice(next)));
}

}  // namespace game

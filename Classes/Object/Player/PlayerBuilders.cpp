#include "Classes/Object/Player/PlayerBuilders.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Object/Player/VIPHelper.h"

namespace game {
namespace {

// Rows of the constant table.
enum Constant { kDailyRaids = 23, kBuilderDiscount = 37 };
// The row of the consumption table that prices freeing a builder.
constexpr int kFreeBuilderPrice = 16;
// Its counter runs down from here as raids are bought.
constexpr int kRaidsForSale = 5;
// A house's slot with the table id that its builder works on.
constexpr int kJobSlot = 0;

std::vector<DBBuild*> houses() { return GetPlayer()->getBuildByTypeAll(BT_HOMES); }

DBBuild* tent() { return GetPlayer()->getBuildByType(BT_TENT); }

int busySeconds(const DBBuild& house) { return secondsUntil(lastTimeOf(house)); }

void keepBusyFor(DBBuild& house, int seconds) {
  house.set_lasttime(saturate(int64_t{global().now()} + seconds));
}

// Single precision is part of the rule: the difference can be a second.
int scaled(int seconds, float factor) { return truncated(static_cast<float>(seconds) * factor); }

// With the houses of one table id counted at their next level, if they have one.
float rateOfHouses(int upgradedTableId) {
  float rate = 1;
  for (const DBBuild* house : houses()) {
    const int next = buildingRow(*house).nextLevelId;
    const int counted = house->id() == upgradedTableId && next >= 0 ? next : house->id();
    rate *= static_cast<float>(functionRow(counted).param2) / -kWhole + 1;
  }
  return rate;
}

}  // namespace

DBBuild* PlayerBuilders::getIdleHouseBuilding() const {
  for (DBBuild* house : houses()) {
    if (lastTimeOf(*house) < global().now()) return house;
  }
  return nullptr;
}

DBBuild* PlayerBuilders::getMinCDTimeHouseBuilding() const {
  DBBuild* first = nullptr;
  for (DBBuild* house : houses()) {
    if (lastTimeOf(*house) >= global().now() && (!first || house->lasttime() < first->lasttime()))
      first = house;
  }
  return first;
}

bool PlayerBuilders::isHouseIdle(int createId) const {
  const DBBuild* house = GetPlayer()->GetBuildingByCreateId(createId);
  return !house || busySeconds(*house) == 0;
}

int PlayerBuilders::getHouseRetRecTime(int createId) const {
  const DBBuild* house = GetPlayer()->GetBuildingByCreateId(createId);
  return house && slotOf(*house, kJobSlot) >= 0 ? busySeconds(*house) : 0;
}

float PlayerBuilders::getHouseAccRate() const { return rateOfHouses(kNone); }

float PlayerBuilders::getAfterHouseLevelUpAccRate(int createId) const {
  return rateOfHouses(GetPlayer()->getBuildIndexByCreateId(createId));
}

int PlayerBuilders::getBuildRecTime(int tableId, float rate) const {
  return scaled(GetTable().building.row(tableId).builderRestTime, rate);
}

void PlayerBuilders::setHouseBuildBusy(int tableId) {
  DBBuild* house = getIdleHouseBuilding();
  if (!house) house = getMinCDTimeHouseBuilding();
  if (!house) return;
  GetPlayer()->setBuildExdataByCreateIdAndIndex(house->createid(), kJobSlot, tableId);
  keepBusyFor(*house, getBuildRecTime(tableId, getHouseAccRate()));
}

void PlayerBuilders::resetBuilderBusyTime(float oldRate) {
  if (oldRate <= 0) return;
  const float change = getHouseAccRate() / oldRate;
  for (DBBuild* house : houses()) {
    if (const int left = busySeconds(*house)) keepBusyFor(*house, scaled(left, change));
  }
}

int PlayerBuilders::getFavoursLeft() const {
  return saturate(int64_t{GetPlayer()->GetExData(DayClearBuildCDTimes)} +
                  VIPHelper::GetExDataAddition(DayClearBuildCDTimes));
}

int PlayerBuilders::getResetCDGold(const DBBuild* house, bool discounted) const {
  const consumptionRecord& price = GetTable().consumption.row(kFreeBuilderPrice);
  const int64_t stepSeconds = price.param1;
  if (!house || stepSeconds < 1) return 0;
  const int64_t startedSteps = (busySeconds(*house) + stepSeconds - 1) / stepSeconds;
  const int gold = saturate(startedSteps * price.param2);
  if (!discounted) return gold;
  const float share = static_cast<float>(TableHelper::getConstValue(kBuilderDiscount)) / kWhole;
  return truncated(static_cast<float>(gold) * share + 0.5f);
}

int PlayerBuilders::getTentLevel() const { return tent() ? buildingRow(*tent()).level : 0; }

int PlayerBuilders::getInvaderCDTime() const { return tent() ? secondsUntil(lastTimeOf(*tent())) : 0; }

int PlayerBuilders::getShieldTime() const {
  return tent() ? secondsUntil(slotOf(*tent(), HF_EDF_SHIELD)) : 0;
}

void PlayerBuilders::setShieldTime(int end) {
  if (tent()) GetPlayer()->setBuildExdataByCreateIdAndIndex(tent()->createid(), HF_EDF_SHIELD, end);
}

int PlayerBuilders::getCanInvaderCount() const {
  const GamePlayer& player = *GetPlayer();
  const int64_t bought = int64_t{kRaidsForSale} - std::max(player.GetExData(BuyHomeFightTimes), 0);
  const int64_t left = TableHelper::getConstValue(kDailyRaids) + bought - player.GetExData(DayHomeFightTimes);
  return std::max(saturate(left), 0);
}

void PlayerBuilders::updateTentBuildingInfo() {
  if (!tent()) return;
  server().GetBuildingInfo(buildingKeyOf(*tent()), [](const BuildingInfo& reply) {
    if (reply.error() == ERR_OK) GetPlayer()->ResetBuilding(reply);
  });
}

int PlayerBuilders::getChanllengePrizeCDTime() const {
  return GetPlayer()->isHaveBuildByType(BT_ARENA) ? secondsUntil(global().ladderAwardTime) : kNone;
}

}  // namespace game

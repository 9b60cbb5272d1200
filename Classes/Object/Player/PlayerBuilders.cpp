/*
 * Tells when the builders in the player's houses are free, puts them to work, and reads the tent's
 * shield and raid times. Houses and tent belong to GamePlayer and are looked up on each call, so
 * nothing is stored here. Busy and shield times are kept as end moments and turned into seconds
 * left only when asked for. Choosing, resting and pricing are left to free functions such as
 * nextBuilder and restFactor, which get the building list passed in.
 */
#include "Classes/Object/Player/PlayerBuilders.h"

#include "Classes/Core/Durations.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/VIPHelper.h"
#include "Classes/Rules/Builders.h"
#include "Classes/Rules/Raids.h"

namespace game {
namespace {

// Null for a player without a tent, so each caller checks before use.
DBBuild* tent() { return GetPlayer()->getBuildByType(BT_TENT); }

int busySeconds(const DBBuild& house) { return secondsUntil(lastTimeOf(house)); }

}  // namespace

DBBuild* PlayerBuilders::getIdleHouseBuilding() const {
  DBBuild* next = nextBuilder(GetPlayer()->buildings(), global().now());
  // nextBuilder may name a house that is still busy. One whose time ends exactly now counts as
  // busy too, which matches the `>=` in getMinCDTimeHouseBuilding.
  return next && lastTimeOf(*next) < global().now() ? next : nullptr;
}

DBBuild* PlayerBuilders::getMinCDTimeHouseBuilding() const {
  DBBuild* first = nullptr;
  for (DBBuild* house : GetPlayer()->getBuildByTypeAll(BT_HOMES)) {
    if (lastTimeOf(*house) >= global().now() && (!first || house->lasttime() < first->lasttime()))
      first = house;
  }
  return first;
}

bool PlayerBuilders::isHouseIdle(int createId) const {
  const DBBuild* house = GetPlayer()->GetBuildingByCreateId(createId);
  // An unknown id counts as idle.
  return !house || busySeconds(*house) == 0;
}

int PlayerBuilders::getHouseRetRecTime(int createId) const {
  const DBBuild* house = GetPlayer()->GetBuildingByCreateId(createId);
  // Without extra values or with a negative job slot the answer is 0, even if the house's time
  // still lies ahead.
  return house && !house->exdata().empty() && slotOf(*house, kJobSlot) >= 0 ? busySeconds(*house) : 0;
}

float PlayerBuilders::getHouseAccRate() const { return restFactor(GetPlayer()->buildings()); }

float PlayerBuilders::getAfterHouseLevelUpAccRate(int createId) const {
  // restFactor works on the list, so the house is named by its position there and not by its
  // create id.
  return restFactor(GetPlayer()->buildings(), GetPlayer()->getBuildIndexByCreateId(createId));
}

int PlayerBuilders::getBuildRecTime(int tableId, float rate) const {
  return restSeconds(GetTable().building.row(tableId), rate);
}

void PlayerBuilders::setHouseBuildBusy(int tableId) {
  // Asks nextBuilder just as getIdleHouseBuilding does, so the house that was offered as idle is
  // the one that gets the job.
  if (DBBuild* house = nextBuilder(GetPlayer()->buildings(), global().now()))
    employ(*house, GetTable().building.row(tableId), getHouseAccRate(), global().now());
}

void PlayerBuilders::resetBuilderBusyTime(float oldRate) {
  rescaleRests(GetPlayer()->buildings(), oldRate, global().now());
}

int PlayerBuilders::getFavoursLeft() const { return VIPHelper::GetAllowanceLeft(DayClearBuildCDTimes); }

int PlayerBuilders::getResetCDGold(const DBBuild* house, bool discounted) const {
  return house ? wakingPrice(*house, discounted, global().now()) : 0;
}

int PlayerBuilders::getTentLevel() const { return tent() ? buildingRow(*tent()).level : 0; }

int PlayerBuilders::getInvaderCDTime() const { return tent() ? secondsUntil(lastTimeOf(*tent())) : 0; }

int PlayerBuilders::getShieldTime() const {
  return tent() ? secondsUntil(slotOf(*tent(), HF_EDF_SHIELD)) : 0;
}

void PlayerBuilders::setShieldTime(int end) {
  // `end` is a moment, not a length: getShieldTime counts the seconds until it.
  if (tent()) GetPlayer()->setBuildExdataByCreateIdAndIndex(tent()->createid(), HF_EDF_SHIELD, end);
}

int PlayerBuilders::getCanInvaderCount() const {
  return raidsLeft(GetPlayer()->GetExData(DayHomeFightTimes), GetPlayer()->GetExData(BuyHomeFightTimes));
}

void PlayerBuilders::updateTentBuildingInfo() {
  if (!tent()) return;
  const auto store = [sent = GetPlayer()->stateReader.sent()](const BuildingInfo& reply) {
    StateReader& reader = GetPlayer()->stateReader;
    // A refusal leaves the stored tent as it is and only marks the city as doubtful, as a failed
    // request does below.
    if (reply.error() != ERR_OK) return reader.doubt(kFetchCity);
    GetPlayer()->ResetBuilding(reply);
    reader.doubtIfOvertaken(kFetchCity, sent);
  };
  server().GetBuildingInfo(buildingKeyOf(*tent()), store, [] {
    GetPlayer()->stateReader.doubt(kFetchCity);
    return true;
  });
}

int PlayerBuilders::getChanllengePrizeCDTime() const {
  // Without an arena the answer is kNone, which keeps it apart from 0 seconds left.
  return GetPlayer()->isHaveBuildByType(BT_ARENA) ? secondsUntil(global().ladderAwardTime) : kNone;
}

}  // namespace game

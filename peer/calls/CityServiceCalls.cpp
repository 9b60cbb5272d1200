#include "peer/calls/CityServiceCalls.h"

#include "peer/rules/City.h"
#include "peer/rules/Conditions.h"

namespace peer {
namespace {

constexpr int kFirstTeaHour = 12;
constexpr int kLastTeaHour = 21;

// The smithy's heat: seconds that each strengthening adds and time takes away. Too much of it locks the forge
// until it has cooled completely.
class Forge {
 public:
  Forge(DBBuild& smithy, int64_t now) : smithy_(smithy), now_(now) {
    const int64_t elapsed = now - since();
    if (elapsed >= heat()) {
      quench();
    } else if (const int step = constant(kSmithyStepSeconds); !locked() && step > 0) {
      const int64_t cooled = elapsed - elapsed % step;
      set(since() + cooled, heat() - cooled, false);
    }
  }

  bool locked() const { return slotOf(smithy_, ExDataStrengthenCount) == 1; }
  int64_t secondsLeft() const { return since() + heat() - now_; }
  void quench() { set(0, 0, false); }

  void use(int spareUses) {
    const int64_t step = constant(kSmithyStepSeconds);
    set(heat() == 0 ? now_ : since(), heat() + step, false);
    if (secondsLeft() >= step * spareUses + constant(kSmithySpareSeconds)) set(since(), heat(), true);
  }

 private:
  int64_t since() const { return slotOf(smithy_, ExDataFirstStrengthenTime); }
  int64_t heat() const { return slotOf(smithy_, ExDataTotalTime); }

  void set(int64_t since, int64_t heat, bool locked) {
    setSlot(smithy_, ExDataStrengthenCount, locked);
    setSlot(smithy_, ExDataFirstStrengthenTime, since);
    setSlot(smithy_, ExDataTotalTime, heat);
  }

  DBBuild& smithy_;
  int64_t now_;
};

}  // namespace

ErrorCodes CityServiceCalls::levy(int key, bool forced) {
  DBBuild* hall = buildingAt(player(), key, {BT_BASE});
  if (!hall) return ERR_BUILDING_NO_SERVICE;
  const ExDataDefine counter = forced ? DayCityImposeForce : DayCityImpose;
  const int64_t today = player().exData(counter);
  if (today >= (forced ? MaxForceImposeCount + vipAddition(player(), counter) : MaxNormalImposeCount)) {
    return ERR_BUILDING_IMPOSE_COUNT;
  }
  if (forced) {
    const game::consumptionRecord& prices = rowOf(GetTable().consumption, BuyCityImpose);
    if (const ErrorCodes error = booked().charge(PDT_GOLD, prices.param1 + prices.param2 * today))
      return error;
  } else {
    const bool waits = rowOf(GetTable().vip, player().attribute(PDT_VIPLEVEL)).levyWithoutCooldown != 1;
    const int64_t elapsed = world().now() - hall->lasttime();
    if (waits && elapsed < ImposeIntervalTime) return ERR_BUILDING_IMPOSE_TIME_LIMIT;
    hall->set_lasttime(world().now());
  }
  const game::buildingfuncRecord& yield = functionOf(*hall);
  booked().gain(yield.param1, world().leagues.raised(player(), LS_IMPOSE_ADDITION, yield.param2));
  booked().count(counter);
  pushed().count(forced ? AllCityImposeForce : AllCityImpose);
  return ERR_OK;
}

ErrorCodes CityServiceCalls::collect(int key) {
  DBBuild* producer = buildingAt(player(), key, {BT_MINES, BT_LUMBERYARD});
  if (!producer) return ERR_BUILDING_NO_SERVICE;
  const PlayerDataType resource = kindOf(*producer).buildType == BT_MINES ? PDT_STONE : PDT_WOOD;
  const int ready =
      world().leagues.raised(player(), LS_BUILD_PRODUCE_ADDITION, readyToCollect(*producer, world().now()));
  if (ready < 1) return ERR_NOT_ENOUGH_RESOURCE;
  const int taken = std::min(ready, storageLimit(player(), resource) - player().attribute(resource));
  if (taken < 1) return ERR_COLLECT_RESORCE_FULL;
  booked().gain(resource, taken);
  setSlot(*producer, kStock, ready - taken);
  producer->set_lasttime(world().now());
  pushed().count(AllCityCollect);
  return ERR_OK;
}

ErrorCodes CityServiceCalls::drinkTea(int key) {
  const DBBuild* pavilion = buildingAt(player(), key, {BT_PAVILION});
  const int hour = calendarTime(world().now()).tm_hour;
  if (!pavilion || hour < kFirstTeaHour || hour > kLastTeaHour) return ERR_BUILDING_NO_SERVICE;
  if (player().exData(DayDrinkTeaCount) >= MaxDayDrinkTeaCount + vipAddition(player(), DayDrinkTeaCount)) {
    return ERR_DAY_DRINK_TEA_COUNT_ENOUGH;
  }
  const int stamina = functionOf(*pavilion).param2;
  if (player().attribute(PDT_PHYSICAL) > kMostStamina - stamina) return ERR_EXCEED_THE_UP_LIMIT;
  booked().gain(PDT_PHYSICAL, stamina);
  booked().count(DayDrinkTeaCount);
  pushed().count(AllCityTea);
  return ERR_OK;
}

// A negative slot leaves the tower without a guard.
ErrorCodes CityServiceCalls::guard(int key, int bag, int slot) {
  DBBuild* tower = buildingAt(player(), key, {BT_TOWER, BT_STONETOWER});
  if (!tower) return ERR_BUILDING_NO_SERVICE;
  DBItem* hero = nullptr;
  if (slot >= 0) {
    if (bag != HERO && bag != HEROUSED) return ERR_INVALID_BAG_TYPE;
    hero = player().itemAt(static_cast<PlayerBagType>(bag), slot);
    if (!hero) return ERR_HERO_NOT_EXIST;
    const int64_t post = extra(*hero, HEDT_DEFENCE);
    if (post != PlayerState::kNone && post != tower->createid()) return ERR_HERO_POSITION;
  }
  if (DBItem* relieved = player().heroById(slotOf(*tower, kTowerGuard))) {
    setExtra(*relieved, HEDT_DEFENCE, PlayerState::kNone);
  }
  setSlot(*tower, kTowerGuard, hero ? static_cast<int64_t>(hero->id()) : PlayerState::kNone);
  if (hero) setExtra(*hero, HEDT_DEFENCE, tower->createid());
  return ERR_OK;
}

ErrorCodes CityServiceCalls::TowerFillRes(Int key) {
  DBBuild* tower = buildingAt(player(), key, {BT_TOWER, BT_STONETOWER});
  if (!tower) return ERR_BUILDING_NO_SERVICE;
  const PlayerDataType resource = kindOf(*tower).buildType == BT_TOWER ? PDT_WOOD : PDT_STONE;
  const int64_t stock = slotOf(*tower, kTowerAmmunition);
  if (stock >= functionOf(*tower).ammoCapacity) return ERR_EXCEED_THE_UP_LIMIT;
  const int64_t added =
      std::min<int64_t>(functionOf(*tower).ammoCapacity - stock, player().attribute(resource));
  if (added < 1) return ERR_NOT_ENOUGH_RESOURCE;
  booked().pay(resource, added);
  setSlot(*tower, kTowerAmmunition, stock + added);
  return ERR_OK;
}

BuildingOperateResult CityServiceCalls::EquipEnhance(Int key, const long long& itemId) {
  DBItem* piece = player().itemById(EQUIP, itemId);
  BuildingOperateResult reply = cityReply(enhance(key, piece));
  if (reply.error() == ERR_OK) reply.add_datas(extra(*piece, EEDT_ENHANCELEVEL));
  return reply;
}

ErrorCodes CityServiceCalls::enhance(int key, DBItem* piece) {
  DBBuild* smithy = buildingAt(player(), key, {BT_SMITHY});
  if (!smithy) return ERR_BUILDING_NO_SERVICE;
  if (!piece) return ERR_ITEM_DO_NOT_EXIST;
  Forge forge(*smithy, world().now());
  if (forge.locked()) return ERR_BUILDING_STRENGTHEN_COUNT;
  const auto& kind = rowOf(GetTable().equipment, rowOf(GetTable().item, piece->tableid()).linkId);
  const int level = extra(*piece, EEDT_ENHANCELEVEL);
  if (level >= kind.maxEnhance) return ERR_ENHANCE_LEVEL_MAX;
  if (level >= player().attribute(PDT_LEVEL)) return ERR_ENHANCE_LEVEL_CAN_NOT_MORE_PLAYER_LEVEL;
  const int price = kind.enhanceBaseCost + kind.enhanceStepCost * level;
  if (const ErrorCodes error = booked().charge(PDT_MONEY, price)) return error;

  const auto& odds = rowOf(GetTable().enhanceRule, kindOf(*smithy).level - 1).hitRate;
  const int gained = 1 + std::max(drawIndex(world().dice, odds), 0);
  setExtra(*piece, EEDT_ENHANCELEVEL,
           std::min({level + gained, kind.maxEnhance, player().attribute(PDT_LEVEL)}));
  forge.use(vipAddition(player(), EquipEnhanceCount));
  pushed().count(AllEquipEnhance);
  return ERR_OK;
}

ErrorCodes CityServiceCalls::coolSmithy(int key) {
  DBBuild* smithy = buildingAt(player(), key, {BT_SMITHY});
  if (!smithy) return ERR_BUILDING_NO_SERVICE;
  Forge forge(*smithy, world().now());
  if (!forge.locked()) return ERR_BUY_CD_NOT_NEED;
  const int64_t minutes = forge.secondsLeft() / kSecondsPerMinute;
  // Pushed, as the price falls with time and the client's may be a minute old.
  if (const ErrorCodes error = pushed().charge(PDT_GOLD, minutes > 0 ? minutes + 1 : 0)) return error;
  forge.quench();
  return ERR_OK;
}

}  // namespace peer

/*
 * Serves the calls on a player's buildings. A method finds the building by key and kind, runs its
 * checks, then takes the price and writes the result, so that a refusal comes before the change.
 * Gains, prices and counters go through booked() and pushed(), while times, stock and guards are
 * written straight into the building's record. A tower post is stored twice, in the tower's slot
 * and in the hero's extra data, and guard() keeps the two in step.
 */
#include "peer/calls/CityServiceCalls.h"

#include "Classes/Rules/Forge.h"
#include "Classes/Rules/Services.h"
#include "Classes/Rules/Yields.h"
#include "peer/rules/City.h"

namespace peer {
ErrorCodes CityServiceCalls::levy(int key, bool forced) {
  DBBuild* hall = buildingAt(player(), key, {BT_BASE});
  if (!hall) return ERR_BUILDING_NO_SERVICE;
  const ExDataDefine counter = forced ? DayCityImposeForce : DayCityImpose;
  const int today = player().exData(counter), vipLevel = player().attribute(PDT_VIPLEVEL);
  if (today >= game::leviesPerDay(forced, vipLevel)) return ERR_BUILDING_IMPOSE_COUNT;
  if (forced) {
    // Priced by the count before this levy, so with none counted yet the price is the one for 0.
    if (const ErrorCodes error = booked().charge(PDT_GOLD, game::forcedLevyPrice(today))) return error;
  } else {
    const int64_t elapsed = world().now() - static_cast<int64_t>(hall->lasttime());
    if (elapsed < game::levyPause(vipLevel)) return ERR_BUILDING_IMPOSE_TIME_LIMIT;
    // Only an ordinary levy restarts the pause, and only after the last check that can fail. A
    // forced one leaves the time alone and so does not delay the next ordinary one.
    hall->set_lasttime(world().now());
  }
  const game::buildingfuncRecord& yield = functionRow(*hall);
  booked().gain(game::producedItem(yield),
                world().leagues.raised(player(), LS_IMPOSE_ADDITION, game::levyYield(yield)));
  booked().count(counter);
  pushed().count(forced ? AllCityImposeForce : AllCityImpose);
  return ERR_OK;
}

// It tells the amounts, as the client has counted them by its own clock.
BuildingOperateResult CityServiceCalls::CityCollect(Int key) {
  int taken = 0, left = 0;
  BuildingOperateResult reply = cityReply(collect(key, taken, left));
  for (const int amount : {taken, left}) reply.add_datas(amount);
  return reply;
}

ErrorCodes CityServiceCalls::collect(int key, int& taken, int& left) {
  DBBuild* producer = buildingAt(player(), key, {BT_MINES, BT_LUMBERYARD});
  if (!producer) return ERR_BUILDING_NO_SERVICE;
  const PlayerDataType resource = game::resourceOf(*producer);
  const int ready = world().leagues.raised(player(), LS_BUILD_PRODUCE_ADDITION,
                                           game::readyToCollect(*producer, world().now()));
  if (ready < 1) return ERR_NOT_ENOUGH_RESOURCE;
  // Takes what the store has room for. With 500 ready, a limit of 1000 and 700 in store, 300 are
  // taken and 200 stay behind. A store at or over its limit gives 0 or less, which is refused
  // below.
  taken = std::min(ready, storageLimit(player(), resource) - player().attribute(resource));
  if (taken < 1) return ERR_COLLECT_RESORCE_FULL;
  left = ready - taken;
  booked().gain(resource, taken);
  setSlot(*producer, kStockSlot, left);
  // Written together with the stock slot, since the remainder just stored accounts for the time up
  // to now.
  producer->set_lasttime(world().now());
  pushed().count(AllCityCollect);
  return ERR_OK;
}

ErrorCodes CityServiceCalls::drinkTea(int key) {
  const DBBuild* pavilion = buildingAt(player(), key, {BT_PAVILION});
  if (!pavilion || !game::isTeaTime(world().now())) return ERR_BUILDING_NO_SERVICE;
  if (player().exData(DayDrinkTeaCount) >= game::teasPerDay(player().attribute(PDT_VIPLEVEL)))
    return ERR_DAY_DRINK_TEA_COUNT_ENOUGH;
  const int stamina = effectOf(*pavilion);
  // Refused rather than cut to the limit. If a tea gives 50 and the limit is 200, a player at 150
  // may drink and one at 151 may not.
  if (player().attribute(PDT_PHYSICAL) > game::kMostStamina - stamina) return ERR_EXCEED_THE_UP_LIMIT;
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
    // The hero may be free or already at this tower. One who guards another tower must be relieved
    // there first.
    const int64_t post = extra(*hero, HEDT_DEFENCE);
    if (post != PlayerState::kNone && post != tower->createid()) return ERR_HERO_POSITION;
  }
  // The old guard is cleared before the new one is written. When the same hero is posted again,
  // the other order would wipe his post.
  if (DBItem* relieved = player().heroById(slotOf(*tower, kGuardSlot))) {
    setExtra(*relieved, HEDT_DEFENCE, PlayerState::kNone);
  }
  setSlot(*tower, kGuardSlot, hero ? static_cast<int64_t>(hero->id()) : PlayerState::kNone);
  if (hero) setExtra(*hero, HEDT_DEFENCE, tower->createid());
  return ERR_OK;
}

ErrorCodes CityServiceCalls::TowerFillRes(Int key) {
  DBBuild* tower = buildingAt(player(), key, {BT_TOWER, BT_STONETOWER});
  if (!tower) return ERR_BUILDING_NO_SERVICE;
  const PlayerDataType resource = game::resourceOf(*tower);
  const int missing = game::missingAmmunition(*tower);
  if (missing < 1) return ERR_EXCEED_THE_UP_LIMIT;
  // Fills as far as the player's resource goes: with 80 missing and 30 owned, 30 are added.
  const int added = std::min(missing, player().attribute(resource));
  if (added < 1) return ERR_NOT_ENOUGH_RESOURCE;
  booked().pay(resource, added);
  game::addAmmunition(*tower, added);
  return ERR_OK;
}

BuildingOperateResult CityServiceCalls::EquipEnhance(Int key, const long long& itemId) {
  DBItem* piece = player().itemById(EQUIP, itemId);
  BuildingOperateResult reply = cityReply(enhance(key, piece));
  // enhance() refuses a null piece, so it is dereferenced only after ERR_OK.
  if (reply.error() == ERR_OK) reply.add_datas(extra(*piece, EEDT_ENHANCELEVEL));
  return reply;
}

ErrorCodes CityServiceCalls::enhance(int key, DBItem* piece) {
  DBBuild* smithy = buildingAt(player(), key, {BT_SMITHY});
  if (!smithy) return ERR_BUILDING_NO_SERVICE;
  if (!piece) return ERR_ITEM_DO_NOT_EXIST;
  game::Forge forge(*smithy, world().now());
  if (forge.isLocked()) return ERR_BUILDING_STRENGTHEN_COUNT;
  const auto& kind = rowOf(GetTable().equipment, rowOf(GetTable().item, piece->tableid()).linkId);
  const int level = extra(*piece, EEDT_ENHANCELEVEL);
  if (level >= kind.maxEnhance) return ERR_ENHANCE_LEVEL_MAX;
  if (level >= player().attribute(PDT_LEVEL)) return ERR_ENHANCE_LEVEL_CAN_NOT_MORE_PLAYER_LEVEL;
  if (const ErrorCodes error = booked().charge(PDT_MONEY, game::blowPrice(kind, level))) return error;

  const auto& odds = rowOf(GetTable().enhanceRule, buildingRow(*smithy).level - 1).hitRate;
  // One level is certain even when drawIndex gives a negative number, and index 2 gives three.
  const int gained = 1 + std::max(drawIndex(world().dice, odds), 0);
  // Both caps were checked to be above the old level, so at least one level is gained. From 18
  // with 3 gained, a maximum of 25 and a player of level 20, the piece ends at 20.
  setExtra(*piece, EEDT_ENHANCELEVEL,
           std::min({level + gained, kind.maxEnhance, player().attribute(PDT_LEVEL)}));
  forge.strike(vipAddition(player(), EquipEnhanceCount));
  pushed().count(AllEquipEnhance);
  return ERR_OK;
}

ErrorCodes CityServiceCalls::coolSmithy(int key) {
  DBBuild* smithy = buildingAt(player(), key, {BT_SMITHY});
  if (!smithy) return ERR_BUILDING_NO_SERVICE;
  game::Forge forge(*smithy, world().now());
  if (!forge.isLocked()) return ERR_BUY_CD_NOT_NEED;
  // Pushed, as the price falls with time and the client's may be a minute old.
  if (const ErrorCodes error = pushed().charge(PDT_GOLD, forge.quenchingPrice())) return error;
  forge.quench();
  return ERR_OK;
}

}  // namespace peer

/*
 * Changes the layout of the city: puts up, upgrades, moves and fells buildings, and manages the
 * builders' rest. build and upgrade first check the terms and the costs, then engage a builder or
 * charge gold for a house, and pay the costs once nothing can refuse any more. A builder is a
 * house whose lasttime says when his rest ends. employBuilder picks one, and wake, which
 * BuyBuilderRecoverTime also uses, ends a rest for gold.
 */
#include "peer/calls/BuildingCalls.h"

#include "Classes/Rules/Builders.h"
#include "Classes/Rules/Raids.h"
#include "peer/rules/City.h"
#include "peer/rules/SignIn.h"

namespace peer {

void BuildingCalls::OpenHome(Int) {
  // A second call does nothing, so the sign-in award falls due once.
  if (player().flag(ex_flag::kCityOpened)) return;
  booked().setFlag(ex_flag::kCityOpened);
  pushed().setFlag(ex_flag::kSignInAwardDue);
}

ErrorCodes BuildingCalls::build(int kindId, int row, int col, Waking waking) {
  const game::buildingRecord* kind = GetTable().building.find(kindId);
  // Construction starts at the lowest level; higher ones are reached through upgrade.
  if (!kind || kind->level > 1 || kind->buildType == BT_BASE || kind->buildType == BT_ITEM) {
    return ERR_BUILDING_CREATE_FAILED;
  }
  const int standing = static_cast<int>(buildingsOf(player(), kind->buildType).size());
  if (standing >= game::allowedCount(player().buildings(), kind->buildType)) return ERR_BUILDING_INCONFORMITY;
  if (!hasRoom(player(), *kind, row, col)) return ERR_BUILDING_CREATE_FAILED;
  // Costs are checked before a builder or gold is committed, but taken only after the building
  // stands.
  if (const ErrorCodes error = checkCosts(*kind)) return error;
  // A house needs no builder; its gold price depends on how many houses stand already.
  const ErrorCodes error = kind->buildType == BT_HOMES ? booked().charge(PDT_GOLD, game::housePrice(standing))
                                                       : employBuilder(*kind, waking);
  if (error) return error;
  erect(player(), *kind, row, col, world().now());
  payCosts(*kind);
  refillStores(player());
  return ERR_OK;
}

// For a producer it tells the stock, as the client has counted it by its own clock.
BuildingOperateResult BuildingCalls::BuildingUpgrade(Int key, Int wake, Int favour) {
  BuildingOperateResult reply = cityReply(upgrade(key, {wake != 0, favour != 0}));
  // Null for other kinds of building, whose reply carries no stock. The stock is added after a
  // refused upgrade too.
  if (const DBBuild* producer = buildingAt(player(), key, {BT_MINES, BT_LUMBERYARD}))
    reply.add_datas(saturate(slotOf(*producer, kStockSlot)));
  return reply;
}

ErrorCodes BuildingCalls::upgrade(int key, Waking waking) {
  DBBuild* building = player().buildingAt(key);
  if (!building) return ERR_BUILDING_NOT_EXIST;
  // Null at the highest level.
  const game::buildingRecord* next = game::nextLevelOf(buildingRow(*building));
  if (!next) return ERR_BUILDING_CANNOT_UPGRADE;
  if (game::obstacleTo(*next, player().buildings(), player().attribute(PDT_LEVEL)) != game::Obstacle::None)
    return ERR_LEVEL_INCONFORMITY;
  if (game::awaitsPractice(*building)) return ERR_YOU_MUST_WIN_ALL_PVE_HOME_FIGHT;
  if (const ErrorCodes error = checkCosts(*next)) return error;
  // Houses are extended by those who live in them.
  if (next->buildType != BT_HOMES) {
    if (const ErrorCodes error = employBuilder(*next, waking)) return error;
  }

  if (next->buildType == BT_MINES || next->buildType == BT_LUMBERYARD) {
    // Settles what the producer has yielded so far while it still has its old level and starting
    // time. Done after set_id, the time already passed would be valued at the new level.
    setSlot(*building, kStockSlot, game::readyToCollect(*building, world().now()));
    building->set_lasttime(world().now());
  }
  payCosts(*next);
  // Read before set_id, because extending a house can change the factor, and rescaleRests needs
  // the old one to convert the rests under way.
  const float oldFactor = game::restFactor(player().buildings());
  building->set_id(next->id);
  refillStores(player());
  if (next->buildType == BT_HOMES) game::rescaleRests(player().buildings(), oldFactor, world().now());
  return ERR_OK;
}

ErrorCodes BuildingCalls::move(int key, int row, int col) {
  DBBuild* building = player().buildingAt(key);
  if (!building) return ERR_BUILDING_NOT_EXIST;
  const game::buildingRecord& kind = buildingRow(*building);
  // The building is handed to hasRoom, unlike in build, since it already occupies ground itself.
  if (kind.buildType == BT_ITEM || !hasRoom(player(), kind, row, col, building))
    return ERR_BUILDING_MOVE_FAILED;
  building->set_row(row);
  building->set_col(col);
  return ERR_OK;
}

ErrorCodes BuildingCalls::fell(int key) {
  const DBBuild* tree = buildingAt(player(), key, {BT_ITEM});
  if (!tree) return ERR_BUILDING_CANNOT_DELETE;
  const game::buildingfuncRecord& terms = functionRow(*tree);
  const int currency = terms.storeType[game::kFellingCost], price = terms.storeAmount[game::kFellingCost];
  // Checked before the reward is booked, so the reward cannot help to pay for the felling.
  if (checkFunds(player(), currency, price)) return ERR_DO_NOT_HAVE_ENOUGH_RES_TO_COST;
  // tree is invalid from here on; terms is a table row and can still be read.
  eraseBy(*player().record.mutable_city()->mutable_buildings(), tree->createid(), &DBBuild::createid);
  booked().gain(terms.storeType[game::kFellingReward], terms.storeAmount[game::kFellingReward]);
  pushed().pay(currency, price);
  return ERR_OK;
}

ErrorCodes BuildingCalls::BuyBuilderRecoverTime(Int key, Int favour) {
  DBBuild* house = buildingAt(player(), key, {BT_HOMES});
  if (!house) return ERR_BUILDING_NOT_EXIST;
  // A rest that ends now or earlier leaves nothing to buy.
  if (static_cast<int64_t>(house->lasttime()) <= world().now()) return ERR_BUY_CD_NOT_NEED;
  return wake(*house, favour != 0);
}

ErrorCodes BuildingCalls::checkCosts(const game::buildingRecord& kind) {
  for (size_t k = 0; k < std::size(kind.costType); ++k) {
    // A negative type marks an unused cost entry. This only looks; payCosts takes the same
    // entries.
    if (kind.costType[k] >= 0 && checkFunds(player(), kind.costType[k], kind.costAmount[k])) {
      return ERR_BUILDING_NOT_ENOUGH_RESOURCE;
    }
  }
  return ERR_OK;
}

// Expects that checkCosts has passed, since it reports no failure.
void BuildingCalls::payCosts(const game::buildingRecord& kind) {
  for (size_t k = 0; k < std::size(kind.costType); ++k) {
    if (kind.costType[k] >= 0) booked().pay(kind.costType[k], kind.costAmount[k]);
    // The push of a recovery may have crossed this request, and undone what the client had booked.
    if (kind.costType[k] == PDT_BUILDERPHYSICAL) pushAttribute(PDT_BUILDERPHYSICAL);
  }
  booked().count(CityProsperity, game::prosperityGain(kind));
}

ErrorCodes BuildingCalls::employBuilder(const game::buildingRecord& kind, Waking waking) {
  const int64_t now = world().now();
  DBBuild* house = game::nextBuilder(player().buildings(), now);
  // The builder found may still be resting; he is accepted only if the player asked to wake him.
  if (!house || (static_cast<int64_t>(house->lasttime()) > now && !waking.wanted)) {
    return ERR_BUILDING_NOT_ENOUGH_PHYSICAL;
  }
  if (waking.wanted) {
    // Waking has to come before employ, because it sets lasttime to now and would overwrite a rest
    // entered there.
    if (const ErrorCodes error = wake(*house, waking.favour)) return error;
  }
  game::employ(*house, kind, game::restFactor(player().buildings()), now);
  return ERR_OK;
}

ErrorCodes BuildingCalls::wake(DBBuild& house, bool favour) {
  // The allowance is checked before the charge and used up after it, so a failed payment leaves it
  // whole.
  if (favour && allowanceLeft(player(), DayClearBuildCDTimes) < 1) return ERR_DISCOUNT_TIME_OVER;
  // The client has taken the price that its dialog showed, which may have fallen since.
  if (const ErrorCodes error = pushed().charge(PDT_GOLD, game::wakingPrice(house, favour, world().now())))
    return error;
  if (favour) booked().count(DayClearBuildCDTimes, -1);
  house.set_lasttime(world().now());
  return ERR_OK;
}

}  // namespace peer

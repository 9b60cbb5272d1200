#include "Classes/Object/Player/LeagueTecHelper.h"
#include "tests/agreement/RandomPlayer.h"

namespace game {
namespace {

constexpr int kNobody = -1;

struct Cell {
  int row, col;
};

std::optional<Cell> freeCell(RandomPlayer& player, int size, const DBBuild* moved = nullptr) {
  const Cell cell{2 + player.below(17 - size), 2 + player.below(27 - size)};
  for (const DBBuild& other : player.model.getCityInfo().citydata().buildings()) {
    const int otherSize = buildingRow(other).size;
    const bool apart = other.row() >= cell.row + size || cell.row >= other.row() + otherSize ||
                       other.col() >= cell.col + size || cell.col >= other.col() + otherSize;
    if (!apart && &other != moved) return {};
  }
  return cell;
}

bool affords(RandomPlayer& player, const buildingRecord& row) {
  return std::ranges::all_of(std::array{0, 1}, [&](int k) {
    return row.costType[k] < 0 || player.canPay(row.costType[k], row.costAmount[k]);
  });
}

struct Builder {
  bool paid = false;
  bool favour = false;
};

std::optional<Builder> wake(RandomPlayer& player, const DBBuild* house) {
  const int favours =
      player.model.GetExData(DayClearBuildCDTimes) + VIPHelper::GetExDataAddition(DayClearBuildCDTimes);
  const bool favour = favours > 0 && player.chance(50);
  if (!player.pay(PDT_GOLD, player.model.getResetCDGold(house, favour))) return {};
  if (favour) player.model.addExData(DayClearBuildCDTimes, -1);
  return Builder{true, favour};
}

std::optional<Builder> findBuilder(RandomPlayer& player, const buildingRecord& row) {
  if (row.buildType == BT_HOMES || player.model.getIdleHouseBuilding()) return Builder{};
  return wake(player, player.model.getMinCDTimeHouseBuilding());
}

bool build(RandomPlayer& player) {
  GamePlayer& model = player.model;
  std::vector<const buildingRecord*> offered;
  for (const buildingRecord& row : GetTable().building) {
    if (row.level == 1 && TableHelper::isCanBuildType(row.id) && affords(player, row) &&
        model.getBuildCountByType(row.buildType) < model.getBuildMaxCountByIndex(row.buildType)) {
      offered.push_back(&row);
    }
  }
  if (offered.empty()) return false;
  const buildingRecord& row = **player.oneOf(offered);
  const auto cell = freeCell(player, row.size);
  if (!cell || !player.pay(PDT_GOLD, model.getCreateBuildNeedGoldCount(row.id))) return false;
  const auto builder = findBuilder(player, row);
  if (!builder) return false;
  if (row.buildType != BT_HOMES) model.setHouseBuildBusy(row.id);
  model.BuildingCreate(row.id, cell->row, cell->col, builder->paid, builder->favour);
  model.AddBuilding(row.id, cell->row, cell->col, model.GenBuildingCreateId());
  model.deleteNeedResources(row.id);
  model.addCityProsperity(row.id);
  return true;
}

bool upgrade(RandomPlayer& player) {
  GamePlayer& model = player.model;
  const DBBuild* building = player.aBuilding(player.below(BT_ITEM));
  const buildingRecord* next = building ? GetTable().building[buildingRow(*building).nextLevelId] : nullptr;
  // A tent of level 1 waits for raids, which are no part of the model.
  if (!next || !affords(player, *next) || (next->buildType == BT_TENT && next->level == 2)) return false;
  if ((next->requireKind == 0 ? model.getBuildMaxLevelByType(BT_BASE) : model.level()) < next->requireLevel)
    return false;
  const auto builder = findBuilder(player, *next);
  if (!builder) return false;
  const int id = building->createid();
  const float oldRate = model.getHouseAccRate();
  model.BuildingUpgrade(buildingKeyOf(*building), builder->paid, builder->favour);
  model.deleteNeedResources(next->id);
  model.addCityProsperity(next->id);
  if (next->buildType == BT_MINES || next->buildType == BT_LUMBERYARD) {
    model.SetBuildngExData(id, 0, model.getCurrentCanCollectCount(id));
    model.setBuildLastTimeByCreateId(id, player.now());
  }
  model.SetBuildingId(id, next->id);
  if (next->buildType == BT_HOMES) {
    model.resetBuilderBusyTime(oldRate);
  } else {
    model.setHouseBuildBusy(next->id);
  }
  return true;
}

bool moveBuilding(RandomPlayer& player) {
  const DBBuild* building = player.aBuilding(player.below(BT_ITEM));
  const auto cell = building ? freeCell(player, buildingRow(*building).size, building) : std::nullopt;
  if (!cell) return false;
  player.model.BuildingMoveTo(buildingKeyOf(*building), cell->row, cell->col);
  player.model.MoveBuilding(building->createid(), cell->row, cell->col);
  return true;
}

bool fellTree(RandomPlayer& player) {
  const DBBuild* tree = player.aBuilding(BT_ITEM);
  if (!tree) return false;
  const buildingfuncRecord& terms = functionRow(tree->id());
  if (!player.canPay(terms.storeType[0], terms.storeAmount[0])) return false;
  server().BuildingDelete(buildingKeyOf(*tree),
                          [&terms, id = tree->createid()](const BuildingOperateResult& reply) {
                            expectAccepted(reply);
                            if (reply.error() != ERR_OK) return;
                            GetPlayer()->deleteBuilding(id);
                            GetPlayer()->addAttribute(terms.storeType[1], terms.storeAmount[1], true);
                          });
  return true;
}

bool offerForSale(RandomPlayer& player) {
  const DBBuild* building = player.aBuilding(player.below(BT_ITEM));
  if (building) player.model.BuildingSell(buildingKeyOf(*building));
  return building != nullptr;
}

bool wakeBuilder(RandomPlayer& player) {
  const DBBuild* house = player.aBuilding(BT_HOMES);
  const auto builder = player.model.isHouseIdle(house->createid()) ? std::nullopt : wake(player, house);
  if (!builder) return false;
  player.model.setBuildLastTimeByCreateId(house->createid(), player.now());
  server().BuyBuilderRecoverTime(buildingKeyOf(*house), builder->favour, expectAccepted);
  return true;
}

bool levy(RandomPlayer& player) {
  GamePlayer& model = player.model;
  const DBBuild& hall = *player.aBuilding(BT_BASE);
  const bool forced = !model.canLevy(hall.createid(), false);
  if (forced) {
    const int today = model.GetExData(DayCityImposeForce);
    const consumptionRecord& prices = GetTable().consumption.row(BuyCityImpose);
    if (today >= MaxForceImposeCount + VIPHelper::GetExDataAddition(DayCityImposeForce)) return false;
    if (!player.pay(PDT_GOLD, prices.param1 + prices.param2 * today)) return false;
  } else {
    model.setBuildLastTimeByCreateId(hall.createid(), player.now());
  }
  model.CityImpose(buildingKeyOf(hall), forced);
  int silver = functionRow(hall.id()).param2;
  LeagueTecHelper::calLevyUp(silver);
  model.addAttribute(functionRow(hall.id()).param1, silver);
  model.addExData(forced ? DayCityImposeForce : DayCityImpose, 1);
  return true;
}

bool collect(RandomPlayer& player) {
  GamePlayer& model = player.model;
  const DBBuild* producer = player.aBuilding(player.chance(50) ? BT_MINES : BT_LUMBERYARD);
  if (!producer) return false;
  const int resource = functionRow(producer->id()).param1;
  int ready = model.getCurrentCanCollectCount(producer->createid());
  LeagueTecHelper::calCollectUp(ready);
  const int taken = std::min(ready, player.roomFor(resource));
  if (taken < 1) return false;
  model.CityCollect(buildingKeyOf(*producer));
  model.addAttribute(resource, taken);
  model.SetBuildngExData(producer->createid(), 0, ready - taken);
  model.setBuildLastTimeByCreateId(producer->createid(), player.now());
  return true;
}

bool drinkTea(RandomPlayer& player) {
  const DBBuild* pavilion = player.aBuilding(BT_PAVILION);
  if (!pavilion || !player.model.canTea(pavilion->createid(), false)) return false;
  player.model.CityTea(buildingKeyOf(*pavilion));
  player.model.addAttribute(PDT_PHYSICAL, functionRow(pavilion->id()).param2);
  player.model.addExData(DayDrinkTeaCount, 1);
  return true;
}

bool feast(RandomPlayer& player) {
  GamePlayer& model = player.model;
  const DBBuild* tavern = player.aBuilding(BT_PUB);
  const int card = player.chance(25) ? TenTimes : OneTime;
  const int room = std::min(model.GetBagSpaceCount(HERO), model.GetBagSpaceCount(PIECE));
  if (!tavern || room < (card == TenTimes ? NeedTenBag : NeedOneBag)) return false;
  if (card == OneTime && !model.hasExFlag(FirstWine)) {
    model.SetExFlag(FirstWine, true);
  } else if (!player.pay(GetTable().card.row(card).costType, GetTable().card.row(card).costAmount)) {
    return false;
  }
  model.CityWine(buildingKeyOf(*tavern), card, {});
  return true;
}

bool fish(RandomPlayer& player) {
  const DBBuild* pond = player.aBuilding(BT_FISHPONDS);
  const maincardRecord& card = GetTable().card.row(FishSilver + player.below(3));
  PlayerBagType full;
  if (!pond || player.model.IsHaveFullBag(full)) return false;
  if (player.model.isFishFree(card.id) > 0 && !player.pay(card.costType, card.costAmount)) return false;
  player.model.CityFish(buildingKeyOf(*pond), card.id, {});
  return true;
}

bool postGuard(RandomPlayer& player) {
  GamePlayer& model = player.model;
  const DBBuild* tower = player.aBuilding(player.chance(50) ? BT_TOWER : BT_STONETOWER);
  const int bag = player.chance(50) ? HERO : HEROUSED;
  const DBItem* hero = player.chance(70) ? player.anItem(bag) : nullptr;
  if (!tower || (hero && itemExData(*hero, HEDT_DEFENCE) != kNobody)) return false;
  model.CityGuard(buildingKeyOf(*tower), bag, hero ? static_cast<int>(hero->bagindex()) : kNobody);
  for (const int each : {HERO, HEROUSED})
    model.SetBagItemExData(each, tower->exdata(0), HEDT_DEFENCE, kNobody);
  model.SetBuildngExData(tower->createid(), 0, hero ? static_cast<int64_t>(hero->id()) : kNobody);
  if (hero) model.SetBagItemExData(bag, hero->id(), HEDT_DEFENCE, tower->createid());
  return true;
}

bool fillTower(RandomPlayer& player) {
  const bool arrows = player.chance(50);
  const DBBuild* tower = player.aBuilding(arrows ? BT_TOWER : BT_STONETOWER);
  if (!tower) return false;
  const int resource = arrows ? PDT_WOOD : PDT_STONE;
  const int added = std::min(functionRow(tower->id()).ammoCapacity - slotOf(*tower, 1),
                             player.model.GetAttribute(resource));
  if (added < 1) return false;
  server().TowerFillRes(buildingKeyOf(*tower), expectAccepted);
  player.pay(resource, added);
  player.model.SetBuildngExData(tower->createid(), 1, slotOf(*tower, 1) + added);
  return true;
}

// The smithy's three values, as its screen settles them before every use.
struct Heat {
  Heat(const DBBuild& smithy, int now)
      : locked(slotOf(smithy, 0) == 1), since(slotOf(smithy, 1)), seconds(slotOf(smithy, 2)) {
    const int elapsed = now - since;
    const int drained = locked ? 0 : elapsed - elapsed % step;
    if (elapsed >= seconds) {
      clear();
    } else {
      since += drained;
      seconds -= drained;
    }
  }
  void clear() {
    locked = false;
    since = seconds = 0;
  }
  void store(DBBuild& smithy) const {
    for (const int slot : {0, 1, 2}) smithy.set_exdata(slot, std::array{int{locked}, since, seconds}[slot]);
  }

  const int step = TableHelper::getConstValue(14);
  bool locked;
  int since, seconds;
};

bool enhanceOnce(RandomPlayer& player, DBBuild& smithy) {
  const DBItem* piece = player.anItem(EQUIP);
  Heat heat(smithy, player.now());
  if (!piece || heat.locked) return false;
  const equipmentsRecord& row = GetTable().equipment.row(linkedId(tableIdOf(*piece)));
  const int level = itemExNumber(*piece, EEDT_ENHANCELEVEL);
  if (level >= std::min(row.maxEnhance, player.model.level())) return false;
  if (!player.pay(PDT_MONEY, row.enhanceBaseCost + row.enhanceStepCost * level)) return false;
  if (heat.seconds == 0) heat.since = player.now();
  heat.seconds += heat.step;
  heat.locked = heat.since + heat.seconds - player.now() >=
                heat.step * VIPHelper::GetExDataAddition(EquipEnhanceCount) + TableHelper::getConstValue(15);
  heat.store(smithy);
  player.model.EquipEnhance(buildingKeyOf(smithy), piece->id(), {});
  return true;
}

// Sometimes many times in a row, until the forge locks.
bool enhance(RandomPlayer& player) {
  bool any = false;
  for (int times = player.chance(20) ? 25 : 1; times > 0 && player.aBuilding(BT_SMITHY); --times) {
    any |= enhanceOnce(player, *player.aBuilding(BT_SMITHY));
    player.settle();
  }
  return any;
}

bool coolSmithy(RandomPlayer& player) {
  DBBuild* smithy = player.aBuilding(BT_SMITHY);
  if (!smithy) return false;
  Heat heat(*smithy, player.now());
  const int left = heat.since + heat.seconds - player.now();
  if (!heat.locked || left < 60 || !player.pay(PDT_GOLD, left / 60 + 1)) return false;
  player.model.RecoverStrengthenCount(buildingKeyOf(*smithy));
  heat.clear();
  heat.store(*smithy);
  return true;
}

bool buyShield(RandomPlayer& player) {
  const DBBuild* tent = player.aBuilding(BT_TENT);
  const int kind = player.below(HFBSCDT_COUNT);
  return tent && slotOf(*tent, 50 + kind) <= player.now() &&
         player.buy({BT_HOME_FIGHT_SHIELD, PDT_GOLD, TableHelper::getConstValue(25 + kind), kind, 1});
}

bool buyRaid(RandomPlayer& player) {
  const consumptionRecord& prices = GetTable().consumption.row(BuyHomeFightCount);
  const int left = player.model.GetExData(BuyHomeFightTimes);
  return left > 0 &&
         player.buy({BT_HOME_FIGHT_COUNT, PDT_GOLD, prices.param1 + prices.param2 * (5 - left), 0, 1});
}

// A raid has just ended, after which the client reads its tent.
bool endRaidPause(RandomPlayer& player) {
  const DBBuild* tent = player.aBuilding(BT_TENT);
  if (!tent) return false;
  player.command("timer", tent->row(), tent->col(), 1 + player.below(300));
  player.model.updateTentBuildingInfo();
  player.settle();
  const int minutes = (player.model.getInvaderCDTime() + 59) / 60;
  player.buy({BT_HOMT_FIGHT_CD, PDT_GOLD, minutes * GetTable().consumption.row(BuyPvPCD).param1, 0, 1});
  return true;
}

constexpr Move kMoves[] = {
    {"build", build, costs(PDT_MONEY, PDT_GOLD, PDT_WOOD, PDT_STONE, PDT_BUILDERPHYSICAL), "BuildingCreate"},
    {"upgrade", upgrade, costs(PDT_MONEY, PDT_GOLD, PDT_WOOD, PDT_STONE, PDT_BUILDERPHYSICAL),
     "BuildingUpgrade"},
    {"move a building", moveBuilding, kFree, "BuildingMoveTo"},
    {"fell a tree", fellTree,
     costs(PDT_MONEY, PDT_GOLD, PDT_PHYSICAL, PDT_BUILDERPHYSICAL, PDT_WOOD, PDT_STONE)},
    {"offer a building for sale", offerForSale, kFree, "BuildingSell"},
    {"wake a builder", wakeBuilder, costs(PDT_GOLD)},
    {"levy", levy, costs(PDT_GOLD), "CityImpose"},
    {"collect", collect, kFree, "CityCollect"},
    {"drink tea", drinkTea, kFree, "CityTea"},
    {"feast", feast, costs(PDT_MONEY, PDT_GOLD), "CityWine"},
    {"fish", fish, costs(PDT_MONEY, PDT_GOLD), "CityFish", kReadsBags},
    {"post a guard", postGuard, kFree, "CityGuard"},
    {"fill a tower", fillTower, costs(PDT_WOOD, PDT_STONE)},
    {"enhance", enhance, costs(PDT_MONEY), "EquipEnhance"},
    {"cool the smithy", coolSmithy, costs(PDT_GOLD), "RecoverStrengthenCount"},
    {"buy a shield", buyShield, costs(PDT_GOLD), "BuyObjects"},
    {"buy a raid", buyRaid, costs(PDT_GOLD), "BuyObjects"},
    {"end the raid pause", endRaidPause, costs(PDT_GOLD), "BuyObjects"},
};

}  // namespace

std::span<const Move> cityMoves() { return kMoves; }

}  // namespace game

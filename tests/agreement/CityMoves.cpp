/*
 * Lets a random player build, upgrade and use the buildings of a city, as moves in a table. A move
 * picks a building at random, checks in the model that the action is allowed and affordable, and
 * then calls the model; it returns false if nothing was asked for. Building and upgrading share
 * the search for a builder, who may first have to be woken for gold. Moves that need the outcome
 * of an earlier request settle in between.
 */
#include "Classes/Rules/Buildings.h"
#include "tests/agreement/RandomPlayer.h"

namespace game {
namespace {

// Stands both for a hero who guards no tower and, in CityGuard, for no hero being posted.
constexpr int kNobody = -1;

struct Cell {
  int row, col;
};

// Tries one random cell and gives up if it is taken, so an empty result does not mean that the
// city is full. Pass the building being moved as moved, so that its own old cells do not block it.
std::optional<Cell> freeCell(RandomPlayer& player, int size, const DBBuild* moved = nullptr) {
  // A larger size narrows the draw, so the building ends within the same bounds: size 3 gives rows
  // 2 to 15 and columns 2 to 25.
  const Cell cell{2 + player.below(17 - size), 2 + player.below(27 - size)};
  for (const DBBuild& other : player.model.getCityInfo().citydata().buildings()) {
    const int otherSize = buildingRow(other).size;
    // Buildings that only touch are apart: one at row 4 with size 2 leaves row 6 free.
    const bool apart = other.row() >= cell.row + size || cell.row >= other.row() + otherSize ||
                       other.col() >= cell.col + size || cell.col >= other.col() + otherSize;
    if (!apart && &other != moved) return {};
  }
  return cell;
}

bool affords(RandomPlayer& player, const buildingRecord& row) {
  return std::ranges::all_of(std::array{0, 1}, [&](int k) {
    // A negative cost type marks an unused cost.
    return row.costType[k] < 0 || player.canPay(row.costType[k], row.costAmount[k]);
  });
}

// Settles on the discount first, because the price depends on it. The result is empty if the
// player lacks the gold.
std::optional<BuilderFee> wake(RandomPlayer& player, const DBBuild* house) {
  const bool favour = player.model.getFavoursLeft() > 0 && player.chance(50);
  const int gold = player.model.getResetCDGold(house, favour);
  if (!player.canPay(PDT_GOLD, gold)) return {};
  return BuilderFee{.payGold = true, .useDiscount = favour, .gold = gold};
}

std::optional<BuilderFee> findBuilder(RandomPlayer& player, const buildingRecord& row) {
  // Houses need no builder, and an idle builder costs nothing; a default fee stands for both.
  // Otherwise the builder with the shortest wait is woken.
  if (row.buildType == BT_HOMES || player.model.getIdleHouseBuilding()) return BuilderFee{};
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
  // Looks for a builder only once a cell is found; either one missing ends the move.
  const auto builder = cell ? findBuilder(player, row) : std::nullopt;
  return builder && model.BuildingCreate(row.id, cell->row, cell->col, *builder) >= 0;
}

bool upgrade(RandomPlayer& player) {
  GamePlayer& model = player.model;
  // Draws a type below BT_ITEM, the type that fellTree uses, so trees are never upgraded.
  const DBBuild* building = player.aBuilding(player.below(BT_ITEM));
  const buildingRecord* next = building ? GetTable().building[buildingRow(*building).nextLevelId] : nullptr;
  // A tent of level 1 waits for raids, which are no part of the model.
  if (!next || !affords(player, *next) || (next->buildType == BT_TENT && next->level == 2)) return false;
  // Kind 0 compares the required level with the highest BT_BASE building, other kinds with the
  // player's own level.
  if ((next->requireKind == 0 ? model.getBuildMaxLevelByType(BT_BASE) : model.level()) < next->requireLevel)
    return false;
  const auto builder = findBuilder(player, *next);
  return builder && model.BuildingUpgrade(buildingKeyOf(*building), *builder);
}

bool moveBuilding(RandomPlayer& player) {
  const DBBuild* building = player.aBuilding(player.below(BT_ITEM));
  const auto cell = building ? freeCell(player, buildingRow(*building).size, building) : std::nullopt;
  if (cell) player.model.BuildingMoveTo(buildingKeyOf(*building), cell->row, cell->col);
  return cell.has_value();
}

bool fellTree(RandomPlayer& player) {
  const DBBuild* tree = player.aBuilding(BT_ITEM);
  if (!tree) return false;
  const buildingfuncRecord& terms = functionRow(tree->id());
  if (!player.canPay(terms.storeType[0], terms.storeAmount[0])) return false;
  player.model.BuildingDelete(buildingKeyOf(*tree), [](bool) {});
  return true;
}

bool offerForSale(RandomPlayer& player) {
  const DBBuild* building = player.aBuilding(player.below(BT_ITEM));
  if (building) player.model.BuildingSell(buildingKeyOf(*building));
  return building != nullptr;
}

bool wakeBuilder(RandomPlayer& player) {
  const DBBuild* house = player.aBuilding(BT_HOMES);
  const auto fee = wake(player, house);
  return fee && player.model.BuyBuilderRecoverTime(buildingKeyOf(*house), *fee);
}

bool levy(RandomPlayer& player) {
  const DBBuild& hall = *player.aBuilding(BT_BASE);
  // Tries for a regular levy first and forces one only when the model refuses that.
  const bool forced = !player.model.canLevy(hall.createid(), false);
  return player.model.CityImpose(buildingKeyOf(hall), forced) > 0;
}

bool collect(RandomPlayer& player) {
  const DBBuild* producer = player.aBuilding(player.chance(50) ? BT_MINES : BT_LUMBERYARD);
  return producer && player.model.CityCollect(buildingKeyOf(*producer)) > 0;
}

bool drinkTea(RandomPlayer& player) {
  const DBBuild* pavilion = player.aBuilding(BT_PAVILION);
  return pavilion && player.model.CityTea(buildingKeyOf(*pavilion)) > 0;
}

bool feast(RandomPlayer& player) {
  GamePlayer& model = player.model;
  const DBBuild* tavern = player.aBuilding(BT_PUB);
  const int card = player.chance(25) ? TenTimes : OneTime;
  // Both bags need the room, so the fuller one decides.
  const int room = std::min(model.GetBagSpaceCount(HERO), model.GetBagSpaceCount(PIECE));
  return tavern && room >= (card == TenTimes ? NeedTenBag : NeedOneBag) &&
         model.CityWine(buildingKeyOf(*tavern), card, {});
}

bool fish(RandomPlayer& player) {
  const DBBuild* pond = player.aBuilding(BT_FISHPONDS);
  PlayerBagType full;
  return pond && !player.model.IsHaveFullBag(full) &&
         player.model.CityFish(buildingKeyOf(*pond), FishSilver + player.below(3), {});
}

bool postGuard(RandomPlayer& player) {
  const DBBuild* tower = player.aBuilding(player.chance(50) ? BT_TOWER : BT_STONETOWER);
  const int bag = player.chance(50) ? HERO : HEROUSED;
  const DBItem* hero = player.chance(70) ? player.anItem(bag) : nullptr;
  // A hero who already guards a tower is not posted again. With no hero drawn, the request carries
  // kNobody in place of a bag slot.
  if (!tower || (hero && itemExData(*hero, HEDT_DEFENCE) != kNobody)) return false;
  player.model.CityGuard(buildingKeyOf(*tower), bag, hero ? static_cast<int>(hero->bagindex()) : kNobody);
  return true;
}

bool fillTower(RandomPlayer& player) {
  const DBBuild* tower = player.aBuilding(player.chance(50) ? BT_TOWER : BT_STONETOWER);
  if (!tower || player.model.GetAttribute(buildTypeOf(*tower) == BT_TOWER ? PDT_WOOD : PDT_STONE) < 1)
    return false;
  return player.model.TowerFillRes(buildingKeyOf(*tower));
}

// Sometimes many times in a row, until the forge locks.
bool enhance(RandomPlayer& player) {
  bool any = false;
  for (int times = player.chance(20) ? 25 : 1; times > 0; --times) {
    // Looked up again in each round, because the replies settled below may have changed the
    // buildings and the bag.
    const DBBuild* smithy = player.aBuilding(BT_SMITHY);
    const DBItem* piece = smithy ? player.anItem(EQUIP) : nullptr;
    any |= piece && player.model.EquipEnhance(buildingKeyOf(*smithy), static_cast<int64_t>(piece->id()), {});
    player.settle();
  }
  return any;
}

bool coolSmithy(RandomPlayer& player) {
  const DBBuild* smithy = player.aBuilding(BT_SMITHY);
  return smithy && player.model.RecoverStrengthenCount(buildingKeyOf(*smithy));
}

bool buyShield(RandomPlayer& player) {
  const DBBuild* tent = player.aBuilding(BT_TENT);
  const int kind = player.below(HFBSCDT_COUNT);
  // The slot holds the time at which this kind of shield ends, so a running one is not bought
  // again. Kind 2 uses slot 52 and price constant 27.
  return tent && slotOf(*tent, 50 + kind) <= player.now() &&
         player.buy({BT_HOME_FIGHT_SHIELD, PDT_GOLD, TableHelper::getConstValue(25 + kind), kind, 1});
}

bool buyRaid(RandomPlayer& player) {
  const consumptionRecord& prices = GetTable().consumption.row(BuyHomeFightCount);
  const int left = player.model.GetExData(BuyHomeFightTimes);
  // Each raid already bought raises the price: with 5 left it is param1, with 3 left param1 + 2 *
  // param2.
  return left > 0 &&
         player.buy({BT_HOME_FIGHT_COUNT, PDT_GOLD, prices.param1 + prices.param2 * (5 - left), 0, 1});
}

// A raid has just ended, after which the client reads its tent.
bool endRaidPause(RandomPlayer& player) {
  const DBBuild* tent = player.aBuilding(BT_TENT);
  if (!tent) return false;
  player.command("timer", tent->row(), tent->col(), 1 + player.below(300));
  // The command changed the timer on the server only, so the model has to read the tent again
  // before the wait is priced.
  player.model.updateTentBuildingInfo();
  player.settle();
  // Rounds up to whole minutes: 60 seconds cost one, 61 cost two.
  const int minutes = (player.model.getInvaderCDTime() + 59) / 60;
  player.buy({BT_HOMT_FIGHT_CD, PDT_GOLD, minutes * GetTable().consumption.row(BuyPvPCD).param1, 0, 1});
  // Counts as a move whether or not the purchase went through, since the command has already
  // changed the tent.
  return true;
}

constexpr Move kMoves[] = {
    {"build", build, costs(PDT_MONEY, PDT_GOLD, PDT_WOOD, PDT_STONE, PDT_BUILDERPHYSICAL), "BuildingCreate"},
    {"upgrade", upgrade, costs(PDT_MONEY, PDT_GOLD, PDT_WOOD, PDT_STONE, PDT_BUILDERPHYSICAL),
     "BuildingUpgrade"},
    {"move a building", moveBuilding, kFree, "BuildingMoveTo"},
    {"fell a tree", fellTree,
     costs(PDT_MONEY, PDT_GOLD, PDT_PHYSICAL, PDT_BUILDERPHYSICAL, PDT_WOOD, PDT_STONE), "BuildingDelete"},
    {"offer a building for sale", offerForSale, kFree, "BuildingSell"},
    {"wake a builder", wakeBuilder, costs(PDT_GOLD), "BuyBuilderRecoverTime"},
    {"levy", levy, costs(PDT_GOLD), "CityImpose"},
    {"collect", collect, kFree, "CityCollect"},
    {"drink tea", drinkTea, kFree, "CityTea"},
    {"feast", feast, costs(PDT_MONEY, PDT_GOLD), "CityWine"},
    {"fish", fish, costs(PDT_MONEY, PDT_GOLD), "CityFish", kReadsBags},
    {"post a guard", postGuard, kFree, "CityGuard"},
    {"fill a tower", fillTower, costs(PDT_WOOD, PDT_STONE), "TowerFillRes"},
    {"enhance", enhance, costs(PDT_MONEY), "EquipEnhance"},
    {"cool the smithy", coolSmithy, costs(PDT_GOLD), "RecoverStrengthenCount"},
    {"buy a shield", buyShield, costs(PDT_GOLD), "BuyObjects"},
    {"buy a raid", buyRaid, costs(PDT_GOLD), "BuyObjects"},
    {"end the raid pause", endRaidPause, costs(PDT_GOLD), "BuyObjects"},
};

}  // namespace

std::span<const Move> cityMoves() { return kMoves; }

}  // namespace game

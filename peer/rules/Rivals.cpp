#include "peer/rules/Rivals.h"

#include "Classes/Object/Fight/FightRules.h"
#include "peer/rules/Awards.h"
#include "peer/rules/City.h"

namespace peer {
namespace {

constexpr int kPointsPerLevel = 8;
constexpr int kStockPercent = 70;
// A lord's heroes are one grade better with every so many levels.
constexpr int kLevelsPerGrade = 9;
constexpr int kBestGrade = 3;
constexpr int kFirstRangedTroop = 104;
constexpr int kTreesPerGap = 4;

struct Plot {
  BuildType type;
  int row;
  int col;
};
constexpr Plot kHallPlot{BT_BASE, 8, 13};
// Towers ring the hall and its stores; the trades lie around them. A city has as many of a type as its hall
// allows, on the first of these plots.
constexpr Plot kPlots[] = {
    {BT_TOWER, 7, 10},       {BT_TOWER, 10, 17},      {BT_TOWER, 11, 10},     {BT_TOWER, 6, 17},
    {BT_STONETOWER, 8, 20},  {BT_STONETOWER, 9, 7},   {BT_WOODS, 5, 13},      {BT_STONES, 12, 14},
    {BT_LUMBERYARD, 4, 9},   {BT_LUMBERYARD, 5, 6},   {BT_MINES, 13, 18},     {BT_MINES, 12, 21},
    {BT_PUB, 3, 17},         {BT_CAMP, 14, 10},       {BT_HOMES, 5, 21},      {BT_SCHOOL, 13, 6},
    {BT_TENT, 15, 14},       {BT_BEACON, 8, 24}};
constexpr game::GridPos kTrees[] = {{3, 4},  {4, 3},  {3, 13},  {3, 24},  {4, 25},  {9, 4},
                                    {15, 3}, {16, 5}, {16, 20}, {15, 24}, {16, 25}, {12, 25}};

// Null when the table has no such building.
const game::buildingRecord* highestOfType(int type, int levelLimit) {
  const game::buildingRecord* best = nullptr;
  for (const game::buildingRecord& kind : GetTable().building) {
    if (kind.buildType == type && kind.level <= levelLimit && (!best || kind.level > best->level))
      best = &kind;
  }
  return best;
}

int hallLevelFor(int playerLevel) {
  int level = 1;
  for (const game::buildingRecord& kind : GetTable().building) {
    if (kind.buildType == BT_BASE && kind.requireLevel <= playerLevel) level = std::max(level, kind.level);
  }
  return level;
}

// The cards that have not been evolved, of that grade or the one below, in an order of the lord's own.
std::vector<const game::heroRecord*> heroesFor(int level, Dice& dice) {
  const int grade = std::min(level / kLevelsPerGrade, kBestGrade);
  std::vector<int> evolved;
  for (const game::heroRecord& hero : GetTable().hero) evolved.push_back(hero.evolvedCard);
  std::vector<const game::heroRecord*> heroes;
  for (const game::heroRecord& hero : GetTable().hero) {
    const game::itemRecord* card = GetTable().item.find(hero.id);
    const bool fights = card && card->linkId == hero.id && hero.evolvedCard >= 0 && hero.footprint == 1;
    if (fights && (hero.grade == grade || hero.grade == grade - 1) && !findBy(evolved, hero.id))
      heroes.push_back(&hero);
  }
  std::ranges::shuffle(heroes, dice);
  return heroes;
}

// The next to be mustered, who gives the lord his face, is that hero.
void putFirst(std::vector<const game::heroRecord*>& heroes, const game::heroRecord& leader) {
  std::erase(heroes, &leader);
  heroes.push_back(&leader);
}

// Those who fight hand to hand fill the formation from its front, the others from its back.
void muster(PlayerState& lord, std::vector<const game::heroRecord*>& heroes, int level) {
  constexpr int kRowOrder[kFormationRows] = {1, 0, 2};
  constexpr int kCells = kFormationRows * kFormationColumns;
  const int wanted = std::min(rowOf(GetTable().level, level).formationSlots - 1, kCells / 2);
  int front = 0, back = 0;
  while (front + back < wanted && !heroes.empty()) {
    const bool ranged = heroes.back()->troopType >= kFirstRangedTroop;
    const int place = ranged ? back++ : front++;
    const int depth = place / kFormationRows;
    lord.addHero(heroes.back()->id, level,
                 cellKey(kRowOrder[place % kFormationRows], ranged ? kFormationColumns - 1 - depth : depth));
    heroes.pop_back();
  }
}

void postGuard(PlayerState& lord, DBBuild& tower, int cardId, int level) {
  DBItem* guard = lord.addHero(cardId, level);
  if (!guard) return;
  setExtra(*guard, HEDT_DEFENCE, tower.createid());
  setSlot(tower, kTowerGuard, static_cast<int64_t>(guard->id()));
}

bool allowsAnother(PlayerState& lord, BuildType type, int hallLevel) {
  const auto& counts = rowOf(GetTable().buildingRules, type).maxCount;
  return hallLevel < std::ssize(counts) && std::ssize(buildingsOf(lord, type)) < counts[hallLevel];
}

// Half of the cities are mirrored, and each lacks some of the trees.
void buildAroundHall(PlayerState& lord, std::vector<const game::heroRecord*>& guards, Dice& dice) {
  const int hallLevel = highestLevel(lord, BT_BASE);
  const bool mirrored = dice() % 2;
  const auto build = [&](const Plot& plot) -> DBBuild* {
    const game::buildingRecord* kind = highestOfType(plot.type, hallLevel);
    if (!kind) return nullptr;
    const int col = mirrored ? MaxCityCol - 1 - plot.col - kind->size : plot.col;
    return hasRoom(lord, *kind, plot.row, col) ? &erect(lord, *kind, plot.row, col, lord.dayStarted) : nullptr;
  };
  for (const Plot& plot : kPlots) {
    DBBuild* built = allowsAnother(lord, plot.type, hallLevel) ? build(plot) : nullptr;
    if (!built || (plot.type != BT_TOWER && plot.type != BT_STONETOWER) || guards.empty()) continue;
    postGuard(lord, *built, guards.back()->id, lord.attribute(PDT_LEVEL));
    guards.pop_back();
  }
  for (const game::GridPos tree : kTrees) {
    if (dice() % kTreesPerGap != 0) build({BT_ITEM, tree.row, tree.col});
  }
}

}  // namespace

void furnish(PlayerState& lord, int level, const game::heroRecord* leader) {
  Dice dice(static_cast<uint32_t>(lord.id()));
  lord.setAttribute(PDT_LEVEL, level);
  lord.followAttribute(PDT_LEVEL);
  lord.setExData(HomeFightPoint, level * kPointsPerLevel);
  std::vector<const game::heroRecord*> heroes = heroesFor(level, dice);
  if (leader) putFirst(heroes, *leader);
  muster(lord, heroes, level);

  if (const game::buildingRecord* hall = highestOfType(BT_BASE, hallLevelFor(level)))
    erect(lord, *hall, kHallPlot.row, kHallPlot.col, lord.dayStarted);
  buildAroundHall(lord, heroes, dice);
  restock(lord);
}

void completeCity(PlayerState& lord) {
  Dice dice(static_cast<uint32_t>(lord.id()));
  std::vector<const game::heroRecord*> guards = heroesFor(lord.attribute(PDT_LEVEL), dice);
  buildAroundHall(lord, guards, dice);
}

void restock(PlayerState& lord) {
  for (const PlayerDataType resource : {PDT_WOOD, PDT_STONE}) {
    lord.setAttribute(resource, saturated(int64_t{storageLimit(lord, resource)} * kStockPercent / 100));
    lord.followAttribute(resource);
  }
}

}  // namespace peer

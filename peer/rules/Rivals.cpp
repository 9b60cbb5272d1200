#include "peer/rules/Rivals.h"

#include <set>

#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Rules/Kinds.h"
#include "Classes/Util/ClientTime.h"
#include "peer/rules/Awards.h"
#include "peer/rules/City.h"

namespace peer {
namespace {

constexpr int kPointsPerLevel = 8;
constexpr int kStockPercent = 70;
// A lord's heroes are one grade better with every so many levels.
constexpr int kLevelsPerGrade = 9;
constexpr int kBestGrade = 3;
constexpr int kTreesPerGap = 4;
// Twice the column of the main street's middle.
constexpr int kMirrorSum = 31;

struct Plot {
  BuildType type;
  int row;
  int col;
};
constexpr Plot kHallPlot{BT_BASE, 9, 14};
// The plots line the streets of the city's map, with the towers around the hall's square. A city has as many
// of a type as its hall allows, on the first of these plots.
constexpr Plot kPlots[] = {{BT_TOWER, 10, 10},    {BT_TOWER, 6, 18},       {BT_TOWER, 6, 11},
                           {BT_TOWER, 14, 18},    {BT_STONETOWER, 10, 19}, {BT_STONETOWER, 10, 7},
                           {BT_WOODS, 6, 8},      {BT_STONES, 14, 11},     {BT_LUMBERYARD, 6, 5},
                           {BT_LUMBERYARD, 3, 8}, {BT_MINES, 14, 8},       {BT_MINES, 14, 5},
                           {BT_PUB, 3, 12},       {BT_CAMP, 6, 21},        {BT_HOMES, 3, 18},
                           {BT_SCHOOL, 14, 21},   {BT_TENT, 10, 22},       {BT_BEACON, 3, 22}};
constexpr game::GridPos kTrees[] = {{3, 4},  {4, 5},  {3, 26},  {7, 25},  {11, 26}, {10, 4},
                                    {16, 4}, {17, 9}, {17, 20}, {15, 25}, {16, 26}, {17, 13}};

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

// The cards that have not been evolved, of two neighbouring grades, in an order of the lord's own. Better
// heroes ask for more leadership, and so the grades are told apart.
std::vector<const game::heroRecord*> heroesFor(int level, Dice& dice) {
  const int grade = std::min(level / kLevelsPerGrade, kBestGrade);
  std::vector<int> evolved;
  for (const game::heroRecord& hero : GetTable().hero) evolved.push_back(hero.evolvedCard);
  std::vector<const game::heroRecord*> heroes;
  std::set<int> demands;
  for (const game::heroRecord& hero : GetTable().hero) {
    const game::itemRecord* card = GetTable().item.find(hero.id);
    const bool fights = card && card->linkId == hero.id && hero.evolvedCard >= 0 && hero.footprint == 1;
    if (!fights || findBy(evolved, hero.id)) continue;
    heroes.push_back(&hero);
    demands.insert(hero.leadership);
  }
  std::erase_if(heroes, [&](const game::heroRecord* hero) {
    const auto own = 1 + std::distance(demands.begin(), demands.find(hero->leadership));
    return own != grade && own != grade - 1;
  });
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
    const bool ranged = heroes.back()->troopType >= game::kArchers;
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
  setSlot(tower, kGuardSlot, static_cast<int64_t>(guard->id()));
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
    const int col = mirrored ? kMirrorSum - plot.col - kind->size : plot.col;
    return hasRoom(lord, *kind, plot.row, col) ? &erect(lord, *kind, plot.row, col, lord.dayStarted)
                                               : nullptr;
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

void restock(PlayerState& lord) {
  for (const PlayerDataType resource : {PDT_WOOD, PDT_STONE}) {
    lord.setAttribute(resource, saturate(int64_t{storageLimit(lord, resource)} * kStockPercent / 100));
    lord.followAttribute(resource);
  }
  for (const BuildType type : {BT_TOWER, BT_STONETOWER}) {
    for (DBBuild* tower : buildingsOf(lord, type))
      setSlot(*tower, kAmmunitionSlot, functionRow(*tower).ammoCapacity);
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

void restockDaily(PlayerState& lord, int64_t now) {
  if (isRival(lord.id()) && !game::isInSameDay(std::exchange(lord.dayStarted, now), now)) restock(lord);
}

}  // namespace peer

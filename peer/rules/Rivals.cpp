#include "peer/rules/Rivals.h"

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

struct Plot {
  BuildType type;
  int row;
  int col;
  // The hall's level from which a city has it.
  int fromHallLevel;
};
constexpr Plot kPlots[] = {{BT_BASE, 8, 13, 1},   {BT_LUMBERYARD, 5, 9, 1}, {BT_MINES, 12, 18, 1},
                           {BT_TOWER, 8, 19, 2},  {BT_WOODS, 12, 9, 2},     {BT_STONES, 5, 18, 3},
                           {BT_HOMES, 13, 13, 4}, {BT_STONETOWER, 8, 8, 5}, {BT_CAMP, 4, 13, 6}};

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

}  // namespace

void furnish(PlayerState& lord, int level) {
  Dice dice(static_cast<uint32_t>(lord.id()));
  lord.setAttribute(PDT_LEVEL, level);
  lord.followAttribute(PDT_LEVEL);
  lord.setExData(HomeFightPoint, level * kPointsPerLevel);
  std::vector<const game::heroRecord*> heroes = heroesFor(level, dice);
  muster(lord, heroes, level);

  const int hallLevel = hallLevelFor(level);
  const auto shift = [&] { return static_cast<int>(dice() % 3) - 1; };
  for (const Plot& plot : kPlots) {
    const game::buildingRecord* kind = highestOfType(plot.type, hallLevel);
    const int row = plot.row + shift(), col = plot.col + shift();
    if (!kind || hallLevel < plot.fromHallLevel || !hasRoom(lord, *kind, row, col)) continue;
    DBBuild& built = erect(lord, *kind, row, col, lord.dayStarted);
    if (plot.type == BT_TOWER && !heroes.empty()) postGuard(lord, built, heroes.back()->id, level);
  }
  restock(lord);
}

void restock(PlayerState& lord) {
  for (const PlayerDataType resource : {PDT_WOOD, PDT_STONE}) {
    lord.setAttribute(resource, saturated(int64_t{storageLimit(lord, resource)} * kStockPercent / 100));
    lord.followAttribute(resource);
  }
}

}  // namespace peer

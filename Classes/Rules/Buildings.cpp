/*
 * Answers questions about a city's buildings by joining each one with its table row, found by the
 * building's id. What a building keeps for itself lies in lasttime and in numbered slots of extra
 * data, whose meaning depends on its type; giveFirstState lays them out and slotOf and setSlot
 * reach them later. The other functions derive levels, sums, sites and limits afresh from the city
 * on each call, so nothing here needs updating when a building changes.
 */
#include "Classes/Rules/Buildings.h"

#include "Classes/Rules/Kinds.h"

namespace game {
namespace {

constexpr int kSmithySlots = 3;
constexpr int kTentSlots = HF_EDF_SHIELD + 1;

// A new tent knows level 0 of every raid technology.
std::vector<int64_t> newTentSlots() {
  std::vector<int64_t> slots(kTentSlots);
  for (const leaguetecRecord& technology : GetTable().technology) {
    if (technology.level != 0 || !PlungerTecType_IsValid(technology.branch)) continue;
    const int64_t first =
        technology.branch == PT_ATTACK ? BDPT_ATTACK_UPGRADING_START : BDPT_DEFEND_UPGRADING_START;
    const int64_t slot = first + technology.tecType;
    if (slot >= 0 && slot < BDPT_MAX) slots[slot] = technology.id;
  }
  return slots;
}

std::vector<int64_t> firstSlots(const buildingRecord& kind, int64_t now) {
  switch (kind.buildType) {
    case BT_BASE:
      return {0, 0};
    case BT_SMITHY:
      // Three slots, all 0: the argument is a count, not a value.
      return std::vector<int64_t>(kSmithySlots);
    case BT_MINES:
    case BT_LUMBERYARD:
    case BT_WOODS:
    case BT_STONES:
      return {0};
    case BT_HOMES:
      return {kNone};
    case BT_TOWER:
    case BT_STONETOWER:
      // No guard, and a full stock.
      return {kNone, functionRow(kind).ammoCapacity};
    case BT_FISHPONDS:
      // Only the silver cast starts free.
      return {0, now, now};
    case BT_TENT:
      return newTentSlots();
    default:
      return {};
  }
}

// Whether two stretches of cells on one axis share a cell.
bool overlap(int64_t start, int64_t length, int64_t otherStart, int64_t otherLength) {
  // The end is not part of a stretch, so neighbours may touch: 2 cells from 3 cover 3 and 4, and a
  // stretch from 5 is clear of them.
  return otherStart < start + length && start < otherStart + otherLength;
}

}  // namespace

const buildingRecord& buildingRow(const DBBuild& building) {
  return rowOf(GetTable().building, building.id());
}

const buildingfuncRecord& functionRow(const buildingRecord& kind) {
  return rowOf(GetTable().buildingFunction, kind.funcId);
}

const buildingfuncRecord& functionRow(const DBBuild& building) { return functionRow(buildingRow(building)); }

const buildingfuncRecord& functionRow(int tableId) {
  return functionRow(rowOf(GetTable().building, tableId));
}

int buildTypeOf(const DBBuild& building) { return buildingRow(building).buildType; }

int buildingKeyOf(const DBBuild& building) { return buildingKeyAt(building.row(), building.col()); }

// Widened before multiplying, so that a huge row from a call is clamped by saturate instead of
// overflowing.
int buildingKeyAt(int row, int col) { return saturate(int64_t{row} * kKeyRowStep + col); }

int lastTimeOf(const DBBuild& building) { return saturate(static_cast<int64_t>(building.lasttime())); }

int capacityOf(const buildingfuncRecord& function) { return function.storeAmount[0]; }

int effectOf(const DBBuild& building) { return functionRow(building).param2; }

int64_t slotOf(const DBBuild& building, int slot) {
  return slot >= 0 && slot < building.exdata_size() ? building.exdata(slot) : 0;
}

// Writing slot 50 of a building with 2 slots makes it 51 long, with zeros in between. The slot
// must not be negative, which is not checked here, unlike in slotOf.
void setSlot(DBBuild& building, int slot, int64_t value) {
  if (slot >= building.exdata_size()) building.mutable_exdata()->Resize(slot + 1, 0);
  building.set_exdata(slot, value);
}

// The building needs its id first, since the row is found by it. Any earlier extra data is
// replaced.
void giveFirstState(DBBuild& building, int64_t now) {
  const buildingRecord& kind = buildingRow(building);
  const bool produces = kind.buildType == BT_MINES || kind.buildType == BT_LUMBERYARD;
  // A mine or lumber yard counts its output from this moment; with 0 it would seem to have been
  // producing since the clock began.
  building.set_lasttime(produces ? now : 0);
  const std::vector<int64_t> slots = firstSlots(kind, now);
  building.mutable_exdata()->Assign(slots.begin(), slots.end());
}

// The pointers lead into the city itself, so changes through them reach it. They must not be used
// after their building is removed.
std::vector<DBBuild*> buildingsOfType(Buildings& city, int type) {
  std::vector<DBBuild*> found;
  for (DBBuild& building : city) {
    if (buildingRow(building).buildType == type) found.push_back(&building);
  }
  return found;
}

DBBuild* firstOfType(Buildings& city, int type) {
  const std::vector<DBBuild*> found = buildingsOfType(city, type);
  return found.empty() ? nullptr : found.front();
}

int highestLevel(const Buildings& city, int type) {
  int highest = 0;
  for (const DBBuild& building : city) {
    const buildingRecord& kind = buildingRow(building);
    if (kind.buildType == type) highest = std::max(highest, kind.level);
  }
  return highest;
}

int totalEffect(const Buildings& city, int type) {
  int64_t total = 0;
  for (const DBBuild& building : city) {
    if (buildingRow(building).buildType == type) total += effectOf(building);
  }
  return saturate(total);
}

const buildingRecord* nextLevelOf(const buildingRecord& kind) {
  // Null also when the table lacks the next row, so a caller has only one case to test.
  return kind.level < kind.maxLevel ? GetTable().building.find(kind.nextLevelId) : nullptr;
}

Obstacle obstacleTo(const buildingRecord& kind, const Buildings& city, int playerLevel) {
  // A negative level forbids the row whatever its kind of requirement, as does an unknown kind
  // below. A city without a hall counts as hall level 0.
  if (kind.requireLevel < 0) return Obstacle::Forbidden;
  switch (kind.requireKind) {
    case kNeedsHallLevel:
      return highestLevel(city, BT_BASE) < kind.requireLevel ? Obstacle::HallLevel : Obstacle::None;
    case kNeedsPlayerLevel:
      return playerLevel < kind.requireLevel ? Obstacle::PlayerLevel : Obstacle::None;
    default:
      return Obstacle::Forbidden;
  }
}

Site siteAt(int row, int col, const buildingRecord& kind, const Buildings& city, const DBBuild* moved) {
  const auto isInside = [&](int64_t start, int cells) {
    // With a frame of 2 around 40 cells, a building of size 3 may start from 2 to 35. A size below
    // 1 is taken as 1 here.
    return start >= MaxAreaFrame && start + std::max(kind.size, 1) <= cells - MaxAreaFrame;
  };
  if (!isInside(row, MaxCityRow) || !isInside(col, MaxCityCol)) return Site::Outside;
  const bool isTaken = std::ranges::any_of(city, [&](const DBBuild& other) {
    const int size = buildingRow(other).size;
    // The moved building is told apart by its address, so `moved` must point into this city; a
    // copy would block its own place.
    return &other != moved && overlap(row, kind.size, other.row(), size) &&
           overlap(col, kind.size, other.col(), size);
  });
  return isTaken ? Site::Taken : Site::Free;
}

int allowedCount(const Buildings& city, int type) {
  const buildingrulesRecord* rules = GetTable().buildingRules.find(type);
  const int hallLevel = highestLevel(city, BT_BASE);
  if (!rules || hallLevel < 1) return kNone;
  // The list is indexed by hall level, and a hall beyond its end uses the last entry: level 12
  // with 10 entries reads entry 9.
  return rules->maxCount[std::min<size_t>(hallLevel, rules->maxCount.size() - 1)];
}

int housePrice(int houses) {
  // One house gives the row of the second house's price, three the fourth's. 0 means the free
  // first house but also a count past the priced ones, so the price alone does not tell whether
  // another may be built.
  return houses >= 1 && houses <= kPricedHouses ? constant(kSecondHousePrice + houses - 1) : 0;
}

int prosperityGain(const buildingRecord& kind) {
  return saturate(int64_t{kind.prosperity} * priceRow(CityProsperityTrans).param1);
}

int leadershipLimit(const Buildings& city, int playerLevel) {
  // Added in 64 bits, as the camps' total may already be at the limit of an int.
  return saturate(int64_t{rowOf(GetTable().level, playerLevel).leadershipCap} + totalEffect(city, BT_CAMP));
}

}  // namespace game

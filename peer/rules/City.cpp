#include "peer/rules/City.h"

#include <algorithm>

namespace peer {
namespace {

constexpr int kWakeBuilderPrices = 16;
constexpr int kSmithySlots = 3;
// The last of them record the raids on the practice cities.
constexpr int kTentSlots = HFPVE_STAR_5 + 1;

const auto& buildings(const PlayerState& player) { return player.record.city().buildings(); }

int storeTypeFor(PlayerDataType resource) { return resource == PDT_WOOD ? BT_WOODS : BT_STONES; }

int capacity(const DBBuild& building, PlayerDataType resource) {
  const game::buildingfuncRecord& function = functionOf(building);
  int sum = 0;
  for (size_t k = 0; k < std::size(function.storeType); ++k) {
    if (function.storeType[k] == resource) sum += std::max(function.storeAmount[k], 0);
  }
  return sum;
}

std::vector<int64_t> newTentSlots() {
  std::vector<int64_t> slots(kTentSlots);
  for (const game::leaguetecRecord& technology : GetTable().technology) {
    if (technology.level != 0 || !PlungerTecType_IsValid(technology.branch)) continue;
    const int first =
        technology.branch == PT_ATTACK ? BDPT_ATTACK_UPGRADING_START : BDPT_DEFEND_UPGRADING_START;
    const int slot = first + technology.tecType;
    if (slot >= 0 && slot < BDPT_MAX) slots[slot] = technology.id;
  }
  return slots;
}

std::vector<int64_t> newSlots(const game::buildingRecord& kind, int64_t now) {
  switch (kind.buildType) {
    case BT_BASE:
      return {0, 0};
    case BT_SMITHY:
      return std::vector<int64_t>(kSmithySlots);
    case BT_MINES:
    case BT_LUMBERYARD:
    case BT_WOODS:
    case BT_STONES:
      return {0};
    case BT_HOMES:
      return {PlayerState::kNone};
    case BT_TOWER:
    case BT_STONETOWER:
      return {PlayerState::kNone, functionOf(kind).ammoCapacity};
    case BT_FISHPONDS:
      return {0, now, now};
    case BT_TENT:
      return newTentSlots();
    default:
      return {};
  }
}

}  // namespace

const game::buildingRecord& kindOf(const DBBuild& building) {
  return rowOf(GetTable().building, building.id());
}

const game::buildingfuncRecord& functionOf(const game::buildingRecord& kind) {
  return rowOf(GetTable().buildingFunction, kind.funcId);
}

const game::buildingfuncRecord& functionOf(const DBBuild& building) { return functionOf(kindOf(building)); }

std::vector<DBBuild*> buildingsOf(PlayerState& player, int type) {
  std::vector<DBBuild*> found;
  for (DBBuild& building : *player.record.mutable_city()->mutable_buildings()) {
    if (kindOf(building).buildType == type) found.push_back(&building);
  }
  return found;
}

DBBuild* firstBuildingOf(PlayerState& player, int type) {
  const std::vector<DBBuild*> found = buildingsOf(player, type);
  return found.empty() ? nullptr : found.front();
}

DBBuild* buildingAt(PlayerState& player, int key, std::initializer_list<BuildType> types) {
  DBBuild* building = player.buildingAt(key);
  return building && findBy(types, kindOf(*building).buildType) ? building : nullptr;
}

int highestLevel(const PlayerState& player, int type) {
  int highest = 0;
  for (const DBBuild& building : buildings(player)) {
    const game::buildingRecord& kind = kindOf(building);
    if (kind.buildType == type) highest = std::max(highest, kind.level);
  }
  return highest;
}

int totalEffect(const PlayerState& player, int type) {
  int sum = 0;
  for (const DBBuild& building : buildings(player)) {
    if (kindOf(building).buildType == type) sum += functionOf(building).param2;
  }
  return sum;
}

int64_t slotOf(const DBBuild& building, int slot) {
  return slot < building.exdata_size() ? building.exdata(slot) : 0;
}

void setSlot(DBBuild& building, int slot, int64_t value) {
  if (slot >= building.exdata_size()) building.mutable_exdata()->Resize(slot + 1, 0);
  building.set_exdata(slot, value);
}

DBBuild& erect(PlayerState& player, const game::buildingRecord& kind, int row, int col, int64_t now) {
  const bool produces = kind.buildType == BT_MINES || kind.buildType == BT_LUMBERYARD;
  return player.addBuilding(kind.id, row, col, produces ? now : 0, newSlots(kind, now));
}

bool hasRoom(const PlayerState& player, const game::buildingRecord& kind, int row, int col,
             const DBBuild* moved) {
  const auto inside = [&](int start, int cells) {
    return start >= MaxAreaFrame && start <= cells - MaxAreaFrame - kind.size;
  };
  if (!inside(row, MaxCityRow) || !inside(col, MaxCityCol)) return false;
  return std::ranges::none_of(buildings(player), [&](const DBBuild& other) {
    const int size = kindOf(other).size;
    return &other != moved && other.row() < row + kind.size && row < other.row() + size &&
           other.col() < col + kind.size && col < other.col() + size;
  });
}

int storageLimit(const PlayerState& player, PlayerDataType resource) {
  int sum = 0;
  for (const DBBuild& building : buildings(player)) {
    const int type = kindOf(building).buildType;
    if (type == BT_BASE || type == storeTypeFor(resource)) sum += capacity(building, resource);
  }
  return sum;
}

void spreadOverStores(PlayerState& player, PlayerDataType resource) {
  DBBuild* hall = firstBuildingOf(player, BT_BASE);
  if (!hall) return;
  int left = std::max(player.attribute(resource), 0);
  const int inHall = std::min(left, capacity(*hall, resource));
  setSlot(*hall, resource == PDT_WOOD ? CapacityWoods : CapacityStones, inHall);
  left -= inHall;

  std::vector<DBBuild*> stores = buildingsOf(player, storeTypeFor(resource));
  std::ranges::stable_sort(stores, {}, [&](const DBBuild* store) { return capacity(*store, resource); });
  int waiting = static_cast<int>(stores.size());
  int share = waiting > 0 ? left / waiting : 0;
  for (DBBuild* store : stores) {
    const int held = --waiting == 0 ? left : std::min(share, capacity(*store, resource));
    setSlot(*store, kStock, held);
    left -= held;
    if (waiting > 0 && held < share) share = left / waiting;
  }
}

int readyToCollect(const DBBuild& producer, int64_t now) {
  const game::buildingfuncRecord& function = functionOf(producer);
  const int64_t minutes = std::max<int64_t>(now - producer.lasttime(), 0) / kSecondsPerMinute;
  return std::min<int64_t>(slotOf(producer, kStock) + minutes * function.param2, function.storeAmount[0]);
}

// In single precision and in the city's order, as the clients count: both must arrive at the same second.
float restFactor(const PlayerState& player) {
  float factor = 1;
  for (const DBBuild& building : buildings(player)) {
    if (kindOf(building).buildType != BT_HOMES) continue;
    factor *= 1 - static_cast<float>(functionOf(building).param2) / kWhole;
  }
  return factor;
}

int wakingPrice(const DBBuild& house, bool favour, int64_t now) {
  const game::consumptionRecord& prices = rowOf(GetTable().consumption, kWakeBuilderPrices);
  const int64_t full = startedSteps(house.lasttime() - now, prices.param1) * prices.param2;
  return favour ? (full * constant(kFavourRatio) + kWhole / 2) / kWhole : full;
}

int leadershipLimit(const PlayerState& player) {
  return rowOf(GetTable().level, player.attribute(PDT_LEVEL)).leadershipCap + totalEffect(player, BT_CAMP);
}

}  // namespace peer

/*
 * Works out how much wood and stone a city holds, stores and yields. The player's total leads:
 * `matchStores` compares the slots of the hall and the stores with it, and `spreadOverStores`
 * rewrites them if they differ. Towers keep ammunition in a slot of their own, which that sum
 * leaves out.
 */
#include "Classes/Rules/Stores.h"

#include "Classes/Data/TableHelper.h"

namespace game {
namespace {

int capacity(const DBBuild& building, PlayerDataType resource) {
  return TableHelper::getBuildCanStoreResources(building.id(), resource);
}

BuildType storeFor(PlayerDataType resource) { return resource == PDT_WOOD ? BT_WOODS : BT_STONES; }

}  // namespace

PlayerDataType resourceOf(const DBBuild& building) {
  const int type = buildingRow(building).buildType;
  // Every other type counts as stone, even one that has nothing to do with either.
  return type == BT_LUMBERYARD || type == BT_WOODS || type == BT_TOWER ? PDT_WOOD : PDT_STONE;
}

int storageLimit(const Buildings& city, PlayerDataType resource) {
  int64_t limit = 0;
  for (const DBBuild& building : city) {
    const int type = buildingRow(building).buildType;
    if (type == BT_BASE || type == storeFor(resource)) limit += capacity(building, resource);
  }
  return saturate(limit);
}

int attributeLimit(const Buildings& city, int type) {
  switch (type) {
    case PDT_PHYSICAL:
      return std::min(rowOf(GetTable().item, PDT_PHYSICAL).linkId, kMostStamina);
    case PDT_WOOD:
    case PDT_STONE:
      return storageLimit(city, static_cast<PlayerDataType>(type));
    case PDT_BUILDERPHYSICAL:
      return totalEffect(city, BT_HOMES);
    default:
      return std::numeric_limits<int>::max();
  }
}

void spreadOverStores(Buildings& city, PlayerDataType resource, int total) {
  DBBuild* hall = firstOfType(city, BT_BASE);
  if (!hall) return;
  int left = std::max(total, 0);
  const int inHall = std::min(left, capacity(*hall, resource));
  setSlot(*hall, resource == PDT_WOOD ? CapacityWoods : CapacityStones, inHall);
  left -= inHall;

  std::vector<DBBuild*> stores = buildingsOfType(city, storeFor(resource));
  // The smallest come first, so that what they can't hold is known before the larger ones get
  // their part.
  std::ranges::stable_sort(stores, {}, [&](const DBBuild* store) { return capacity(*store, resource); });
  int waiting = static_cast<int>(stores.size());
  int share = waiting > 0 ? left / waiting : 0;
  for (DBBuild* store : stores) {
    // With 100 left for stores of 10, 50 and 60, the share starts at 33. The first takes 10, the
    // share of the remaining 90 rises to 45, and the other two take 45 each. The last store takes
    // the rest without a look at its capacity, so that the slots add up to the total and
    // `matchStores` finds them equal.
    const int part = --waiting == 0 ? left : std::min(share, capacity(*store, resource));
    setSlot(*store, kStockSlot, part);
    left -= part;
    if (waiting > 0 && part < share) share = left / waiting;
  }
}

void matchStores(Buildings& city, PlayerDataType resource, int total) {
  const DBBuild* hall = firstOfType(city, BT_BASE);
  if (!hall) return;
  int64_t stored = slotOf(*hall, resource == PDT_WOOD ? CapacityWoods : CapacityStones);
  for (const DBBuild* store : buildingsOfType(city, storeFor(resource))) stored += slotOf(*store, kStockSlot);
  if (stored != total) spreadOverStores(city, resource, total);
}

int readyToCollect(const DBBuild& producer, int64_t now) {
  // A clock that was set back produces nothing, rather than a debt.
  const int64_t elapsed = std::max<int64_t>(now - lastTimeOf(producer), 0);
  // Only full minutes count, as the division comes first: 90 seconds at an effect of 20 give 20,
  // not 30.
  const int64_t waiting =
      saturate(slotOf(producer, kStockSlot)) + elapsed / kSecondsInMinute * effectOf(producer);
  return saturate(std::clamp<int64_t>(waiting, 0, std::max(functionRow(producer).storeAmount[0], 0)));
}

int missingAmmunition(const DBBuild& tower) {
  // A negative slot is read as an empty tower.
  const int64_t stock = std::max<int64_t>(slotOf(tower, kAmmunitionSlot), 0);
  return saturate(functionRow(tower).ammoCapacity - stock);
}

void addAmmunition(DBBuild& tower, int amount) {
  // The guard's slot comes first.
  if (tower.exdata().empty()) setSlot(tower, kGuardSlot, kNone);
  // The capacity less what is missing is the present stock, with a negative slot already taken as
  // 0.
  const int64_t stock = int64_t{functionRow(tower).ammoCapacity} - missingAmmunition(tower);
  setSlot(tower, kAmmunitionSlot, stock + amount);
}

int visitorsShare(const DBBuild& producer) {
  // The product is formed in 64 bits, as it could exceed an int before the division.
  return saturate(int64_t{functionRow(producer).storeAmount[0]} * constant(kVisitorPercent) / 100);
}

}  // namespace game

#include "Classes/Object/Player/PlayerCity.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/RecordLists.h"

namespace game {
namespace {

// The constants that hold the gold for the second, third and fourth house.
constexpr std::array kHousePriceConstants{34, 35, 36};
constexpr int kTentSlots = HF_EDF_SHIELD + 1;

using Buildings = google::protobuf::RepeatedPtrField<DBBuild>;

Buildings& buildings() { return *playerData().city.mutable_citydata()->mutable_buildings(); }

auto ofType(int type) {
  return [type](const DBBuild& building) { return buildTypeOf(building) == type; };
}

// Reads something of a building that may not exist.
template <class Reader>
int readOrNone(const DBBuild* building, Reader read) {
  return building ? std::invoke(read, *building) : kNone;
}

void addSlots(DBBuild& building, std::initializer_list<int64_t> values) {
  building.mutable_exdata()->Add(values.begin(), values.end());
}

// A new tent knows level 0 of every raid technology.
void seedTechnologies(DBBuild& tent) {
  tent.mutable_exdata()->Resize(kTentSlots, 0);
  for (const leaguetecRecord& technology : GetTable().technology) {
    if (technology.level != 0 || (technology.branch != PT_ATTACK && technology.branch != PT_DEFEND)) continue;
    const int64_t first =
        technology.branch == PT_ATTACK ? BDPT_ATTACK_UPGRADING_START : BDPT_DEFEND_UPGRADING_START;
    if (int64_t* slot = entryAt(*tent.mutable_exdata(), saturate(first + technology.tecType))) {
      *slot = technology.id;
    }
  }
}

void giveFirstState(DBBuild& building) {
  const int now = global().now();
  switch (buildTypeOf(building)) {
    case BT_MINES:
    case BT_LUMBERYARD:
      building.set_lasttime(now);
      return addSlots(building, {0});
    case BT_SMITHY:
      return addSlots(building, {0, 0, 0});
    case BT_HOMES:
      building.set_lasttime(0);
      return addSlots(building, {kNone});
    case BT_TOWER:
    case BT_STONETOWER:
      // No guard, and a full stock.
      return addSlots(building, {kNone, functionRow(building.id()).ammoCapacity});
    case BT_WOODS:
    case BT_STONES:
      return addSlots(building, {0});
    case BT_FISHPONDS:
      // Only the silver cast starts free.
      return addSlots(building, {0, now, now});
    case BT_TENT:
      return seedTechnologies(building);
  }
}

}  // namespace

const buildingRecord& buildingRow(const DBBuild& building) { return GetTable().building.row(building.id()); }

int capacityOf(const buildingfuncRecord& function) { return function.storeAmount[0]; }

const buildingfuncRecord& functionRow(int tableId) {
  return GetTable().buildingFunction.row(GetTable().building.row(tableId).funcId);
}

int buildTypeOf(const DBBuild& building) { return buildingRow(building).buildType; }

int buildingKeyOf(const DBBuild& building) { return buildingKeyAt(building.row(), building.col()); }

int buildingKeyAt(int row, int col) { return saturate(int64_t{row} * kKeyRowStep + col); }

int lastTimeOf(const DBBuild& building) { return static_cast<int>(building.lasttime()); }

int slotOf(const DBBuild& building, int slot) {
  const int64_t* value = entryAt(building.exdata(), slot);
  return value ? static_cast<int>(*value) : kNone;
}

bool PlayerCity::InitCity(const CityInfoResult& reply) {
  if (reply.error() != ERR_OK || !reply.has_citydata()) return false;
  playerData().city = reply;
  cityFetched = true;
  return true;
}

void PlayerCity::RequestCityInfo() { GetPlayer()->stateReader.doubt(kFetchCity); }

DBBuild* PlayerCity::GetBuildingByIndex(int position) const { return entryAt(buildings(), position); }

DBBuild* PlayerCity::GetBuildingByCreateId(int createId) const {
  return firstWhere(buildings(), [=](const DBBuild& building) { return building.createid() == createId; });
}

int PlayerCity::getBuildTypeByCreateId(int createId) const {
  return readOrNone(GetBuildingByCreateId(createId), buildTypeOf);
}

int PlayerCity::getBuildIndexByCreateId(int createId) const {
  return readOrNone(GetBuildingByCreateId(createId), &DBBuild::id);
}

std::string PlayerCity::getBuildNameByCreateId(int createId) const {
  return GetTable().building.row(getBuildIndexByCreateId(createId)).name.utf8();
}

int PlayerCity::getBuildLevelSelectByCreateId(int createId) const {
  const buildingRecord* row = GetTable().building[getBuildIndexByCreateId(createId)];
  return row ? row->level : kNone;
}

int PlayerCity::getBuildKeyByCreateId(int createId) const {
  return readOrNone(GetBuildingByCreateId(createId), buildingKeyOf);
}

int PlayerCity::getBuildLastTimeByCreateId(int createId) const {
  return readOrNone(GetBuildingByCreateId(createId), lastTimeOf);
}

int PlayerCity::getBuildExdataByCreateIdAndIndex(int createId, int slot) const {
  const DBBuild* building = GetBuildingByCreateId(createId);
  return building ? slotOf(*building, slot) : kNone;
}

DBBuild* PlayerCity::GetBuildingByKey(int key) const {
  return firstWhere(buildings(), [=](const DBBuild& building) { return buildingKeyOf(building) == key; });
}

int PlayerCity::getBuildIndexByKey(int key) const { return readOrNone(GetBuildingByKey(key), &DBBuild::id); }

int PlayerCity::getBuildCreateIdByKey(int key) const {
  return readOrNone(GetBuildingByKey(key), &DBBuild::createid);
}

DBBuild* PlayerCity::getBuildByType(int type) const { return firstWhere(buildings(), ofType(type)); }

DBBuild* PlayerCity::getBuildByType(int type, int createId) const {
  return firstWhere(buildings(), [=](const DBBuild& building) {
    return building.createid() == createId && buildTypeOf(building) == type;
  });
}

std::vector<DBBuild*> PlayerCity::getBuildByTypeAll(int type) const {
  std::vector<DBBuild*> found;
  for (DBBuild& building : buildings()) {
    if (buildTypeOf(building) == type) found.push_back(&building);
  }
  return found;
}

int PlayerCity::getFirstBuildCreateIdByType(int type) const {
  return readOrNone(getBuildByType(type), &DBBuild::createid);
}

int PlayerCity::getBuildCountByType(int type) const {
  return static_cast<int>(std::ranges::count_if(buildings(), ofType(type)));
}

int PlayerCity::getBuildMaxLevelByType(int type, int* tableId) const {
  int highest = kNone;
  for (const DBBuild& building : buildings()) {
    const buildingRecord& row = buildingRow(building);
    if (row.buildType != type || row.level <= highest) continue;
    highest = row.level;
    if (tableId) *tableId = building.id();
  }
  return highest;
}

int PlayerCity::getBuildMaxCountByIndex(int type) const {
  const int baseLevel = getBuildMaxLevelByType(BT_BASE);
  const buildingrulesRecord* rules = GetTable().buildingRules[type];
  if (baseLevel < 1 || !rules) return kNone;
  return rules->maxCount[std::min<size_t>(baseLevel, rules->maxCount.size() - 1)];
}

int PlayerCity::getCanBuildStyleCount() const {
  return static_cast<int>(std::ranges::count_if(GetTable().building, [this](const buildingRecord& row) {
    if (row.level > 1) return false;
    const int built = getBuildCountByType(row.buildType);
    return built < getBuildMaxCountByIndex(row.buildType) &&
           built < TableHelper::getMaxCanBuildCountByType(row.buildType);
  }));
}

int PlayerCity::getCreateBuildNeedGoldCount(int tableId) const {
  if (GetTable().building.row(tableId).buildType != BT_HOMES) return 0;
  const int* constant = entryAt(kHousePriceConstants, getBuildCountByType(BT_HOMES) - 1);
  return constant ? TableHelper::getConstValue(*constant) : 0;
}

int PlayerCity::GenBuildingCreateId() const {
  int highest = kNone;
  for (const DBBuild& building : buildings()) highest = std::max(highest, building.createid());
  return saturate(int64_t{highest} + 1);
}

void PlayerCity::AddBuilding(int tableId, int row, int col, int createId) {
  DBBuild& building = *buildings().Add();
  building.set_id(tableId);
  building.set_row(row);
  building.set_col(col);
  building.set_createid(createId);
  giveFirstState(building);
}

bool PlayerCity::deleteBuilding(int createId) {
  return getBuildTypeByCreateId(createId) == BT_ITEM &&
         eraseFirst(buildings(), [=](const DBBuild& building) { return building.createid() == createId; });
}

void PlayerCity::MoveBuilding(int createId, int row, int col) {
  DBBuild* building = GetBuildingByCreateId(createId);
  if (!building) return;
  building->set_row(row);
  building->set_col(col);
}

void PlayerCity::SetBuildingId(int createId, int tableId) {
  if (DBBuild* building = GetBuildingByCreateId(createId)) building->set_id(tableId);
}

void PlayerCity::SetBuildngExData(int createId, int slot, int64_t value) {
  DBBuild* building = GetBuildingByCreateId(createId);
  if (building && entryAt(building->exdata(), slot)) building->set_exdata(slot, value);
}

void PlayerCity::setBuildExdataByCreateIdAndIndex(int createId, int slot, int64_t value) {
  DBBuild* building = GetBuildingByCreateId(createId);
  if (!building || createId < 0 || slot < 0) return;
  if (slot < building->exdata_size())
    building->set_exdata(slot, value);
  else
    building->add_exdata(value);
}

void PlayerCity::setBuildLastTimeByCreateId(int createId, int time) {
  if (DBBuild* building = GetBuildingByCreateId(createId)) building->set_lasttime(time);
}

void PlayerCity::ResetBuilding(const BuildingInfo& reply) {
  if (!reply.has_building()) return;
  if (DBBuild* building = GetBuildingByCreateId(reply.building().createid())) *building = reply.building();
}

}  // namespace game

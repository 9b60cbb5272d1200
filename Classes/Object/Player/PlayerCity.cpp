/*
 * Looks up and changes the buildings in the stored city, which is the reply of the last fetch.
 * Lookups by create id, key or type give a pointer into that reply, and the plain readers pass it
 * through readOrNone, so that a missing building ends as kNone. InitCity replaces the whole reply,
 * so a pointer taken before it must not be used after it. Changes stay in this copy: telling the
 * server is the caller's part.
 */
#include "Classes/Object/Player/PlayerCity.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/RecordLists.h"
#include "Classes/Rules/Buildings.h"

namespace game {
namespace {

auto ofType(int type) {
  return [type](const DBBuild& building) { return buildTypeOf(building) == type; };
}

// Reads something of a building that may not exist.
template <class Reader>
int readOrNone(const DBBuild* building, Reader read) {
  // std::invoke takes a free function such as buildTypeOf as well as a getter such as
  // &DBBuild::id.
  return building ? std::invoke(read, *building) : kNone;
}

}  // namespace

bool PlayerCity::InitCity(const CityInfoResult& reply) {
  if (reply.error() != ERR_OK || !reply.has_citydata()) return false;
  playerData().city = reply;
  cityFetched = true;
  return true;
}

// Marks the stored city as doubtful and leaves the fetch to the state reader.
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
  // The way goes from create id to table id to row. A missing building and a table id without a
  // row both end as kNone.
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
  const int64_t* value = building ? entryAt(building->exdata(), slot) : nullptr;
  // kNone can mean no building, no such slot or a stored -1, such as that of a tower without a
  // guard.
  return value ? static_cast<int>(*value) : kNone;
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
  // The id alone would do to find the building; the type makes a building of another kind answer
  // null.
  return firstWhere(buildings(), [=](const DBBuild& building) {
    return building.createid() == createId && buildTypeOf(building) == type;
  });
}

std::vector<DBBuild*> PlayerCity::getBuildByTypeAll(int type) const {
  return buildingsOfType(buildings(), type);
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
    // On equal levels the first building stays: with levels 3, 5 and 5, `tableId` receives the
    // second one's. It is left untouched when there is none of the type.
    if (row.buildType != type || row.level <= highest) continue;
    highest = row.level;
    if (tableId) *tableId = building.id();
  }
  return highest;
}

int PlayerCity::getBuildMaxCountByIndex(int type) const { return allowedCount(buildings(), type); }

int PlayerCity::getCanBuildStyleCount() const {
  return static_cast<int>(std::ranges::count_if(GetTable().building, [this](const buildingRecord& row) {
    // Rows above level 1 are reached by upgrading, not by building, so they do not count.
    if (row.level > 1) return false;
    const int built = getBuildCountByType(row.buildType);
    // Both limits must leave room, the base's and the table's. A type with two built and five
    // allowed still counts once. Without a base the first limit is -1, so nothing counts.
    return built < getBuildMaxCountByIndex(row.buildType) &&
           built < TableHelper::getMaxCanBuildCountByType(row.buildType);
  }));
}

int PlayerCity::getCreateBuildNeedGoldCount(int tableId) const {
  // The price depends on the houses that stand already, so it has to be asked before the new one
  // is added: the third house is priced with a count of 2.
  return GetTable().building.row(tableId).buildType == BT_HOMES ? housePrice(getBuildCountByType(BT_HOMES))
                                                                : 0;
}

int PlayerCity::GenBuildingCreateId() const {
  int highest = kNone;
  for (const DBBuild& building : buildings()) highest = std::max(highest, building.createid());
  // Ids 3, 7 and 5 give 8, and an empty city gives 0. The sum is made in 64 bits, so that the
  // highest int does not overflow.
  return saturate(int64_t{highest} + 1);
}

// The create id is taken as it comes, so the caller brings a fresh one from GenBuildingCreateId.
void PlayerCity::AddBuilding(int tableId, int row, int col, int createId) {
  DBBuild& building = *buildings().Add();
  building.set_id(tableId);
  building.set_row(row);
  building.set_col(col);
  building.set_createid(createId);
  // Needs the table id set above, since the first state depends on the type.
  giveFirstState(building, global().now());
}

// A missing building has the type kNone and so is refused as well. After a success, pointers to
// the building are dead.
bool PlayerCity::deleteBuilding(int createId) {
  return getBuildTypeByCreateId(createId) == BT_ITEM &&
         eraseFirst(buildings(), [=](const DBBuild& building) { return building.createid() == createId; });
}

// The key is made of the cell, so after a move the building is found under a new key, while its
// create id stays.
void PlayerCity::MoveBuilding(int createId, int row, int col) {
  DBBuild* building = GetBuildingByCreateId(createId);
  if (!building) return;
  building->set_row(row);
  building->set_col(col);
}

void PlayerCity::SetBuildingId(int createId, int tableId) {
  // Time and slots stay as they are. An upgrade that must start a new count does so separately.
  if (DBBuild* building = GetBuildingByCreateId(createId)) building->set_id(tableId);
}

void PlayerCity::SetBuildngExData(int createId, int slot, int64_t value) {
  DBBuild* building = GetBuildingByCreateId(createId);
  if (building && entryAt(building->exdata(), slot)) building->set_exdata(slot, value);
}

// An appended value gets the next free number, so slots have to be filled in order: on a building
// with one slot, slot 1 becomes the second.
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
  // Replaces the whole record, including cell, time and slots. A building that the city does not
  // hold is not added.
  if (DBBuild* building = GetBuildingByCreateId(reply.building().createid())) *building = reply.building();
}

}  // namespace game

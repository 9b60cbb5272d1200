#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Classes/Object/Player/PlayerData.h"

namespace game {

// The buildings of the player's city. A building has three numbers: its table id (`Id`), which fixes type and
// level and changes with every upgrade; its create id, which never changes; and its key, made of its cell,
// which is what the server is told.
//
// For a building that does not exist, readers answer null, -1 or the empty text, and writers do nothing.
class PlayerCity {
 public:
  CityInfoResult& getCityInfo() { return playerData().city; }
  // False, and no change, for a refusal or a reply without a city.
  bool InitCity(const CityInfoResult& reply);
  // Reads the city again.
  void RequestCityInfo();

  google::protobuf::RepeatedPtrField<DBBuild>& buildings() const {
    return *playerData().city.mutable_citydata()->mutable_buildings();
  }
  int GetBuildingCount() const { return playerData().city.citydata().buildings_size(); }
  DBBuild* GetBuildingByIndex(int position) const;

  DBBuild* GetBuildingByCreateId(int createId) const;
  int getBuildTypeByCreateId(int createId) const;
  // The table id.
  int getBuildIndexByCreateId(int createId) const;
  // In UTF-8.
  std::string getBuildNameByCreateId(int createId) const;
  int getBuildLevelSelectByCreateId(int createId) const;
  int getBuildKeyByCreateId(int createId) const;
  int GetBuildingKeyByCreateId(int createId) const { return getBuildKeyByCreateId(createId); }
  int getBuildLastTimeByCreateId(int createId) const;
  int getBuildExdataByCreateIdAndIndex(int createId, int slot) const;

  DBBuild* GetBuildingByKey(int key) const;
  int getBuildIndexByKey(int key) const;
  int getBuildCreateIdByKey(int key) const;

  // By BuildType, in the city's order.
  DBBuild* getBuildByType(int type) const;
  DBBuild* getBuildByType(int type, int createId) const;
  std::vector<DBBuild*> getBuildByTypeAll(int type) const;
  bool isHaveBuildByType(int type) const { return getBuildByType(type) != nullptr; }
  int getFirstBuildCreateIdByType(int type) const;
  int getBuildCountByType(int type) const;
  // `tableId` receives that of the first building of that level.
  int getBuildMaxLevelByType(int type, int* tableId = nullptr) const;

  // How many of a BuildType the base's level allows; -1 without a base.
  int getBuildMaxCountByIndex(int type) const;
  // How many entries of the build list may be built once more.
  int getCanBuildStyleCount() const;
  // The gold for one more house; 0 for any other building.
  int getCreateBuildNeedGoldCount(int tableId) const;

  int GenBuildingCreateId() const;
  // The building starts with the time and the slots of its type.
  void AddBuilding(int tableId, int row, int col, int createId);
  // Only trees and the like can go.
  bool deleteBuilding(int createId);
  void MoveBuilding(int createId, int row, int col);
  void SetBuildingId(int createId, int tableId);
  // Changes only a slot that the building has.
  void SetBuildngExData(int createId, int slot, int64_t value);
  // Appends the value where the building lacks that slot.
  void setBuildExdataByCreateIdAndIndex(int createId, int slot, int64_t value);
  void setBuildLastTimeByCreateId(int createId, int time);
  void ResetBuilding(const BuildingInfo& reply);

  // False from the sign-in until the city's first fetch: the stored one is then empty or the last login's.
  bool cityFetched = false;
};

}  // namespace game

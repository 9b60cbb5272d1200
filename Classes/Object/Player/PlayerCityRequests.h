#pragma once

#include <cstdint>
#include <vector>

#include "DataContract.pb.h"
#include "engine/base/Object.h"

namespace game {

// The buildings that show how their request went. The model is up to date when they hear of it, and a
// building that has gone meanwhile hears nothing.
class WineListener {
 public:
  virtual void wineSuccess(const AwardList& awards) = 0;

 protected:
  ~WineListener() = default;
};

class EnhanceListener {
 public:
  virtual void enhanceSuccess(int newLevel) = 0;

 protected:
  ~EnhanceListener() = default;
};

class FishListener {
 public:
  virtual void fishSuccess(const std::vector<int>& itemIds, int kind) = 0;

 protected:
  ~FishListener() = default;
};

// The requests of the city's screens. Sending changes nothing: the screen pays and changes the city itself,
// without waiting.
class PlayerCityRequests {
 public:
  void BuildingCreate(int tableId, int row, int col, int useGold, int useDiscount);
  void BuildingUpgrade(int key, int useGold, int useDiscount);
  void BuildingMoveTo(int key, int row, int col);
  void BuildingSell(int key);
  void CityImpose(int key, int force);
  void CityTea(int key);
  void CityCollect(int key);
  void CityGuard(int key, int heroBag, int heroSlot);
  void RecoverStrengthenCount(int key);

  // A building passes itself as `{this, this}`.
  void CityWine(int key, int cardId, engine::Weak<WineListener> wineHouse);
  // Success stores the equipment's new level.
  void EquipEnhance(int key, int64_t equipmentId, engine::Weak<EnhanceListener> smithy);
  // Success uses up a free cast and fetches the bags of the catch.
  void CityFish(int key, int kind, engine::Weak<FishListener> pond);
};

}  // namespace game

#pragma once

#include <cstdint>
#include <functional>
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

class FishListener {
 public:
  virtual void fishSuccess(const std::vector<int>& itemIds, int kind) = 0;

 protected:
  ~FishListener() = default;
};

// What the player has agreed to pay for a builder who still rests.
struct BuilderFee {
  bool payGold = false;
  bool useDiscount = false;
  int gold = 0;
};

// What the player does in his city. Each deed checks, books at once what the server will do, and sends. Where
// the model refuses, nothing changes and the player is told; after the server's refusal the state is read
// again by itself. `key` is always the building's.
class PlayerCityRequests {
 public:
  // Answers the new building's create id; -1 when the player lacks the gold. Its place is the screen's
  // business.
  int BuildingCreate(int tableId, int row, int col, const BuilderFee& fee);
  bool BuildingUpgrade(int key, const BuilderFee& fee);
  void BuildingMoveTo(int key, int row, int col);
  // Changes nothing.
  void BuildingSell(int key);
  // Fells a tree, which stands until the server has agreed.
  void BuildingDelete(int key, std::function<void(bool isFelled)> onAnswer);
  // Ends the rest of a house's builder.
  bool BuyBuilderRecoverTime(int key, const BuilderFee& fee);

  // These answer what the player has gained: silver, wood or stone, action points.
  int CityImpose(int key, bool force);
  int CityCollect(int key);
  int CityTea(int key);
  // Wood or stone from a friend's building.
  int FriendCollect(uint64_t friendId, const DBBuild& building);

  // The hero in that slot guards the tower; a negative slot relieves the guard.
  void CityGuard(int key, int heroBag, int heroSlot);
  // Fills a tower up with ammunition.
  bool TowerFillRes(int key);

  // A building passes itself as `{this, this}`.
  bool CityWine(int key, int cardId, engine::Weak<WineListener> wineHouse);
  bool ActivityWine(int activityId, engine::Weak<WineListener> wineHouse);
  // Success fetches the bags of the catch.
  bool CityFish(int key, int kind, engine::Weak<FishListener> pond);

  // The black market takes its price only when the server has agreed; `onDone` runs then.
  void CityMarketBuy(int key, int place, std::function<void()> onDone);
  void CityMarketReset(int key, int shop, std::function<void()> onDone);

  // Opens the city for good.
  void OpenHome();
};

}  // namespace game

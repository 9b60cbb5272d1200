#pragma once

namespace game {

// What the city produces, stores and offers. The server decides every outcome; these are the questions that
// a screen asks before it sends a request.
class PlayerCityServices {
 public:
  int getStoneOutPutPerHour() const;
  int getWoodOutPutPerHour() const;
  int GetMaxWoodCount() const;
  int GetMaxStoneCount() const;
  // Fills the base with the new total of a resource and shares the rest among the warehouses of that
  // BuildType.
  void allocBuildResources(int warehouseType, int resource, int total);
  // What waits in a mine or lumber yard, without the league's bonus.
  int getCurrentCanCollectCount(int createId) const;

  // With `explain`, a refusal comes with a toast.
  bool canLevy(int createId, bool explain) const;
  // A forced levy costs gold, and a little more each time.
  bool checkForceLevyCondition(bool explain) const;
  int getForceLevyNeedMoney() const;
  // Levies left today.
  int getLeviesLeft(bool force) const;
  bool canTea(int createId, bool explain) const;
  // True when the forge is ready, false while it cools down.
  bool isEnhanceTimeCD(int createId, bool explain) const;

  // For FishSilver, FishGold and FishNet: the casts that the player can pay for, and the seconds until the
  // next free one (-1 without a pond).
  int canFishCount(int kind) const;
  int isFishFree(int kind) const;
  // Starts the wait for the next free cast, if this one was free.
  void useFreeCast(int kind);

  // How often a shop of the black market can be restocked for nothing today.
  int getFreeMarketResets(int shop) const;

  // Pays for a row of the building table.
  void deleteNeedResources(int tableId);
  // Answers the prosperity gained.
  int addCityProsperity(int tableId);

  // Whether the certain contents of a gift would overflow; `out` is then the PlayerDataType.
  bool IsCityResFull(int itemId, int& out) const;
  bool IsBuilderPhysicalFull(int itemId, int& out) const;

  // Builder strength: what the houses hold, and when and by how much it recovers.
  int getWorkerStrengthLimit() const;
  int getEarliestHomeTime() const;
  int getWorkerStrengthRecoverTime() const;
  int getWorkerStrengthOneRecoverCount() const;

  int GetBuildHp(int tableId) const;
};

}  // namespace game

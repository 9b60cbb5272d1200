#pragma once

#include <cstdint>
#include <functional>

#include "DataContract.pb.h"

namespace game {

// The player's numbers by PlayerDataType, the clock that gives action points back, and the daily limits on
// what he may buy.
class PlayerAttributes {
 public:
  void InitAttributes(const Int32ArrayResult& reply);
  void RequestAttribute();

  // An unknown type reads 0 and is not written.
  int GetAttribute(int type) const;
  int level() const { return GetAttribute(PDT_LEVEL); }
  // With `clamp`, action points, wood, stone and builder strength rise no further than the player can hold.
  // What he has beyond that, he keeps. Experience beyond the level's need turns into levels.
  void SetAttribute(int type, int value, bool clamp);
  void addAttribute(int type, int64_t change, bool clamp = false);
  // False, and no change, for an item that goes into a bag.
  bool AddAttributeItem(int itemId, int count, bool clamp);
  // The action points at which recovery stops, or the experience for the next level; 0 for other types.
  int GetMaxAttribute(int type) const;
  // The server's push. It ignores the level, which only moves through experience.
  void PlayerDataChanged(const DataPair& pair);

  // Runs every second and applies the recovery steps that are due.
  void updateMoves();
  void refreshMoves(int steps, int time);
  // When the next step is due, on the server's clock.
  int64_t Getxingdonglitime() const;

  // Today's purchases by ExDataDefine: allowed, made and left.
  int GetMaxBuyCount(int counter) const;
  int GetBuyedCount(int counter) const;
  int GetCanBuyCount(int counter) const;
  // Purchases of builder strength left today.
  int getCanBuyPhysicalCount() const;
  int GetFubenMaxBuyCount() const;
  // The gold that the next paid recruit costs, for `Recruit`; 0 for any other ConsumptionDefine.
  int GetConsume(int kind) const;
  // Offers action points for gold. False when the player has enough or has used up today's purchases.
  bool BuyPhysic(std::function<void()> onBought = {});

  // The action points before their last change: the stamina bars animate from here and write it back.
  int prevPhysical = 0;

 private:
  void followLevel(int newLevel);
  void followVipLevel(int newVipLevel);
  int spendOnLevels(int experience);
  void checkStaminaNearStep();

  // When to read the stamina again, on the server's clock; 0 for never.
  int64_t staminaCheckDue_ = 0;
};

}  // namespace game

#pragma once

#include <cstdint>

#include "engine/base/Object.h"

class DBItem;

namespace game {

// The smithy, which shows what a blow has brought. If it has gone meanwhile it hears nothing.
class EnhanceListener {
 public:
  virtual void enhanceSuccess(int newLevel) = 0;

 protected:
  ~EnhanceListener() = default;
};

// Equipment is strengthened for silver. Each blow heats the forge; too much heat locks it until it has cooled
// completely, or gold quenches it. `createId` and `key` are those of the smithy.
class PlayerSmithy {
 public:
  // Lets the forge cool for the time that has passed. False while it is locked.
  bool checkSmithyStrengthenCount(int createId);
  int getForgeSecondsLeft(int createId) const;
  // The gold that quenches the forge; 0 for less than a minute.
  int getResetEnhanceTimeMoney(int createId);
  // The silver for the next blow.
  int getEnhanceCost(const DBItem& piece) const;

  // Strikes once: silver goes and the forge heats up at once, the new level comes with the reply. False, and
  // nothing changes, when the player lacks something, of which he is told.
  bool EquipEnhance(int key, int64_t equipmentId, engine::Weak<EnhanceListener> smithy);
  // Quenches a locked forge; otherwise the same.
  bool RecoverStrengthenCount(int key);
};

}  // namespace game

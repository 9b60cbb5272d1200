#pragma once

#include "Classes/Object/Player/WinHouseActivityLottory.h"

class DBBuild;

namespace game {

// The city's timers: the builders, one in each house, the tent's raids and shield, the arena's prize and the
// wine house's lottery. Times left are in seconds.
class PlayerBuilders {
 public:
  // Null when all builders work.
  DBBuild* getIdleHouseBuilding() const;
  // The house whose builder is free first; null when none works.
  DBBuild* getMinCDTimeHouseBuilding() const;
  bool isHouseIdle(int createId) const;
  int getHouseRetRecTime(int createId) const;

  // The share of a building's time that is left when every house has shortened it.
  float getHouseAccRate() const;
  // The same as if all houses of that one's level were a level higher.
  float getAfterHouseLevelUpAccRate(int createId) const;
  int getBuildRecTime(int tableId, float rate) const;
  // Puts an idle builder to work on that row, or else the one who is free first.
  void setHouseBuildBusy(int tableId);
  // Lets the working builders follow a change of the rate.
  void resetBuilderBusyTime(float oldRate);
  // How often today gold still frees a builder at the lower price.
  int getFavoursLeft() const;
  // The gold that frees the house's builder at once.
  int getResetCDGold(const DBBuild* house, bool discounted) const;

  // Each is 0 without a tent.
  int getTentLevel() const;
  int getInvaderCDTime() const;
  int getShieldTime() const;
  // `end` is a moment on the server's clock.
  void setShieldTime(int end);
  // Raids left today.
  int getCanInvaderCount() const;
  // Fetches the tent's record.
  void updateTentBuildingInfo();

  // -1 without an arena.
  int getChanllengePrizeCDTime() const;

  void initWinHouseActivityLottory() { lottery_.init(); }
  // Runs every second.
  void updateWinHouseActivityLottory() { lottery_.updateWinhouseActLottory(); }
  int getWinhouseCurShowActId() const { return lottery_.shownId(); }
  int getWinhouseCurDoActId() const { return lottery_.activeId(); }

 private:
  WinHouseActivityLottory lottery_;
};

}  // namespace game

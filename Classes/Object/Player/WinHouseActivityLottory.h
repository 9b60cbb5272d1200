#pragma once

#include <vector>

namespace game {

// One lottery: its row of the sign-in table, and the conditions under which it is announced and drawn.
struct ActivityLottoryDate {
  int id;
  int showCondition;
  int drawCondition;
};

// Which special lottery the wine house announces, and which one the player may draw now.
class WinHouseActivityLottory {
 public:
  static constexpr int kNoLottery = -1;

  // Needs the tables.
  void init();
  void updateWinhouseActLottory();

  int shownId() const { return shownId_; }
  int activeId() const { return activeId_; }

 private:
  void loadActivityLottoryDate();
  int firstThatMeets(int ActivityLottoryDate::*condition) const;

  int shownId_ = kNoLottery;
  int activeId_ = kNoLottery;
  std::vector<ActivityLottoryDate> entries_;
};

}  // namespace game

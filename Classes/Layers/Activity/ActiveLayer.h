#pragma once

#include "engine/ui/Menu.h"

namespace game {

// The daily hub, to which a mission leads: notices, the monthly sign-in and the hero store behind four tabs.
// It stands at the activity centre's scene tag.
class ActiveLayer : public engine::Layer {
 public:
  enum Row {
    kBackground = 2064,
    kNoticesTab = 2065,
    kLoginAwardsTab = 2066,
    kMonthSignTab = 2067,
    kStoreTab = 2068,
    kClose = 2075,
    kLoginAwardsHint = 62020,
  };
  enum Page { kNoTabPressed = 0, kNotices = 1, kMonthSign = 2, kLoginAwards = 3, kStore = 4 };

  static engine::Ref<ActiveLayer> create(int priority) { return engine::make<ActiveLayer>(priority); }
  bool init(int priority);

  // The four tabs.
  void Notify() { select(kNotices); }
  void LoginAwards() { select(kLoginAwards); }
  void MonthSign() { select(kMonthSign); }
  void EveryDayMission_Callback() { select(kStore); }
  void Close();

  void SetSelectedFlag(int page) { selectedFlag_ = page; }
  int GetSelectedFlag() const { return selectedFlag_; }
  // Builds the selected page anew.
  void OpenChildLayer();

 private:
  void select(Page page);

  int selectedFlag_ = kNoTabPressed;
  engine::Ref<engine::Menu> tabs_;
};

}  // namespace game

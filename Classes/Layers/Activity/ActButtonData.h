#pragma once

#include <vector>

#include "Classes/Object/Player/PlayerActivities.h"

namespace game {

struct ActButtonUnit {
  ActivityType type;
  // Its place in the list, which equals its type.
  int index;
  int normalIconId;
  int selectedIconId;
  int minLevel;
  ActivityState state;
};

// The buttons of the activity centre, in their order.
class ActButtonData {
 public:
  static ActButtonData& getInstance();

  const std::vector<ActButtonUnit>& buttons() const { return buttons_; }
  // Read the states from the model again. An index beyond the list changes nothing.
  void refresh();
  void UpdateData(unsigned index);
  // Whether there is such a button and the player's level opens it.
  bool CanExpand(unsigned index) const;

 private:
  ActButtonData();
  void AddButton(ActivityType type, int minLevel, int normalIconId, int selectedIconId);

  std::vector<ActButtonUnit> buttons_;
};

}  // namespace game

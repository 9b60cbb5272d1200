#pragma once

#include <vector>

#include "engine/scene/Layer.h"
#include "engine/ui/MenuItem.h"

namespace engine {

// Takes the fingers for the items among its children: one that lands on a visible, enabled item and lifts on
// it activates it. Until it is placed, the menu's origin is the centre of the screen.
class Menu : public Layer {
 public:
  Menu();
  static Ref<Menu> create(const std::vector<Ref<MenuItem>>& items = {});
  bool init() override;

  bool isEnabled() const { return enabled_; }
  void setEnabled(bool enabled);

  // The item on which the current finger landed, or null.
  MenuItem* pressedItem() const { return pressed_.get(); }
  // Unselects that item and ignores the rest of the finger.
  void cancelPress();

  void onExit() override;
  bool onTouchBegan(Touch& touch) override;
  void onTouchMoved(Touch& touch) override;
  void onTouchEnded(Touch& touch) override;
  void onTouchCancelled(Touch& touch) override;
  void onScrollBegan(Node& view, Touch& touch) override;

 private:
  MenuItem* itemAt(Point world) const;
  bool follows(const Touch& touch) const { return pressed_ && touch.id == finger_; }

  Weak<MenuItem> pressed_;
  int finger_ = 0;
  bool fingerOnItem_ = false;
  bool enabled_ = true;
};

}  // namespace engine

// The two small menus over the hero screen's list.
#pragma once

#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "engine/ui/Button.h"

namespace game {

// A panel with a list of choices. A tap beside the panel closes it; its opener is disabled meanwhile.
class GroupMenu : public engine::Layer {
 public:
  bool onTouchBegan(engine::Touch&) override { return true; }
  void onTouchEnded(engine::Touch& touch) override;

 protected:
  struct Choice {
    int value;
    int row;
    // Follows the row's own text.
    std::string suffix = {};
  };

  // A choice is written into `chosen`, and the screen built anew.
  void build(int priority, engine::Button* opener, int panelRow, float height, std::vector<Choice> choices,
             int& chosen);

  engine::Ref<engine::Node> panel_;

 private:
  engine::Weak<engine::Button> opener_;
  std::vector<Choice> choices_;
};

// Chooses the list's order.
class PaixuLayer : public GroupMenu {
 public:
  static engine::Ref<PaixuLayer> create(int priority, engine::Button* opener) {
    return engine::make<PaixuLayer>(priority, opener);
  }
  bool init(int priority, engine::Button* opener);
};

// Chooses the list's filter. It offers those that list a hero, each with its count.
class ShaixuanLayer : public GroupMenu {
 public:
  static engine::Ref<ShaixuanLayer> create(int priority, engine::Button* opener) {
    return engine::make<ShaixuanLayer>(priority, opener);
  }
  bool init(int priority, engine::Button* opener);
};

}  // namespace game

#pragma once

#include <functional>

#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "engine/draw/Label.h"
#include "engine/scene/Layer.h"

namespace game {

// The system menu's settings: switches for music, effects and the screen's sleep, and the character's name.
class SystemMenuLayer : public engine::Layer {
 public:
  static engine::Ref<SystemMenuLayer> create(int priority) { return engine::make<SystemMenuLayer>(priority); }
  bool init(int priority);

  void UpdateName();
  void onBindAccount();

 private:
  // One switch: two items, of which the one for its state is shown.
  struct ItemState {
    bool on = false;
    engine::Ref<engine::ToggleItem> onItem, offItem;
    std::function<void(bool on)> apply;
  };

  void initData();
  void addSwitch(ItemState& state, int onRow, int offRow, engine::Menu* menu);
  static void UpdateButtonState(const ItemState& state);
  void onChangeName();

  const Rows rows_{this};
  ItemState music_, effects_, screenSleep_;
  engine::Ref<engine::Label> name_;
};

}  // namespace game

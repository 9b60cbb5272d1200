#pragma once

#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"

namespace game {

// The head-up display of the main scene: a view of the city, and the button for the system menu. It knows
// which full page is open over it; opening one closes the other.
class MainLayer : public engine::Layer {
 public:
  static constexpr int kNoPage = -1;

  // With the resource bar.
  static engine::Ref<engine::Scene> scene();
  static engine::Ref<MainLayer> create() { return engine::make<MainLayer>(); }
  bool init() override;

  // Closes the open page. True when the caller is to open the one with this tag: it was not that one.
  static bool set_now_tag(int tag);
  // False, and nothing happens, unless it is the open page.
  static bool Close_Layer(int tag);

  void ControlButtonCallBackMenu();

 private:
  static inline int now_open_tag = kNoPage;
};

}  // namespace game

#pragma once

#include "engine/scene/Layer.h"

namespace game {

// Lets the device's back key open the channel platform's exit dialog.
class BackKeyControl : public engine::Layer {
 public:
  static engine::Ref<BackKeyControl> create() { return engine::make<BackKeyControl>(); }
  bool init() override;

  void keyBackClicked() override;
};

}  // namespace game

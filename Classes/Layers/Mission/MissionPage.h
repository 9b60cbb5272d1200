#pragma once

#include "engine/scene/Layer.h"

namespace game {

// A page of the mission screen.
class MissionPage : public engine::Layer {
 public:
  // Shows the player's missions as they are now. What he has chosen and where he has scrolled to stay.
  virtual void refresh() = 0;
};

}  // namespace game

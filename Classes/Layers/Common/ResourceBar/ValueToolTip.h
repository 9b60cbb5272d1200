#pragma once

#include "engine/scene/Node.h"

namespace game {

// The resource bar's panel with the player's exact figures as they are now; the city's only once it is open.
engine::Ref<engine::Node> createValueToolTip();

}  // namespace game

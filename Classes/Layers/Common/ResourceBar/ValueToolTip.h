#pragma once

#include "engine/scene/Node.h"

namespace game {

// Rows of the panel: what it says of raids while they are locked, and the caption of the raid points.
inline constexpr int kRaidsLockedNote = 19999, kRaidCaption = 20012;

// The resource bar's panel with the player's exact figures as they are now; the city's only once it is open.
engine::Ref<engine::Node> createValueToolTip();

}  // namespace game

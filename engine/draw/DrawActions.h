// The actions that need pictures. On a node of another class they only take their time.
#pragma once

#include "engine/draw/Animation.h"
#include "engine/scene/Actions.h"

namespace engine::act {

// Shows the frames on a sprite, as the animation is now, and stays on the last one. Null does nothing.
Action play(const Animation* animation);
// Moves a gauge from one percentage to another.
Action fill(double seconds, float from, float to);
// Mirrors a sprite, or takes the mirroring off.
Action flipX(bool flip);

}  // namespace engine::act

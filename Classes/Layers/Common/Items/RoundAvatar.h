#pragma once

#include "engine/draw/Sprite.h"

namespace game {

// The face of a hero's card, cut round. Null for a player who has no hero yet, and for a missing picture.
engine::Ref<engine::Sprite> createRoundAvatar(int itemId);

}  // namespace game

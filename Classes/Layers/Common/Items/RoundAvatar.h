#pragma once

#include "engine/draw/Sprite.h"

namespace game {

// The icon, cut round and stretched to the mask at this scale. Null when a picture is missing.
engine::Ref<engine::Sprite> createRoundPortrait(int iconId, float scale = 1);
// The face of a hero's card, cut round. Null for a player who has no hero yet, and for a missing picture.
engine::Ref<engine::Sprite> createRoundAvatar(int itemId);

}  // namespace game

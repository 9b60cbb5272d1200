#pragma once

namespace game {

// Adds the silver, gold and other attributes of a row of the award table. With `clamp`, what a full store
// can't hold is lost: only for what the player takes after a warning.
void payAwardRow(int awardId, bool clamp = false);

}  // namespace game

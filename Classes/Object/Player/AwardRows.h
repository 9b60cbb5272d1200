#pragma once

#include "DataContract.pb.h"

namespace game {

// Adds the silver, gold and other attributes of a row of the award table. With `clamp`, what a full store
// can't hold is lost: only for what the player takes after a warning.
void payAwardRow(int awardId, bool clamp = false);

// Adds the attributes among a gift's contents, and answers what has arrived: less than was given where a
// store is full. What goes into a bag comes by a push.
AwardList receiveContents(AwardList contents);

}  // namespace game

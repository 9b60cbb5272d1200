// Small things that several topics of the player model need.
#pragma once

#include <string>

#include "Classes/Data/Table.h"

namespace game {

// As a request's time-out handler: a late reply is still taken.
inline bool keepWaiting() { return false; }

// Silver, gold and the like travel as items but lie in no bag; `bagMask` is then their PlayerDataType.
inline bool isAttributeItem(const itemRecord& item) { return item.bag < 0; }

// In UTF-8. A resource is the item whose id is its PlayerDataType.
std::string itemName(int itemId);

// How much wood or stone the city holds; 0 for any other PlayerDataType.
int storageLimitOf(int attribute);

}  // namespace game

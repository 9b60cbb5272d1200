/*
 * A range test, which relies on the equipment kinds being numbered consecutively from WEAPON to
 * ASSIST.
 */
#pragma once

#include "Classes/Object/Player/PlayerBags.h"

namespace game {

inline bool isEquipment(int itemKind) { return itemKind >= WEAPON && itemKind <= ASSIST; }

}  // namespace game

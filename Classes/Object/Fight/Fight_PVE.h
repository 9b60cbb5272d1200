#pragma once

#include "Classes/Object/Fight/Fight_Base.h"

namespace game {

// A formation against the units of a fight row, computed whole by the constructor.
class Fight_PVE : public Fight_Base {
 public:
  Fight_PVE(int fightId, int levelBonus, const Lineup& lineup);
};

}  // namespace game

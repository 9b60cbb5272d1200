/*
 * Places both sides before begin(), which ends the set-up, then plays to the end.
 */
#include "Classes/Object/Fight/Fight_PVE.h"

namespace game {

Fight_PVE::Fight_PVE(int fightId, int levelBonus, const Lineup& lineup) : Fight_Base(fightId) {
  Scene_Hero_Init(levelBonus);
  Player_Hero_Init(lineup, Player, kPlayerArea);
  begin();
  do_state(true);
}

}  // namespace game

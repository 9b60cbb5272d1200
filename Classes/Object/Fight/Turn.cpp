/*
 * Plays one unit's turn and writes what happens into a HeroAction. takeTurn casts the ready
 * skills, then asks the planner for a path and a target; Do_Action_List walks that path, strikes
 * if there is a target, and otherwise banks the unused movement points. The closing entries are
 * written whether or not the unit acted, and only then do its skills and buffs move on by a turn.
 */
#include "Classes/Object/Fight/Turn.h"

#include "Classes/Object/Fight/Attack.h"
#include "Classes/Object/Fight/BuffEvents.h"
#include "Classes/Object/Fight/Fight_Base.h"

namespace game {
namespace {
// Unspent points add up, so those of a unit that cannot get anywhere double every turn.
constexpr int64_t kMostMoves = 1000000;
constexpr GridPos kNowhere{-1, -1};

// On a cell where another unit stands, the mover only passes through.
void Move(HeroFight& unit, HeroAction& action, GridPos pos) {
  Terrain& terrain = unit.fight.terrain;
  // A corpse does not hold its cell. It has to leave the terrain first, or the check below would
  // find the cell taken.
  if (HeroFight* corpse = terrain.occupantAt(pos); corpse && corpse->dead && corpse != &unit) {
    terrain.vacate(*corpse);
    corpse->pos = kNowhere;
  }
  if (const HeroFight* there = terrain.occupantAt(pos); !there || there == &unit) terrain.moveTo(unit, pos);
  TerrainCell& step = *action.add_movelist();
  step.set_row(pos.row);
  step.set_col(pos.col);
}

// Returns the movement points spent.
int64_t walk(HeroFight& unit, HeroAction& action, const std::pmr::vector<GridPos>& path) {
  if (path.empty()) return 0;
  Move_Begin(*action.mutable_movebeginlist(), unit);
  unit.CheckMoveBegin(*action.mutable_movebeginlist());
  int64_t spent = 0;
  for (GridPos pos : path) {
    Move(unit, action, pos);
    spent += unit.moveCost(unit.fight.terrain.terrainTypeAt(pos));
  }
  Move_End(*action.mutable_moveendlist(), unit);
  unit.CheckMoveend(*action.mutable_moveendlist());
  return spent;
}

void attackCell(HeroFight& unit, HeroAction& action, GridPos cell) {
  Attack_Begin(*action.mutable_attackbeginlist(), unit, unit.fight.terrain.occupantAt(cell));
  if (!unit.disarmed() && unit.GetDataValue(kAttacksLeft) >= 1) Attack(unit, action, cell);
  // The attack is counted even if the unit was disarmed and struck no blow.
  unit.addToValue(kAttacksLeft, -1);
}

void Do_Action_List(HeroAction& action, const ActionList& plan, HeroFight& unit) {
  int64_t unspent = unit.GetDataValue(MOVES);
  unspent -= walk(unit, action, plan.path);
  if (plan.target) attackCell(unit, action, *plan.target);
  Action_End(*action.mutable_attackendlist(), unit);
  if (plan.target) return;
  // The unspent points come on top of the full value: with 5 points and a walk that costs 3, MOVES
  // becomes 5 + 2 = 7, and standing still makes it 10. A turn with a target has returned above and
  // saves nothing.
  unit.SetDataValue(MOVES, saturate(std::min(unit.GetDataValue(MOVES) + unspent, kMostMoves)));
}
}  // namespace

void takeTurn(HeroFight& unit, Planner& planner, HeroAction& action) {
  action.set_heroid(unit.heroIndex);
  unit.markValue(kCountersLeft);
  if (!unit.confused()) unit.skills.castReady(action, unit);

  BuffResults& ending = *action.mutable_attackendlist();
  // Asked after the skills, since one of them may have ended the fight.
  if (const ActionList* plan = unit.fight.finished() ? nullptr : planner.auto_action(unit)) {
    Do_Action_List(action, *plan, unit);
  } else {
    Action_End(ending, unit);
  }
  unit.acted = true;

  unit.skills.UpdataSkill();
  // Has to run before UpdataBuff, while a buff in its last round can still be found and announced.
  unit.buffs.forEach([&](Buff& buff) {
    if (buff.rounds == 1) unit.announceEnd(ending, buff);
  });
  unit.UpdataBuff();
}

}  // namespace game

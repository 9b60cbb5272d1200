/*
 * Rebuilds the state of a fight from its written record alone and checks it as it goes. The
 * constructor lists the units, then applies the opening and each round in order; entries change
 * the hit points, cells, deaths and revivals kept in units, while the cast count comes from the
 * turns. When a live fight is given, compareWith then holds that state against the real one.
 * Findings are reported as test failures and not returned, so a caller needs only to construct a
 * Replay inside a test.
 */
#include "tests/Classes/Object/Fight/Replay.h"

#include <gtest/gtest.h>

#include "Classes/Object/Fight/Buff_Operation.h"

namespace game::test {
namespace {
// With the levels above a list of entries, still below the decoder's 100.
constexpr int kDeepestEntry = 85;

// Scans each effect slot of each buff row in the loaded table, so the answer is about the table
// and not about the fight played: one such row loosens the hit point check for all units.
bool mayChangeMaximum() {
  return std::ranges::any_of(GetTable().buff, [](const buffRecord& row) {
    const Buff buff{.row = &row};
    for (int slot = 0; slot < Buff::kSlots; ++slot) {
      if (Buff_Operation::modifiedValue(buff.effect(slot)) == MAXHP) return true;
    }
    return false;
  });
}
}  // namespace

// Units must be listed before any entry names them. Those who arrive in a later round are
// therefore listed at the head of that round, before its first side plays.
Replay::Replay(const FightResult& record) {
  for (const HeroInfo& info : record.herolist()) list(info);
  play(record.fightstartlist());
  for (const Round& round : record.roundlist()) {
    for (const HeroInfo& info : round.herolist()) list(info);
    playSide(round.roundbegin1(), round.actionlist1(), Friend);
    playSide(round.roundbegin2(), round.actionlist2(), Player);
    playSide(round.roundbegin3(), round.actionlist3(), Enemy);
    play(round.roundend());
  }
  EXPECT_LE(record.roundlist_size(), GetTable().fight.row(record.fightid()).maxRounds);
}

void Replay::list(const HeroInfo& info) {
  EXPECT_TRUE(units.emplace(info.heroid(), Unit{info.owner(), info.hp(), {info.row(), info.col()}}).second);
}

// After a failed lookup the subscript still creates a default unit, so the caller gets a valid
// reference and the replay can go on to report more.
Replay::Unit& Replay::unit(int index) {
  EXPECT_TRUE(units.contains(index)) << "unit " << index << " is named before it is listed";
  return units[index];
}

void Replay::play(const BuffResults& entries, int depth) {
  // A failed assertion leaves only this call; the callers carry on with their own entries.
  ASSERT_LT(depth, kDeepestEntry);
  for (const BuffResult& entry : entries) {
    Unit& subject = unit(entry.heroindex());
    ASSERT_GE(entry.damage(), 0);
    switch (entry.hittype()) {
      case HT_NORMAL:
      case HT_CRITICAL:
        // Damage is recorded in full even where it exceeds what is left: 98 on a unit with 30
        // leaves 0, not -68.
        subject.hp = std::max<int64_t>(subject.hp - entry.damage(), 0);
        break;
      case HT_HEALTH:
        subject.hp += entry.damage();
        break;
      case HT_DIE:
        EXPECT_FALSE(std::exchange(subject.dead, true)) << "unit " << entry.heroindex() << " dies twice";
        playerDeaths_ += subject.owner == Player;
        break;
      case HT_RELIVE:
        EXPECT_TRUE(std::exchange(subject.dead, false));
        // A revival carries the new hit points in the damage field and the cell, as a key, in the
        // parameter.
        subject.hp = entry.damage();
        subject.pos = cellOfKey(entry.param());
        ++subject.revivals;
        break;
      default:
        // Kinds without a case of their own change nothing here, so an amount on one of them would
        // be lost unnoticed.
        EXPECT_EQ(entry.damage(), 0);
    }
    play(entry.newbuff(), depth + 1);
  }
}

void Replay::play(const HeroAction& action, int owner) {
  Unit& actor = unit(action.heroid());
  EXPECT_FALSE(actor.dead) << "unit " << action.heroid() << " takes a turn";
  EXPECT_EQ(actor.owner, owner);
  for (const HeroSkill& cast : action.skilllist()) play(cast.bufflist());
  actor.casts += action.skilllist_size();
  // Each step is measured from the one before, the first from the cell held after the casts: from
  // 1,2 to 1,3 passes, straight to 1,4 fails.
  GridPos last = actor.pos;
  play(action.movebeginlist());
  for (const TerrainCell& step : action.movelist()) {
    actor.pos = {step.row(), step.col()};
    EXPECT_EQ(stepsBetween(std::exchange(last, actor.pos), actor.pos), 1);
  }
  play(action.moveendlist());
  play(action.attackbeginlist());
  for (const HeroSkill& strike : action.attacklist()) play(strike.bufflist());
  play(action.attackendlist());
}

void Replay::playSide(const BuffResults& begin, const google::protobuf::RepeatedPtrField<HeroAction>& actions,
                      int owner) {
  play(begin);
  for (const HeroAction& action : actions) play(action, owner);
}

void Replay::compareWith(const Fight_Base& fight) {
  // The sizes are compared first because unit() below would add a missing unit and hide the
  // difference.
  EXPECT_EQ(units.size(), fight.heroes.size());
  EXPECT_EQ(playerDeaths_, fight.fightCount.values[Fight_Count::kFallen]);
  int revivals = 0;
  bool playerSideLives = false;
  bool enemyLives = false;
  for (HeroFight* real : fight.heroes) {
    const Unit& seen = unit(real->heroIndex);
    revivals += seen.revivals;
    EXPECT_EQ(seen.dead, real->dead);
    if (real->dead) continue;
    (onPlayerSide(real->owner) ? playerSideLives : enemyLives) = true;
    EXPECT_EQ(fight.terrain.occupantAt(real->pos), real);
    // No entry tells of hit points that go with a shrinking maximum.
    EXPECT_TRUE(seen.hp == real->GetDataValue(HP) || mayChangeMaximum()) << "unit " << real->heroIndex;
  }
  // A fight stays decided when the last of a side rises again.
  if (revivals > 0) return;
  // Both sides alive must mean that time ran out. With nobody left alive the record alone does not
  // tell the winner, so that case goes unchecked.
  EXPECT_EQ(fight.timedOut(), playerSideLives && enemyLives);
  if (playerSideLives || enemyLives) {
    EXPECT_EQ(fight.won(), !enemyLives);
  }
}

}  // namespace game::test

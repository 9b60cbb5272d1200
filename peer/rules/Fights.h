#pragma once

// What all fights that the server computes have in common.

#include "Classes/Object/Fight/Lineup.h"
#include "Classes/Object/Fight/MyRandom.h"
#include "peer/PlayerState.h"
#include "peer/rules/Awards.h"

namespace peer {

// Rows of the fight table that no stage names.
enum FightRow { kArenaFight = 900, kWorldBossFight = 901, kInvasionFight = 902, kRaidFight = 904 };

inline game::Lineup lineupOf(const PlayerState& player) {
  return {player.record.bags(HEROUSED), player.record.bags(EQUIP)};
}

inline bool hasLineup(const PlayerState& player) { return player.record.bags(HEROUSED).items_size() > 0; }

// Seeds the next fight on this thread.
inline void seedFight(Dice& dice) { game::MyRandom::getInstance(static_cast<uint32_t>(dice())); }

}  // namespace peer

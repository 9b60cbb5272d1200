#pragma once

#include <map>

#include "DataContract.pb.h"

namespace peer {

class World;

// The world boss of one appearance: his health, and what each player has done against him. He is not saved.
class Boss {
 public:
  // Begins a new appearance, in place of the present one. `row` is of the world boss table.
  void summon(int row, int health, int64_t now, int seconds);

  // ERR_OK while he can be fought, else why not.
  ErrorCodes checkUp(int64_t now) const;
  // The same for a client who names the appearance that he means.
  ErrorCodes checkUp(int64_t now, int index) const {
    return index == index_ ? checkUp(now) : ERR_WORLD_BOSS_NOT_HAVE;
  }
  int index() const { return index_; }
  // What extra data `Reserved0` holds once a player has bought the encouragement for this appearance.
  int encouragedMark() const;

  // The seconds until the player may attack again; 0 when he may.
  int64_t restLeft(uint64_t playerId, int64_t now) const;
  void endRest(uint64_t playerId) { attackers_[playerId].readyAt = 0; }
  // Takes the damage of one attack, after which the player rests.
  void suffer(uint64_t playerId, int64_t damage, bool encouraged, int64_t now);

  // As that player is shown him. A beaten boss stays on show until his time is over.
  WorldBoss shownTo(uint64_t playerId, World& world) const;

 private:
  static constexpr int kNone = -1;

  struct Attacker {
    int damage = 0;
    int64_t readyAt = 0;
  };

  int index_ = kNone;
  int row_ = 0;
  int health_ = 0;
  int fullHealth_ = 0;
  int64_t leavesAt_ = 0;
  std::map<uint64_t, Attacker> attackers_;
};

}  // namespace peer

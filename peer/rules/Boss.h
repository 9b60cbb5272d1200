#pragma once

#include <map>
#include <vector>

#include "peer/rules/Awards.h"

namespace peer {

class PlayerState;
class World;
namespace saved {
class Boss;
}

// The world boss of one appearance: his health, and what each player has done against him.
class Boss {
 public:
  // The boss who comes by the clock, and for how long.
  struct Timetable {
    int row = 0;
    int health = 0;
    int seconds = 0;
  };

  // He comes now, and from now on at his hours of the day.
  void schedule(const Timetable& timetable, World& world);
  // Pays the attackers by mail, once for an appearance. Gives the players who were paid.
  std::vector<const PlayerState*> payAttackers(World& world);
  // Brings him back when his hour has come. Pay the attackers first.
  void returnIfDue(World& world);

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
  // Fights one attack out, after which the player rests.
  FubenResult attack(const PlayerState& player, int64_t now, Dice& dice);

  // As that player is shown him. A beaten boss stays on show until his time is over.
  WorldBoss shownTo(uint64_t playerId, World& world) const;

  void save(saved::Boss& saved) const;
  void restore(const saved::Boss& saved);

 private:
  static constexpr int kNone = -1;

  struct Attacker {
    int damage = 0;
    int64_t readyAt = 0;
  };

  // The attackers' ids by their damage, the greatest first.
  std::multimap<int, uint64_t, std::greater<>> ranking() const;
  void arrive(World& world, int64_t time);

  Timetable timetable_;
  int index_ = kNone;
  int row_ = 0;
  int health_ = 0;
  int fullHealth_ = 0;
  int64_t cameAt_ = 0;
  int64_t leavesAt_ = 0;
  bool paid_ = false;
  std::map<uint64_t, Attacker> attackers_;
};

}  // namespace peer

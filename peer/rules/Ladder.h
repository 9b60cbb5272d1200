#pragma once

#include <deque>
#include <map>
#include <vector>

#include "peer/PlayerState.h"
#include "peer/rules/Awards.h"

namespace peer {

class World;
namespace saved {
class Ladder;
}

// The arena's ladder. A player's place on it is his `ladderRank`, counted from 0. It tells nobody of a
// change.
class Ladder {
 public:
  struct Duel {
    uint64_t challenger;
    uint64_t defender;
    int64_t time;
    FubenResult fight;

    bool challengerWon() const;
  };

  // Gives all who have a line-up and no place the next places, the strongest first.
  void enrolAll(World& world);
  // One who has no place gets the last; his first award comes the next day.
  void enrol(World& world, PlayerState& player);
  // From the best down.
  static std::vector<PlayerState*> ranked(World& world);
  // Those just above the player, the best first; near the top also those just below.
  static std::vector<PlayerState*> opponentsOf(World& world, const PlayerState& player, int count);
  // It also tells the place that he had when the day began.
  LadderUserInfo describe(World& world, const PlayerState& player);

  // Fights it out and keeps the record. A winner from below changes places with the loser.
  const Duel& challenge(World& world, PlayerState& challenger, PlayerState& defender, Dice& dice);
  // The player's latest, the oldest first.
  std::vector<const Duel*> duelsOf(uint64_t playerId) const;

  // ERR_OK while the day's award waits for the player, else why it doesn't.
  ErrorCodes checkAward(const PlayerState& player, int64_t now) const;
  AwardList takeAward(const PlayerState& player, int64_t now);

  void save(saved::Ladder& saved) const;
  void restore(const saved::Ladder& saved);

 private:
  struct Standing {
    int oldRank = PlayerState::kNone;
    int64_t awardTaken = 0;
  };

  // Notes everybody's place, once a day.
  void keepDay(World& world);

  std::map<uint64_t, Standing> standings_;
  std::deque<Duel> duels_;
  int64_t dayNoted_ = 0;
};

}  // namespace peer

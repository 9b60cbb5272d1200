// What the activities keep between two calls, and what time does to it.
#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>

#include "DataContract.pb.h"

namespace peer {

namespace saved {
class Activities;
}
class Ledger;
class PlayerState;
class World;

// Rows of the draw table.
enum ActivityDraw { kSeventhStarDraw = 60, kEightCardDraw = 61, kInvasionDraw = 62 };

constexpr int kRankingsWithAward = 4;

// The gift codes and the rankings of all players.
class Activities {
 public:
  // A code is good once for each player.
  ErrorCodes redeem(uint64_t playerId, const std::string& code, AwardList& gift);

  // As that player is shown it. Ranks count from 1, and a player with nothing to show has none. The former
  // ranks are those of the day's first look at the list.
  RankValue ranking(World& world, const PlayerState& viewer, RankType type);

  void save(saved::Activities& saved) const;
  void restore(const saved::Activities& saved);

  // From the scenario; they are not saved.
  std::map<std::string, AwardList> giftCodes;

 private:
  std::set<std::pair<uint64_t, std::string>> redeemed_;
  int64_t rankedAt_ = 0;
  // Player ids by RankType, the best first.
  std::map<int, std::vector<uint64_t>> formerOrder_;
};

// Turns the eight cards face down and lets the rankings pay again.
void renewActivities(Ledger ledger);
// Puts out a row of stars that is complete, or has missed a day.
void putOutStars(Ledger ledger, const PlayerState& player, int64_t now);

}  // namespace peer

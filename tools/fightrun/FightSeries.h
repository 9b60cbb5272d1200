#pragma once

#include <cstdint>
#include <functional>
#include <iosfwd>
#include <memory>

#include "Classes/Object/Fight/Fight_Base.h"
#include "Classes/Util/MD5.h"

namespace game {

// What a number of fights came to. The order in which they were computed makes no difference.
struct SeriesTotals {
  void add(const SeriesTotals& other);

  uint64_t fights = 0;
  uint64_t wins = 0;
  // Neither won nor timed out.
  uint64_t losses = 0;
  uint64_t timeOuts = 0;
  uint64_t rounds = 0;
  uint64_t starsMet = 0;
  // Over every fight's seed, counters and record.
  MD5 digest;
};

// One fight set-up, computed for many seeds.
struct FightSeries {
  // Computes the fight of one seed to its end and shows it to `look`.
  void play(uint32_t seed, const std::function<void(const Fight_Base& fight, bool starMet)>& look) const;

  // Computes the seeds from `first` to `last`. With `dump`, every fight is written there as text, in seed
  // order, until that fails.
  SeriesTotals run(uint32_t first, uint32_t last, int threads, std::ostream* dump = nullptr) const;

  bool isStage() const { return starMode != 0; }

  // A row of Fight.txt, or with a star mode a row of Fuben.txt.
  int id = 0;
  int starMode = 0;
  std::shared_ptr<const Lineup> lineup = std::make_shared<Lineup>();
  std::shared_ptr<const FriendInfo> fightFriend;
  int friendPosition = 0;
};

}  // namespace game

#include "peer/rules/Boss.h"

#include "Protocol/DefaultReply.h"
#include "peer/World.h"

namespace peer {
namespace {

constexpr int kRestSeconds = 180;
constexpr int kEncouragedPercent = 120;
constexpr int kRanksShown = 5;
constexpr int kMarksPerIndex = 10000;
// Keeps the marks within 32 bits.
constexpr int kClockIndexes = 100'000;

}  // namespace

void Boss::summon(int row, int health, int64_t now, int seconds) {
  // Taken from the clock, so that a mark saved by an earlier run of the server doesn't name this appearance.
  index_ = index_ == kNone ? now % kClockIndexes : index_ + 1;
  row_ = row;
  health_ = fullHealth_ = health;
  leavesAt_ = now + seconds;
  attackers_.clear();
}

ErrorCodes Boss::checkUp(int64_t now) const {
  if (now >= leavesAt_) return ERR_WORLD_BOSS_NOT_HAVE;
  return health_ > 0 ? ERR_OK : ERR_WORLD_BOSS_DIE;
}

int Boss::encouragedMark() const { return index_ * kMarksPerIndex + 1; }

int64_t Boss::restLeft(uint64_t playerId, int64_t now) const {
  const auto found = attackers_.find(playerId);
  return found == attackers_.end() ? 0 : std::max<int64_t>(found->second.readyAt - now, 0);
}

void Boss::suffer(uint64_t playerId, int64_t damage, bool encouraged, int64_t now) {
  const int taken = std::min<int64_t>(encouraged ? damage * kEncouragedPercent / 100 : damage, health_);
  health_ -= taken;
  Attacker& attacker = attackers_[playerId];
  attacker.damage += taken;
  attacker.readyAt = now + kRestSeconds;
}

WorldBoss Boss::shownTo(uint64_t playerId, World& world) const {
  auto shown = net::leastRecord<WorldBoss>();
  shown.set_bossindex(kNone);
  if (world.now() >= leavesAt_) return shown;
  shown.set_bossindex(index_);
  shown.set_bosstableid(row_);
  shown.set_hp(health_);
  shown.set_maxhp(fullHealth_);
  shown.set_time(leavesAt_);
  shown.set_selfrank(kNone);

  std::multimap<int, uint64_t, std::greater<>> best;
  for (const auto& [id, attacker] : attackers_) best.emplace(attacker.damage, id);
  for (int rank = 0; const auto& [damage, id] : best) {
    if (id == playerId) {
      shown.set_selfrank(rank);
      shown.set_selfdamage(damage);
      shown.set_cdtime(attackers_.at(id).readyAt);
    }
    if (rank++ >= kRanksShown) continue;
    WorldBossPlayerDamage& line = *shown.add_damagelist();
    line.set_name(world.findPlayer(id)->name());
    line.set_damage(damage);
  }
  return shown;
}

}  // namespace peer

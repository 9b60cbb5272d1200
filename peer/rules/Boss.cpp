/*
 * Keeps one world boss: his appearances, the attacks on him and the pay for them. Every appearance
 * begins in summon; for the boss of the timetable, arrive calls it and then lets some rivals
 * strike. An attack lowers his lasting health and adds to the attacker's record, and ranking,
 * shownTo and payAttackers read those records. As summon empties them, payAttackers has to run
 * before the next appearance. The timetable isn't saved, unlike the rest of the state.
 */
#include "peer/rules/Boss.h"

#include "Classes/Object/Fight/Fight_PVE.h"
#include "Classes/Object/Fight/NewFight.h"
#include "Classes/Rules/Prices.h"
#include "Protocol/DefaultReply.h"
#include "Saved.pb.h"
#include "peer/World.h"
#include "peer/rules/Conditions.h"
#include "peer/rules/Fights.h"
#include "peer/rules/Rivals.h"

namespace peer {
namespace {

constexpr int kRanksShown = 5;
// Keeps the marks within 32 bits.
constexpr int kClockIndexes = 100'000;
// So many rivals have struck when he appears by the clock, so that a player has somebody to outdo.
constexpr int kRivalsWhoAttack = 5;

// Paid when he has gone, by rank; all further attackers get the last. His fall doubles it.
constexpr std::array kGoldByRank{50, 30, 20, 10, 10, 5};
constexpr char kPaymaster[] = "军功司";
constexpr char kPayTitle[] = "讨伐首领的犒赏";

int64_t woundsOfEnemies(const game::Fight_Base& fight) {
  int64_t wounds = 0;
  for (game::HeroFight* unit : fight.heroes) {
    if (unit->owner == Enemy) wounds += unit->missingHp();
  }
  return wounds;
}

}  // namespace

void Boss::schedule(const Timetable& timetable, World& world) {
  timetable_ = timetable;
  arrive(world, world.now());
}

void Boss::arrive(World& world, int64_t time) {
  summon(timetable_.row, timetable_.health, time, timetable_.seconds);
  std::vector<const PlayerState*> rivals;
  for (const auto& [id, each] : world.players) {
    if (isRival(id) && hasLineup(each)) rivals.push_back(&each);
  }
  // Dice of their own leave the world's lots as they are.
  Dice dice;
  const size_t attacks = std::min<size_t>(rivals.size(), kRivalsWhoAttack);
  // Spreads the attacks evenly over the rivals: with 12 of them and 5 attacks, those at 0, 2, 4, 7
  // and 9 strike. With five or fewer each strikes once, and with none the loop doesn't run.
  for (size_t turn = 0; turn < attacks; ++turn) attack(*rivals[turn * rivals.size() / attacks], time, dice);
}

void Boss::returnIfDue(World& world) {
  const int64_t now = world.now();
  for (const int hour : {game::kFirstBossHour, game::kSecondBossHour}) {
    const int64_t due = startOfDay(now) + hour * kSecondsInHour;
    // arrive sets cameAt_ to the due hour, so the first test keeps him from coming twice for one
    // hour. If he is due at 12:00 for 600 seconds and this runs at 12:05, he still comes, but
    // leaves at 12:10. Without a timetable the seconds are 0 and he never comes.
    if (due > cameAt_ && due <= now && now < due + timetable_.seconds) arrive(world, due);
  }
}

std::vector<const PlayerState*> Boss::payAttackers(World& world) {
  std::vector<const PlayerState*> paid;
  // Only summon clears the flag, so later calls pay nobody. Whether he has gone isn't checked
  // here; the caller has to see to that, since ranks and gold are settled by the state at this
  // moment.
  if (std::exchange(paid_, true)) return paid;
  const bool fell = health_ <= 0;
  for (size_t rank = 0; const auto& [damage, id] : ranking()) {
    // `rank` is 0-based for the table and, once incremented, 1-based for the mail. Rivals get
    // nothing but keep their rank: a player right behind a leading rival gets 30 gold, or 60 if
    // the boss fell, and reads that he came 2nd.
    const int gold = kGoldByRank[std::min(rank++, kGoldByRank.size() - 1)] * (fell ? 2 : 1);
    PlayerState* attacker = world.findPlayer(id);
    // A record can have no damage, after an attack that did no harm or when endRest created it.
    if (!attacker || isRival(id) || damage <= 0) continue;
    const std::string report = (fell ? "首领已被击败。主公造成伤害" : "首领已经退去。主公造成伤害") +
                               std::to_string(damage) + "，名列第" + std::to_string(rank) + "。";
    MailAttachment& pay =
        *attacker->addMail(kPaymaster, kPayTitle, report, world.now()).mutable_attachments();
    attach(pay, PDT_GOLD, gold);
    paid.push_back(attacker);
  }
  return paid;
}

void Boss::summon(int row, int health, int64_t now, int seconds) {
  // Taken from the clock, so that a mark saved by an earlier run of the server doesn't name this appearance.
  index_ = index_ == kNone ? now % kClockIndexes : index_ + 1;
  row_ = row;
  health_ = fullHealth_ = health;
  cameAt_ = now;
  leavesAt_ = now + seconds;
  paid_ = false;
  attackers_.clear();
}

ErrorCodes Boss::checkUp(int64_t now) const {
  // Time is tested before health, so a beaten boss whose time is over counts as absent and not as
  // dead.
  if (now >= leavesAt_) return ERR_WORLD_BOSS_NOT_HAVE;
  return health_ > 0 ? ERR_OK : ERR_WORLD_BOSS_DIE;
}

int Boss::encouragedMark() const { return saturate(game::encouragedMark(index_)); }

int64_t Boss::restLeft(uint64_t playerId, int64_t now) const {
  // Looks the player up with find, because a mere question must not create a record.
  const auto found = attackers_.find(playerId);
  return found == attackers_.end() ? 0 : std::max<int64_t>(found->second.readyAt - now, 0);
}

// His unit enters every fight unhurt; what it loses there comes off his lasting health.
FubenResult Boss::attack(const PlayerState& player, int64_t now, Dice& dice) {
  // The fight's outcome is read straight after its construction, so the seeding has to come first.
  seedFight(dice);
  const game::Fight_PVE fight(kWorldBossFight, 0, lineupOf(player));
  const int64_t damage = woundsOfEnemies(fight);
  // The mark belongs to one appearance, so encouragement bought for an earlier one has no effect.
  const bool encouraged = player.exData(Reserved0) == encouragedMark();
  // The cap at his remaining health keeps that from going below 0, and the ranking counts only
  // what was really taken: a blow of 800 against 500 health counts as 500.
  const int taken =
      std::min<int64_t>(encouraged ? damage * constant(kEncouragedPercent) / 100 : damage, health_);
  health_ -= taken;
  Attacker& attacker = attackers_[player.id()];
  attacker.damage += taken;
  attacker.readyAt = now + constant(kBossRestSeconds);
  FubenResult reply = game::fightReply(fight, 0);
  // Nobody beats him alone: an attack has succeeded when it hurt him.
  if (taken > 0) reply.mutable_fightreturn()->set_resulttype(game::kFightWon);
  // The product is formed in 64 bits, where it can't overflow, and is then brought back into the
  // range of the count.
  addAward(*reply.mutable_award(), PDT_MONEY, saturate(int64_t{taken} * constant(kBossSilverPercent) / 100));
  return reply;
}

// Among equal damage the lower player id comes first, since the records are visited by id and a
// multimap keeps equal keys in the order of insertion.
std::multimap<int, uint64_t, std::greater<>> Boss::ranking() const {
  std::multimap<int, uint64_t, std::greater<>> best;
  for (const auto& [id, attacker] : attackers_) best.emplace(attacker.damage, id);
  return best;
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

  for (int rank = 0; const auto& [damage, id] : ranking()) {
    if (id == playerId) {
      // Counts from 0 here, unlike in the mail; a player without a record keeps kNone.
      shown.set_selfrank(rank);
      shown.set_selfdamage(damage);
      shown.set_cdtime(attackers_.at(id).readyAt);
    }
    // Goes on after the lines shown, so that a player further down still finds his own rank and
    // damage.
    if (rank++ >= kRanksShown) continue;
    WorldBossPlayerDamage& line = *shown.add_damagelist();
    const PlayerState* attacker = world.findPlayer(id);
    line.set_name(attacker ? attacker->name() : "");
    line.set_damage(damage);
  }
  return shown;
}

void Boss::save(saved::Boss& saved) const {
  saved.set_index(index_);
  saved.set_row(row_);
  saved.set_health(health_);
  saved.set_full_health(fullHealth_);
  saved.set_came_at(cameAt_);
  saved.set_leaves_at(leavesAt_);
  saved.set_paid(paid_);
  for (const auto& [id, attacker] : attackers_) {
    saved::Boss::Attacker& kept = *saved.add_attackers();
    kept.set_player_id(id);
    kept.set_damage(attacker.damage);
    kept.set_ready_at(attacker.readyAt);
  }
}

void Boss::restore(const saved::Boss& saved) {
  // A save without an index must give kNone and not 0, because summon takes a fresh index from the
  // clock only then.
  index_ = saved.has_index() ? saved.index() : kNone;
  row_ = saved.row();
  health_ = saved.health();
  fullHealth_ = saved.full_health();
  cameAt_ = saved.came_at();
  leavesAt_ = saved.leaves_at();
  paid_ = saved.paid();
  attackers_.clear();
  for (const auto& kept : saved.attackers()) attackers_[kept.player_id()] = {kept.damage(), kept.ready_at()};
}

}  // namespace peer

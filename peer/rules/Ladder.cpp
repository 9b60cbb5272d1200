/*
 * Runs the arena's ladder: places, duels and daily awards. The places themselves live in the
 * players, and the order is found by scanning them; the ladder keeps only each player's standing
 * and the latest duels. enrol, challenge and describe call keepDay before anything else, so that
 * the places noted for the day are those from before its first change. Awards go by the present
 * place, and awardTaken limits them to one a day.
 */
#include "peer/rules/Ladder.h"

#include "Classes/Object/Fight/NewFight.h"
#include "Classes/Util/ClientTime.h"
#include "Saved.pb.h"
#include "peer/World.h"
#include "peer/rules/Conditions.h"
#include "peer/rules/Fights.h"

namespace peer {
namespace {

// Counts the duels of all players together, so one player may find fewer than kDuelsShown of his
// own.
constexpr size_t kDuelsKept = 60;
constexpr size_t kDuelsShown = 10;
// What a row of the ladder's reward table promises is in the award table, from this row on.
constexpr int kFirstLadderAward = 950;

// The formation of a player who stands on the left faces the other way.
game::Lineup mirrored(game::Lineup lineup) {
  for (DBItem& hero : *lineup.heroes.mutable_items()) {
    const game::GridPos place = game::cellOfKey(extra(hero, HEDT_POSITION));
    // Only the column is reflected: the first becomes the last and the last the first, while the
    // row stays.
    setExtra(hero, HEDT_POSITION, cellKey(place.row, kFormationColumns - 1 - place.col));
  }
  return lineup;
}

FubenResult fightOut(const PlayerState& challenger, const PlayerState& defender) {
  game::Fight_Base fight(kArenaFight);
  fight.Player_Hero_Init(mirrored(lineupOf(defender)), Enemy, game::kAlternativeArea);
  // Must be read before the challenger's heroes join, while the list can hold only the defender's.
  const bool unopposed = fight.heroes.empty();
  fight.Player_Hero_Init(lineupOf(challenger), Player, game::kPlayerArea);
  fight.InitRelation(Enemy);
  fight.begin();
  // Against an empty line-up the challenger wins without a fight being played.
  if (unopposed) {
    fight.record.set_resulttype(game::kFightWon);
  } else {
    fight.do_state(true);
  }
  return game::fightReply(fight, 0);
}

int nextPlace(World& world) {
  const std::vector<PlayerState*> all = Ladder::ranked(world);
  // Goes by the last place taken and not by the number of players: with places 0, 1 and 4 taken
  // the next is 5, so a newcomer stands behind everyone.
  return all.empty() ? 0 : all.back()->ladderRank + 1;
}

const game::pvpawardRecord* rewardOf(const PlayerState& player) {
  // The table counts places from 1: ladderRank 9 is place 10 and fits a band from 5 to 10. A
  // negative rankTo leaves a band open at its end.
  const int place = player.ladderRank + 1;
  for (const game::pvpawardRecord& band : GetTable().ladderReward) {
    if (band.rankFrom <= place && (band.rankTo < 0 || place <= band.rankTo)) return &band;
  }
  return nullptr;
}

}  // namespace

bool Ladder::Duel::challengerWon() const { return fight.fightreturn().resulttype() == game::kFightWon; }

void Ladder::enrolAll(World& world) {
  // A multimap, since players of equal power must each get a place.
  std::multimap<int, PlayerState*, std::greater<>> strongest;
  for (auto& [id, each] : world.players) {
    if (each.ladderRank < 0 && hasLineup(each)) strongest.emplace(each.fightPower(), &each);
  }
  for (int place = nextPlace(world); const auto& [power, each] : strongest) {
    // awardTaken is left alone, and in a new standing it is 0, so unlike after enrol the day's
    // award can be taken at once.
    standings_[each->id()].oldRank = each->ladderRank = place++;
  }
}

void Ladder::enrol(World& world, PlayerState& player) {
  if (player.ladderRank >= 0) return;
  // Comes before the place is given, so that the newcomer is not among those whose places are
  // noted for this day.
  keepDay(world);
  player.ladderRank = nextPlace(world);
  // Counts today's award as taken, which puts the first one off until tomorrow.
  standings_[player.id()].awardTaken = world.now();
}

std::vector<PlayerState*> Ladder::ranked(World& world) {
  std::vector<PlayerState*> all;
  for (auto& [id, each] : world.players) {
    if (each.ladderRank >= 0) all.push_back(&each);
  }
  std::ranges::stable_sort(all, {}, &PlayerState::ladderRank);
  return all;
}

std::vector<PlayerState*> Ladder::opponentsOf(World& world, const PlayerState& player, int count) {
  std::vector<PlayerState*> others = ranked(world);
  const auto above = std::ranges::find(others, &player) - others.begin();
  std::erase(others, &player);
  // With a count of 3, a player at index 5 gets those at 2, 3 and 4. At index 1 nothing is cut off
  // in front, and he gets those at 0, 2 and 3. One without a place is not found, so he gets the
  // last three.
  others.erase(others.begin(), others.begin() + std::max<ptrdiff_t>(above - count, 0));
  others.resize(std::min<size_t>(others.size(), count));
  return others;
}

LadderUserInfo Ladder::describe(World& world, const PlayerState& player) {
  keepDay(world);
  LadderUserInfo info;
  info.set_rank(player.ladderRank);
  info.set_name(player.name());
  info.set_faceid(player.record.avatarid());
  info.set_level(player.attribute(PDT_LEVEL));
  info.set_sword(player.fightPower());
  info.set_oldrank(standings_[player.id()].oldRank);
  return info;
}

const Ladder::Duel& Ladder::challenge(World& world, PlayerState& challenger, PlayerState& defender,
                                      Dice& dice) {
  keepDay(world);
  // The seed has to be set before fightOut, which runs the fight on this same thread.
  seedFight(dice);
  if (duels_.size() >= kDuelsKept) duels_.pop_front();
  Duel& duel =
      duels_.emplace_back(Duel{challenger.id(), defender.id(), world.now(), fightOut(challenger, defender)});
  // A smaller number is a better place: a challenger at 7 who beats a defender at 3 moves to 3,
  // and the defender to 7. Beating someone below changes nothing.
  if (duel.challengerWon() && defender.ladderRank < challenger.ladderRank) {
    std::swap(defender.ladderRank, challenger.ladderRank);
  }
  // Set after the exchange, so the record carries the challenger's new place.
  duel.fight.set_starvalue(challenger.ladderRank);
  return duel;
}

std::vector<const Ladder::Duel*> Ladder::duelsOf(uint64_t playerId) const {
  std::vector<const Duel*> own;
  for (const Duel& duel : duels_) {
    if (duel.challenger == playerId || duel.defender == playerId) own.push_back(&duel);
  }
  // New duels are added at the back, so the surplus is cut off in front: of 14 the first 4 go, of
  // 3 none.
  own.erase(own.begin(), own.end() - std::min(own.size(), kDuelsShown));
  return own;
}

ErrorCodes Ladder::checkAward(const PlayerState& player, int64_t now) const {
  if (player.ladderRank < 0 || !rewardOf(player)) return ERR_LADDER_NO_AWARD;
  const auto standing = standings_.find(player.id());
  // Also a later day's: a clock that was set back must not bring that day's award again.
  const bool taken = standing != standings_.end() && standing->second.awardTaken >= startOfDay(now);
  return taken ? ERR_LADDER_AWARD_ALREADY_RECEIVE : ERR_OK;
}

AwardList Ladder::takeAward(const PlayerState& player, int64_t now) {
  if (checkAward(player, now) != ERR_OK) return {};
  standings_[player.id()].awardTaken = now;
  // checkAward has already made sure that rewardOf finds a band. Band 3 leads to row 953 of the
  // award table.
  return awardsOf(kFirstLadderAward + rewardOf(player)->id);
}

void Ladder::keepDay(World& world) {
  // The exchange stores the present time and yields the former one, so later calls on the same day
  // return here.
  if (game::isInSameDay(std::exchange(dayNoted_, world.now()), world.now())) return;
  for (const PlayerState* each : ranked(world)) standings_[each->id()].oldRank = each->ladderRank;
}

// Places are not written here, as they belong to the players.
void Ladder::save(saved::Ladder& saved) const {
  saved.set_day_noted(dayNoted_);
  for (const auto& [id, standing] : standings_) {
    saved::Ladder::Standing& kept = *saved.add_standings();
    kept.set_player_id(id);
    kept.set_old_rank(standing.oldRank);
    kept.set_award_taken(standing.awardTaken);
  }
  for (const Duel& duel : duels_) {
    saved::Ladder::Duel& kept = *saved.add_duels();
    kept.set_challenger(duel.challenger);
    kept.set_defender(duel.defender);
    kept.set_time(duel.time);
    *kept.mutable_fight() = duel.fight;
  }
}

void Ladder::restore(const saved::Ladder& saved) {
  *this = {};
  dayNoted_ = saved.day_noted();
  for (const auto& kept : saved.standings())
    standings_[kept.player_id()] = {kept.old_rank(), kept.award_taken()};
  for (const auto& kept : saved.duels()) {
    duels_.push_back({kept.challenger(), kept.defender(), kept.time(), kept.fight()});
  }
}

}  // namespace peer

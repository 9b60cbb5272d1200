/*
 * Settles gift codes, ranks all players and resets what the activities keep in a player's data.
 * Each ranking is worked out afresh from the world and compared with a snapshot of the former
 * orders, which the first ranking of a day takes. The redeemed codes and that snapshot go through
 * save and restore. The two functions at the end use no Activities object; they write through a
 * player's Ledger.
 */
#include "peer/rules/Activities.h"

#include "Classes/Util/ClientTime.h"
#include "Classes/Util/StarDay.h"
#include "Protocol/DefaultReply.h"
#include "Saved.pb.h"
#include "peer/World.h"
#include "peer/rules/Ledger.h"

namespace peer {
namespace {

constexpr int kRanksShown = 50;
constexpr int kNewcomer = -1;

// Any type other than the three named here is ranked by HomeFightPoint.
int standing(const PlayerState& player, int type) {
  if (type == RT_LEVEL) return player.attribute(PDT_LEVEL);
  if (type == RT_SWORD) return player.fightPower();
  return player.exData(type == RT_HOME ? CityProsperity : HomeFightPoint);
}

// Players with equal values stay in the order in which the world lists them. Values of 30, 0, 50
// and 30 for players 1 to 4, listed in that order, give 3, 1, 4; player 2 has nothing to show and
// is left out.
std::vector<uint64_t> presentOrder(const World& world, int type) {
  std::multimap<int, uint64_t, std::greater<>> best;
  for (const auto& [id, each] : world.players) best.emplace(standing(each, type), id);
  std::vector<uint64_t> order;
  for (const auto& [value, id] : best) {
    if (value > 0) order.push_back(id);
  }
  return order;
}

int rankIn(const std::vector<uint64_t>& order, uint64_t id) {
  const auto found = std::ranges::find(order, id);
  return found == order.end() ? kNewcomer : static_cast<int>(found - order.begin()) + 1;
}

}  // namespace

// An unknown code is refused before anything is recorded. The emplace then tests and records in
// one step, and `gift` is written only on success.
ErrorCodes Activities::redeem(uint64_t playerId, const std::string& code, AwardList& gift) {
  const auto found = giftCodes.find(code);
  if (found == giftCodes.end()) return ERR_REDEMPTION_CODE_INVALID;
  if (!redeemed_.emplace(playerId, code).second) return ERR_REDEMPTION_CODE_USED;
  gift = found->second;
  return ERR_OK;
}

RankValue Activities::ranking(World& world, const PlayerState& viewer, RankType type) {
  // All types are captured at once, so a type first viewed later that day is compared with the
  // same moment. Right after the capture every former rank equals the present one.
  if (formerOrder_.empty() || !game::isInSameDay(rankedAt_, world.now())) {
    rankedAt_ = world.now();
    for (int each = 0; each < kRankingsWithAward; ++each) formerOrder_[each] = presentOrder(world, each);
  }
  auto list = net::leastRecord<RankValue>();
  list.set_type(type);
  int rank = 0;
  for (const uint64_t id : presentOrder(world, type)) {
    const PlayerState& each = *world.findPlayer(id);
    ++rank;
    // Compares addresses, so `viewer` must be the world's own object; a copy would get no rank of
    // its own.
    if (&each == &viewer) {
      list.set_ownrank(rank);
      list.set_ownvalue(standing(each, type));
    }
    // The loop goes on past the last row shown, so that a viewer at rank 51 or lower still learns
    // his own rank.
    if (rank > kRanksShown) continue;
    PlayerRankData& row = *list.add_rankdatalist();
    row.set_id(id);
    row.set_name(each.name());
    row.set_rank(rank);
    row.set_value(standing(each, type));
    row.set_oldrank(rankIn(formerOrder_[type], id));
  }
  return list;
}

void Activities::save(saved::Activities& saved) const {
  for (const auto& [playerId, code] : redeemed_) {
    saved::Activities::Redemption& redemption = *saved.add_redeemed();
    redemption.set_player_id(playerId);
    redemption.set_code(code);
  }
  saved.set_ranked_at(rankedAt_);
  for (const auto& [type, order] : formerOrder_) {
    saved::Activities::Order& former = *saved.add_former_orders();
    former.set_type(type);
    former.mutable_player_ids()->Assign(order.begin(), order.end());
  }
}

void Activities::restore(const saved::Activities& saved) {
  redeemed_.clear();
  formerOrder_.clear();
  for (const auto& redemption : saved.redeemed())
    redeemed_.emplace(redemption.player_id(), redemption.code());
  rankedAt_ = saved.ranked_at();
  for (const auto& former : saved.former_orders())
    formerOrder_[former.type()].assign(former.player_ids().begin(), former.player_ids().end());
}

void renewActivities(Ledger ledger) {
  for (int place = 0; place < game::kGossipCards; ++place) ledger.setExData(GossipItem1 + place, 0);
  // A pick that is still open names a place beyond the cards.
  for (int pick = 0; pick < game::kGossipPicks; ++pick)
    ledger.setExData(GossipItem1_Pos + pick, game::kGossipCards);
  ledger.setExData(HaveGossipItemCount, 0);
  for (int type = 0; type < kRankingsWithAward; ++type)
    ledger.setFlag(ex_flag::kFirstRankAward + type, false);
}

void putOutStars(Ledger ledger, const PlayerState& player, int64_t now) {
  const int lit = player.exData(ContinuousSaveStarDays);
  const int64_t daysSince = game::starDayOf(now) - game::starDayOf(player.exData(LastSaveStarTime));
  // A complete row goes out on the next star day, an incomplete one only after a day was missed.
  // With the last star on day 10, a complete row is out on day 11, while an incomplete one lasts
  // through day 11 and is out on day 12.
  if (lit == 0 || daysSince < (lit >= game::kStarsInRow ? 1 : 2)) return;
  ledger.setExData(ContinuousSaveStarDays, 0);
  ledger.setExData(ContinuousSaveStarAward, 0);
}

}  // namespace peer

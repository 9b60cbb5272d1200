/*
 * Answers the calls of the activity centre: rankings and their awards, gift codes, shop purchases,
 * recruiting, the daily star and the card game. The calls share one pattern: refuse by level,
 * counters and space, then take the price, then grant. Progress lives in the player's flags and
 * extra data, while random results come from the world's dice through draw or directly. The order
 * matters, since nothing here rolls back a payment or a counter.
 */
#include "peer/calls/ActivityCentreCalls.h"

#include "Classes/Rules/Kinds.h"
#include "Classes/Rules/Levels.h"
#include "Classes/Rules/Prices.h"
#include "Classes/Util/StarDay.h"
#include "peer/calls/Reply.h"

namespace peer {
namespace {

// The lowest rank that gets each row of the award table.
constexpr std::pair<int, int> kRankAwards[] = {{1, 6600}, {3, 6601}, {10, 6602}, {INT_MAX, 6603}};

ActiveAwardMsg refusal(ErrorCodes error) { return replyWith<ActiveAwardMsg>(error); }

ActiveAwardMsg awardReply(const AwardList& awards) {
  auto reply = replyWith<ActiveAwardMsg>();
  *reply.mutable_items() = awards.itemlist();
  return reply;
}

// Depends on the paid recruits that are left, so it has to be asked before payForRecruit counts
// one down.
int nextRecruitPrice(const PlayerState& player) {
  return game::recruitPrice(player.attribute(PDT_VIPLEVEL), player.exData(DayChargeRecruitTimes));
}

}  // namespace

// The list can come back empty, which SaveStar and GossipAward check before they read its first
// item.
AwardList ActivityCentreCalls::draw(int card) {
  AwardList drawn;
  drawCard(world().dice, rowOf(GetTable().card, card), drawn);
  return drawn;
}

RankListMsg ActivityCentreCalls::GetRankingList(Int) {
  auto reply = replyWith<RankListMsg>();
  for (const RankType type : {RT_LEVEL, RT_SWORD, RT_HOME, RT_HOMEFIGHT_POINT})
    *reply.add_ranklist() = world().activities.ranking(world(), player(), type);
  return reply;
}

GotGiftMsg ActivityCentreCalls::ReceiveRankListAward(Int type) {
  if (type < 0 || type >= kRankingsWithAward) return replyWith<GotGiftMsg>(ERR_RANK_AWARD_ID_NOT_EXIST);
  if (isBelow(game::kRankingLevel)) return replyWith<GotGiftMsg>(ERR_LEVEL_NOT_ENOUGH);
  if (player().flag(ex_flag::kFirstRankAward + type))
    return replyWith<GotGiftMsg>(ERR_PLAYER_HAVE_RECEIVED_RANK_AWARD);
  const int rank = world().activities.ranking(world(), player(), static_cast<RankType>(type)).ownrank();
  // Rank 0 means unranked; without this check it would fall into the first tier below.
  if (rank == 0) return replyWith<GotGiftMsg>(ERR_PLAYER_NOT_IN_THIS_RANK);
  // The bounds ascend, so the first one that is not below the rank decides: rank 2 gets row 6601,
  // rank 11 gets 6603. INT_MAX at the end ensures that a tier is found.
  const auto tier = std::ranges::find_if(kRankAwards, [&](const auto& each) { return rank <= each.first; });
  const AwardList awards = awardsOf(tier->second);
  booked().setFlag(ex_flag::kFirstRankAward + type);
  booked().grant(awards, Ledger::kBeyondLimits);
  return giftReply(ERR_OK, awards);
}

GotGiftMsg ActivityCentreCalls::ExchangeGift(Text code) {
  AwardList gift;
  const ErrorCodes error = world().activities.redeem(player().id(), code, gift);
  // The grant is made whatever redeem returned, so a refusal has to leave the gift empty.
  booked().grant(gift);
  return giftReply(error, gift);
}

ErrorCodes ActivityCentreCalls::PlayerShopBuy(Int key) {
  const game::storeRecord* offer = GetTable().store.find(key);
  // A missing offer also leaves item null, so the one check below covers both.
  const game::itemRecord* item = offer ? GetTable().item.find(offer->itemId) : nullptr;
  if (!item || (offer->shop != game::kHeroShop && offer->shop != game::kPieceExchange))
    return ERR_SHOP_ITEM_NOT_EXIST;
  if (offer->shop == game::kPieceExchange && isBelow(game::kAstrologyLevel)) return ERR_LEVEL_NOT_ENOUGH;
  // An item whose bag number is out of range takes no slot and skips the space check.
  const bool intoBag = item->bag >= 0 && item->bag < BAGTYPECOUNT;
  if (intoBag && player().freeSlots(static_cast<PlayerBagType>(item->bag)) < 1) return ERR_BAG_NEED_ONE;
  // Payment follows the other refusals. In the hero shop currency is a player attribute; in the
  // piece exchange it is the table id of the item to hand over.
  const ErrorCodes error = offer->shop == game::kHeroShop ? booked().charge(offer->currency, offer->price)
                                                          : takePieces(offer->currency, offer->price);
  if (error) return error;
  AwardList goods;
  addAward(goods, item->id, offer->count);
  pushed().grant(goods);
  return ERR_OK;
}

ErrorCodes ActivityCentreCalls::takePieces(int itemId, int count) {
  auto& stacks = *player().bag(CARRY).mutable_items();
  // Adds up the stacks before touching them, so that a shortage takes nothing. It also guarantees
  // that the loop below finds a stack for as long as count is above zero.
  int64_t held = 0;
  for (const DBItem& stack : stacks) held += static_cast<int>(stack.tableid()) == itemId ? stack.count() : 0;
  if (held < count) return ERR_CURRENCY_SHORTAGE;
  while (count > 0) {
    // Looked up afresh each round, because taking items can change the list. For 5 pieces from
    // stacks of 3 and 4, with the 3 found first, it takes 3 and then 2.
    DBItem& stack = *findBy(stacks, static_cast<uint32_t>(itemId), &DBItem::tableid);
    const int taken = static_cast<int>(std::min<int64_t>(count, stack.count()));
    player().takeItems(CARRY, stack, taken);
    count -= taken;
  }
  return ERR_OK;
}

// The offered hero only vouches for the newcomer; he stays with the player.
ActiveAwardMsg ActivityCentreCalls::RecruitHero(const long long& heroId) {
  if (isBelow(game::kRecruitLevel)) return refusal(ERR_LEVEL_NOT_ENOUGH);
  const DBItem* sponsor = player().heroById(heroId);
  if (!sponsor) return refusal(ERR_HERO_NOT_EXIST);
  // The hero's item row links to the circle of heroes that he can bring in; a hero without one
  // cannot recruit.
  const game::virtuousRecord* circle =
      GetTable().heroExchange.find(rowOf(GetTable().item, static_cast<int>(sponsor->tableid())).linkId);
  if (!circle) return refusal(ERR_NOT_USE_BLUE_OR_PURPLE_HERO_TO_RECRUIT);
  std::vector<int> friends;
  // Entries that are not positive are empty places. Dropping them gives the dice real heroes to
  // choose from, and the emptiness check below keeps the modulo from dividing by zero.
  std::ranges::copy_if(circle->heroes, std::back_inserter(friends), [](int id) { return id > 0; });
  if (friends.empty()) return refusal(ERR_NOT_RECRUIT_ANY_HERO);
  if (player().freeSlots(HERO) < 1) return refusal(ERR_HERO_BAG_FULL);
  // The last step that can refuse, so a player without a free hero slot pays nothing.
  if (const ErrorCodes error = payForRecruit()) return refusal(error);
  AwardList recruit;
  addAward(recruit, friends[world().dice() % friends.size()], 1);
  pushed().grant(recruit);
  return awardReply(recruit);
}

ErrorCodes ActivityCentreCalls::payForRecruit() {
  // Both counters hold what is left and run down. Free recruits go first, at a charge of 0.
  const bool free = player().exData(DayFreeRecruitTimes) > 0;
  if (!free && player().exData(DayChargeRecruitTimes) < 1) return ERR_HAVE_USED_ALL_RECRUIT_TIMES;
  // Charged before the counter moves, so a failed payment does not cost a recruit.
  if (const ErrorCodes error = booked().charge(PDT_GOLD, free ? 0 : nextRecruitPrice(player()))) return error;
  booked().count(free ? DayFreeRecruitTimes : DayChargeRecruitTimes, -1);
  return ERR_OK;
}

ActiveAwardMsg ActivityCentreCalls::SaveStar(Int) {
  if (isBelow(game::kSaveStarLevel)) return refusal(ERR_LEVEL_NOT_ENOUGH);
  const int64_t now = world().now();
  // Compares star days, not seconds. The <= also refuses when the clock stands before the last
  // star.
  if (game::starDayOf(now) <= game::starDayOf(player().exData(LastSaveStarTime)))
    return refusal(ERR_YOU_HAVE_ALREADY_SAVESTAR_TODAY);
  // Runs while LastSaveStarTime still holds the previous star's time, which is overwritten below.
  putOutStars(pushed(), player(), now);
  pushed().count(ContinuousSaveStarDays);
  pushed().setExData(LastSaveStarTime, saturate(now));
  // Until the row is long enough the call succeeds with an empty award.
  if (player().exData(ContinuousSaveStarDays) < game::kStarsInRow) return awardReply({});
  const AwardList award = draw(kSeventhStarDraw);
  if (!award.itemlist().empty()) pushed().setExData(ContinuousSaveStarAward, award.itemlist(0).type());
  pushed().grant(award);
  return awardReply(award);
}

ActiveAwardMsg ActivityCentreCalls::GossipAward(Int place) {
  if (isBelow(game::kGossipLevel)) return refusal(ERR_LEVEL_NOT_ENOUGH);
  if (place < 0 || place >= game::kGossipCards) return refusal(ERR_GOSSIP_AWARD_POS_ERR);
  // The eight slots from GossipItem1 hold the item type lying at each place, and 0 means not yet
  // turned.
  if (player().exData(GossipItem1 + place) != 0) return refusal(ERR_GOSSIP_CAN_NOT_REPEAT_AWARD_AT_SAME_POS);
  const int picks = player().exData(HaveGossipItemCount);
  if (picks < 0 || picks >= game::kGossipPicks) return refusal(ERR_EXCEED_THE_UP_LIMIT);
  AwardList shown = draw(kEightCardDraw);
  // Checked before any state changes, so a failed draw does not use up a pick.
  if (shown.itemlist().empty()) return refusal(ERR_BUILDING_CARD_RANDOM_FAILED);
  pushed().grant(shown);
  pushed().count(HaveGossipItemCount);
  // Records which place was chosen at this turn: the first pick goes to GossipItem1_Pos, the
  // second to the slot after it.
  pushed().setExData(GossipItem1_Pos + picks, place);
  pushed().setExData(GossipItem1 + place, shown.itemlist(0).type());
  // picks was read before the count went up, hence the + 1.
  if (picks + 1 < game::kGossipPicks) return awardReply(shown);
  // After the last pick the untouched places are filled too. These items are added to the reply
  // after the grant, so the player sees them but does not receive them.
  for (int slot = GossipItem1; slot <= GossipItem8; ++slot) {
    if (player().exData(slot) != 0) continue;
    shown.MergeFrom(draw(kEightCardDraw));
    // The newest draw is at the end of the list, behind the item that was won.
    pushed().setExData(slot, shown.itemlist().rbegin()->type());
  }
  return awardReply(shown);
}

}  // namespace peer

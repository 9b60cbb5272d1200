/*
 * Draws heroes, catches and star shards from card tables and charges for them. CityWine and
 * ActivityWine choose a card and leave the rest to feast(), CityFish wraps fish(), and DoAstrology
 * repeats drawStar(). In the tavern and with the stars the draw is made into a local list before
 * the charge, so a draw that yields nothing costs nothing; at the pond the cast is paid for first.
 * Progress between calls is held in the player's flags and extra data.
 */
#include "peer/calls/DrawCalls.h"

#include "Classes/Rules/Kinds.h"
#include "Classes/Rules/Services.h"
#include "peer/calls/Reply.h"
#include "peer/rules/City.h"
#include "peer/rules/Conditions.h"

namespace peer {
namespace {

constexpr int kMostStarDraws = 10;

}  // namespace

GotGiftMsg DrawCalls::CityWine(Int key, Int cardId) {
  if (!buildingAt(player(), key, {BT_PUB})) return replyWith<GotGiftMsg>(ERR_BUILDING_NO_SERVICE);
  if (cardId != OneTime && cardId != TenTimes) return replyWith<GotGiftMsg>(ERR_BUILDING_CARD_NOT_EXIST);
  const bool welcome = cardId == OneTime && !player().flag(FirstWine);
  // A copy, so that the price of the first feast can be set to 0 without changing the table.
  game::maincardRecord card = rowOf(GetTable().card, welcome ? int{FirstWineId} : cardId);
  if (welcome) card.costAmount = 0;
  AwardList heroes;
  const ErrorCodes error = feast(card, cardId == OneTime ? NeedOneBag : NeedTenBag, heroes);
  // Set only on success, so a first feast refused for a full bag stays free.
  if (error == ERR_OK && welcome) booked().setFlag(FirstWine);
  return giftReply(error, heroes);
}

GotGiftMsg DrawCalls::ActivityWine(Int activityId) {
  const game::signactiveRecord& lottery = rowOf(GetTable().signAward, activityId);
  if (lottery.kind != game::kTavernFeast) return replyWith<GotGiftMsg>(ERR_NOT_EXIST_ACTIVITY_ID);
  if (!firstBuildingOf(player(), BT_PUB) || !conditionHolds(player(), lottery.condition, world().now())) {
    return replyWith<GotGiftMsg>(ERR_THE_WINE_ACTIVITY_NOT_OPEN);
  }
  AwardList heroes;
  const ErrorCodes error =
      feast(rowOf(GetTable().card, rowOf(GetTable().award, lottery.award).card), 1, heroes);
  return giftReply(error, heroes);
}

ErrorCodes DrawCalls::feast(const game::maincardRecord& card, int guests, AwardList& heroes) {
  // A guest may come as a hero or as pieces, which is known only after the draw, so both bags need
  // room for them all.
  if (std::min(player().freeSlots(HERO), player().freeSlots(PIECE)) < guests) {
    return guests == NeedOneBag ? ERR_BAG_NEED_ONE : ERR_BAG_NEED_TEN_HERO;
  }
  int sinceViolet = player().exData(WineOpenCardCount);
  for (int guest = 0; guest < guests; ++guest) {
    // Counts the draws since the last certain one. If the constant is 10 and the stored count 9,
    // this draw is certain.
    const bool certain = ++sinceViolet >= constant(kDrawsPerVioletHero);
    if (certain) drawCard(world().dice, card, heroes, Purple);
    // The list is still as long as the guest's index if no certain draw was due or if it gave
    // nothing. An ordinary draw then fills the place and leaves the count running, so a certain
    // draw that failed is tried again for the next guest.
    if (heroes.itemlist_size() == guest) {
      drawCard(world().dice, card, heroes);
    } else {
      sinceViolet = 0;
    }
    if (heroes.itemlist_size() == guest) return ERR_BUILDING_CARD_RANDOM_FAILED;
  }
  if (const ErrorCodes error = booked().charge(card.costType, card.costAmount)) return error;
  // The tavern shows the new count when the reply comes.
  pushed().setExData(WineOpenCardCount, sinceViolet);
  pushBeforeReply();
  booked().grant(heroes);
  // A feast for ten adds 10 here and 1 to the count of large feasts.
  pushed().count(AllCardWineOne, guests);
  if (guests == NeedTenBag) pushed().count(AllCardWineTen);
  return ERR_OK;
}

BuildingOperateResult DrawCalls::CityFish(Int key, Int cardId) {
  AwardList caught;
  BuildingOperateResult reply = cityReply(fish(key, cardId, caught));
  // The list is empty after an error, as fish() draws only once the cast is paid for or free.
  for (const ItemPair& item : caught.itemlist()) reply.add_datas(item.type());
  return reply;
}

ErrorCodes DrawCalls::fish(int key, int cardId, AwardList& caught) {
  DBBuild* pond = buildingAt(player(), key, {BT_FISHPONDS});
  if (!pond) return ERR_BUILDING_NO_SERVICE;
  const game::maincardRecord* card = GetTable().card.find(cardId);
  if (!card || !game::isFishing(cardId)) return ERR_BUILDING_CARD_NOT_EXIST;
  // What bites is known only after the draw, so the four bags must each have a free slot.
  for (const PlayerBagType bag : {HERO, PIECE, CARRY, EQUIP}) {
    if (player().freeSlots(bag) < 1) return ERR_BAG_NEED_ONE;
  }
  // A cast is free once its time has come, and using it is noted in the pond. Before that the
  // card's price is charged.
  if (world().now() >= game::nextFreeCast(*pond, cardId)) {
    game::useFreeCast(*pond, cardId, world().now());
  } else if (const ErrorCodes error = booked().charge(card->costType, card->costAmount)) {
    return error;
  }
  for (int k = 0; k < (cardId == FishNet ? constant(kCatchesInNet) : 1); ++k)
    drawCard(world().dice, *card, caught);
  pushed().grant(caught);
  pushed().count(DayCityFish);
  // Relies on the counters following one another in the same order as the fishing cards.
  pushed().count(AllSilverFish + cardId - FishSilver);
  return ERR_OK;
}

Int32TwoArrayResult DrawCalls::DoAstrology(Int mode, Int count) {
  if (count < 1 || count > kMostStarDraws) return replyWith<Int32TwoArrayResult>(ERR_ARGUMNET_ERROR);
  auto draws = replyWith<Int32TwoArrayResult>();
  ErrorCodes error = ERR_OK;
  while (error == ERR_OK && draws.values1_size() < count) error = drawStar(mode != 0, draws);
  // An error is reported only if nothing was drawn. If ten draws are asked for and the fifth
  // cannot be paid, the reply holds four and the error is dropped.
  if (draws.values1().empty()) return replyWith<Int32TwoArrayResult>(error);
  return draws;
}

ErrorCodes DrawCalls::drawStar(bool otherPrice, Int32TwoArrayResult& draws) {
  const game::astrologyRecord& star = rowOf(GetTable().astrology, player().exData(ex_data::kAstrologyStar));
  const game::maincardRecord* card = GetTable().card.find(otherPrice ? star.altPriceCard : star.priceCard);
  if (!card) return ERR_BUILDING_CARD_NOT_EXIST;
  if (player().freeSlots(CARRY) < 1) return ERR_BAG_NEED_ONE;
  AwardList shards;
  drawCard(world().dice, *card, shards);
  if (shards.itemlist().empty()) return ERR_BUILDING_CARD_RANDOM_FAILED;
  // The draw is free until the flag is set, whichever price card was chosen.
  const int price = player().flag(ex_flag::kFreeStarDrawUsed) ? card->costAmount : 0;
  if (const ErrorCodes error = booked().charge(card->costType, price)) return error;
  booked().setFlag(ex_flag::kFreeStarDrawUsed);
  pushed().grant(shards);

  // Otherwise the light returns to the first star.
  const bool brighter = static_cast<int>(world().dice() % 100) < constant(kBrighterStarPercent) &&
                        GetTable().astrology.find(star.id + 1);
  // The last star has no row after it, so from there the light goes back to the first even on a
  // lucky throw.
  booked().setExData(ex_data::kAstrologyStar, brighter ? star.id + 1 : GetTable().astrology.begin()->id);
  draws.add_values1(shards.itemlist(0).type());
  // This is the star that the next draw will use, not the one that gave the shard.
  draws.add_values2(player().exData(ex_data::kAstrologyStar));
  return ERR_OK;
}

}  // namespace peer

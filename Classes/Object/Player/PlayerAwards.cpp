/*
 * Books what the player wins, buys and draws into the shared GamePlayer and tells the server about
 * it. Sign-in awards, VIP boxes and shop prices change the model first and are reported
 * afterwards, while rank awards, gift codes and astrology draws wait until the server has accepted
 * them. A draw runs from DoAstrology, which checks price and bag space, to receiveDraws, which
 * pays for each draw in turn through payForDraw. Both ends look the price up with priceOf.
 */
#include "Classes/Object/Player/PlayerAwards.h"

#include "Classes/Core/Hooks/Activity.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/AwardRows.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Object/Player/Payment.h"
#include "Classes/Rules/FixedIds.h"
#include "analytics/Analytics.h"
#include "engine/base/Log.h"

namespace game {
namespace {

// Null for a star without a price.
const maincardRecord* priceOf(int star, int kind) {
  // The row only names cards; cost type and amount stand on the card. A star without a row ends as
  // null here.
  const astrologyRecord* row = GetTable().astrology.find(star);
  return row ? GetTable().card[kind != 0 ? row->altPriceCard : row->priceCard] : nullptr;
}

// While the free draw is unused, a draw uses it up and costs nothing; the next call pays.
void payForDraw(int star, int kind) {
  GamePlayer& player = *GetPlayer();
  if (!player.hasExFlag(ex_flag::kFreeStarDrawUsed))
    return player.SetExFlag(ex_flag::kFreeStarDrawUsed, true);
  const maincardRecord* price = priceOf(star, kind);
  if (!price) return;
  const int held = player.GetAttribute(price->costType);
  // The server has already made the draw, so a shortfall ends at 0 instead of below it: 50 held
  // against a price of 80 leaves 0.
  player.SetAttribute(price->costType, held - std::min(held, price->costAmount), false);
}

// Each draw moves the light, which sets the price of the next.
void receiveDraws(int kind, const Int32TwoArrayResult& reply) {
  if (reply.error() != ERR_OK) return toastError(reply.error());
  const std::vector<int> items(reply.values1().begin(), reply.values1().end());
  const std::vector<int> stars(reply.values2().begin(), reply.values2().end());
  int star = GetPlayer()->GetExData(ex_data::kAstrologyStar);
  // With the light at star 1 and a reply of stars 2 and 3, the first draw is paid at star 1, the
  // second at star 2, and 3 is kept for the next request. If the stars run short, the last known
  // one goes on setting the price.
  for (size_t draw = 0; draw < items.size(); ++draw) {
    payForDraw(star, kind);
    if (draw < stars.size()) star = stars[draw];
  }
  GetPlayer()->SetExData(ex_data::kAstrologyStar, star);
  hook::refreshResourceBar();
  hook::animateAstrology(items, stars);
}

}  // namespace

AwardList PlayerAwards::Do_Award(const AwardList* awards) {
  if (!awards) return {};
  for (const ItemPair& award : awards->itemlist()) {
    const itemRecord* item = GetTable().item[static_cast<int>(award.type())];
    // For an attribute item bagMask holds the attribute's type, not a set of bags. Other items are
    // passed over, because the push brings them.
    if (item && isAttributeItem(*item)) GetPlayer()->addAttribute(item->bagMask, award.count());
  }
  return *awards;
}

PlayerAwards::AstrologyResult PlayerAwards::DoAstrology(int kind, int count) {
  const GamePlayer& player = *GetPlayer();
  const int star = player.GetExData(ex_data::kAstrologyStar);
  engine::log(engine::LogLevel::Debug, "player", "Astrologyid=%d", star);
  const maincardRecord* price = priceOf(star, kind);
  if (!price) return kAstrologyUnknown;
  const bool isFree = !player.hasExFlag(ex_flag::kFreeStarDrawUsed);
  // The product is built in 64 bits, so a huge count is cut to the int range instead of
  // overflowing.
  const int cost = isFree ? 0 : saturate(int64_t{price->costAmount} * count);
  if (!mayPay()) return kAstrologyLater;
  if (player.GetAttribute(price->costType) < cost) return kAstrologyTooDear;
  if (player.IsBagFull(CARRY)) return kAstrologyBagFull;
  // Nothing is paid yet. The handler carries `kind` along, so that the reply is charged by the
  // same choice of card as the check above.
  server().DoAstrology(kind, count, std::bind_front(receiveDraws, kind));
  return kAstrologySent;
}

void PlayerAwards::claimSignInAward(int dailyRow, int monthlyRow, std::function<void(bool)> done) {
  for (const int id : {dailyRow, monthlyRow}) {
    const signactiveRecord& row = GetTable().signAward.row(id);
    GetPlayer()->SetExFlag(row.receivedFlag, true);
    payAwardRow(row.award);
  }
  // Captures by value, because the reply comes after this function has returned.
  const auto onReply = [=](const ActiveAwardMsg& reply) {
    done(reply.error() == ERR_OK);
    if (reply.error() != ERR_OK) return;
    analytics::AnalyticsSdk::onEvent("active-award",
                                     {{"id", std::to_string(dailyRow) + "," + std::to_string(monthlyRow)},
                                      {"level", std::to_string(GetPlayer()->level())}});
  };
  server().ReceiveLoginAward(dailyRow, monthlyRow, onReply, [done] {
    done(false);
    return true;
  });
}

void PlayerAwards::claimVipBox(int level) {
  const vipRecord& vip = GetTable().vip.row(level);
  // The answer of AddAttributeItem can be ignored: it is false for bag items, which come by the
  // push.
  for (int k = 0; k < std::ssize(vip.awardItem); ++k)
    GetPlayer()->AddAttributeItem(vip.awardItem[k], vip.awardCount[k], false);
  // Each level has its own flag, counted from kFirstVipBox, and a claim clears it.
  GetPlayer()->SetExFlag(ex_flag::kFirstVipBox + level, false);
  hook::refreshResourceBar();
  server().ReceiveVIPAward(vip.claimLevel, [](const ErrorCodes& error) {
    if (error != ERR_OK) toastError(error);
  });
}

void PlayerAwards::buyOffer(const storeRecord& offer, OnAccepted onBought) {
  // The price leaves the model before the request goes out, so the resource bar shows it at once;
  // `onBought` still waits for the server's consent.
  GetPlayer()->Del_item(offer.currency, offer.price);
  hook::refreshResourceBar();
  server().PlayerShopBuy(offer.id, [onBought = std::move(onBought)](const ErrorCodes& error) {
    error == ERR_OK ? onBought() : toastError(error);
  });
}

void PlayerAwards::claimRankAward(int ranking, OnGift onAward) {
  server().ReceiveRankListAward(ranking, [ranking, onAward = std::move(onAward)](const GotGiftMsg& reply) {
    if (reply.error() != ERR_OK) return toastError(reply.error());
    GetPlayer()->SetExFlag(ex_flag::kFirstRankAward + ranking, true);
    GetPlayer()->Do_Award(&reply.items());
    hook::refreshResourceBar();
    onAward(reply.items());
  });
}

void PlayerAwards::redeemGiftCode(const std::string& code, OnGift onGift) {
  server().ExchangeGift(code, [onGift = std::move(onGift)](const GotGiftMsg& reply) {
    if (reply.error() != ERR_OK) return toastError(reply.error());
    onGift(receiveContents(reply.items()));
  });
}

}  // namespace game

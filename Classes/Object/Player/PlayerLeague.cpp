#include "Classes/Object/Player/PlayerLeague.h"

#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/Hooks/Share.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Object/Player/RecordLists.h"
#include "analytics/Analytics.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

constexpr int kTextScoreGained = 2152;

// Its counter holds the purchases that are left; an offer without one has no limit.
bool isSoldOut(const storeRecord& offer) {
  return offer.buyExData >= 0 && GetPlayer()->GetExData(offer.buyExData) < 1;
}

void bookPurchase(const storeRecord& offer) {
  GetPlayer()->addAttribute(PDT_LEAGUESCORE, -int64_t{offer.price});
  GetPlayer()->addExData(offer.buyExData, -1);
  hook::showToast(TableHelper::GetLocalString("buy_ok"));
  hook::offerShare(offer.itemId);
}

void onDonationReply(ErrorCodes error, int scoreBefore) {
  GamePlayer& player = *GetPlayer();
  if (error == ERR_OK) {
    toastText(kTextScoreGained, saturate(int64_t{player.GetAttribute(PDT_LEAGUESCORE)} - scoreBefore));
  } else if (error != ERR_LEAGUE_DONATE_MAX_LEVEL_ERR) {
    // That one only says that the technology can rise no further: the donation stands.
    hook::showError(error);
  }
}

}  // namespace

void PlayerLeague::InitLeague(const LeagueDetailMsg& reply) {
  playerData().league = reply.league();
  GetPlayer()->SetUpdate(kUpdateLeague, false);
}

int PlayerLeague::GetLeagueTecId(int position) const {
  const LeagueScience* science = entryAt(playerData().league.sciences(), position);
  return science ? science->id() : kNone;
}

void PlayerLeague::leagueChanged(int id) {
  GetPlayer()->SetUpdate(kUpdateLeague, true);
  SetLeagueId(id);
  if (id <= 0) return;
  // The server grants the new league's bonuses from now on, and the model must book the same amounts.
  GetPlayer()->stateReader.doubt(kFetchLeague);
}

void PlayerLeague::leaguePostChanged() {
  GetPlayer()->SetUpdate(kUpdateLeague, true);
  engine::notices().post(notice::kLeagueMembers);
}

void PlayerLeague::leagueScienceLevelup(int technologyId) {
  const leaguetecRecord* reached = GetTable().technology[technologyId];
  if (!reached) return;
  const auto isOfThatKind = [reached](const LeagueScience& science) {
    const leaguetecRecord* row = GetTable().technology[science.id()];
    return row && row->tecType == reached->tecType;
  };
  if (LeagueScience* science = firstWhere(*playerData().league.mutable_sciences(), isOfThatKind)) {
    science->set_id(technologyId);
  }
}

void PlayerLeague::onLeagueDonation(int technologyId, int silver, int gold, int scoreGain) {
  if (silver < 1 && gold < 1) return;
  GamePlayer& player = *GetPlayer();
  const int scoreBefore = player.GetAttribute(PDT_LEAGUESCORE);
  server().LeagueDonation(technologyId, silver, gold, [=](const ErrorCodes& error) {
    onDonationReply(error, scoreBefore);
    analytics::AnalyticsSdk::onEvent("league-donation",
                                     {{"silver", std::to_string(silver)}, {"gold", std::to_string(gold)}});
  });
  player.addAttribute(PDT_LEAGUESCORE, scoreGain);
  player.addExData(DayDonateSilver, silver);
  player.addExData(DayDonateGold, gold);
  player.addAttribute(PDT_MONEY, -int64_t{silver});
  player.addAttribute(PDT_GOLD, -int64_t{gold});
  hook::refreshResourceBar();
}

const leagueRecord& PlayerLeague::foundingTerms() {
  const auto& levels = GetTable().league;
  return levels.row(levels.empty() ? 0 : levels.keys().front());
}

void PlayerLeague::CreateLeague(const std::string& name, const std::string& declaration,
                                std::function<void()> onFounded) {
  const int currency = foundingTerms().foundCostType, cost = foundingTerms().foundCostAmount;
  if (GetPlayer()->GetAttribute(currency) < cost)
    return hook::showError(currency == PDT_MONEY ? ERR_NOT_ENOUGH_MONEY : ERR_NOT_ENOUGH_GOLD);
  server().CreateLeague(name, declaration, [=, onFounded = std::move(onFounded)](const ErrorCodes& error) {
    if (error != ERR_OK) return hook::showError(error);
    GetPlayer()->addAttribute(currency, -int64_t{cost});
    hook::refreshResourceBar();
    onFounded();
    analytics::AnalyticsSdk::onEvent("league-create", {{"level", std::to_string(GetPlayer()->level())}});
  });
}

void PlayerLeague::LeagueShopBuy(int offerId, std::function<void()> onBought) {
  const storeRecord& offer = GetTable().store.row(offerId);
  if (GetPlayer()->GetAttribute(PDT_LEAGUESCORE) < offer.price)
    return hook::showError(ERR_CURRENCY_SHORTAGE);
  if (isSoldOut(offer)) return hook::showError(ERR_EXCEED_THE_UP_LIMIT);
  server().LeagueShopBuy(offerId, [&offer, onBought = std::move(onBought)](const ErrorCodes& error) {
    if (error == ERR_OK) {
      bookPurchase(offer);
      onBought();
    } else {
      hook::showError(error);
    }
    analytics::AnalyticsSdk::onEvent("league-shopbuy", {{"item", std::to_string(offer.itemId)},
                                                        {"score", std::to_string(offer.price)}});
  });
}

}  // namespace game

#include "peer/rules/Clocks.h"

#include "Classes/Util/ClientTime.h"
#include "peer/PlayerLink.h"
#include "peer/rules/Missions.h"
#include "peer/rules/Research.h"
#include "peer/rules/SignIn.h"

namespace peer {
namespace {

// Builder strength comes back by a hundredth of its limit.
constexpr int kBuilderStrengthSteps = 100;
constexpr int kLadderFightsPerDay = 10;
constexpr int kFreeRecruitsPerDay = 1;
constexpr int kPurchasesOfLeagueOfferPerDay = 5;

constexpr int kCountedToday[] = {DayCityImpose,
                                 DayCityFish,
                                 DayCityImposeForce,
                                 DayMissionScore,
                                 DaySendPhysical,
                                 DayReceivePhysical,
                                 DayDonateSilver,
                                 DayDonateGold,
                                 DayBuyPhysicalCount,
                                 DayRefreshBlackMarketCount,
                                 DayDrinkTeaCount,
                                 DayBuyResetThreeStarFubenCount,
                                 DayBuySilverTimes,
                                 DayBuyBuilderPhysicalValue,
                                 DayHomeFightTimes,
                                 SouthernerIntrusionTimes,
                                 DailyMissionRefreshCount,
                                 ShareToFriend};

// The whole steps since `last`, which moves on by them.
int64_t takeSteps(int64_t& last, int64_t now, int stepSeconds) {
  const int64_t steps = stepSeconds > 0 ? std::max<int64_t>(now - last, 0) / stepSeconds : 0;
  last += steps * stepSeconds;
  return steps;
}

void recoverStamina(PlayerState& player, int64_t now) {
  int64_t last = player.record.lastrecoverphytime();
  const int64_t gained = takeSteps(last, now, constant(kStaminaStepSeconds)) * constant(kStaminaPerStep);
  player.record.set_lastrecoverphytime(last);
  const int held = player.attribute(PDT_PHYSICAL);
  const int limit = attributeLimit(player, PDT_PHYSICAL);
  if (held < limit) player.setAttribute(PDT_PHYSICAL, std::min<int64_t>(held + gained, limit));
}

void recoverBuilderStrength(Ledger ledger, PlayerState& player, int64_t now) {
  int64_t last = player.record.lastapupdatedtime();
  const int64_t steps = takeSteps(last, now, constant(kBuilderStrengthStepSeconds));
  player.record.set_lastapupdatedtime(last);
  if (steps == 0) return;
  ledger.gain(PDT_BUILDERPHYSICAL,
              steps * (attributeLimit(player, PDT_BUILDERPHYSICAL) / kBuilderStrengthSteps));
}

void dropExpiredMail(PlayerState& player, PlayerLink* link, int64_t now) {
  const auto expired = [&](const Email& mail) { return mail.expiretime() <= now; };
  if (eraseBy(*player.mailbox.mutable_mails(), true, expired) && link) link->pushChange(MailChanged);
}

void renewAllowances(Ledger quiet, const PlayerState& player) {
  for (const int slot : kCountedToday) quiet.setExData(slot, 0);
  for (const game::fubenRecord& stage : GetTable().stage) quiet.setExData(stage.entriesExData, 0);
  // These count down.
  quiet.setExData(DayClearBuildCDTimes, constant(kFavoursPerDay));
  quiet.setExData(BuyHomeFightTimes, kRaidPurchasesPerDay);
  quiet.setExData(PvPLadderLastCount, kLadderFightsPerDay);
  quiet.setExData(PvPLadderLastBuyCount, kLadderPurchasesPerDay);
  for (const game::storeRecord& offer : GetTable().store) {
    if (isLeagueOffer(offer)) quiet.setExData(offer.buyExData, kPurchasesOfLeagueOfferPerDay);
  }
  quiet.setExData(DayFreeRecruitTimes, kFreeRecruitsPerDay);
  quiet.setExData(DayChargeRecruitTimes,
                  constant(kPaidRecruitsPerDay) + vipAddition(player, DayChargeRecruitTimes));
  for (int chest = 1; chest <= kActivityChests; ++chest) quiet.setFlag(activityChestFlag(chest), false);
  quiet.setFlag(kFreeStarDrawUsed, false);
  renewActivities(quiet);
}

}  // namespace

void keepTime(World& world, PlayerState& player, PlayerLink* link) {
  const int64_t now = world.now();
  recoverStamina(player, now);
  recoverBuilderStrength({world, player, link, Ledger::kPushed}, player, now);
  finishDueResearch(player, now);
  dropExpiredMail(player, link, now);
  putOutStars({world, player, link, Ledger::kPushed}, player, now);
  if (now > player.dayStarted && !game::isInSameDay(player.dayStarted, now)) startDay(world, player, link);
}

void startDay(World& world, PlayerState& player, PlayerLink* link) {
  renewAllowances({world, player, nullptr, Ledger::kBookedByClient}, player);
  renewSignInAward(player, world.now());
  player.record.clear_sendgiftidlist();
  player.record.clear_friendcollectidlist();
  player.dayStarted = world.now();
  player.exDataAtDayStart = player.record.exdata();
  if (link) {
    link->pushChange(DayResetEvent);
    link->pushChange(FriendChanged);
  }
  Missions(world, player, link).restartDaily();
}

}  // namespace peer

/*
 * Applies to one player what the passing of time brings about. keepTime settles stamina, builder
 * strength, research, mail and stars first and only then asks whether a new day has begun, in
 * which case startDay renews the day's counters and missions. The moments up to which this has
 * been done are kept with the player, in lastrecoverphytime, lastapupdatedtime and dayStarted, so
 * the calls may come at irregular intervals.
 */
#include "peer/rules/Clocks.h"

#include "Classes/Rules/Prices.h"
#include "Classes/Rules/Raids.h"
#include "Classes/Rules/Recovery.h"
#include "Classes/Util/ClientTime.h"
#include "peer/PlayerLink.h"
#include "peer/rules/Missions.h"
#include "peer/rules/Research.h"
#include "peer/rules/SignIn.h"

namespace peer {
namespace {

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

void recoverStamina(PlayerState& player, int64_t now) {
  const auto [steps, lastStep] =
      game::recoveredSince(player.record.lastrecoverphytime(), now, constant(kStaminaStepSeconds));
  // Stored even when stamina is at its limit, so that time spent there is not credited later.
  player.record.set_lastrecoverphytime(lastStep);
  const int held = player.attribute(PDT_PHYSICAL);
  const int limit = attributeLimit(player, PDT_PHYSICAL);
  const int64_t gained = int64_t{steps} * constant(kStaminaPerStep);
  // With 95 held, a limit of 100 and 10 gained this gives 100, while a player who holds 120 keeps
  // 120. It bypasses the ledger, so nothing is pushed to the client.
  if (held < limit) player.setAttribute(PDT_PHYSICAL, std::min<int64_t>(held + gained, limit));
}

void recoverBuilderStrength(Ledger ledger, PlayerState& player, int64_t now) {
  const auto [steps, lastStep] =
      game::recoveredSince(player.record.lastapupdatedtime(), now, constant(kBuilderStrengthStepSeconds));
  player.record.set_lastapupdatedtime(lastStep);
  // Without this, a gain of 0 below the limit would still push the unchanged value to the client.
  if (steps == 0) return;
  ledger.gain(PDT_BUILDERPHYSICAL,
              int64_t{steps} * game::builderStrengthPerStep(attributeLimit(player, PDT_BUILDERPHYSICAL)));
}

void dropExpiredMail(PlayerState& player, PlayerLink* link, int64_t now) {
  const auto expired = [&](const Email& mail) { return mail.expiretime() <= now; };
  // The erasing stands before the test of the link, so that mail also expires while the player is
  // away.
  if (eraseBy(*player.mailbox.mutable_mails(), true, expired) && link) link->pushChange(MailChanged);
}

void renewAllowances(Ledger quiet, const PlayerState& player) {
  for (const int slot : kCountedToday) quiet.setExData(slot, 0);
  // Slot numbers from the tables need no check here, since setExData ignores those out of range.
  for (const game::fubenRecord& stage : GetTable().stage) quiet.setExData(stage.entriesExData, 0);
  // These count down.
  quiet.setExData(DayClearBuildCDTimes, constant(kFavoursPerDay));
  quiet.setExData(BuyHomeFightTimes, game::kRaidsForSalePerDay);
  quiet.setExData(PvPLadderLastCount, constant(kChallengesPerDay));
  quiet.setExData(PvPLadderLastBuyCount, game::kChallengesForSalePerDay);
  for (const game::storeRecord& offer : GetTable().store) {
    if (isLeagueOffer(offer)) quiet.setExData(offer.buyExData, constant(kPurchasesOfLeagueOfferPerDay));
  }
  quiet.setExData(DayFreeRecruitTimes, constant(kFreeRecruitsPerDay));
  // The allowance follows the VIP level held at the moment of renewal.
  quiet.setExData(DayChargeRecruitTimes, game::paidRecruitsPerDay(player.attribute(PDT_VIPLEVEL)));
  for (int chest = 1; chest <= game::kActivityChests; ++chest)
    quiet.setFlag(ex_flag::chestOpened(chest), false);
  quiet.setFlag(ex_flag::kFreeStarDrawUsed, false);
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
  // A clock set back to yesterday also shows a different day; the first comparison keeps that from
  // renewing the allowances a second time.
  if (now > player.dayStarted && !game::isInSameDay(player.dayStarted, now)) startDay(world, player, link);
}

void startDay(World& world, PlayerState& player, PlayerLink* link) {
  // Neither the null link nor the quiet ledger pushes anything; DayResetEvent below stands for all
  // these changes.
  renewAllowances({world, player, nullptr, Ledger::kBookedByClient}, player);
  renewSignInAward(player, world.now());
  player.record.clear_sendgiftidlist();
  player.record.clear_friendcollectidlist();
  player.dayStarted = world.now();
  // Copied after the renewal, so it holds the fresh allowances and not yesterday's counts.
  player.exDataAtDayStart = player.record.exdata();
  if (link) {
    link->pushChange(DayResetEvent);
    link->pushChange(FriendChanged);
  }
  Missions(world, player, link).restartDaily();
}

}  // namespace peer

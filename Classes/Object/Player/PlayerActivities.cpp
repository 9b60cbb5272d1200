/*
 * Works out which activities still have something to do, and carries out what the player does
 * there. States are not stored but computed from counters, flags and rankings, so a change of
 * those must be followed by `updateActivity` for the buttons to show it. The star, the gossip
 * cards and the recruiting are booked before the request goes out; the items of an award are
 * booked when the reply comes. `bookAward` puts the error check and the booking in front of the
 * page's handler.
 */
#include "Classes/Object/Player/PlayerActivities.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Activity.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/Payment.h"
#include "Classes/Object/Player/RecordLists.h"
#include "Classes/Rules/FixedIds.h"
#include "Classes/Rules/Limits.h"
#include "Classes/Rules/Raids.h"
#include "Classes/Util/StarDay.h"

namespace game {
namespace {

enum Text { kTextNoSponsor = 1660, kTextNoRecruitsLeft = 1661, kTextNoLineup = 1784 };

ActivityState waitingIf(bool waiting) { return waiting ? kActivityWaiting : kActivityDone; }

// The rankings' flags lie in a row from `kFirstRankAward`, in the order of RankType. A raised flag
// closes the award.
bool isAwardOpen(RankType ranking) { return !GetPlayer()->hasExFlag(ex_flag::kFirstRankAward + ranking); }

bool isRankedIn(RankType ranking) {
  const RankValue* entry = entryAt(playerData().rankList.ranklist(), ranking);
  // A ranking missing from the list and an own rank of 0 both count as not ranked.
  return entry && entry->ownrank() != 0;
}

// Everybody is in the first two rankings; the others need a city, and a tent fit for raids.
bool hasRankAward(const GamePlayer& player) {
  if (isAwardOpen(RT_LEVEL) || isAwardOpen(RT_SWORD)) return true;
  if (isAwardOpen(RT_HOME) && player.Islookhome() && isRankedIn(RT_HOME)) return true;
  return isAwardOpen(RT_HOMEFIGHT_POINT) && player.getFirstBuildCreateIdByType(BT_TENT) >= 1 &&
         player.getTentLevel() >= kRaidTentLevel && isRankedIn(RT_HOMEFIGHT_POINT);
}

// While a pick is open, its counter names no card.
bool isOpenGossipPick(int pick) { return GetPlayer()->GetExData(GossipItem1_Pos + pick) >= kGossipCards; }

// With the last pick come the items of the cards that were left.
void turnGossip(int place, const ActiveAwardMsg& reply) {
  GamePlayer& player = *GetPlayer();
  const auto turn = [&](int card, int item) {
    player.SetExData(GossipItem1 + card, saturate(reply.items(item).type()));
  };
  // Turned first, so that the loop below no longer finds this card at 0 and gives it a second
  // item.
  turn(place, 0);
  // The other items go, in order, to the cards still at 0. After picks 4, 1 and now 6 of eight
  // cards, items 1 to 5 go to cards 0, 2, 3, 5 and 7. A reply with a single item turns no further
  // card.
  for (int card = 0, next = 1; card < kGossipCards && next < reply.items_size(); ++card) {
    if (player.GetExData(GossipItem1 + card) == 0) turn(card, next++);
  }
}

// As a reply's handler: `book` notes an award in the model before the page shows it.
template <class Book>
auto bookAward(Book book, PlayerActivities::OnAward onAward) {
  return [book, onAward = std::move(onAward)](const ActiveAwardMsg& reply) {
    if (reply.error() != ERR_OK) return toastError(reply.error());
    // The bookings read item 0 without a check, so they must not run on an empty list. The page
    // hears of such a reply all the same.
    if (!reply.items().empty()) book(reply);
    onAward(reply);
  };
}

}  // namespace

void PlayerActivities::InitActivity(const ActivityData& data) {
  playerData().activity = data;
  GetPlayer()->SetUpdate(kUpdateActivity, false);
}

ActivityInfo* PlayerActivities::GetActivity(int position) const {
  return entryAt(*playerData().activity.mutable_activityinfos(), position);
}

ActivityState PlayerActivities::getActivityState(int kind) const {
  const GamePlayer& player = *GetPlayer();
  switch (kind) {
    case kActivityRanking:
      return waitingIf(hasRankAward(player));
    case kActivitySaveStar:
      // Days are compared, not seconds gone by, so a star lit late in one day does not delay the
      // next.
      return waitingIf(starDayOf(player.GetExData(LastSaveStarTime)) != starDayOf(global().now()));
    case kActivityGossip:
      return waitingIf(gossipPicks() < kGossipPicks);
    case kActivitySouthernerIntrusion:
      return waitingIf(player.GetExData(SouthernerIntrusionTimes) < kInvasionsPerDay);
    default:
      return kActivityStateless;
  }
}

int PlayerActivities::getAllShowActivitys() const {
  int count = 0;
  for (int kind = 0; kind < kActivityTypeCount; ++kind) {
    // An activity without a state gives -1 and is thus left out, as is one that the hook does not
    // open.
    if (getActivityState(kind) == kActivityWaiting && hook::canExpandActivity(kind)) ++count;
  }
  return count;
}

void PlayerActivities::refreshActivity() { hook::rereadActivityStates(); }

void PlayerActivities::updateActivity(int kind) {
  // The buttons read their states first; the redrawing and the count after it show what was read.
  refreshActivity();
  if (kind >= 0 && kind < kActivityTypeCount) hook::redrawActivityButton(kind);
  hook::refreshActivityCount();
}

void PlayerActivities::saveStar(OnAward onAward) {
  GamePlayer& player = *GetPlayer();
  // The booking below turns this state to done at once, so a second tap ends here while the first
  // request is still on its way.
  if (getActivityState(kActivitySaveStar) != kActivityWaiting) return;
  player.addExData(ContinuousSaveStarDays, 1);
  player.SetExData(LastSaveStarTime, global().now());
  updateActivity(kActivitySaveStar);
  const auto book = [](const ActiveAwardMsg& reply) {
    GetPlayer()->SetExData(ContinuousSaveStarAward, saturate(reply.items(0).type()));
  };
  server().SaveStar(0, bookAward(book, std::move(onAward)));
}

int PlayerActivities::gossipPicks() const {
  int picks = 0;
  // Adds 1 for each counter that already names a card.
  for (int pick = 0; pick < kGossipPicks; ++pick) picks += !isOpenGossipPick(pick);
  return picks;
}

bool PlayerActivities::hasPickedGossip(int place) const {
  for (int pick = 0; pick < kGossipPicks; ++pick) {
    if (GetPlayer()->GetExData(GossipItem1_Pos + pick) == place) return true;
  }
  return false;
}

void PlayerActivities::pickGossip(int place, OnAward onAward) {
  // A card can be picked once, and a free counter must exist. The search below has no bound of its
  // own and relies on this.
  if (hasPickedGossip(place) || gossipPicks() >= kGossipPicks) return;
  int pick = 0;
  while (!isOpenGossipPick(pick)) ++pick;
  // `place` must be below `kGossipCards`, or the pick would still count as open.
  GetPlayer()->SetExData(GossipItem1_Pos + pick, place);
  GetPlayer()->addExData(HaveGossipItemCount, 1);
  updateActivity(kActivityGossip);
  server().GossipAward(place, bookAward(std::bind_front(turnGossip, place), std::move(onAward)));
}

bool PlayerActivities::recruitHero(int64_t sponsorId, OnAward onAward) {
  GamePlayer& player = *GetPlayer();
  const bool isFree = player.GetExData(DayFreeRecruitTimes) > 0;
  // Worked out before the counter is lowered, because the price depends on how many paid recruits
  // are left.
  const int price = isFree ? 0 : player.GetConsume(Recruit);
  const auto refuse = [](int text) {
    toast(text);
    return false;
  };
  if (!affordsOrToast(PDT_GOLD, price)) return false;
  if (!isFree && player.GetExData(DayChargeRecruitTimes) <= 0) return refuse(kTextNoRecruitsLeft);
  // The last of the refusals. All of them come before the first booking, so a refused try costs
  // neither a turn nor gold.
  if (!player.GetBagItemInAllHero(sponsorId)) return refuse(kTextNoSponsor);
  // A free turn is used up before a paid one, and only one of the two counters moves.
  player.addExData(isFree ? DayFreeRecruitTimes : DayChargeRecruitTimes, -1);
  spend(PDT_GOLD, price);
  server().RecruitHero(sponsorId, bookAward([](const ActiveAwardMsg&) {}, std::move(onAward)));
  return true;
}

void PlayerActivities::fightInvasion(std::function<void(const ActiveFubenResult&)> onFight) {
  if (GetPlayer()->GetBagItemsCount(HEROUSED) < 1) return toast(kTextNoLineup);
  server().SouthernerIntrusion(0, [onFight = std::move(onFight)](const ActiveFubenResult& reply) {
    const FubenResult& fight = reply.fubenresult();
    if (fight.error() != ERR_OK) return toastError(fight.error());
    // Only a victory uses up one of the day's fights. After a defeat the counter stays, and the
    // page still gets the result.
    if (fight.fightreturn().resulttype() == kFightWon) {
      GetPlayer()->addExData(SouthernerIntrusionTimes, 1);
      GetPlayer()->updateActivity(kActivitySouthernerIntrusion);
    }
    onFight(reply);
  });
}

bool PlayerActivities::Islookhome() const { return GetPlayer()->hasExFlag(ex_flag::kCityOpened); }

}  // namespace game

#include "Classes/Object/Player/PlayerActivities.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Activity.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/RecordLists.h"
#include "Classes/Util/StarDay.h"

namespace game {
namespace {

enum Flag {
  kCityOpened = 9,
  // One for each RankType: its award has been taken.
  kFirstRankAwardTaken = 22,
};
// A pick that holds this or more, beyond the eight cards, is still open.
constexpr int kOpenGossipPick = 8;
constexpr int kTentLevelForRaidRanking = 2;

ActivityState waitingIf(bool waiting) { return waiting ? kActivityWaiting : kActivityDone; }

bool isAwardOpen(RankType ranking) { return !GetPlayer()->hasExFlag(int{kFirstRankAwardTaken} + ranking); }

bool isRankedIn(RankType ranking) {
  const RankValue* entry = entryAt(playerData().rankList.ranklist(), ranking);
  return entry && entry->ownrank() != 0;
}

// Everybody is in the first two rankings; the others need a city, and a tent fit for raids.
bool hasRankAward(const GamePlayer& player) {
  if (isAwardOpen(RT_LEVEL) || isAwardOpen(RT_SWORD)) return true;
  if (isAwardOpen(RT_HOME) && player.Islookhome() && isRankedIn(RT_HOME)) return true;
  return isAwardOpen(RT_HOMEFIGHT_POINT) && player.getFirstBuildCreateIdByType(BT_TENT) >= 1 &&
         player.getTentLevel() >= kTentLevelForRaidRanking && isRankedIn(RT_HOMEFIGHT_POINT);
}

bool hasGossipPick(const GamePlayer& player) {
  return std::ranges::any_of(std::array{GossipItem1_Pos, GossipItem2_Pos, GossipItem3_Pos},
                             [&](int counter) { return player.GetExData(counter) >= kOpenGossipPick; });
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
      return waitingIf(starDayOf(player.GetExData(LastSaveStarTime)) != starDayOf(global().now()));
    case kActivityGossip:
      return waitingIf(hasGossipPick(player));
    case kActivitySouthernerIntrusion:
      return waitingIf(player.GetExData(SouthernerIntrusionTimes) < 1);
    default:
      return kActivityStateless;
  }
}

int PlayerActivities::getAllShowActivitys() const {
  int count = 0;
  for (int kind = 0; kind < kActivityTypeCount; ++kind) {
    if (getActivityState(kind) == kActivityWaiting && hook::canExpandActivity(kind)) ++count;
  }
  return count;
}

void PlayerActivities::refreshActivity() { hook::rereadActivityStates(); }

void PlayerActivities::updateActivity(int kind) {
  refreshActivity();
  if (kind >= 0 && kind < kActivityTypeCount) hook::redrawActivityButton(kind);
  hook::refreshActivityCount();
}

bool PlayerActivities::Islookhome() const { return GetPlayer()->hasExFlag(kCityOpened); }

}  // namespace game

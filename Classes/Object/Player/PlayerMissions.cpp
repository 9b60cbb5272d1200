/*
 * Keeps the list of missions, tells the player what happens to them and books their awards. News
 * arrives in two ways: as a push about one mission, which waits until the list is fresh and is
 * then applied to it, or as a whole list, which is compared with the one before to find what was
 * missed. Handing in a mission, opening a chest and refreshing the day's missions change the local
 * data before the server answers. The state reader is told where such a change may conflict with a
 * list being fetched.
 */
#include "Classes/Object/Player/PlayerMissions.h"

#include "Classes/Bridge/AnalyticsHelper.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/Hooks/Fight.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/SettingKeys.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/AwardRows.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/Payment.h"
#include "Classes/Object/Player/RecordLists.h"
#include "Classes/Rules/FixedIds.h"
#include "Classes/Rules/Kinds.h"
#include "Classes/Rules/Prices.h"
#include "analytics/Analytics.h"
#include "engine/base/Notices.h"
#include "engine/base/Settings.h"

namespace game {
namespace {

std::vector<MissionInfo>& missions() { return playerData().missions; }

auto withId(int id) {
  return [id](const MissionInfo& mission) { return mission.missionid() == id; };
}

// The settings are written before the notice goes out, so that whoever hears it can read which
// mission and event it is about.
void tellMainScreen(int missionId, DataChangedType event) {
  engine::settings().setFlag(setting::kMissionStatus, true);
  engine::settings().setInteger(setting::kMissionId, missionId);
  engine::settings().setInteger(setting::kMissionType, event);
  engine::notices().post(notice::kMissionStatus);
}

void tellOfCompletion(const missionRecord& row) {
  tellMainScreen(row.id, MissionCompleted);
  if (row.type != kStoryMissionType) return;
  global().queuePopUp(PopUpKind::MissionComplete, row.id);
}

void tellOfAcceptance(const missionRecord& row) {
  tellMainScreen(row.id, MissionAccept);
  if (row.acceptStory != kNone) global().queuePopUp(PopUpKind::Story, row.acceptStory);
}

const MissionInfo* findIn(const std::vector<MissionInfo>& list, int id) {
  const auto found = std::ranges::find_if(list, withId(id));
  return found == list.end() ? nullptr : &*found;
}

// A mission of the story that has paid is no longer on the server's list.
void tellOfMissedCompletions(const std::vector<MissionInfo>& before) {
  // Runs after the new list is in place. A mission that was open counts as completed if the new
  // list says so, or if it is missing and belongs to the story. One of another type that is
  // missing passes in silence, and one that was completed before is not told again.
  for (const MissionInfo& old : before) {
    const missionRecord* row = GetTable().mission[old.missionid()];
    if (!row || old.iscompleted()) continue;
    const MissionInfo* now = findIn(missions(), old.missionid());
    if (now ? now->iscompleted() : row->type == kStoryMissionType) tellOfCompletion(*row);
  }
}

// The day's missions come without a word.
void tellOfMissedAcceptances(const std::vector<MissionInfo>& before) {
  for (const MissionInfo& mission : missions()) {
    const int id = mission.missionid();
    const missionRecord* row = GetTable().mission[id];
    // The day's ids are already those of the new list, as InitMissions has run. A mission that is
    // new and completed at once is told as a completion, not as an acceptance.
    if (!row || findIn(before, id) || std::ranges::count(playerData().dayMissionIds, id) > 0) continue;
    mission.iscompleted() ? tellOfCompletion(*row) : tellOfAcceptance(*row);
  }
}

void applyEvent(MissionInfo mission, int event) {
  // Whatever the record says: a reading must not tell of it again.
  if (event == MissionCompleted) mission.set_iscompleted(1);
  GamePlayer& player = *GetPlayer();
  // It may bring back a mission that is being handed in.
  player.stateReader.doubtIfCrossed(kFetchMissions);
  // The list fetched just before may already hold this mission, and adding it again would leave it
  // there twice.
  if (player.HasMission(mission.missionid()))
    player.ResetMission(mission);
  else
    player.AddMission(mission);

  const missionRecord* row = GetTable().mission[mission.missionid()];
  if (!row) return;
  // A mission accepted in a completed state is treated as completed. A story mission pays its
  // award right here, while others wait for submitMission.
  if (event == MissionCompleted || (event == MissionAccept && mission.iscompleted())) {
    if (row->type == kStoryMissionType) {
      player.stateReader.doubtIfCrossed(kFetchAttributes);
      payAwardRow(row->award);
    }
    tellOfCompletion(*row);
  } else if (event == MissionAccept) {
    tellOfAcceptance(*row);
  }
}

}  // namespace

void PlayerMissions::InitMissions(const MissionMsg& reply) {
  missions().assign(reply.missions().begin(), reply.missions().end());
  playerData().dayMissionIds.assign(reply.daymissionidlist().begin(), reply.daymissionidlist().end());
  GetPlayer()->SetUpdate(kUpdateMissions, false);
}

void PlayerMissions::updateMissions(const MissionMsg& reply) {
  // Until this sign-in has brought a list, the one that is here may be another player's.
  if (GetPlayer()->NeedUpdate(kUpdateMissions)) return InitMissions(reply);
  // A copy, because InitMissions overwrites the list that the two comparisons need.
  const std::vector<MissionInfo> before = missions();
  InitMissions(reply);
  tellOfMissedCompletions(before);
  tellOfMissedAcceptances(before);
}

void PlayerMissions::getMyMissionsAndDayMissionIds(std::function<void()> done) {
  if (!done) done = [] {};
  if (!GetPlayer()->NeedUpdate(kUpdateMissions)) return done();
  // Noted before the request, so that the reply can be checked against changes made while it was
  // under way.
  const uint64_t sent = GetPlayer()->stateReader.sent();
  server().GetMissionInfo(0, [sent, done = std::move(done)](const MissionMsg& reply) {
    if (reply.error() == ERR_OK)
      GetPlayer()->InitMissions(reply);
    else
      toastError(reply.error());
    GetPlayer()->stateReader.doubtIfOvertaken(kFetchMissions, sent);
    done();
  });
}

MissionInfo* PlayerMissions::GetMission(int position) const { return entryAt(missions(), position); }

int PlayerMissions::GetMissionId(int position) const {
  const MissionInfo* mission = GetMission(position);
  return mission ? mission->missionid() : kNone;
}

int PlayerMissions::GetDayMissionId(int position) const {
  const int* id = entryAt(playerData().dayMissionIds, position);
  return id ? *id : kNone;
}

bool PlayerMissions::HasMission(int id) const { return std::ranges::any_of(missions(), withId(id)); }

void PlayerMissions::ResetMission(const MissionInfo& mission) {
  std::ranges::replace_if(missions(), withId(mission.missionid()), mission);
}

void PlayerMissions::DeleteMission(int id) { std::erase_if(missions(), withId(id)); }

void PlayerMissions::missionChanged(const MissionInfo& mission, int event) {
  AnalyticsHelper::onMission(event, mission.missionid(), GetPlayer()->level());
  // With a fresh list this runs at once, otherwise after the fetch, even a refused one. Applied
  // earlier, the event would be lost when the fetched list replaces the old one.
  getMyMissions([mission, event] {
    applyEvent(mission, event);
    engine::notices().post(notice::kMissions);
  });
}

void PlayerMissions::submitMission(int id, OnAnswer done) {
  const missionRecord* row = GetTable().mission[id];
  // Returns without calling `done` if the mission is unknown or no longer held.
  if (!row || !HasMission(id)) return;
  // Deleted before the request, so a second call for the same mission stops at HasMission and
  // can't pay the award twice.
  DeleteMission(id);
  if (row->doneFlag >= 0) GetPlayer()->SetExFlag(row->doneFlag, true);
  payAwardRow(row->award, /*clamp=*/true);
  server().SubmitMission(id, [id, done = std::move(done)](const SubmitMissionResult& reply) {
    const bool isAccepted = reply.error() == ERR_OK;
    if (!isAccepted) toastError(reply.error());
    done(isAccepted);
    if (!isAccepted) return;
    analytics::AnalyticsSdk::onEvent(
        "mission-submit", {{"id", std::to_string(id)}, {"level", std::to_string(GetPlayer()->level())}});
  });
}

bool PlayerMissions::isActivityChestOpened(int chest) const {
  return GetPlayer()->hasExFlag(ex_flag::chestOpened(chest));
}

void PlayerMissions::openActivityChest(int chest, OnAnswer done) {
  // Set before the answer, so isActivityChestOpened says yes while the request is still under way.
  GetPlayer()->SetExFlag(ex_flag::chestOpened(chest), true);
  payAwardRow(awardOfChest(chest));
  server().GetHuoYueAward(chest, [chest, done = std::move(done)](const bool& granted) {
    done(granted);
    if (granted) analytics::AnalyticsSdk::onEvent("award-huoyue", {{"index", std::to_string(chest)}});
  });
}

int PlayerMissions::dailyRefreshPrice() const {
  return missionRefreshPrice(GetPlayer()->GetExData(DailyMissionRefreshCount));
}

// An id whose mission is no longer in the list, such as one handed in, does not count as open.
bool PlayerMissions::hasOpenDayMission() const {
  return std::ranges::any_of(playerData().dayMissionIds, [](int id) {
    const MissionInfo* mission = findIn(missions(), id);
    return mission && !mission->iscompleted();
  });
}

void PlayerMissions::refreshDayMissions() {
  GamePlayer& player = *GetPlayer();
  const int price = dailyRefreshPrice();
  if (!payOrToast(PDT_GOLD, price)) return;
  // Counted as soon as the gold is paid, so dailyRefreshPrice gives the price of the next refresh
  // without waiting for the server.
  player.addExData(DailyMissionRefreshCount, 1);
  server().RefreshDailyMission(0, [](const ErrorCodes& error) {
    if (error != ERR_OK) return toastError(error);
    // Only the list tells which missions have come.
    GetPlayer()->stateReader.doubt(kFetchMissions);
  });
}

}  // namespace game

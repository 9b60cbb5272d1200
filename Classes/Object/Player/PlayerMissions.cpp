#include "Classes/Object/Player/PlayerMissions.h"

#include "Classes/Bridge/AnalyticsHelper.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/Hooks/Fight.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/SettingKeys.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Object/Player/RecordLists.h"
#include "engine/base/Notices.h"
#include "engine/base/Settings.h"

namespace game {
namespace {

// The missions of this type pay as soon as they are done; the others wait to be handed in.
constexpr int kTypeMainStory = 0;

std::vector<MissionInfo>& missions() { return playerData().missions; }

auto withId(int id) {
  return [id](const MissionInfo& mission) { return mission.missionid() == id; };
}

void tellMainScreen(int missionId, DataChangedType event) {
  engine::settings().setFlag(setting::kMissionStatus, true);
  engine::settings().setInteger(setting::kMissionId, missionId);
  engine::settings().setInteger(setting::kMissionType, event);
  engine::notices().post(notice::kMissionStatus);
}

// What goes into a bag comes by a push.
void grantAttributes(const awardRecord& award) {
  for (size_t i = 0; i < award.awardItem.size(); ++i) {
    const int itemId = award.awardItem[i];
    if (itemId < 0 || award.awardCount[i] < 0) continue;
    GetPlayer()->AddAttributeItem(itemId, award.awardCount[i], itemId != PDT_PHYSICAL);
  }
}

void announceCompletion(const missionRecord& row) {
  tellMainScreen(row.id, MissionCompleted);
  if (row.type != kTypeMainStory) return;
  grantAttributes(GetTable().award.row(row.award));
  global().queuePopUp(PopUpKind::MissionComplete, row.id);
}

void announceAcceptance(const missionRecord& row) {
  tellMainScreen(row.id, MissionAccept);
  if (row.acceptStory != kNone) global().queuePopUp(PopUpKind::Story, row.acceptStory);
}

void applyEvent(const MissionInfo& mission, int event) {
  GamePlayer& player = *GetPlayer();
  if (player.HasMission(mission.missionid()))
    player.ResetMission(mission);
  else
    player.AddMission(mission);

  const missionRecord* row = GetTable().mission[mission.missionid()];
  if (!row) return;
  if (event == MissionCompleted || (event == MissionAccept && mission.iscompleted()))
    announceCompletion(*row);
  else if (event == MissionAccept)
    announceAcceptance(*row);
}

}  // namespace

void PlayerMissions::InitMissions(const MissionMsg& reply) {
  missions().assign(reply.missions().begin(), reply.missions().end());
  playerData().dayMissionIds.assign(reply.daymissionidlist().begin(), reply.daymissionidlist().end());
  GetPlayer()->SetUpdate(kUpdateMissions, false);
}

void PlayerMissions::getMyMissionsAndDayMissionIds(std::function<void()> done) {
  if (!done) done = [] {};
  if (!GetPlayer()->NeedUpdate(kUpdateMissions)) return done();
  const uint64_t sent = GetPlayer()->stateReader.sent();
  server().GetMissionInfo(0, [sent, done = std::move(done)](const MissionMsg& reply) {
    if (reply.error() == ERR_OK)
      GetPlayer()->InitMissions(reply);
    else
      hook::showError(reply.error());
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
  getMyMissions([mission, event] { applyEvent(mission, event); });
}

}  // namespace game

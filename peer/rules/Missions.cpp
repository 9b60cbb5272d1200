/*
 * Works out each mission's progress afresh from the player's state and stores, pushes and pays
 * what follows from it. Counting, taking up and the daily draws run through announce, which keeps
 * the new progress before it pays. An award or a done flag can fulfil or unlock further missions,
 * so review repeats its two steps until neither hands anything in. Growth missions stop at
 * completed and are paid by handIn, which leaves it to the next review to take up their
 * successors.
 */
#include "peer/rules/Missions.h"

#include <algorithm>

#include "Classes/Rules/Kinds.h"
#include "Classes/Rules/Levels.h"
#include "Classes/Rules/Limits.h"
#include "peer/PlayerLink.h"
#include "peer/rules/Awards.h"
#include "peer/rules/City.h"

namespace peer {
namespace {

// With targets {7, 30}, an index of 1 gives a goal of 30; an index outside the list gives 1.
int goalOf(const game::missionRecord& mission) {
  const bool named = mission.targetIndex >= 0 && mission.targetIndex < std::ssize(mission.targets);
  return named ? mission.targets[mission.targetIndex] : 1;
}

bool hasFlagOrBuilding(const PlayerState& player, int flag) {
  for (const game::buildingRecord& kind : GetTable().building) {
    // The first row with this flag decides. A higher level will do as well: a level 5 building
    // fulfils the flag of the level 3 row.
    if (kind.missionFlag == flag) return highestLevel(player, kind.buildType) >= kind.level;
  }
  return player.flag(flag);
}

}  // namespace

Missions::Progress Missions::progressOf(const game::missionRecord& mission) const {
  const int subject = mission.targets[0];
  const int goal = goalOf(mission);
  switch (mission.progressKind) {
    case game::kGoalFlagOrBuilding:
      return {hasFlagOrBuilding(player_, goal), 1};
    case game::kGoalCounter:
      // A daily mission counts what was added today, the others the whole total.
      return {mission.type == DayMissionTypeId ? player_.riseToday(subject) : player_.exData(subject), goal};
    case game::kGoalPlayerLevel:
      return {player_.attribute(PDT_LEVEL), goal};
    case game::kGoalStage:
      return {player_.flag(rowOf(GetTable().stage, subject).starFlag[0]), 1};
    case game::kGoalChapterStars: {
      // Two stages of three flags each, with four flags set, give 4 of 6.
      Progress stars{0, 0};
      for (const game::fubenRecord& stage : GetTable().stage) {
        if (stage.sceneId != goal) continue;
        for (const int flag : stage.starFlag) stars = {stars.reached + player_.flag(flag), stars.needed + 1};
      }
      return stars;
    }
    default:
      // An unknown kind can never be fulfilled, since 0 stays below 1.
      return {0, 1};
  }
}

MissionInfo Missions::infoOf(const game::missionRecord& mission) const {
  const Progress progress = progressOf(mission);
  MissionInfo info;
  info.set_missionid(mission.id);
  // Progress of 12 towards 10 is stored as 10, and still counts as completed.
  info.set_missiondata(std::min(progress.reached, progress.needed));
  info.set_needvalue(progress.needed);
  info.set_iscompleted(progress.reached >= progress.needed);
  return info;
}

MissionInfo* Missions::held(int missionId) {
  return findBy(*player_.missions.mutable_missions(), missionId, &MissionInfo::missionid);
}

void Missions::review() {
  // An award can fulfil another mission, by the level that it brings.
  for (bool handedIn = true; handedIn;) {
    // Both steps run in every pass; the second is not skipped when the first has handed something
    // in.
    handedIn = countProgress();
    handedIn |= takeUpOffered();
  }
}

bool Missions::countProgress() {
  bool handedIn = false;
  // Works on a copy, because announce can erase a story mission from the live list during the
  // loop.
  const MissionMsg before = player_.missions;
  for (const MissionInfo& old : before.missions()) {
    const game::missionRecord* mission = GetTable().mission.find(old.missionid());
    // Completed entries are growth missions that wait for handIn, or daily ones already paid;
    // passing them over prevents a second payment.
    if (!mission || old.iscompleted()) continue;
    // The player sees the daily missions only from that level on, and would wonder at their awards.
    if (mission->type == DayMissionTypeId && player_.attribute(PDT_LEVEL) < game::kDailyMissionLevel)
      continue;
    // Reads the live state, so awards paid earlier in this loop already count.
    const MissionInfo info = infoOf(*mission);
    if (info.missiondata() == old.missiondata() && !info.iscompleted()) continue;
    handedIn |= announce(info, info.iscompleted() ? MissionCompleted : MissionData);
  }
  return handedIn;
}

bool Missions::isOffered(const game::missionRecord& mission) const {
  // Without a flag to remember it by, a mission would come again and again.
  if (mission.type == DayMissionTypeId || mission.doneFlag < 0 || player_.flag(mission.doneFlag))
    return false;
  // A negative `previous` marks a mission without a predecessor.
  return mission.previous < 0 || player_.flag(rowOf(GetTable().mission, mission.previous).doneFlag);
}

bool Missions::takeUpOffered() {
  bool handedIn = false;
  for (const game::missionRecord& mission : GetTable().mission) {
    // A mission already fulfilled when taken up is paid at once if its type pays by itself. Its
    // done flag may then unlock a later row in this same pass.
    if (isOffered(mission) && !held(mission.id)) handedIn |= announce(infoOf(mission), MissionAccept);
  }
  return handedIn;
}

bool Missions::announce(const MissionInfo& info, DataChangedType event) {
  // Must come before the payment, or payOut would find nothing to drop and the finished mission
  // would be stored afterwards.
  player_.holdMission(info);
  if (link_) link_->pushMission(event, info);
  const game::missionRecord& mission = rowOf(GetTable().mission, info.missionid());
  if (!info.iscompleted()) return false;
  if (mission.type == game::kStoryMissionType) {
    payOut(mission, Ledger::kBeyondLimits);
    ledger(Ledger::kPushed).setFlag(mission.doneFlag);
  } else if (mission.type == DayMissionTypeId) {
    // Unlike a story mission, a daily one stays held as completed, which keeps drawDaily from
    // drawing it again.
    ledger(Ledger::kPushed).grant(awardsOf(mission.award), Ledger::kBeyondLimits);
    ledger(Ledger::kPushed).count(DayMissionScore, mission.completeValue);
  }
  // A growth mission has changed nothing but its own entry, so it gives review no reason for
  // another pass.
  return mission.type != game::kGrowthAwardType;
}

void Missions::payOut(const game::missionRecord& mission, Ledger::Limits limits) {
  drop(mission.id);
  ledger(Ledger::kBookedByClient).grant(awardsOf(mission.award), limits);
}

void Missions::drop(int missionId) {
  eraseBy(*player_.missions.mutable_missions(), missionId, &MissionInfo::missionid);
}

ErrorCodes Missions::handIn(int missionId) {
  const MissionInfo* info = held(missionId);
  const game::missionRecord* mission = GetTable().mission.find(missionId);
  // Daily missions are refused here because announce has already paid them.
  if (!info || !mission || mission->type == DayMissionTypeId) return ERR_MISSION_NOT_EXIST;
  if (!info->iscompleted()) return ERR_MISSION_UNCOMPLETED;
  // The player was asked before he handed it in with a full store.
  payOut(*mission, Ledger::kWithinLimits);
  // `info` is no longer valid, as payOut has erased its entry; the table row still is.
  ledger(Ledger::kBookedByClient).setFlag(mission->doneFlag);
  return ERR_OK;
}

void Missions::skipFulfilled() {
  // Another pass follows each one that skipped something, since a new done flag may offer a
  // mission that stands earlier in the table.
  for (bool skipped = true; std::exchange(skipped, false);) {
    for (const game::missionRecord& mission : GetTable().mission) {
      if (!isOffered(mission) || mission.doneFlag >= MaxExFlagCount || !infoOf(mission).iscompleted())
        continue;
      drop(mission.id);
      ledger(Ledger::kPushed).setFlag(mission.doneFlag);
      skipped = true;
    }
  }
}

void Missions::drawDaily() {
  auto& daily = *player_.missions.mutable_daymissionidlist();
  // A copy, because the loop erases from the list. It also remembers which missions were given up.
  const std::vector<int> before(daily.begin(), daily.end());
  for (const int id : before) {
    if (held(id) && held(id)->iscompleted()) continue;
    drop(id);
    eraseBy(daily, id);
  }
  std::vector<const game::missionRecord*> others;
  for (const game::missionRecord& mission : GetTable().mission) {
    if (mission.type == DayMissionTypeId && !held(mission.id)) others.push_back(&mission);
  }
  // The partition below is stable, so both groups keep this random order.
  std::ranges::shuffle(others, world_.dice);
  // Those that the player has just given up come back only where there are no others.
  std::ranges::stable_partition(others, [&](const game::missionRecord* mission) {
    return std::ranges::count(before, mission->id) == 0;
  });
  for (const game::missionRecord* mission : others) {
    if (daily.size() >= game::kDailyMissions) break;
    daily.Add(mission->id);
    // If today's counts already fulfil the new mission, it is paid here; whatever its award
    // fulfils in turn waits for the next review.
    announce(infoOf(*mission), MissionData);
  }
}

bool Missions::hasOpenDaily() {
  return std::ranges::any_of(player_.missions.daymissionidlist(),
                             [this](int id) { return held(id) && !held(id)->iscompleted(); });
}

// Call this after the day's counts have started anew: announce does not look at the old entry, and
// would pay a mission that is still fulfilled once more.
void Missions::restartDaily() {
  if (player_.missions.daymissionidlist().empty()) return drawDaily();
  for (const int id : player_.missions.daymissionidlist()) {
    if (const game::missionRecord* mission = GetTable().mission.find(id))
      announce(infoOf(*mission), MissionData);
  }
}

}  // namespace peer

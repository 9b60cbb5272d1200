/*
 * Joins the player's mission list with the table rows to give the models that the pages show.
 * progressOf() chooses where progress comes from: star flags, building levels, a single flag or
 * the server's number. getCurrentData() and getTargetData() each return one half of its result,
 * and modelOf() builds the texts and the remaining count from both.
 */
#include "Classes/Layers/Mission/MissionModel.h"

#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Util/Charset.h"

namespace game {
namespace {

enum Text { kTextProgress = 1452, kTextProgressDone = 1453 };

// The defaults, 0 of 1, are the answer for a row that has no progress of its own.
struct Progress {
  int current = 0;
  int target = 1;
};

Progress chapterStars(int chapter) {
  // Starts at 0 of 0 because each flag adds one to the target: three stages with three flags each,
  // seven of them set, give 7 of 9. A chapter without stages stays at 0 of 0.
  Progress stars{0, 0};
  for (const fubenRecord& stage : GetTable().stage) {
    if (stage.sceneId != chapter) continue;
    for (const int flag : stage.starFlag) {
      stars.current += GetPlayer()->hasExFlag(flag);
      ++stars.target;
    }
  }
  return stars;
}

Progress buildingOrFlag(int flag) {
  for (const buildingRecord& building : GetTable().building) {
    if (building.missionFlag != flag) continue;
    const int reached = GetPlayer()->getBuildMaxLevelByType(building.buildType);
    // Clamped to the wanted level: for level 5, having reached 3 gives 3 of 5, and 8 gives 5 of 5.
    // The first building with this flag decides.
    return {std::max(std::min(reached, building.level), 0), building.level};
  }
  // No building has this number, so it is a plain flag: 0 or 1 of 1.
  return {GetPlayer()->hasExFlag(flag), 1};
}

Progress progressOf(const missionRecord* row, int serverValue) {
  if (!row || row->type != kGrowthAwardType) return {};
  // An index outside the row's targets falls back to 0 of 1 instead of reading past the array.
  if (row->targetIndex < 0 || row->targetIndex >= std::ssize(row->targets)) return {};
  const int goal = row->targets[row->targetIndex];
  if (row->progressKind == kGoalChapterStars) return chapterStars(goal);
  if (row->progressKind == kGoalFlagOrBuilding) return buildingOrFlag(goal);
  return {serverValue, goal};
}

MissionModel modelOf(const missionRecord& row, const MissionInfo& mission, const awardRecord* award) {
  const int current = getCurrentData(&row, mission.missiondata());
  MissionModel model;
  model.missionId = row.id;
  model.name = GBK2Utf8(row.name);
  if (const missionTypeRecord* type = GetTable().missionType.find(row.type))
    model.typeName = GBK2Utf8(type->name);
  model.description = localText(row.description);
  model.progressKind = row.progressKind;
  model.params = row.targets;
  model.completed = mission.iscompleted() != 0;
  model.needValue = getTargetData(&row);
  // Only curValue is capped. With 12 reached of 10 it is 10 and nothing remains, while the goal
  // text below still shows 12.
  model.curValue = std::min(current, model.needValue);
  // Subtracted in 64 bits, because a very negative current value would overflow an int. A
  // completed mission has nothing left, even if its progress reads 0 of 1.
  model.remainTimes = model.completed ? 0 : saturate(int64_t{model.needValue} - model.curValue);
  model.goalText = localText(row.goalText) +
                   localText(model.completed ? kTextProgressDone : kTextProgress, current, model.needValue);
  for (size_t slot = 0; award && slot < award->awardItem.size(); ++slot) {
    // Empty slots are kept as pairs of kNone, so that an award's index in the list remains its
    // slot number.
    const bool isEmpty = award->awardItem[slot] < 0;
    model.awards.emplace_back(isEmpty ? kNone : award->awardItem[slot],
                              isEmpty ? kNone : award->awardCount[slot]);
  }
  return model;
}

}  // namespace

int getCurrentData(const missionRecord* row, int serverValue) { return progressOf(row, serverValue).current; }

// The target never depends on the server's value, so 0 serves here.
int getTargetData(const missionRecord* row) { return progressOf(row, 0).target; }

std::vector<MissionModel> MissionModel::ofType(MissionType type) {
  std::vector<MissionModel> models;
  for (const MissionInfo& mission : playerData().missions) {
    const missionRecord* row = GetTable().mission[mission.missionid()];
    if (!row || row->type != type) continue;
    const awardRecord* award = GetTable().award[row->award];
    // A negative award id means that the mission pays nothing, and it is listed without awards. An
    // id that the table lacks drops the mission.
    if (award || row->award < 0) models.push_back(modelOf(*row, mission, award));
  }
  return models;
}

int waitingGrowthAwards() {
  return static_cast<int>(std::ranges::count_if(playerData().missions, [](const MissionInfo& mission) {
    const missionRecord* row = GetTable().mission.find(mission.missionid());
    return mission.iscompleted() && row && row->type == kGrowthAwardType;
  }));
}

}  // namespace game

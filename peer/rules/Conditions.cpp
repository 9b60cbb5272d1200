#include "peer/rules/Conditions.h"

#include <algorithm>

#include "peer/PlayerState.h"
#include "peer/rules/Tuning.h"

namespace peer {
namespace {

constexpr int kNoTest = -1;

bool valuesFit(const PlayerState& player, const game::conditionRecord& row) {
  for (size_t k = 0; k < std::size(row.attrType); ++k) {
    if (row.attrType[k] < 0 || row.attrType[k] >= PDT_COUNT) continue;
    const int value = player.attribute(static_cast<PlayerDataType>(row.attrType[k]));
    if (value < row.attrMin[k] || value > row.attrMax[k]) return false;
  }
  for (size_t k = 0; k < std::size(row.exDataIndex); ++k) {
    if (row.exDataIndex[k] == kNoTest) continue;
    const int value = player.exData(row.exDataIndex[k]);
    if (value < row.exDataMin[k] || value > row.exDataMax[k]) return false;
  }
  return true;
}

bool flagsFit(const PlayerState& player, const game::conditionRecord& row) {
  return std::ranges::all_of(row.requiredFlags,
                             [&](int flag) { return flag == kNoTest || player.flag(flag); }) &&
         std::ranges::none_of(row.forbiddenFlags, [&](int flag) { return player.flag(flag); });
}

bool timeFits(const std::tm& time, const game::conditionRecord& row) {
  return (row.monthMask >> time.tm_mon & 1) && (row.dayMask >> (time.tm_mday - 1) & 1) &&
         (row.weekdayMask >> time.tm_wday & 1) && (row.hourMask >> time.tm_hour & 1);
}

}  // namespace

std::tm calendarTime(int64_t time) {
  const std::time_t seconds = time;
  std::tm parts{};
  localtime_r(&seconds, &parts);
  return parts;
}

int64_t startOfDay(int64_t time) {
  std::tm parts = calendarTime(time);
  parts.tm_hour = parts.tm_min = parts.tm_sec = 0;
  parts.tm_isdst = -1;
  return std::mktime(&parts);
}

bool conditionHolds(const PlayerState& player, int conditionId, int64_t now) {
  if (conditionId == kNoTest) return true;
  const game::conditionRecord* row = GetTable().condition.find(conditionId);
  return row && valuesFit(player, *row) && flagsFit(player, *row) && timeFits(calendarTime(now), *row);
}

}  // namespace peer

/*
 * Tests a row of the condition table against a player and then against the clock, and returns the
 * code of the first test that fails. The order is fixed, so a player who fails several tests
 * learns only of the earliest.
 */
#include "Classes/Rules/Conditions.h"

#include "Classes/Rules/Constants.h"

namespace game {
namespace {

// A bound of -1 is none.
bool isWithin(int value, int lowest, int highest) {
  // Both bounds belong to the range: 5 and -1 mean 5 or more.
  return (lowest == kNone || value >= lowest) && (highest == kNone || value <= highest);
}

ConditionResult checkPlayer(const conditionRecord& row, const PlayerFigures& player) {
  for (size_t i = 0; i < row.attrType.size(); ++i) {
    // An unused entry is skipped before the player is asked for a figure.
    if (row.attrType[i] != kNone &&
        !isWithin(player.attribute(row.attrType[i]), row.attrMin[i], row.attrMax[i]))
      return kConditionFailsAttribute;
  }
  for (size_t i = 0; i < row.exDataIndex.size(); ++i) {
    if (row.exDataIndex[i] != kNone &&
        !isWithin(player.exData(row.exDataIndex[i]), row.exDataMin[i], row.exDataMax[i]))
      return kConditionFailsExData;
  }
  for (const int flag : row.requiredFlags) {
    if (flag != kNone && !player.flag(flag)) return kConditionFailsRequiredFlag;
  }
  for (const int flag : row.forbiddenFlags) {
    if (flag != kNone && player.flag(flag)) return kConditionFailsForbiddenFlag;
  }
  return kConditionHolds;
}

ConditionResult checkCalendar(const conditionRecord& row, std::time_t now) {
  std::tm local{};
  localtime_r(&now, &local);
  if (!hasBit(row.monthMask, local.tm_mon)) return kConditionFailsMonth;
  // tm_mday counts from 1 while the other fields count from 0, so the 1st is asked for as 0, just
  // like January, Sunday and the hour after midnight.
  if (!hasBit(row.dayMask, local.tm_mday - 1)) return kConditionFailsDay;
  if (!hasBit(row.weekdayMask, local.tm_wday)) return kConditionFailsWeekday;
  if (!hasBit(row.hourMask, local.tm_hour)) return kConditionFailsHour;
  return kConditionHolds;
}

}  // namespace

ConditionResult checkCondition(int conditionId, const PlayerFigures& player, std::time_t now) {
  if (conditionId == kNone) return kConditionHolds;
  const conditionRecord* row = GetTable().condition.find(conditionId);
  // The codes of failed tests are not 0, so a caller must compare with kConditionHolds instead of
  // testing for true.
  if (!row) return kConditionUnknown;
  const ConditionResult result = checkPlayer(*row, player);
  return result == kConditionHolds ? checkCalendar(*row, now) : result;
}

}  // namespace game

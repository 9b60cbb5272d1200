// The rows of the condition table, which open stages, awards and activities to those who fit.
#pragma once

#include <ctime>
#include <functional>

namespace game {

// A player's figures as the rules ask for them, since model and server keep them each in its way: attributes
// by PlayerDataType, extra data and flags.
struct PlayerFigures {
  std::function<int(int type)> attribute;
  std::function<int(int slot)> exData;
  std::function<bool(int number)> flag;
};

// Whether the row holds, or the first test that fails.
enum ConditionResult : int {
  kConditionHolds = 1,
  kConditionUnknown = 0,
  kConditionFailsAttribute = -1,
  kConditionFailsExData = -2,
  kConditionFailsRequiredFlag = -3,
  kConditionFailsForbiddenFlag = -4,
  kConditionFailsMonth = -5,
  kConditionFailsDay = -6,
  kConditionFailsWeekday = -7,
  kConditionFailsHour = -8,
};
// -1 always holds, and a missing row is unknown. The calendar is the local one.
ConditionResult checkCondition(int conditionId, const PlayerFigures& player, std::time_t now);

}  // namespace game

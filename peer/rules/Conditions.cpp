/*
 * Works out days in the server's local time zone and offers a player's figures to the shared
 * condition rules through callbacks that read him when called.
 */
#include "peer/rules/Conditions.h"

#include "peer/PlayerState.h"

namespace peer {
std::tm calendarTime(int64_t time) {
  const std::time_t seconds = time;
  std::tm parts{};
  localtime_r(&seconds, &parts);
  return parts;
}

int64_t startOfDay(int64_t time) {
  std::tm parts = calendarTime(time);
  parts.tm_hour = parts.tm_min = parts.tm_sec = 0;
  // Lets mktime find out whether summer time applies at midnight, which may differ from the moment
  // given.
  parts.tm_isdst = -1;
  return std::mktime(&parts);
}

game::PlayerFigures figuresOf(const PlayerState& player) {
  const auto attribute = [&](int type) {
    // Types outside the attributes read as 0.
    return type >= 0 && type < PDT_COUNT ? player.attribute(static_cast<PlayerDataType>(type)) : 0;
  };
  return {.attribute = attribute,
          .exData = [&](int slot) { return player.exData(slot); },
          .flag = [&](int number) { return player.flag(number); }};
}

bool conditionHolds(const PlayerState& player, int conditionId, int64_t now) {
  return game::checkCondition(conditionId, figuresOf(player), now) == game::kConditionHolds;
}

}  // namespace peer

#pragma once

#include <ctime>

#include "tests/Classes/Rules/CityTables.h"
#include "tests/support/PlayerGame.h"

namespace game {

// An empty city on building tables with round numbers. The server knows nothing of it.
class SmallCity : public testing::Test, protected CityTables {
 protected:
  SmallCity() {
    load();
    player.getCityInfo().Clear();
  }

  // Answers the create id.
  int build(Row row) {
    const int createId = player.GenBuildingCreateId();
    player.AddBuilding(row, 2, createId, createId);
    return createId;
  }

  std::vector<int64_t> slots(int createId) const {
    const auto& values = player.GetBuildingByCreateId(createId)->exdata();
    return {values.begin(), values.end()};
  }

  static int now() { return global().now(); }

  static void setNow(int time) {
    global().setServerTime(time);
    global().setSubTimeServerAndClient();
  }

  // Today, in the device's time zone.
  static int todayAt(int hour, int minute) {
    const std::time_t time = now();
    std::tm local = *std::localtime(&time);
    local.tm_hour = hour;
    local.tm_min = minute;
    return static_cast<int>(std::mktime(&local));
  }

  PlayerGame game;
  GamePlayer& player = *GetPlayer();
};

}  // namespace game

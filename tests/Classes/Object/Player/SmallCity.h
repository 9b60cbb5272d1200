#pragma once

#include <ctime>

#include "Classes/Data/Table.h"
#include "tests/support/PlayerGame.h"

namespace game {

// An empty city on building tables with round numbers. The server knows nothing of it.
class SmallCity : public testing::Test {
 protected:
  // Table ids; each row's function row has the same id.
  enum Row {
    kBase1,
    kBase2,
    kBase12,
    kMine,
    kLumberYard,
    kSmallWoodStore,
    kLargeWoodStore,
    kStoneStore,
    kHouse1,
    kHouse2,
    kPavilion,
    kSmithy,
    kPond,
    kTower,
    kTent1,
    kTent2,
    kArena,
    kTree,
  };

  SmallCity() {
    GetTable().building.loadNamed(R"(id=0 buildType=0 funcId=0 name=帅府
id=1 buildType=0 funcId=1 level=2 costType0=0 costAmount0=300 costType1=10 costAmount1=40 prosperity=7
id=2 buildType=0 funcId=1 level=12
id=3 buildType=5 funcId=3 builderRestTime=1000
id=4 buildType=6 funcId=4
id=5 buildType=11 funcId=5
id=6 buildType=11 funcId=6 level=2
id=7 buildType=12 funcId=7
id=8 buildType=7 funcId=8 nextLevelId=9
id=9 buildType=7 funcId=9 level=2
id=10 buildType=8 funcId=10
id=11 buildType=3
id=12 buildType=14
id=13 buildType=9 funcId=13
id=14 buildType=17
id=15 buildType=17 level=2
id=16 buildType=10
id=17 buildType=18 level=0)");
    GetTable().buildingFunction.loadNamed(R"(id=0 storeType0=9 storeAmount0=300 storeType1=10 storeAmount1=200
id=1 storeType0=9 storeAmount0=600 storeType1=10 storeAmount1=400
id=3 param2=7 storeType0=10 storeAmount0=100
id=4 param2=3 storeType0=9 storeAmount0=100
id=5 storeType0=9 storeAmount0=100
id=6 storeType0=9 storeAmount0=500
id=7 storeType1=10 storeAmount1=50
id=8 param2=500
id=9 param2=1000
id=10 param2=6
id=13 ammoCapacity=15)");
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

#pragma once

#include "Classes/Data/Table.h"

namespace game {

// Building tables with round numbers. A test inherits the names of their rows, and loads them when no other
// tables are to come.
struct CityTables {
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

  static void load() {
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
  }
};

}  // namespace game

// The sample game can be played through: no price, level or material is out of a player's reach.
#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Rules/Kinds.h"
#include "Classes/Rules/Stages.h"
#include "DataContract.pb.h"

namespace game {
namespace {

constexpr int kNeedsHallLevel = 0;
constexpr int kTopHallLevel = 10;

class SampleGame : public testing::Test {
 protected:
  SampleGame() { tables.loadFolder("build/pack/config"); }

  static int hallLevelNeeded(const buildingRecord& building) {
    if (building.buildType == BT_BASE) return std::max(building.level - 1, 1);
    return building.requireKind == kNeedsHallLevel ? building.requireLevel : kTopHallLevel;
  }

  // What the hall and all the stores that it allows can hold; of builder strength, what the first house
  // holds.
  int capacity(int hallLevel, int resource) const {
    if (resource == PDT_BUILDERPHYSICAL) {
      const auto house = std::ranges::find(tables.building, BT_HOMES, &buildingRecord::buildType);
      return tables.buildingFunction.row(house->funcId).param2;
    }
    int total = 0;
    for (const int type : {BT_BASE, BT_WOODS, BT_STONES}) {
      int best = 0;
      for (const buildingRecord& building : tables.building) {
        if (building.buildType != type || building.level > hallLevel) continue;
        best = std::max(best, TableHelper::getBuildCanStoreResources(building.id, resource));
      }
      total += best * tables.buildingRules.row(type).maxCount[hallLevel];
    }
    return total;
  }

  int levelWith(int experience) const {
    int level = 1;
    while ((experience -= tables.level.row(level).expToNext) >= 0) ++level;
    return level;
  }

  // The items that stages, draws, gifts and shops give again and again.
  std::set<int> itemsOnOffer() const {
    std::set<int> items;
    for (const itemRecord& item : tables.item) {
      if (item.dropList >= 0) items.insert(item.id);
    }
    for (const dropSonRecord& pool : tables.giftContents)
      items.insert(pool.entryItem.begin(), pool.entryItem.end());
    for (const storeRecord& goods : tables.store) items.insert(goods.itemId);
    return items;
  }

  Table& tables = GetTable();
};

TEST_F(SampleGame, EveryBuildingsPriceFitsTheStoresOfItsTime) {
  ASSERT_FALSE(tables.building.empty());
  for (const buildingRecord& building : tables.building) {
    for (size_t cost = 0; cost < building.costType.size(); ++cost) {
      if (building.costType[cost] < 0) continue;
      EXPECT_LE(building.costAmount[cost], capacity(hallLevelNeeded(building), building.costType[cost]))
          << "building " << building.id;
    }
  }
}

// The line-up before a fight can show only one hero for each place.
TEST_F(SampleGame, NoStageDrawsItsEnemiesByLot) {
  for (const fubenRecord& stage : tables.stage)
    for (const auto& heroes : tables.fight.row(stage.fightId).slotHeroes)
      EXPECT_LE(heroes.size(), 1u) << "stage " << stage.id;
}

// He wins each stage once for each of its stars, and the last one again where the next asks for a higher
// level.
TEST_F(SampleGame, TheStoryLeadsThroughEveryStageAndItsFightsPayTheLevelsItAsks) {
  constexpr int kMostWinsForALevel = 12;
  int fromFights = 0, fromMissions = 0, winPays = 0;
  size_t stagesReached = 0;
  for (const missionRecord& mission : tables.mission) {
    if (mission.type != kStoryMissionType) continue;
    if (mission.jumpKind == kToStage) {
      const fubenRecord& stage = tables.stage.row(mission.jumpTarget);
      ++stagesReached;
      for (int wins = 0; levelWith(fromFights + fromMissions) < stage.minLevel; ++wins) {
        ASSERT_LT(wins, kMostWinsForALevel) << "before mission " << mission.id;
        fromFights += winPays;
      }
      winPays = stageExperience(stage);
      fromFights += winPays * static_cast<int>(stage.starFlag.size());
    }
    const awardRecord& award = tables.award.row(mission.award);
    for (size_t entry = 0; entry < award.awardItem.size(); ++entry) {
      if (award.awardItem[entry] == PDT_EXPERIENCE) fromMissions += award.awardCount[entry];
    }
  }
  EXPECT_EQ(stagesReached, tables.stage.size());
  EXPECT_GT(fromFights, fromMissions) << "missions carry him past the fights";
}

TEST_F(SampleGame, EveryMaterialCanBeHad) {
  const std::set<int> offered = itemsOnOffer();
  const auto canBeHad = [&](int item) { return item < 0 || offered.contains(item); };
  for (const heroRecord& hero : tables.hero) {
    EXPECT_TRUE(std::ranges::all_of(hero.evolveMaterial, canBeHad)) << "hero " << hero.id;
  }
  for (const ingredientRecord& formula : tables.formula) {
    EXPECT_TRUE(canBeHad(formula.id) && std::ranges::all_of(formula.material, canBeHad))
        << "formula " << formula.id;
  }
}

}  // namespace
}  // namespace game

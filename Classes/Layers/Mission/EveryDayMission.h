#pragma once

#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Layers/Mission/MissionPage.h"
#include "engine/draw/Gauge.h"

namespace game {

// The mission screen's third page: the day's missions, the points that they earn, and five chests that open
// as the points rise.
class EveryDayMission : public MissionPage {
 public:
  enum Row {
    kRoot = 2076,
    kActivityPanel = 2077,
    kName = 2078,
    kProgress = 2079,
    kPoints = 2080,
    // Each of these three is followed by those of the further chests.
    kFirstLockedChest = 2084,
    kFirstOpenChest = 2089,
    kFirstClaimedMark = 2201,
    kScore = 2094,
    kTrough = 2206,
    kFill = 2207,
    kScoreCaption = 2208,
    kRefresh = 2209,
    kCost = 2210,
    kFree = 2211,
    kCostIcon = 5029,
  };

  static engine::Ref<EveryDayMission> create() { return engine::make<EveryDayMission>(); }
  bool init() override;
  void refresh() override;

  // How many chests the day's points have opened that the player has not claimed.
  static int waitingChests();

  // Chests count from 1.
  static void gethuoyueaward(int chest);
  // Asks first when the refresh costs gold.
  static void RefreshDailyMission();
  static void RealRefreshDailyMission();
  // Builds the missions' lines, after a fetch when they are stale.
  void resetdata();

 private:
  void showRefreshPrice();
  void addActivityPanel();
  void addChest(int chest);
  void addLine(int missionId, float y);

  const Rows rows_{this};
  engine::Ref<engine::Node> root_, lines_, chests_, costIcon_, freeMark_;
  engine::Ref<engine::Label> costLabel_, scoreLabel_;
  // Null when its picture is missing.
  engine::Ref<engine::Gauge> activityBar_;
};

}  // namespace game

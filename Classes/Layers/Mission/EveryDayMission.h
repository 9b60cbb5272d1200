#pragma once

#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Layers/Mission/MissionPage.h"
#include "engine/draw/Gauge.h"

namespace game {

// The mission screen's third page: the day's missions, the points that they earn, and five chests that open
// as the points rise.
class EveryDayMission : public MissionPage {
 public:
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

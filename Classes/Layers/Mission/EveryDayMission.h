#pragma once

#include "Classes/Layers/Common/Rows.h"
#include "engine/draw/Gauge.h"

namespace game {

// The mission screen's third page: the day's missions, the points that they earn, and five chests that open
// as the points rise.
class EveryDayMission : public engine::Layer {
 public:
  static engine::Ref<EveryDayMission> create() { return engine::make<EveryDayMission>(); }
  bool init() override;

  // How many chests the day's points have opened that the player has not claimed.
  static int waitingChests();

  // Chests count from 1.
  static void gethuoyueaward(int chest);
  // Asks first when the refresh costs gold.
  void RefreshDailyMission();
  void RealRefreshDailyMission();
  // Builds the missions' lines, after a fetch when they are stale.
  void resetdata();

 private:
  void showRefreshPrice();
  void addActivityPanel();
  void addChest(int chest, engine::Node& panel);
  void addLine(int missionId, float y);

  const Rows rows_{this};
  engine::Ref<engine::Node> root_, lines_, costIcon_, freeMark_;
  engine::Ref<engine::Label> costLabel_;
  // Null when its picture is missing.
  engine::Ref<engine::Gauge> activityBar_;
};

}  // namespace game

#pragma once

#include "Classes/Object/Building/BuildingEntity.h"

namespace game {

// The home of one builder, who rests after each job. Every house shortens all rests, and gold ends one.
class HouseBuilding : public BuildingEntity {
 public:
  bool init(const BuildingEntityData& data);
  void update(float seconds) override;
  void openBuildNodeUI() override;
  void levelupBuildUI() override;
  virtual void popoUpdata();

  // Asks whether to end the rest for gold.
  void ControlButtonCallBackResetRetTime();

 private:
  bool isIdle() const;
  int restLeft() const;
  void showRestInFrame() const;

  engine::Ref<engine::Node> idleBubble_, busyBubble_;
  engine::Ref<engine::Label> busyTime_;
  // The seconds that the bubble shows.
  int shownRest_ = -1;
};

}  // namespace game

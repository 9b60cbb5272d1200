#pragma once

#include "Classes/Object/Building/BuildingEntity.h"

namespace game {

// The arena: it opens the ladder, and shows when a challenge is possible or the ladder's award waits.
class ChanllengeBuilding : public BuildingEntity {
 public:
  enum Row { kChallenge = 772, kLevelUp = 773, kConfirm = 774, kChallengeBubble = 842, kPrizeBubble = 843 };

  bool init(const BuildingEntityData& data);

  void update(float seconds) override;
  void openBuildNodeUI() override;
  void levelupBuildUI() override;
  // Fetches a waiting award instead of selecting the building.
  void clickNode() override;

  void ControlButtonCallBackChallenge();
  void clickCanGetPrizePoPo() { _getPrize(); }

 private:
  void popoUpdata();
  bool _isCanChanllenge() const;
  static void _getPrize();

  // Null for a building that is still to be placed.
  engine::Ref<engine::Node> challengeBubble_, prizeBubble_;
};

}  // namespace game

#pragma once

#include "Classes/Object/Building/BuildingEntity.h"

namespace game {

// The main hall. It levies silver: a few times a day for nothing, with a pause between, and by force for
// gold.
class BaseCommandBuilding : public BuildingEntity {
 public:
  enum Row {
    kPicture = 900,
    kDescription = 901,
    kLevy = 902,
    kPause = 903,
    kLeviesLeft = 904,
    kForceLevy = 905,
    kGoldSign = 906,
    kPrice = 907,
    kForcedLeviesLeft = 908,
    kLevelUp = 909,
    kYield = 910,
    kNextYield = 914,
    kConfirm = 915,
  };

  bool init(const BuildingEntityData& data);
  void update(float seconds) override;
  void openBuildNodeUI() override;
  void levelupBuildUI() override;
  void buildLevelpUpFresh() override;
  virtual void popoUpdata();

  void refreshFrame(BuildCommonFrameLayer& frame) override;

  void levy();
  void forceLevy() { impose(true); }

  // Asks first.
  void ControlButtonCallBackForceLevy();

 private:
  bool impose(bool force);
  void showLeviesLeft() const;
  void showPause() const;

  engine::Ref<engine::Node> bubble_;
};

}  // namespace game

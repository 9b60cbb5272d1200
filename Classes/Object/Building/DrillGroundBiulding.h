#pragma once

#include "Classes/Object/Building/BuildingEntity.h"

namespace game {

// The drill ground, where heroes raise their skills.
class DrillGroundBiulding : public BuildingEntity {
 public:
  enum Row {
    kPicture = 690,
    kDescription = 691,
    kSkills = 692,
    kLevelUp = 693,
    kNextCaption = 694,
    kConfirm = 695,
    kNextValue = 696
  };

  bool init(const BuildingEntityData& data);

  void openBuildNodeUI() override;
  void levelupBuildUI() override;
  void ControlButtonCallBackSkillEnhance();
  // The four values are the list's own, and are handed on as they are.
  void OpenSkillDetailsLayer(int level, int64_t heroId, int first, int second, int third, int fourth);
};

}  // namespace game

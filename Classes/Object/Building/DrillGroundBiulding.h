/*
 * Declares a building with an info frame, a level-up frame and two sub-frames for skills.
 */
#pragma once

#include "Classes/Object/Building/BuildingEntity.h"

namespace game {

// The drill ground, where heroes raise their skills.
class DrillGroundBiulding : public BuildingEntity {
 public:
  // Rows that fill the frames. The picture's row serves both frames; the captions, the value and
  // kConfirm belong to levelling up.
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
  void OpenSkillDetailsLayer(int level, int64_t heroId, int heroTableId, int slot, int currentSkillId,
                             int targetSkillId);
};

}  // namespace game

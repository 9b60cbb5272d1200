#pragma once

#include "Classes/Object/Building/BuildingEntity.h"

namespace game {

// The war tent: raids on other cities, the shield against theirs, and the research for both.
class InvaderPlungerBuilding : public BuildingEntity {
 public:
  enum Row {
    kNextLevelText = 819,
    kPicture = 820,
    kDescription = 821,
    kPlunder = 822,
    kResearch = 823,
    kLevelUp = 824,
    kConfirm = 825,
    kRaidsLeft = 826,
    kBuyRaid = 827,
    kCoolDown = 828,
    kClearCoolDown = 829,
    kRaidGround = 830,
    kShield = 831,
    kBuyShield = 832,
    kBubbleIconPlace = 855,
    kPracticeNote = 82001,
  };

  bool init(const BuildingEntityData& data);

  engine::Ref<BuildingPanel> initPanel() override;
  void openBuildNodeUI() override;
  void levelupBuildUI() override;
  void update(float) override;

  static void ControlButtonCallBackInvadePlunder();
  void ControlButtonCallBackInvadeTec();
  void ControlButtonCallBuyDefenceShield();
  static void onBuyInvaderCountClick();
  static void onClearTimeClick();

  // The gold for one more raid, and for ending a cool-down of so many seconds.
  static int _getBuyCountGold();
  static int _getBuyCDTimeGold(int seconds);

 private:
  // The first level rises only when all five practice cities are beaten.
  bool _isLevelupButtonUse() const;
  void showLevelUpButton(bool allowed);

  engine::Ref<engine::Node> bubble_;
  bool levelUpLooksAllowed_ = true;
};

}  // namespace game

#pragma once

#include "Classes/Object/Building/BuildingEntity.h"
#include "Classes/Object/Player/PlayerSmithy.h"

namespace game {

// Strengthens equipment, blow by blow; see PlayerSmithy.
class SmithyBuilding : public BuildingEntity, public EnhanceListener {
 public:
  enum Row {
    kPicture = 650,
    kDescription = 651,
    kOpenForge = 652,
    kLevelUp = 653,
    kSlot = 654,
    kHint = 655,
    kValuesBefore = 656,
    kValues = 657,
    kName = 658,
    kWearer = 659,
    kValuesAfter = 660,
    kArrow = 662,
    kEnhance = 663,
    kQuench = 664,
    kSilverIcon = 665,
    kCost = 666,
    kConfirm = 670,
    kCellPlace = 675,
    kChances = 677,
    kCoolDown = 678,
    kCostCaption = 679,
    kForgeGround = 808,
  };

  bool init(const BuildingEntityData& data);

  void openBuildNodeUI() override;
  void levelupBuildUI() override;
  void openSpecialUI() override { ControlButtonCallBackForgeEnhance(); }
  void update(float) override;

  // The forge's page, the picker, and the blow itself.
  void ControlButtonCallBackForgeEnhance();
  void ControlButtonCallBackSelectEnhanceGoods();
  void ControlButtonCallBackForgeEnhance_1();
  void ControlButtonCallBackResetEnhanceTime();
  void enhanceSuccess(int newLevel) override;

  void refreshFrame(BuildCommonFrameLayer& frame) override;

  // The chances of gaining one to five levels at that row of the building table.
  static std::string _enhanceHitRatingString(int tableId);

 private:
  void resetEnhanceTimeConfirm() const;

  // Null when none is picked, or it has left the bag.
  const DBItem* selectedPiece() const;
  void showSelectEnhanceGoods(const DBItem& piece);
  void forgetSelection();
  void showPiece(const DBItem& piece);
  void showValues(int holderTag, int itemId, int level, std::optional<engine::Color> color = {});
  void showEnhanceResult(int oldLevel);
  void enhanceCountDown(bool locked);

  engine::Ref<engine::Node> bubble_;
  std::optional<uint64_t> selectedId_;
  // The selected piece's, as the page shows or is about to show it.
  int shownLevel_ = 0;
};

}  // namespace game

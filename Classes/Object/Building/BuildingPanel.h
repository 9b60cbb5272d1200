// The buttons that slide up from the bottom of the screen for the selected building.
#pragma once

#include "engine/scene/Layer.h"
#include "engine/ui/Button.h"

namespace game {

class BuildingEntity;

// At most one is on the screen. Its buttons do nothing once its building is no longer the selected one.
class BuildingPanel : public engine::Layer {
 public:
  enum Row { kOpen = 964, kLevelUp = 965, kFell = 966, kTentLevelUp = 967, kPriceIcon = 970, kPrice = 971 };
  static constexpr int kPriority = 9000;

  bool init(BuildingEntity* owner, int priority);

  // Nothing happens while one is up.
  void showPanel();
  void hidePanel();

  void ControlButtonCallBackOpenBuilding();
  void ControlButtonCallBackLevelUpBuilding();

 protected:
  bool _clickButtonCheck() const;
  // The panel takes the size of so many buttons like this one, side by side.
  engine::Ref<engine::Button> addButton(int row, int buttonCount, int tag = kNoTag);

  engine::Weak<BuildingEntity> owner_;
  // Null for a building without levels, and dimmed at the top one.
  engine::Ref<engine::Button> levelUp_;
};

// "Open", and "level up" for the buildings that have levels.
class GeneralBuildingPanel : public BuildingPanel {
 public:
  static engine::Ref<GeneralBuildingPanel> createPanel(BuildingEntity* owner) {
    return engine::make<GeneralBuildingPanel>(owner);
  }
  bool init(BuildingEntity* owner);
};

// "Fell", with the price; grey while the player cannot pay it.
class TreeBuildingPanel : public BuildingPanel {
 public:
  static engine::Ref<TreeBuildingPanel> createPanel(BuildingEntity* owner) {
    return engine::make<TreeBuildingPanel>(owner);
  }
  bool init(BuildingEntity* owner);
  void update(float seconds) override;

  // With `notify` the player is told what he lacks.
  bool _isRemoveNeedResSatisfy(bool notify) const;
  void ControlButtonCallBackRemoveBuilding();

 private:
  void _addDeleteNeedRes();
  void showPayable(bool payable);

  engine::Ref<engine::Button> button_;
  bool payable_ = true;
};

// The tent's. Its first level-up is offered once all practice raids are won.
class InvaderPlungerBuildingPanel : public BuildingPanel {
 public:
  static engine::Ref<InvaderPlungerBuildingPanel> createPanel(BuildingEntity* owner) {
    return engine::make<InvaderPlungerBuildingPanel>(owner);
  }
  bool init(BuildingEntity* owner);
  void update(float seconds) override;

  bool _isCanShowLevelUpButton() const;
};

// Whether the player can pay for felling that row of the building table; with `notify` he is told if not.
bool canPayFelling(int tableId, bool notify);

}  // namespace game

#pragma once

#include "Classes/Layers/Common/Dialogs/MenuBaseLayer.h"
#include "Classes/Layers/Login/SystemMenuLayer.h"

namespace game {

// The system menu: the settings, and the buttons for help, the collection books and signing out.
class MenuLayer : public MenuBaseLayer {
 public:
  enum Row {
    kClose = 5001,
    kHeroBookButton = 5003,
    kEquipmentBookButton = 5004,
    kExitButton = 5008,
    kHelpButton = 5050,
    kBackground = 5053,
  };

  static engine::Ref<MenuLayer> create(int priority) { return engine::make<MenuLayer>(priority); }
  bool init(int priority) override;

  SystemMenuLayer& settingsPanel() const { return *settingsPanel_; }

 private:
  engine::Ref<engine::Node> initBK() override;
  void initCloseButton() override;
  engine::Ref<engine::Node> init91Button();

  engine::Ref<SystemMenuLayer> settingsPanel_;
};

}  // namespace game

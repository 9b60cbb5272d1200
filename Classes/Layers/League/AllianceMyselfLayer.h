#pragma once

#include <functional>

#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "Classes/Layers/Common/Toolkit/TextFieldCtrl.h"
#include "Classes/Layers/League/BeaconContainLayer.h"

namespace game {

// An invisible area that tells both when it is pressed and when it is let go.
class MenuItemQuikInfo : public engine::MenuItem {
 public:
  static engine::Ref<MenuItemQuikInfo> create() { return engine::make<MenuItemQuikInfo>(); }

  void setSelectTarget(std::function<void(bool pressed)> target) { target_ = std::move(target); }
  void selected() override;
  void unselected() override;

 private:
  std::function<void(bool)> target_;
};

// What the league's level gives, and what the next will.
class AllianceMyselfQuikLayer : public engine::Layer {
 public:
  static engine::Ref<AllianceMyselfQuikLayer> create() { return engine::make<AllianceMyselfQuikLayer>(); }

  void setNowLvl(const LeagueDetailInfo& league);

 private:
  void createLabel(int captionRow, int level);
};

// The pop-up in which the declaration is changed.
class AllianceDecLayer : public engine::Layer {
 public:
  bool init(const std::string& declaration, int priority);

 private:
  void touchModifyDec();

  engine::Ref<TextFieldCtrl> field_;
};

// The player's own league: its figures, its declaration and its members.
class AllianceMyselfLayer : public BeaconChildLayer {
 public:
  bool init(BeaconContainLayer& container) override;
  void update() override;

 private:
  void loadLeagueInfo();
  void touchQuikInfo(bool pressed);

  engine::Ref<engine::Layer> info_;
  engine::Ref<ListView> members_;
};

}  // namespace game

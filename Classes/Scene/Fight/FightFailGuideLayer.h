#pragma once

#include "engine/scene/Layer.h"

namespace game {

// The advice after a lost stage: a button for each way to grow stronger that the player has opened. Each
// leaves the fight for that screen.
class FightFailGuideLayer : public engine::Layer {
 public:
  static engine::Ref<FightFailGuideLayer> create() { return engine::make<FightFailGuideLayer>(); }
  bool init() override;

  engine::Rect panelRect() const { return panelRect_; }

  static void onWuJiangClick();
  static void onZhuangBeiClick();
  static void onChouJiangClick();
  static void onZhenXingClick();

 private:
  engine::Rect panelRect_;
};

}  // namespace game

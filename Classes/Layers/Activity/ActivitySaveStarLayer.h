#pragma once

#include "Classes/Layers/Common/Toolkit/LayoutLayer.h"

class ActiveAwardMsg;

namespace game {

// The seven stars: the player lights one a day, and the seventh in a row brings an award.
class ActivitySaveStarLayer : public engine::Layer {
 public:
  static engine::Ref<ActivitySaveStarLayer> create() { return engine::make<ActivitySaveStarLayer>(); }
  bool init() override;

  void updateStar();
  void onSaveStar();
  void onCloseClick() { remove(); }

 private:
  void showResult(const ActiveAwardMsg& reply);

  engine::Ref<LayoutLayer> layout_;
  engine::Ref<engine::Node> award_;
};

}  // namespace game

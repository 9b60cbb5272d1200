#pragma once

#include <map>

#include "Classes/Layers/Common/Items/FlyItemGroup.h"
#include "engine/scene/Layer.h"

namespace game {

// The layer above a scene on which gained items fly. It keeps the screens' groups, which end with the scene.
class FlyItemLayer : public engine::Layer {
 public:
  static engine::Ref<FlyItemLayer> create() { return engine::make<FlyItemLayer>(); }
  // The running scene's layer, made on first use. Without a scene it lives only as long as it is held.
  static engine::Ref<FlyItemLayer> shareFly();

  // Made on first use; each screen has a number of its own.
  FlyItemGroup& getGroup(int number) { return groups_[number]; }
  void clearGroup() { groups_.clear(); }
  static void onItemFlyEnd(engine::Node& copy) { copy.remove(); }

 private:
  std::map<int, FlyItemGroup> groups_;
};

}  // namespace game

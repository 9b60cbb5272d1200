/*
 * Gives the running scene a single layer for flying items, found again by its tag, and fills the
 * hook through which a group is flown by its number alone.
 */
#include "Classes/Layers/Common/Items/FlyItemLayer.h"

#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"

namespace game {
namespace {

const FillHooks fill([] {
  hook::flyItemGroup = [](int group) { FlyItemLayer::shareFly()->getGroup(group).flyAllItem(); };
});

}  // namespace

engine::Ref<FlyItemLayer> FlyItemLayer::shareFly() {
  if (auto* layer = sceneChild<FlyItemLayer>(scene_tag::kFlyingItems)) return layer;
  engine::Ref<FlyItemLayer> layer = create();
  showOnScene(layer, scene_z::kFlyingItems, scene_tag::kFlyingItems);
  return layer;
}

}  // namespace game

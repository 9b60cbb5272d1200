#pragma once

#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "engine/scene/Action.h"
#include "engine/scene/Layer.h"

namespace game {

// What the two games that are started from the bag have in common: they take every finger, and heroes are
// their prizes.
class MiniGame : public engine::Layer {
 public:
  static constexpr int kZ = 7803;
  static constexpr int kPriority = -7803;

  bool init() override;
  bool onTouchBegan(engine::Touch&) override { return true; }

 protected:
  // The action that lets this hero fly from where `source` then stands to where the player keeps him.
  static engine::Action flyHero(int heroId, engine::Node* source);
  static engine::Action blink(double seconds);
  // A picture of the icon table.
  engine::Ref<engine::Node> addIcon(int iconId, engine::Point position, engine::Point anchor, int z, int tag);

  const Rows rows_{this};
};

}  // namespace game

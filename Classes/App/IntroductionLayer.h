#pragma once

#include "engine/draw/Label.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"

namespace game {

// A new player's way in. The layer itself scrolls the opening text up the screen, where there is no film.
class IntroductionLayer : public engine::Layer {
 public:
  // Gives a new player his settings and starts the scripted first fight.
  static void EnterIntroductionLayer();
  static engine::Ref<engine::Scene> scene();
  // The opening film, or else the text; the first fight follows either.
  static engine::Ref<engine::Layer> VideoLayer();

  static engine::Ref<IntroductionLayer> create() { return engine::make<IntroductionLayer>(); }
  bool init() override;
  void update(float seconds) override;
  void onMenuSkip();

 private:
  engine::Ref<engine::Label> text_;
};

}  // namespace game

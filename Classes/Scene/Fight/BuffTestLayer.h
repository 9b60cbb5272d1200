#pragma once

#include "Classes/Object/Unit/Hero.h"
#include "engine/draw/ColorLayer.h"
#include "engine/scene/Scene.h"
#include "engine/ui/TextField.h"

namespace game {

// For developers: one unit on a grid, on which any buff can be tried out by its id.
class BuffTestLayer : public engine::ColorLayer {
 public:
  enum Tag { kFieldTag = 1, kInfoTag = 2 };

  static engine::Ref<BuffTestLayer> create() { return engine::make<BuffTestLayer>(); }
  static engine::Ref<engine::Scene> scene();
  bool init() override;

  bool onTouchBegan(engine::Touch&) override { return true; }
  void onTouchEnded(engine::Touch& touch) override;

 private:
  void addIdField();
  void readBuffId();
  void playBuff();
  void removeAllBuffs();

  engine::Ref<engine::Node> battlefield_;
  engine::Ref<Hero> unit_;
  engine::Ref<engine::TextField> field_;
  engine::Ref<engine::Label> info_;
  std::optional<int> buffId_;
  std::vector<int> addedBuffs_;
};

}  // namespace game

#pragma once

#include "Classes/Layers/Common/Toolkit/Rows.h"

namespace game {

// Shows a hero's figures now and after the strengthening or evolution that is being prepared. Any tap closes
// it.
class YulanLayer : public engine::Layer {
 public:
  // Both are null while no target is chosen.
  static engine::Ref<YulanLayer> create(int priority) { return engine::make<YulanLayer>(priority); }
  static engine::Ref<YulanLayer> jinjiecreate(int priority);
  bool init(int priority);
  bool jinjieinit(int priority);

  bool onTouchBegan(engine::Touch&) override { return true; }
  void onTouchEnded(engine::Touch&) override { remove(); }

 private:
  struct Form {
    int heroId, level;
  };

  void addPanel(int priority, int titleRow);
  void addChange(int row, int now, int after) const;
  void addAttributes(Form now, Form after) const;

  const Rows rows_{this};
  engine::Ref<engine::Node> panel_;
};

}  // namespace game

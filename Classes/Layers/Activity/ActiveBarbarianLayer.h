#pragma once

#include "Classes/Layers/Common/Toolkit/LayoutLayer.h"

class ActiveFubenResult;

namespace game {

// The page of the barbarian invasion, which the player may put down once a day. The server computes the
// fight.
class ActiveBarbarianLayer : public engine::Layer {
 public:
  static engine::Ref<ActiveBarbarianLayer> create() { return engine::make<ActiveBarbarianLayer>(); }
  // Give it its priority first.
  void loadData();

 private:
  void showState();
  void showDone(bool done);
  void initResult();
  void setTime();
  void onFight();
  void enterFight(const ActiveFubenResult& reply);

  engine::Ref<LayoutLayer> layout_;
  // On the server's clock.
  int64_t nextDayAt_ = 0;
};

}  // namespace game

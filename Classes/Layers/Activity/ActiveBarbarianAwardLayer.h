#pragma once

#include <array>
#include <functional>

#include "Classes/Layers/Activity/ActivityParts.h"
#include "DataContract.pb.h"
#include "engine/scene/Layer.h"

namespace game {

// One of the four cards.
class ActiveBarbarianItemLayer : public ActivityCard {
 public:
  static engine::Ref<ActiveBarbarianItemLayer> create() { return engine::make<ActiveBarbarianItemLayer>(); }
  // Shows its back.
  void loadData();

 private:
  void createItem() override;
};

// The award for putting the invasion down: the player turns one of four cards, and then sees the others. A
// tap beside them closes it.
class ActiveBarbarianAwardLayer : public engine::Layer {
 public:
  static engine::Ref<ActiveBarbarianAwardLayer> create() { return engine::make<ActiveBarbarianAwardLayer>(); }
  void setMsg(const ActiveFubenResult& reply);
  void setEndCallback(std::function<void()> run) { onEnd_ = std::move(run); }
  void loadData();

  bool onTouchBegan(engine::Touch& touch) override;
  void onTouchEnded(engine::Touch& touch) override;

 private:
  void onTouchCard(ActiveBarbarianItemLayer& card);
  void showLastItem();

  AwardList won_, missed_;
  // Each lies in a widget of the layout.
  std::array<engine::Ref<ActiveBarbarianItemLayer>, 4> cards_;
  bool flipped_ = false;
  std::function<void()> onEnd_;
};

}  // namespace game

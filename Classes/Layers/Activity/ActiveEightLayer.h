#pragma once

#include <array>

#include "Classes/Layers/Activity/ActivityParts.h"
#include "Classes/Object/Player/PlayerActivities.h"
#include "Classes/Rules/Limits.h"

namespace game {

// One of the eight cards.
class ActiveEightItemNode : public ActivityCard {
 public:
  static engine::Ref<ActiveEightItemNode> create() { return engine::make<ActiveEightItemNode>(); }
  // Give it its size first.
  void loadData(int itemId);

 private:
  void createItem() override;
};

// Eight cards circle face down, and the player picks three a day. Then the others show what he has missed.
class ActiveEightLayer : public engine::Layer {
 public:
  static engine::Ref<ActiveEightLayer> create() { return engine::make<ActiveEightLayer>(); }
  void loadData();
  void update(float seconds) override;

 private:
  static constexpr int kCards = kGossipCards;

  void initItem();
  void showCard(int place);
  void followModel();
  void setNumLabel();
  void onTouchItem(int place);
  void doAward(int place, const ActiveAwardMsg& reply);
  void showLastItem();

  engine::Ref<LayoutLayer> layout_;
  engine::Ref<engine::Widget> ring_;
  // The cards by their place. Each lies in a widget of the layout.
  std::array<engine::Ref<ActiveEightItemNode>, kCards> cards_;
};

}  // namespace game

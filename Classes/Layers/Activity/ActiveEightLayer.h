#pragma once

#include <array>
#include <bitset>

#include "Classes/Layers/Activity/ActivityParts.h"

class ActiveAwardMsg;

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
  static constexpr int kCards = 8;

  static engine::Ref<ActiveEightLayer> create() { return engine::make<ActiveEightLayer>(); }
  void loadData();
  void update(float seconds) override;

 private:
  void initItem();
  void setNumLabel();
  // The cards that are face up, and those whose reply is still to come.
  int picks() const;
  void onTouchItem(int place);
  void doAward(int place, const ActiveAwardMsg& reply);
  void showLastItem(const ActiveAwardMsg& reply);

  engine::Ref<LayoutLayer> layout_;
  engine::Ref<engine::Widget> ring_;
  // By place. Each lies in a widget of the layout.
  std::array<engine::Ref<ActiveEightItemNode>, kCards> cards_;
  std::bitset<kCards> taken_;
};

}  // namespace game

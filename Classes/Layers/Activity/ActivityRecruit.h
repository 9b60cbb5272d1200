#pragma once

#include "Classes/Layers/Common/Items/BagItem.h"
#include "Classes/Layers/Common/Toolkit/LayoutLayer.h"

class ActiveAwardMsg;

namespace game {

// The recruiting page: one of the player's heroes vouches, and the server chooses who comes. The day's first
// recruits are free; a few more may be bought.
class ActivityRecruit : public engine::Layer {
 public:
  static engine::Ref<ActivityRecruit> create() { return engine::make<ActivityRecruit>(); }
  bool init() override;

 private:
  engine::Ref<BagItem> addCell(std::string_view place, int tag, void (ActivityRecruit::*onTap)());
  void updateCount();
  void followModel();
  void SelectHero();
  void offer(const BagItem& hero);
  void CanGetItem();
  void onRecruit();
  void showRecruit(const ActiveAwardMsg& reply);

  engine::Ref<LayoutLayer> layout_;
  std::string freeText_;
  engine::Ref<BagItem> offer_, result_;
  engine::Ref<engine::Node> hint_;
};

}  // namespace game

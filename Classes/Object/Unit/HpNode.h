#pragma once

#include "engine/draw/Sprite.h"

enum OwnerType : int;

namespace game {

// The hit-point bar under a unit, in the colour of its side.
class HpNode : public engine::Node {
 public:
  static engine::Ref<HpNode> create(OwnerType owner) { return engine::make<HpNode>(owner); }
  bool init(OwnerType owner);
  void setOwner(OwnerType owner);

  // Glides to a fill from 0 to 100.
  void setPercentage(float percent);
  float getPercentage() const { return percentage_; }

 private:
  float percentage_ = 100;
  engine::Ref<engine::Sprite> bar_;
};

}  // namespace game

#pragma once

#include "engine/draw/GlyphLabel.h"

namespace game {

// The red badge on a button that says how many things wait behind it. It hides below 1 and stops at 99.
class NumInCircleNode : public engine::Node {
 public:
  static engine::Ref<NumInCircleNode> create(int number) { return engine::make<NumInCircleNode>(number); }
  bool init(int number);

  void updateNum(int number);
  // Bounces for good, with a rest between the bounces.
  void PlayAction(int pauseSeconds);

 private:
  engine::Ref<engine::GlyphLabel> label_;
};

}  // namespace game

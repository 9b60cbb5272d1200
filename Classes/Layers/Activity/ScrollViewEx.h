#pragma once

#include <optional>

#include "engine/base/Clock.h"
#include "engine/ui/ScrollView.h"

namespace game {

// The activity centre's strip of buttons, with a fling of its own that dies down quickly.
class ScrollViewEx : public engine::ScrollView {
 public:
  static engine::Ref<ScrollViewEx> create(engine::Size viewSize, engine::Node* container = nullptr) {
    return engine::make<ScrollViewEx>(viewSize, container);
  }

  bool isGliding() const { return gliding_; }
  // Whether it has been pulled, or has glided, beyond one of its ends.
  bool isBeyondEnds() const;
  void relocateContainer(bool animated) { relocate(animated); }

  bool onTouchBegan(engine::Touch& touch) override;
  void onTouchMoved(engine::Touch& touch) override;
  void onTouchEnded(engine::Touch& touch) override;
  void update(float seconds) override;

 private:
  void endGlide();

  std::optional<engine::Clock::Duration> lastMoveTime_;
  // Points a second.
  float velocity_ = 0;
  bool gliding_ = false;
};

}  // namespace game

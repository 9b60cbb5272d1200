#pragma once

#include <optional>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/scene/Layer.h"

namespace game {

// What the player sees of the battlefield, which hangs in this node: one finger pans, two zoom, and a quick
// second tap shows all again. The field always covers the screen.
class FightCamera : public engine::Node {
 public:
  static engine::Ref<FightCamera> create(engine::Size screen) { return engine::make<FightCamera>(screen); }
  bool init(engine::Size screen);

  // Zooms to `scale` and brings that point of the screen to its centre, as far as the field reaches.
  void zoomTo(engine::Point point, float scale, bool animate);
  void showAll();

  // The fingers, which the battlefield passes on.
  void fingersDown(engine::Touches touches);
  void fingersMoved(engine::Touches touches);
  void fingersUp(engine::Touches touches);
  void fingersCancelled(engine::Touches touches);
  // Lets the only finger pan; without this it moves nothing.
  void startPan(const engine::Touch& touch);
  bool hasOneFinger() const { return fingers_.size() == 1; }
  // Forgets all fingers.
  void letGo();

 private:
  using Moment = std::optional<engine::Clock::Duration>;

  void beginPinch();
  void pinch();
  void endPinch();
  void coverScreen();

  // Copies of those that are down, in the order in which they landed.
  std::vector<engine::Touch> fingers_;
  Moment lastTapEnd_, tapBegin_;
  engine::Point lastPanPoint_;
  float pinchDistance_ = 0;
  bool panning_ = false, pinching_ = false;
};

}  // namespace game

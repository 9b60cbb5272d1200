// How the player looks around a city: the fingers that he has on the map, and the map that follows them.
#pragma once

#include <optional>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/scene/Node.h"

namespace game {

// Pans and zooms a node that is placed by its anchor, so that it always covers the screen.
class MapView {
 public:
  static constexpr float kLeastZoom = 0.5f, kMostZoom = 3;
  // A finger that ends nearer than this to its start has tapped.
  static constexpr float kTapReach = 20;

  // The node must outlive this. A zoom that is out of range or no number becomes the usual one.
  void attach(engine::Node& map, float zoom);
  float zoom() const { return map_->scaleX(); }

  // At most two fingers are followed; false for a third. The second one starts a pinch.
  bool track(const engine::Touch& touch);
  bool isTracked(const engine::Touch& touch) const;
  // Whether a finger that lifts has tapped. One that stayed in place while another zoomed has not.
  bool isTap(const engine::Touch& touch) const {
    return !pinched_ && touch.location.distanceTo(touch.start) < kTapReach;
  }
  int fingerCount() const { return static_cast<int>(fingers_.size()); }
  void forget(int finger);
  // Gives the ids of those that were followed.
  std::vector<int> forgetAll();

  // Notes where the fingers are now, without moving the map.
  void note(engine::Touches touches);
  // One finger pans, and two zoom about the point that was between them.
  void follow(engine::Touches touches);
  // After a pan that ended in motion the map glides on a little.
  void glide();
  // Glides as far as it takes to bring this part of the screen into sight, clear of the resource bar.
  void show(const engine::Rect& part);

 private:
  struct HomeTouch {
    int id;
    engine::Point location;
  };

  float spread() const { return fingers_[0].location.distanceTo(fingers_[1].location); }
  void beginPinch();
  void pinch();
  void pan(engine::Point change);
  // As far as the map's edges allow.
  void glideBy(engine::Point way);
  // What the map would have to be moved by to cover the screen, if it were moved by `change`.
  engine::Point gapAfter(engine::Point change) const;

  engine::Node* map_ = nullptr;
  std::vector<HomeTouch> fingers_;
  float pinchDistance_ = 0;
  // Since the map was last free of fingers.
  bool pinched_ = false;
  engine::Point lastStep_;
  std::optional<engine::Clock::Duration> lastStepTime_;
};

}  // namespace game

/*
 * Turns touches into movement of one map node. The first finger pans it and a second makes track()
 * start a pinch, which moves the node's anchor between the fingers so that scaling holds that
 * point still. Pans, pinches and glides all add gapAfter(), which keeps the map's edges from
 * coming inside the screen. attach() must come before the rest, as the node is used unchecked.
 */
#include "Classes/Scene/City/MapView.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

namespace game {
namespace {

using namespace engine;

constexpr float kUsualZoom = 0.8f;
constexpr size_t kMostFingers = 2;

constexpr std::chrono::milliseconds kLongestPauseBeforeGlide{100};
constexpr float kStepsGlided = 5;
constexpr double kGlideSeconds = 0.3;
constexpr float kGlideEaseRate = 2;

// The resource bar reaches this far down.
constexpr float kBarHeight = 92;

// Along one axis, for a map from `low` to `high` and a screen from 0 to `length`.
float gap(float low, float high, float length) { return low > 0 ? -low : std::max(length - high, 0.0f); }

// How far a stretch must move to lie between 0 and `length`. Of one that is too long, the upper end does.
float wayInto(float low, float high, float length) {
  // On a screen 960 long, a stretch from -30 to 70 moves by 30, and one from 900 to 1000 by -40.
  return high > length ? length - high : std::clamp(-low, 0.0f, length - high);
}

}  // namespace

void MapView::attach(Node& map, float zoom) {
  map_ = &map;
  map.setScale(zoom >= kLeastZoom && zoom <= kMostZoom ? zoom : kUsualZoom);
}

bool MapView::track(const Touch& touch) {
  // Any touch halts a glide, even a third finger that is then refused.
  map_->stopActions();
  if (fingers_.size() == kMostFingers || isTracked(touch)) return false;
  // False for a first finger and true for a second. It stays true for the one left after the other
  // lifts, so that one does not count as a tap.
  pinched_ = !fingers_.empty();
  fingers_.push_back({touch.id, touch.location});
  if (fingers_.size() == kMostFingers) beginPinch();
  return true;
}

bool MapView::isTracked(const Touch& touch) const {
  return std::ranges::find(fingers_, touch.id, &HomeTouch::id) != fingers_.end();
}

void MapView::forget(int finger) {
  std::erase_if(fingers_, [=](const HomeTouch& each) { return each.id == finger; });
}

std::vector<int> MapView::forgetAll() {
  std::vector<int> ids;
  for (const HomeTouch& finger : std::exchange(fingers_, {})) ids.push_back(finger.id);
  return ids;
}

void MapView::note(Touches touches) {
  for (const Touch* touch : touches) {
    const auto finger = std::ranges::find(fingers_, touch->id, &HomeTouch::id);
    if (finger != fingers_.end()) finger->location = touch->location;
  }
}

void MapView::follow(Touches touches) {
  note(touches);
  if (fingers_.size() == kMostFingers) return pinch();
  for (const Touch* touch : touches) {
    if (isTracked(*touch)) pan(touch->delta());
  }
}

void MapView::beginPinch() {
  pinchDistance_ = spread();
  const Point middle = (fingers_[0].location + fingers_[1].location) / 2;
  const Rect box = map_->boundingBox();
  if (box.width <= 0 || box.height <= 0) return;
  // The anchor is a fraction of the box: with its left edge at -200, a width of 1600 and the
  // middle at 600, it is 800 / 1600 = 0.5.
  map_->setAnchor({std::abs(middle.x - box.x) / box.width, std::abs(middle.y - box.y) / box.height});
  map_->setPosition(middle);
}

void MapView::pinch() {
  // Fingers that go from 100 to 150 apart multiply the zoom by 1.5. The new distance is stored for
  // the next move.
  const float wanted = zoom() * spread() / std::exchange(pinchDistance_, spread());
  // Two distances of zero divide to NaN, which clamp() would let through.
  map_->setScale(std::isnan(wanted) ? kUsualZoom : std::clamp(wanted, kLeastZoom, kMostZoom));
  map_->setPosition(map_->position() + gapAfter({}));
}

void MapView::pan(Point change) {
  if (zoom() <= kLeastZoom) return;
  lastStep_ = change;
  lastStepTime_ = engine::clock().steady();
  // At an edge it slides along.
  map_->setPosition(map_->position() + change + gapAfter(change));
}

void MapView::glide() {
  if (zoom() <= kLeastZoom || !lastStepTime_) return;
  // A finger that rested before lifting leaves the map where it is.
  if (engine::clock().steady() - *lastStepTime_ > kLongestPauseBeforeGlide) return;
  glideBy(lastStep_ * kStepsGlided);
}

void MapView::show(const Rect& part) {
  const Point low = part.origin() - director().visibleOrigin();
  const Size screen = director().visibleSize();
  const Point way(wayInto(low.x, low.x + part.width, screen.width),
                  wayInto(low.y, low.y + part.height, screen.height - kBarHeight));
  if (way != Point()) glideBy(way);
}

void MapView::glideBy(Point way) {
  map_->run(act::powerOut(kGlideEaseRate, act::moveBy(kGlideSeconds, way + gapAfter(way))));
}

Point MapView::gapAfter(Point change) const {
  const Rect box(map_->boundingBox().origin() + change - director().visibleOrigin(),
                 map_->boundingBox().size());
  const Size screen = director().visibleSize();
  return {gap(box.x, box.right(), screen.width), gap(box.y, box.top(), screen.height)};
}

}  // namespace game

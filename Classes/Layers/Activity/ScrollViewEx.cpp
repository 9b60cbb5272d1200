#include "Classes/Layers/Activity/ScrollViewEx.h"

#include <algorithm>

namespace game {
namespace {

using namespace engine;

constexpr float kShortestFlingStep = 5, kFlingShare = 0.5f, kFastest = 10'000;
// A host hands over the moves of a whole frame at once, with hardly any time between them.
constexpr float kShortestStepSeconds = 1.0f / 60;
constexpr float kSlowestStart = 4, kSlowestGlide = 2;
constexpr float kKeptPerFrame = 0.9f, kKeptBeyondEnds = 0.4f;
// Sums of slides don't come back to the very same float.
constexpr float kEndTolerance = 0.01f;

}  // namespace

bool ScrollViewEx::isBeyondEnds() const {
  return offset().x > maxOffset().x + kEndTolerance || offset().x < minOffset().x - kEndTolerance;
}

bool ScrollViewEx::onTouchBegan(Touch& touch) {
  lastMoveTime_.reset();
  velocity_ = 0;
  if (gliding_) endGlide();
  return ScrollView::onTouchBegan(touch);
}

void ScrollViewEx::onTouchMoved(Touch& touch) {
  ScrollView::onTouchMoved(touch);
  const Clock::Duration now = engine::clock().steady();
  const auto before = std::exchange(lastMoveTime_, now);
  const float dx = touch.delta().x;
  velocity_ = 0;
  if (!before || std::abs(dx) < kShortestFlingStep) return;
  const float seconds = std::max(std::chrono::duration<float>(now - *before).count(), kShortestStepSeconds);
  velocity_ = std::clamp(dx / seconds * kFlingShare, -kFastest, kFastest);
}

void ScrollViewEx::onTouchEnded(Touch& touch) {
  const bool dragged = hasMoved();
  ScrollView::onTouchEnded(touch);
  if (!dragged || offset().x <= minOffset().x || offset().x >= maxOffset().x) return;
  // This ends the fling that the base class may have begun.
  setOffset(offset());
  gliding_ = std::abs(velocity_) > kSlowestStart;
  everyFrame(gliding_);
}

void ScrollViewEx::update(float seconds) {
  velocity_ *= kKeptPerFrame;
  setOffset({offset().x + velocity_ * seconds, 0});
  if (isBeyondEnds()) velocity_ *= kKeptBeyondEnds;
  if (std::abs(velocity_) < kSlowestGlide) endGlide();
}

void ScrollViewEx::endGlide() {
  velocity_ = 0;
  gliding_ = false;
  everyFrame(false);
  relocateContainer(true);
}

}  // namespace game

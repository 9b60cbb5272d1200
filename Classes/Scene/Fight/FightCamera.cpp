/*
 * Moves and scales a node by touch and keeps it covering the screen. The fingers that are down are
 * tracked by their ids: one pans, two pinch, and a quick second tap shows everything again.
 * Outside a pinch the anchor is the lower left corner, so the position is the corner of the
 * picture; beginPinch moves the anchor between the fingers and endPinch puts it back. A pan needs
 * startPan after fingersDown, which clears it.
 */
#include "Classes/Scene/Fight/FightCamera.h"

#include "engine/scene/Actions.h"

namespace game {
namespace {

namespace act = engine::act;
using engine::Point;
using engine::Rect;
using engine::Touch;
using engine::Touches;

constexpr float kLeastZoom = 1, kMostZoom = 3;
constexpr std::chrono::milliseconds kSecondTapWithin{200};
constexpr double kZoomSeconds = 0.1;

}  // namespace

bool FightCamera::init(engine::Size screen) {
  setSize(screen);
  return true;
}

void FightCamera::fingersDown(Touches touches) {
  panning_ = false;
  endPinch();
  for (const Touch* touch : touches) {
    if (std::ranges::count(fingers_, touch->id, &Touch::id) == 0) fingers_.push_back(*touch);
  }
  if (fingers_.size() == 2) beginPinch();
}

void FightCamera::startPan(const Touch& touch) {
  tapBegin_ = engine::clock().steady();
  lastPanPoint_ = touch.location;
  panning_ = true;
}

void FightCamera::fingersMoved(Touches touches) {
  for (const Touch* touch : touches) {
    const auto finger = std::ranges::find(fingers_, touch->id, &Touch::id);
    if (finger != fingers_.end()) *finger = *touch;
  }
  if (fingers_.empty()) return;
  if (pinching_) pinch();
  if (!panning_) return;
  const Point finger = fingers_.front().location;
  setPosition(position() + finger - std::exchange(lastPanPoint_, finger));
  coverScreen();
}

void FightCamera::fingersUp(Touches touches) {
  // The pause is measured from the end of the last tap to the beginning of this one. The test has
  // to precede fingersCancelled, which forgets both the finger and the beginning.
  if (hasOneFinger() && lastTapEnd_ && tapBegin_ && *tapBegin_ >= *lastTapEnd_ &&
      *tapBegin_ - *lastTapEnd_ < kSecondTapWithin) {
    showAll();
  }
  lastTapEnd_ = engine::clock().steady();
  fingersCancelled(touches);
}

void FightCamera::fingersCancelled(Touches touches) {
  if (touches.empty()) return;
  endPinch();
  panning_ = false;
  for (const Touch* touch : touches) {
    std::erase_if(fingers_, [&](const Touch& finger) { return finger.id == touch->id; });
  }
  // The finger that is left of a pinch makes no tap.
  tapBegin_.reset();
}

void FightCamera::letGo() {
  endPinch();
  fingers_.clear();
  panning_ = false;
  tapBegin_.reset();
}

void FightCamera::beginPinch() {
  const Point first = fingers_[0].location, second = fingers_[1].location;
  const Point middle = (first + second) / 2;
  const Rect box = boundingBox();
  // The anchor becomes the spot of the picture under the middle of the fingers, so nothing jumps
  // and scaling keeps that spot in place. With the box at -200, 1200 wide, and the middle at 400,
  // it is 0.5.
  setAnchor({(middle.x - box.x) / box.width, (middle.y - box.y) / box.height});
  setPosition(middle);
  pinchDistance_ = first.distanceTo(second);
  pinching_ = true;
}

void FightCamera::pinch() {
  const float distance = fingers_[0].location.distanceTo(fingers_[1].location);
  // Each move is compared with the one before: from 200 to 220 apart, a scale of 1.5 becomes 1.65.
  // Fingers on the same point would mean a division by zero, so that step is left out.
  if (pinchDistance_ > 0) {
    setScale(std::clamp(scaleX() * distance / pinchDistance_, kLeastZoom, kMostZoom));
    coverScreen();
  }
  pinchDistance_ = distance;
}

void FightCamera::endPinch() {
  if (!std::exchange(pinching_, false)) return;
  const Point corner = boundingBox().origin();
  setAnchor({0, 0});
  setPosition(corner);
}

void FightCamera::coverScreen() {
  const Rect box = boundingBox();
  // On a screen 800 wide, a box of 1200 may have its corner from -400 to 0: 50 becomes 0 and -500
  // becomes -400.
  const Point corner(std::min(std::max(box.x, size().width - box.width), 0.0f),
                     std::min(std::max(box.y, size().height - box.height), 0.0f));
  // The position is shifted by the difference, not set to the corner, because during a pinch the
  // anchor lies elsewhere.
  setPosition(position() + corner - box.origin());
}

void FightCamera::showAll() {
  endPinch();
  stopActions();
  setPosition({});
  setScale(1);
}

// What a pinch at the point and a pan from there to the centre would do.
void FightCamera::zoomTo(Point point, float scale, bool animate) {
  endPinch();
  stopActions();
  const Point formerCorner = position();
  const float formerScale = scaleX();
  const float newScale = std::clamp(scale, kLeastZoom, kMostZoom);
  setScale(newScale);
  // The point keeps its place while the scale changes: from corner 0 and scale 1, a point at 600
  // and scale 2 give a corner of -600.
  setPosition(point - (point - formerCorner) * (newScale / formerScale));
  coverScreen();
  setPosition(position() + size().center() - point);
  coverScreen();
  if (!animate) return;

  // The end state has been worked out on the node itself. Its position has to be read as the
  // target before the node is put back to where the movement starts.
  run(act::together{act::scaleTo(kZoomSeconds, newScale), act::moveTo(kZoomSeconds, position())});
  setScale(formerScale);
  setPosition(formerCorner);
}

}  // namespace game

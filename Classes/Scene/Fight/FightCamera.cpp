// The fingers on the battlefield: one pans, two zoom, a quick second tap shows all again; and one that lands
// on a hero of the placement panel belongs to that.
#include "Classes/Layers/Common/Items/HeroItemNode.h"
#include "Classes/Scene/Fight/FightLayer.h"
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

void FightLayer::onTouchesBegan(Touches touches) {
  if (touches.empty() || !zoomNode_) return;
  panning_ = false;
  endPinch();
  for (const Touch* touch : touches) {
    if (std::ranges::count(activeTouches_, touch->id, &Touch::id) == 0) activeTouches_.push_back(*touch);
  }
  if (activeTouches_.size() == 2) beginPinch();
  if (activeTouches_.size() != 1) return;

  Touch& touch = *touches.front();
  const int selection = placementUnder(touch);
  placementTouch_ = selection != kNoSelection;
  if (placementTouch_) return TouchBegan(selection, touch);
  touchBeginTime_ = engine::clock().steady();
  lastPanPoint_ = touch.location;
  panning_ = true;
}

int FightLayer::placementUnder(Touch& touch) {
  const Node* panel = child(kPlacementPanelTag);
  if (!panel) return kNoSelection;
  for (const auto& slot : panel->children()) {
    if (engine::as<HeroItemNode>(slot) && slot->isHitAt(touch.location)) return slot->tag();
  }
  return GetModelIndex(touch);
}

void FightLayer::onTouchesMoved(Touches touches) {
  for (const Touch* touch : touches) {
    const auto active = std::ranges::find(activeTouches_, touch->id, &Touch::id);
    if (active != activeTouches_.end()) *active = *touch;
  }
  if (touches.empty() || activeTouches_.empty()) return;
  if (placementTouch_ && activeTouches_.size() == 1) return TouchMoved(*touches.front());
  if (pinching_) pinch();
  if (!panning_) return;
  const Point finger = activeTouches_.front().location;
  zoomNode_->setPosition(zoomNode_->position() + finger - std::exchange(lastPanPoint_, finger));
  coverScreen();
}

void FightLayer::onTouchesEnded(Touches touches) {
  if (activeTouches_.size() == 1 && !placementTouch_ && lastTouchEndTime_ && touchBeginTime_ &&
      *touchBeginTime_ >= *lastTouchEndTime_ && *touchBeginTime_ - *lastTouchEndTime_ < kSecondTapWithin) {
    resetCamera();
  }
  lastTouchEndTime_ = engine::clock().steady();
  onTouchesCancelled(touches);
}

void FightLayer::onTouchesCancelled(Touches touches) {
  if (touches.empty()) return;
  if (std::exchange(placementTouch_, false)) TouchEnded(*touches.front());
  endPinch();
  panning_ = false;
  for (const Touch* touch : touches) {
    std::erase_if(activeTouches_, [&](const Touch& active) { return active.id == touch->id; });
  }
  // The finger that is left of a pinch makes no tap.
  touchBeginTime_.reset();
}

// A layer that leaves the stage does not hear its fingers lift.
void FightLayer::onExit() {
  endPinch();
  activeTouches_.clear();
  panning_ = placementTouch_ = false;
  stopMarching();
  Layer::onExit();
}

void FightLayer::beginPinch() {
  const Point first = activeTouches_[0].location, second = activeTouches_[1].location;
  const Point middle = (first + second) / 2;
  const Rect box = zoomNode_->boundingBox();
  zoomNode_->setAnchor({(middle.x - box.x) / box.width, (middle.y - box.y) / box.height});
  zoomNode_->setPosition(middle);
  pinchDistance_ = first.distanceTo(second);
  pinching_ = true;
}

void FightLayer::pinch() {
  const float distance = activeTouches_[0].location.distanceTo(activeTouches_[1].location);
  if (pinchDistance_ > 0) {
    zoomNode_->setScale(std::clamp(zoomNode_->scaleX() * distance / pinchDistance_, kLeastZoom, kMostZoom));
    coverScreen();
  }
  pinchDistance_ = distance;
}

void FightLayer::endPinch() {
  if (!std::exchange(pinching_, false)) return;
  const Point corner = zoomNode_->boundingBox().origin();
  zoomNode_->setAnchor({0, 0});
  zoomNode_->setPosition(corner);
}

void FightLayer::coverScreen() {
  const Rect box = zoomNode_->boundingBox();
  const Point corner(std::min(std::max(box.x, size().width - box.width), 0.0f),
                     std::min(std::max(box.y, size().height - box.height), 0.0f));
  zoomNode_->setPosition(zoomNode_->position() + corner - box.origin());
}

// Names that grew with the field would hide their units.
void FightLayer::fitNames() {
  const float scale = zoomNode_->scaleX() * battlefieldNode_->scaleX();
  if (scale == nameScale_) return;
  nameScale_ = scale;
  for (const auto& [index, hero] : heroesByIndex_) hero->fitNameTo(scale);
}

void FightLayer::resetCamera() {
  endPinch();
  zoomNode_->stopActions();
  zoomNode_->setPosition({});
  zoomNode_->setScale(1);
}

// What a pinch at the point and a pan from there to the centre would do.
void FightLayer::scaleContainer(Point point, float scale, bool animate) {
  endPinch();
  zoomNode_->stopActions();
  const Point formerCorner = zoomNode_->position();
  const float formerScale = zoomNode_->scaleX();
  const float newScale = std::clamp(scale, kLeastZoom, kMostZoom);
  zoomNode_->setScale(newScale);
  zoomNode_->setPosition(point - (point - formerCorner) * (newScale / formerScale));
  coverScreen();
  zoomNode_->setPosition(zoomNode_->position() + size().center() - point);
  coverScreen();
  if (!animate) return;

  zoomNode_->run(
      act::together{act::scaleTo(kZoomSeconds, newScale), act::moveTo(kZoomSeconds, zoomNode_->position())});
  zoomNode_->setScale(formerScale);
  zoomNode_->setPosition(formerCorner);
}

}  // namespace game

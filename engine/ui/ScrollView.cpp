/*
 * Turns the path of one finger into movements of a container node. The touch hooks record places
 * in `drag_` and hand each change to `pull`; the lift then starts `fling` or `relocate`. Drags,
 * flings and timed moves all end in `moveContainer`, which tells the subclass first and then the
 * listener. Flings and timed moves share one schedule key, so starting either replaces the other.
 */
#include "engine/ui/ScrollView.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/draw/Painter.h"

namespace engine {
namespace {

constexpr std::string_view kGlideKey = "ScrollView::glide";
// How fast the content follows a finger beyond its ends.
constexpr float kOvershootRate = 0.5f;
constexpr double kSpringBackSeconds = 0.15;
// A fling starts at the speed that the finger had over this time.
constexpr double kSpeedSeconds = 0.1;
constexpr float kSpeedKeptPerFrame = 0.95f;
constexpr float kFramesPerSecond = 60;
// Points a second.
constexpr float kStopSpeed = 10;

double steadySeconds() { return std::chrono::duration<double>(engine::clock().steady()).count(); }

}  // namespace

void ScrollView::Drag::note(Point place) {
  // The count itself never wraps; its remainder picks the slot, so the 33rd sample overwrites the
  // first.
  samples[sampleCount++ % samples.size()] = {steadySeconds(), place};
}

// Averages from the oldest sample that is at most 0.1 s older than the last. With samples at 0,
// 0.05 and 0.12 s the first is too old, and the span is 0.07 s.
Point ScrollView::Drag::speed() const {
  const auto sampleBefore = [this](size_t age) { return samples[(sampleCount - 1 - age) % samples.size()]; };
  const Sample last = sampleBefore(0);
  Sample first = last;
  for (size_t age = 1; age < std::min(sampleCount, samples.size()); ++age)
    if (last.time - sampleBefore(age).time <= kSpeedSeconds) first = sampleBefore(age);
  if (last.time <= first.time) return {};
  // A host hands over the events of a whole frame within microseconds.
  return (last.place - first.place) /
         std::max(static_cast<float>(last.time - first.time), 1 / kFramesPerSecond);
}

ScrollView::ScrollView() {
  inheritTouchPriority();
  setTouchClaim(Pass);
  setTouch(TouchMode::Single);
  // `contentSize`, `offset` and `add` use `container_` without a check, so an empty one has to be
  // there from the start.
  setContainer(nullptr);
}

bool ScrollView::init(Size viewSize, Node* container) {
  setSize(viewSize);
  if (container) setContainer(container);
  return true;
}

void ScrollView::setContainer(Node* container) {
  const Ref<Node> next = container ? Ref<Node>(container) : Node::create();
  if (next == container_) return;
  if (container_) container_->remove();
  container_ = next;
  next->setAnchor({0, 0});
  // The base's `add` is named because this class's own would put the container into itself.
  Layer::add(next, next->z(), next->tag());
}

void ScrollView::add(Node* child, int z, int tag) { container_->add(child, z, tag); }

// A view 100 high with content 300 high lets y run from -200 to 0. With content 40 high both ends
// are 60 if it hangs from the top, and 0 if it stands on the bottom.
Point ScrollView::minOffset() const {
  const Point spare(size().width - contentSize().width, size().height - contentSize().height);
  const bool hangs = direction_ != Direction::Horizontal && hangsFromTop();
  return {std::min(spare.x, 0.0f), hangs ? spare.y : std::min(spare.y, 0.0f)};
}

Point ScrollView::maxOffset() const { return {0, std::max(minOffset().y, 0.0f)}; }

Point ScrollView::alongDirection(Point change) const {
  return {direction_ == Direction::Vertical ? 0 : change.x,
          direction_ == Direction::Horizontal ? 0 : change.y};
}

// An axis that doesn't scroll keeps the value that code gave it.
Point ScrollView::clamped(Point offset) const {
  const Point least = minOffset(), greatest = maxOffset();
  if (direction_ != Direction::Vertical) offset.x = std::clamp(offset.x, least.x, greatest.x);
  if (direction_ != Direction::Horizontal) offset.y = std::clamp(offset.y, least.y, greatest.y);
  return offset;
}

void ScrollView::moveContainer(Point to) {
  if (to == offset()) return;
  container_->setPosition(to);
  offsetChanged();
  scrollListener_(*this);
}

void ScrollView::glide(Tick step) {
  unschedule(kGlideKey);
  schedule(kGlideKey, 0, std::move(step));
}

void ScrollView::setOffset(Point offset) {
  unschedule(kGlideKey);
  moveContainer(offset);
}

void ScrollView::setOffset(Point target, double seconds) {
  if (seconds <= 0) return setOffset(target);
  // Each step interpolates from the starting offset, so rounding doesn't add up: 0.05 s of 0.15 is
  // a third of the way. The last step lands exactly on the target, and `setOffset` takes the
  // schedule off.
  glide([this, from = offset(), target, seconds, passed = 0.0](float step) mutable {
    passed += step;
    if (passed + kTimeTolerance >= seconds) return setOffset(target);
    moveContainer(from + (target - from) * static_cast<float>(passed / seconds));
  });
}

void ScrollView::relocate(bool animated) {
  const Point inside = clamped(offset());
  if (inside != offset()) setOffset(inside, animated ? kSpringBackSeconds : 0);
}

// Beyond an end the content shows half of what was pulled. That half is first doubled back, then
// the change is added and the excess halved again: 20 points beyond and a change of 10 make 50,
// shown as 25. So a pull ends at the same place however many events it is split into.
void ScrollView::pull(Point change) {
  const Point edge = clamped(offset());
  const Point unhindered = edge + (offset() - edge) / kOvershootRate + change;
  const Point inside = clamped(unhindered);
  moveContainer(bounce_ ? inside + (unhindered - inside) * kOvershootRate : inside);
}

void ScrollView::fling(Point startSpeed) {
  glide([this, speed = startSpeed](float step) mutable {
    const Point free = offset() + speed * step;
    // Scaled by the step's length, so the slowdown doesn't depend on the frame rate: a step of
    // 1/30 s keeps 0.95 squared, about 0.9.
    speed = speed * std::pow(kSpeedKeptPerFrame, step * kFramesPerSecond);
    // Meeting an end takes the speed out of that axis.
    const Point inside = clamped(free);
    if (inside.x != free.x) speed.x = 0;
    if (inside.y != free.y) speed.y = 0;
    const bool stops = speed.length() < kStopSpeed;
    // Comes before `pull`, whose listener may start a glide of its own. The check below then finds
    // that one scheduled and leaves it alone.
    if (stops) unschedule(kGlideKey);
    pull(free - offset());
    if (stops && !isScheduled(kGlideKey)) relocate(true);
  });
}

void ScrollView::onExit() {
  Layer::onExit();
  if (std::exchange(drag_, std::nullopt)) relocate(true);
}

void ScrollView::visit(Painter& painter) {
  if (!isVisible()) return;
  painter.pushClip(window());
  Layer::visit(painter);
  painter.popClip();
}

bool ScrollView::onTouchBegan(Touch& touch) {
  if (!isHitAt(touch.location)) return false;
  unschedule(kGlideKey);
  // The newest finger takes over, so one whose end the owner did not pass on never blocks the view.
  drag_ = Drag{.finger = touch.id, .start = touch.location, .followedTo = touch.in(this)};
  drag_->note(drag_->followedTo);
  return true;
}

void ScrollView::onTouchMoved(Touch& touch) {
  if (!follows(touch)) return;
  const Point place = touch.in(this);
  drag_->note(place);
  if (!drag_->moved) {
    if (touch.location.distanceTo(drag_->start) <= kDragThreshold) return;
    drag_->moved = true;
    touches().announceScroll(*this, touch);
    // The announcement can lead to code that ends this drag, after which `drag_` must not be read.
    if (!follows(touch)) return;
  }
  // `followedTo` stood still below the threshold, so the first pull makes up the whole way since
  // the finger landed.
  pull(alongDirection(place - std::exchange(drag_->followedTo, place)));
}

void ScrollView::onTouchEnded(Touch& touch) {
  if (!follows(touch)) return;
  drag_->note(touch.in(this));
  // The lift itself may bring a distant place that no move reported, so a tap needs this distance
  // check besides `moved`.
  const bool moved = drag_->moved, stayedPut = touch.location.distanceTo(drag_->start) <= kDragThreshold;
  const Point speed = alongDirection(drag_->speed());
  // Reset before anything below runs foreign code, which thus finds no finger down.
  drag_.reset();
  if (moved && speed.length() >= kStopSpeed && clamped(offset()) == offset()) return fling(speed);
  relocate(true);
  if (!moved && stayedPut && isHitAt(touch.location)) tapped(touch);
}

void ScrollView::onTouchCancelled(Touch& touch) {
  if (!follows(touch)) return;
  drag_.reset();
  relocate(true);
}

}  // namespace engine

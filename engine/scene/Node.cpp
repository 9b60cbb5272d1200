/*
 * Keeps nodes in a tree with children ordered by z, and carries stage entry, drawing, placement
 * and opacity down it. A parent holds its children by `Ref`, while a child points back with a
 * plain pointer. Changes to placement or look mark a subtree stale, and `refresh` works the world
 * values out when they are next needed. Schedules and actions go to the node's own timeline or
 * else the director's; touch handling is enlisted only while the node is on stage.
 */
#include "engine/scene/Node.h"

#include <algorithm>
#include <map>
#include <numbers>

#include "engine/scene/Director.h"
#include "engine/scene/Layer.h"

namespace engine {
namespace {

constexpr std::string_view kUpdateKey = "Node::update";

}  // namespace

// What few nodes carry.
struct Node::Notes {
  std::any value;
  std::map<std::string, Attribute, std::less<>> attributes;
};

Node::Node() = default;

Node::~Node() {
  // Children held elsewhere outlive this node, so their plain back pointers must be cleared.
  for (const Ref<Node>& child : children_) {
    child->parent_ = nullptr;
    child->invalidate();
  }
}

void Node::add(Node* child) {
  if (child) add(child, child->z_, child->tag_);
}

void Node::add(Node* child, int z) {
  if (child) add(child, z, child->tag_);
}

void Node::add(Node* child, int z, int tag) {
  // `isWithin` counts the node itself, so this refuses adding a node to itself or to anything
  // below it, which would close a circle.
  if (!child || isWithin(*child)) return;
  // Keeps the child alive between leaving its old parent and joining this one.
  const Ref<Node> held = child;
  // `KeepRunning` lets schedules and actions survive the move.
  child->remove(KeepRunning);
  // Its `onExit` may have given it another place, or put this node below it.
  if (child->parent_ || isWithin(*child)) return;
  child->z_ = z;
  child->tag_ = tag;
  child->parent_ = this;
  child->invalidate();
  insert(held);
  child->enterStage();
}

void Node::insert(Ref<Node> child) {
  // Finds the place after all siblings of the same z: a child of z 0 joining 0, 0, 1 becomes the
  // third, in front of its equals.
  const auto behind = std::upper_bound(children_.begin(), children_.end(), child->z_,
                                       [](int z, const Ref<Node>& other) { return z < other->z_; });
  children_.insert(behind, std::move(child));
}

void Node::remove(Removal removal) {
  if (!parent_) return;
  // The director's reference keeps the node alive to the end of the step, even if its parent held
  // the last other one.
  director().leavers_.push_back(this);
  // Each removal takes a new number, so a nested one, called from a hook below, shows as a
  // difference afterwards.
  const unsigned thisRemoval = ++removals_;
  leaveStage();
  if (removal == CleanUp) cleanUp();
  // A hook that has taken the node out or moved it meanwhile has the last word.
  if (removals_ != thisRemoval) return enterStage();
  auto& siblings = std::exchange(parent_, nullptr)->children_;
  // Searching from the back finds the node at once when `removeAll` takes the last child first.
  // The base of a reverse iterator lies one past its element, hence the - 1.
  siblings.erase(std::find(siblings.rbegin(), siblings.rend(), this).base() - 1);
  invalidate();
}

void Node::removeChild(int tag, Removal removal) {
  if (Node* found = child(tag)) found->remove(removal);
}

void Node::removeAll(Removal removal) {
  // Goes through a copy, because removal changes `children_`, and checks the parent again, because
  // a hook may have moved a later child.
  for (const Ref<Node>& child : std::vector(children_.rbegin(), children_.rend()))
    if (child->parent_ == this && !isPart(*child)) child->remove(removal);
}

void Node::cleanUp() {
  unscheduleAll();
  stopActions();
  for (const Ref<Node>& child : children_) child->cleanUp();
}

Node* Node::child(int tag) const {
  for (const Ref<Node>& child : children_)
    if (child->tag_ == tag) return child;
  return nullptr;
}

bool Node::isWithin(const Node& node) const { return this == &node || (parent_ && parent_->isWithin(node)); }

// Lists both paths up to the root and strips the ancestors they share. What remains at the back
// are the two branches that part ways, and their z and order among siblings decide.
bool Node::isInFrontOf(const Node& node) const {
  std::vector<const Node*> mine, others;
  for (const Node* above = this; above; above = above->parent_) mine.push_back(above);
  for (const Node* above = &node; above; above = above->parent_) others.push_back(above);
  while (!mine.empty() && !others.empty() && mine.back() == others.back()) {
    mine.pop_back();
    others.pop_back();
  }
  if (others.empty()) return true;
  // A node is drawn after its children below z 0.
  if (mine.empty()) return others.back()->z_ < 0;
  if (mine.back()->z_ != others.back()->z_) return mine.back()->z_ > others.back()->z_;
  const Node* parent = mine.back()->parent_;
  // Two separate trees have no common order.
  if (!parent) return false;
  // With equal z the later sibling is in front, so whichever turns up first is the one behind.
  for (const Ref<Node>& child : parent->children_) {
    if (child == others.back()) return true;
    if (child == mine.back()) return false;
  }
  return false;
}

void Node::setZ(int z) {
  if (z == std::exchange(z_, z) || !parent_) return;
  // Holds the node while it is out of the list. It goes back in front of its equals in z.
  const Ref<Node> held = this;
  std::erase(parent_->children_, held);
  parent_->insert(held);
}

void Node::onEnter() {
  // Set before the children enter, since `enterStage` asks whether the parent is on stage.
  onStage_ = true;
  if (touchMode_ != TouchMode::Off) touches().enlist(*this);
  if (cover_ != Cover::Nothing) touches().enlistPage(*this);
  // The hooks may add and remove children, and take this node off the stage again.
  for (const Ref<Node>& child : std::vector(children_)) child->enterStage();
}

void Node::onExit() {
  // Cleared first, so that a child still belonging to this node cannot enter again below.
  onStage_ = false;
  if (touchMode_ != TouchMode::Off) touches().withdraw(*this);
  if (cover_ != Cover::Nothing) touches().withdrawPage(*this);
  for (const Ref<Node>& child : std::vector(children_)) {
    if (child->parent_ != this) continue;
    child->leaveStage();
    child->enterStage();  // if a hook has moved it to a parent that stays
  }
}

// A node that is moved while its `onExit` runs enters only after that has returned.
void Node::enterStage() {
  if (parent_ && parent_->onStage_ && !onStage_ && !leaving_) onEnter();
}

void Node::leaveStage() {
  if (!onStage_ || leaving_) return;
  // Stops a hook that removes the node from starting `onExit` a second time.
  leaving_ = true;
  onExit();
  leaving_ = false;
}

void Node::visit(Painter& painter) {
  if (!visible_) return;
  size_t next = 0;
  // The children are in z order, so one pass does: those below 0, then the node itself, then the
  // rest.
  for (; next < children_.size() && children_[next]->z_ < 0; ++next) children_[next]->visit(painter);
  draw(painter);
  for (; next < children_.size(); ++next) children_[next]->visit(painter);
}

template <class Value>
void Node::change(Value& member, Value value) {
  // An unchanged value keeps the cached world values of the whole subtree.
  if (member == value) return;
  member = value;
  invalidate();
}

void Node::setPosition(Point position) { change(position_, position); }
void Node::setAnchor(Point anchor) { change(anchor_, anchor); }
void Node::setPositionByAnchor(bool byAnchor) { change(positionByAnchor_, byAnchor); }
void Node::setSize(Size size) { change(size_, size); }
void Node::setRotation(float degrees) { change(rotation_, degrees); }
void Node::setTurn(float degrees) { change(turn_, degrees); }
// Clamped before narrowing: 300 becomes 255, whereas a bare cast would give 44.
void Node::setOpacity(int opacity) { change(opacity_, static_cast<uint8_t>(std::clamp(opacity, 0, 255))); }
void Node::setColor(Color color) { change(color_, color); }
void Node::setGrey(bool grey) { change(grey_, grey); }
void Node::setFadeChildren(bool fade) { change(fadeChildren_, fade); }

void Node::setScale(float x, float y) {
  change(scaleX_, x);
  change(scaleY_, y);
}

Transform Node::transform() const {
  const Point pivot(anchor_.x * size_.width, anchor_.y * size_.height);
  // A turn shows as a narrower width: 60 degrees halves it, and 180 degrees gives -1, a mirror
  // image.
  const float facing = turn_ == 0 ? 1 : std::cos(turn_ * std::numbers::pi_v<float> / 180);
  Transform toParent =
      Transform::of(positionByAnchor_ ? position_ : position_ + pivot, rotation_, scaleX_ * facing, scaleY_);
  // Scaling and rotation go about the pivot, so the origin is moved to where they carry the
  // corner. With size 100 by 50, a central anchor, scale 2 and the anchor placed at 10, 10, the
  // corner lands on -90, -40.
  const Point origin = toParent.apply(-pivot);
  toParent.tx = origin.x;
  toParent.ty = origin.y;
  return toParent;
}

void Node::invalidate() {
  // Relies on everything below a stale node being stale too, so a node must not be refreshed
  // before its parent.
  if (stale_) return;
  stale_ = true;
  for (const Ref<Node>& child : children_) child->invalidate();
}

void Node::refresh() const {
  world_ = parent_ ? parent_->worldTransform() * transform() : transform();
  // The parent's own opacity counts only if it fades its children; otherwise they get what it
  // inherited itself. Its field is read directly, so the parent must be up to date by this point.
  inheritedOpacity_ = !parent_                 ? 255
                      : parent_->fadeChildren_ ? parent_->drawnOpacity()
                                               : parent_->inheritedOpacity_;
  // Skips 0 when the counter wraps, so a refreshed node never has version 0.
  if (++version_ == 0) version_ = 1;
  stale_ = false;
}

int Node::drawnOpacity() const {
  if (stale_) refresh();
  return opacity_ * inheritedOpacity_ / 255;
}

bool Node::isShown() const { return visible_ && (!parent_ || parent_->isShown()); }

Node::Notes& Node::notes() {
  if (!notes_) notes_ = std::make_unique<Notes>();
  return *notes_;
}

void Node::setValue(std::any value) { notes().value = std::move(value); }

const std::any& Node::anyValue() const {
  // A shared empty value gives nodes without notes something lasting to refer to.
  static const std::any none;
  return notes_ ? notes_->value : none;
}

void Node::setAttribute(std::string_view key, Attribute value) {
  notes().attributes.insert_or_assign(std::string(key), std::move(value));
}

const Node::Attribute* Node::attribute(std::string_view key) const {
  if (!notes_) return nullptr;
  const auto found = notes_->attributes.find(key);
  return found == notes_->attributes.end() ? nullptr : &found->second;
}

Timeline& Node::timeline() const { return timeline_ ? *timeline_ : director().timeline(); }

void Node::setTimeline(Timeline* timeline) {
  // Held because the assignment may drop the last reference, and `handOver` still needs the old
  // timeline. Null falls back to the director's, so the timelines in effect are compared.
  const Ref<Timeline> old = &this->timeline();
  timeline_ = timeline;
  if (knownToTimeline_ && old != &this->timeline()) old->handOver(*this, this->timeline());
}

void Node::everyFrame(bool on) {
  if (on)
    schedule(kUpdateKey, 0, [this](float seconds) { update(seconds); });
  else
    unschedule(kUpdateKey);
}

void Node::schedule(std::string_view key, double interval, Tick tick, ScheduleOptions options) {
  timeline().schedule(this, key, interval, std::move(tick), options);
}

void Node::once(std::string_view key, double delay, Tick tick) {
  schedule(key, delay, std::move(tick), {.repeat = 0});
}

void Node::unschedule(std::string_view key) { timeline().unschedule(this, key); }

void Node::unscheduleAll() {
  if (knownToTimeline_) timeline().unscheduleAll(this);
}

bool Node::isScheduled(std::string_view key) const { return timeline().isScheduled(this, key); }

void Node::run(const Action& action) { timeline().run(*this, action); }

void Node::stop(int actionTag) { timeline().stop(*this, actionTag); }

void Node::stopActions() {
  if (knownToTimeline_) timeline().stop(*this, std::nullopt);
}

bool Node::isRunning(int actionTag) const { return timeline().isRunning(*this, actionTag); }

bool Node::hasActions() const { return timeline().isRunning(*this, std::nullopt); }

void Node::setTouch(TouchMode mode) {
  if (mode == touchMode_) return;
  // Withdrawn under the old mode and enlisted again under the new one. Off stage only the mode is
  // stored, and `onEnter` enlists later.
  if (touchMode_ != TouchMode::Off) touches().withdraw(*this);
  touchMode_ = mode;
  if (onStage_ && mode != TouchMode::Off) touches().enlist(*this);
}

void Node::setCover(Cover cover) {
  const Cover old = std::exchange(cover_, cover);
  // Only a change to or from `Nothing` alters the list; between the other kinds the new value is
  // enough, as `coversAt` reads it each time.
  if (!onStage_ || (old == Cover::Nothing) == (cover == Cover::Nothing)) return;
  if (cover == Cover::Nothing)
    touches().withdrawPage(*this);
  else
    touches().enlistPage(*this);
}

bool Node::coversAt(Point world) const {
  if (cover_ == Cover::Box) return isHitAt(world);
  return cover_ == Cover::Screen && isShown();
}

int Node::touchPriority() const {
  if (touchPriority_ || !inheritsTouchPriority_) return touchPriority_.value_or(0);
  // The nearest layer above with a priority of its own decides; other nodes are passed over, even
  // if they have one.
  for (const Node* above = parent_; above; above = above->parent_)
    if (above->touchPriority_ && as<Layer>(above)) return *above->touchPriority_;
  return 0;
}

bool Node::isExposedAt(Point world) const {
  for (const Node* above = parent_; above; above = above->parent_)
    if (above->clipsAt(world)) return false;
  return isShown();
}

bool Node::isHitAt(Point world) const {
  // The point is brought into the node's own space, so the plain box test holds for rotated and
  // scaled nodes too.
  return Rect({}, size_).contains(toLocal(world)) && isExposedAt(world);
}

}  // namespace engine

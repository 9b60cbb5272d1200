/*
 * Turns fingers that land, move and lift into calls on nodes. Who hears of a finger is settled
 * once, when it lands, from the enlisted nodes, their priorities and the page that covers the
 * point; the result is kept with the finger, and later events only look it up. Registrations are
 * shared between the main list and the held fingers, so withdrawing a node silences it in both.
 * Opening and closing pages is counted, which lets a quick second tap be ignored when the first
 * one changed the pages.
 */
#include "engine/scene/Touch.h"

#include <algorithm>

#include "engine/scene/Node.h"

namespace engine {
namespace {

// Two taps this close are one gesture to the hand.
constexpr std::chrono::milliseconds kDoubleTapTime{300};
constexpr float kDoubleTapDistance = 40;

}  // namespace

Point Touch::in(const Node* node) const { return node ? node->toLocal(location) : location; }

// One registration. It is emptied when withdrawn, so that whoever still holds it passes it by.
struct TouchDispatcher::Handler {
  Weak<Node> node;
};

// A finger that is down, and who hears of it.
struct TouchDispatcher::Held {
  Touch touch;
  // None for the second of two quick taps that is not to count.
  std::optional<uint64_t> pageChanges;
  std::vector<std::shared_ptr<Handler>> claimers, multiHandlers;
};

TouchDispatcher::TouchDispatcher() = default;
TouchDispatcher::~TouchDispatcher() = default;

void TouchDispatcher::add(Node* node, int priority, TouchClaim claim) {
  node->setTouchPriority(priority);
  node->setTouchClaim(claim);
  node->setTouch(TouchMode::Single);
  // `enlist` passes over a node that is already listed, so this holds whether or not `setTouch`
  // has registered it.
  enlist(*node);
}

void TouchDispatcher::remove(Node* node) { node->setTouch(TouchMode::Off); }

bool TouchDispatcher::contains(const Node* node) const {
  return std::any_of(handlers_.begin(), handlers_.end(),
                     [node](const auto& handler) { return handler->node == node; });
}

void TouchDispatcher::enlist(Node& node) {
  if (contains(&node)) return;
  // A node keeps its first number when it is enlisted again, and with it its place among equals.
  if (node.touchOrder_ == 0) node.touchOrder_ = ++registrations_;
  handlers_.push_back(std::make_shared<Handler>(Handler{&node}));
}

void TouchDispatcher::withdraw(const Node& node) {
  std::erase_if(handlers_, [&node](const auto& handler) {
    // Held fingers and walks in progress share this entry, so erasing it from the list alone would
    // not stop their calls.
    if (handler->node == &node) handler->node.reset();
    return !handler->node;
  });
}

void TouchDispatcher::enlistPage(Node& page) {
  pages_.emplace_back(&page);
  ++pageChanges_;
}

void TouchDispatcher::withdrawPage(const Node& page) {
  std::erase_if(pages_, [&page](const Weak<Node>& other) { return !other || other == &page; });
  ++pageChanges_;
}

std::vector<Node*> TouchDispatcher::holdersOf(int finger) const {
  std::vector<Node*> holders;
  for (const auto& held : down_) {
    if (held->touch.id != finger) continue;
    for (const auto& claimer : held->claimers)
      if (claimer->node) holders.push_back(claimer->node.get());
  }
  return holders;
}

Node* TouchDispatcher::pageAt(Point at) const {
  Node* uppermost = nullptr;
  for (const Weak<Node>& page : pages_) {
    if (page && page->coversAt(at) && (!uppermost || page->isInFrontOf(*uppermost))) uppermost = page.get();
  }
  return uppermost;
}

bool TouchDispatcher::reaches(const Node& node, Point at) const {
  const Node* page = pageAt(at);
  return !page || node.isInFrontOf(*page);
}

bool TouchDispatcher::isSecondOfTwo(Point at) const {
  // Time runs from the lift of the first tap to the landing of the second. Without a page change
  // in between, quick taps all count.
  return lastTap_ && lastTap_->pageChanges != pageChanges_ &&
         clock().steady() - lastTap_->time < kDoubleTapTime &&
         at.distanceTo(lastTap_->place) < kDoubleTapDistance;
}

std::vector<std::shared_ptr<TouchDispatcher::Handler>> TouchDispatcher::uncovered(TouchMode mode, Point at) {
  auto handlers = inServingOrder(mode);
  // A page shuts out what is neither inside it nor drawn after it. Nodes that merely watch are
  // exempt.
  if (const Node* page = pageAt(at)) {
    std::erase_if(handlers, [page](const auto& handler) {
      return handler->node->touchClaim() != Watch && !handler->node->isInFrontOf(*page);
    });
  }
  return handlers;
}

std::vector<std::shared_ptr<TouchDispatcher::Handler>> TouchDispatcher::inServingOrder(TouchMode mode) {
  // Working on a copy lets the hooks enlist and withdraw nodes during a walk. Entries without a
  // node must go before the sort, which reads through them.
  auto serving = handlers_;
  std::erase_if(serving, [mode](const auto& handler) {
    return !handler->node || !handler->node->isOnStage() || handler->node->touchMode() != mode;
  });
  std::sort(serving.begin(), serving.end(), [](const auto& a, const auto& b) {
    const int first = a->node->touchPriority(), second = b->node->touchPriority();
    // The lower priority number goes first; among equals the later registration does, so a child
    // numbered 6 is asked before its parent numbered 5.
    return first != second ? first < second : a->node->touchOrder_ > b->node->touchOrder_;
  });
  return serving;
}

void TouchDispatcher::began(std::span<const Finger> fingers) {
  lastLanding_ = clock().steady();
  // A finger that lands twice has lost its end somewhere.
  cancelled(fingers);
  HeldFingers landed;
  for (const Finger& finger : fingers) {
    const auto held = std::make_shared<Held>(Held{Touch(finger.id, finger.location)});
    // An ignored tap is held too, so that its moves and end find an entry, though one with no
    // listeners.
    down_.push_back(held);
    if (isSecondOfTwo(finger.location)) continue;
    landed.push_back(held);
    // Noted before any hook runs, so a page that `onTouchBegan` opens counts as a change since
    // this landing.
    held->pageChanges = pageChanges_;
    // Filled before `offer`, which empties it again when a node swallows the finger.
    held->multiHandlers = uncovered(TouchMode::Multi, finger.location);
    offer(*held, uncovered(TouchMode::Single, finger.location));
  }
  tellMulti(landed, &Node::onTouchesBegan);
}

void TouchDispatcher::offer(Held& finger, const std::vector<std::shared_ptr<Handler>>& handlers) {
  for (const auto& handler : handlers) {
    const Ref<Node> node = handler->node.lock();
    if (!node || !node->onTouchBegan(finger.touch)) continue;
    finger.claimers.push_back(handler);
    // Nodes further down are not asked, but those that claimed the finger earlier without
    // swallowing it go on hearing of it.
    if (node->touchClaim() == Swallow) return finger.multiHandlers.clear();
  }
}

void TouchDispatcher::moved(std::span<const Finger> fingers) {
  tell(follow(fingers), &Node::onTouchMoved, &Node::onTouchesMoved);
}

void TouchDispatcher::ended(std::span<const Finger> fingers) {
  const HeldFingers lifted = follow(fingers);
  for (const auto& held : lifted) {
    // An ignored tap leaves the record alone, so a third tap is still measured against the first:
    // at 200 ms a tap may be ignored, at 350 ms it counts.
    if (held->pageChanges) lastTap_ = Tap{held->touch.location, clock().steady(), *held->pageChanges};
  }
  finish(lifted, &Node::onTouchEnded, &Node::onTouchesEnded);
}

void TouchDispatcher::cancelled(std::span<const Finger> fingers) {
  finish(follow(fingers), &Node::onTouchCancelled, &Node::onTouchesCancelled);
}

void TouchDispatcher::cancelAll() {
  std::vector<Finger> fingers;
  // Copied first, because `cancelled` takes entries out of `down_`.
  for (const auto& held : down_) fingers.push_back({held->touch.id, held->touch.location});
  cancelled(fingers);
}

TouchDispatcher::HeldFingers TouchDispatcher::follow(std::span<const Finger> fingers) {
  HeldFingers followed;
  for (const Finger& finger : fingers) {
    for (const auto& held : down_) {
      if (held->touch.id != finger.id) continue;
      held->touch.moveTo(finger.location);
      followed.push_back(held);
    }
  }
  return followed;
}

void TouchDispatcher::finish(const HeldFingers& fingers, void (Node::*single)(Touch&),
                             void (Node::*multi)(Touches)) {
  // The fingers leave `down_` before the hooks run, so a hook that calls `cancelAll` does not end
  // them twice.
  for (const auto& held : fingers) std::erase(down_, held);
  tell(fingers, single, multi);
}

void TouchDispatcher::tell(const HeldFingers& fingers, void (Node::*single)(Touch&),
                           void (Node::*multi)(Touches)) {
  for (const auto& held : fingers)
    for (const auto& claimer : held->claimers)
      if (const Ref<Node> node = claimer->node.lock()) (*node.*single)(held->touch);
  tellMulti(fingers, multi);
}

void TouchDispatcher::tellMulti(const HeldFingers& fingers, void (Node::*hook)(Touches)) {
  const auto heard = [](const auto& held) { return !held->multiHandlers.empty(); };
  if (std::none_of(fingers.begin(), fingers.end(), heard)) return;
  // Each node gets one call with all of its fingers. A node that was withdrawn and enlisted again
  // has a new entry, which matches no finger that landed before.
  for (const auto& handler : inServingOrder(TouchMode::Multi)) {
    std::vector<Touch*> its;
    for (const auto& held : fingers)
      if (std::count(held->multiHandlers.begin(), held->multiHandlers.end(), handler))
        its.push_back(&held->touch);
    const Ref<Node> node = handler->node.lock();
    if (node && !its.empty()) (*node.*hook)(its);
  }
}

void TouchDispatcher::announceScroll(Node& view, Touch& touch) {
  // The copy keeps the walk sound when a hook ends or cancels fingers.
  for (const auto& held : HeldFingers(down_)) {
    if (held->touch.id != touch.id) continue;
    for (const auto& claimer : held->claimers)
      if (const Ref<Node> node = claimer->node.lock()) node->onScrollBegan(view, held->touch);
  }
}

void TouchDispatcher::clear() {
  // No node is told that its finger is gone. The counters run on, since nodes that live on keep
  // the order numbers they were given.
  handlers_.clear();
  down_.clear();
  pages_.clear();
  lastTap_.reset();
  lastLanding_.reset();
}

TouchDispatcher& touches() {
  // Never deleted, so objects destroyed at program exit can still reach it.
  static auto* const instance = new TouchDispatcher;
  return *instance;
}

}  // namespace engine

#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace engine {

class Node;

// One finger, the same object from the moment it lands until it lifts or is cancelled. A node that leaves
// the stage does not hear that end, so it keeps a finger's id or a copy, never its address. Code may also
// make one and feed it to a node's own hooks.
struct Touch {
  Touch(int id, Point at) : id(id), location(at), previous(at), start(at) {}

  void moveTo(Point at) { previous = std::exchange(location, at); }
  Point delta() const { return location - previous; }
  // The location in a node's own space; on the screen for null.
  Point in(const Node* node) const;

  int id;
  Point location, previous, start;
};

// The fingers of one event.
using Touches = std::span<Touch* const>;

enum class TouchMode { Off, Single, Multi };

// Whether a finger that a single-touch handler claims is kept from the handlers after it. One that watches
// claims none, but is asked of every finger, also where a page covers it.
enum TouchClaim { Swallow, Pass, Watch };

// What a page keeps fingers from: nothing, so that it is none; whatever is drawn below its own box; or
// whatever is drawn below it, all over the screen.
enum class Cover : uint8_t { Nothing, Box, Screen };

// What a host reports of one finger.
struct Finger {
  int id;
  Point location;
};

// Hands fingers to the nodes that asked for them: single-touch handlers first, the lowest priority first and
// among equals the newest; then multi-touch handlers. Nodes are held weakly and asked only while on stage.
// What a page covers where the finger lands is not asked at all, whatever its priority. Nor is anyone of the
// second of two quick taps, when the first has opened or closed a page: the player meant what was there
// before.
class TouchDispatcher {
 public:
  TouchDispatcher();
  ~TouchDispatcher();

  // Registers a single-touch handler, or changes its priority and claim. The node keeps both.
  void add(Node* node, int priority, TouchClaim claim);
  // Like `setTouch(TouchMode::Off)`: the node hears nothing more, not even the end of a finger that it holds.
  void remove(Node* node);
  bool contains(const Node* node) const;

  void began(std::span<const Finger> fingers);
  void moved(std::span<const Finger> fingers);
  void ended(std::span<const Finger> fingers);
  void cancelled(std::span<const Finger> fingers);
  void cancelAll();

  // Tells everyone who holds this finger that `view` has begun to scroll with it.
  void announceScroll(Node& view, Touch& touch);

  // The single-touch handlers that hold this finger.
  std::vector<Node*> holdersOf(int finger) const;
  // The uppermost page that covers this point of the screen; null without one.
  Node* pageAt(Point at) const;
  // Whether a finger that lands there is offered to the node, as it is in the page there or drawn above it.
  bool reaches(const Node& node, Point at) const;
  // Whether a tap there now would be the second of two quick ones that doesn't count.
  bool isSecondOfTwo(Point at) const;

  // When a finger last landed, on the steady clock; none before the first.
  std::optional<Clock::Duration> lastLanding() const { return lastLanding_; }

  // Forgets all handlers and fingers.
  void clear();

 private:
  friend class Node;
  struct Handler;
  struct Held;
  struct Tap {
    Point place;
    Clock::Duration time{};
    // As many pages had come and gone when it landed.
    uint64_t pageChanges = 0;
  };
  using HeldFingers = std::vector<std::shared_ptr<Held>>;

  void enlist(Node& node);
  // Takes the node off the list and off the fingers that are down.
  void withdraw(const Node& node);
  void enlistPage(Node& page);
  void withdrawPage(const Node& page);
  std::vector<std::shared_ptr<Handler>> inServingOrder(TouchMode mode);
  std::vector<std::shared_ptr<Handler>> uncovered(TouchMode mode, Point at);
  HeldFingers follow(std::span<const Finger> fingers);
  void finish(const HeldFingers& fingers, void (Node::*single)(Touch&), void (Node::*multi)(Touches));
  void tell(const HeldFingers& fingers, void (Node::*single)(Touch&), void (Node::*multi)(Touches));
  void offer(Held& finger, const std::vector<std::shared_ptr<Handler>>& handlers);
  void tellMulti(const HeldFingers& fingers, void (Node::*hook)(Touches));

  std::vector<std::shared_ptr<Handler>> handlers_;
  HeldFingers down_;
  uint64_t registrations_ = 0;

  std::vector<Weak<Node>> pages_;
  uint64_t pageChanges_ = 0;
  std::optional<Tap> lastTap_;
  std::optional<Clock::Duration> lastLanding_;
};

TouchDispatcher& touches();

}  // namespace engine

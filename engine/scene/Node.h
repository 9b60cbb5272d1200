#pragma once

#include <any>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"
#include "engine/scene/Action.h"
#include "engine/scene/Timeline.h"
#include "engine/scene/Touch.h"

namespace engine {

class Painter;

// Whether a node that is taken out loses its schedules and actions or keeps them until it enters again.
enum Removal { CleanUp, KeepRunning };

// Anything that has a place on the screen. It owns its children, and can be scheduled, run actions and take
// fingers while it is on stage.
class Node : public Object {
 public:
  static constexpr int kNoTag = -1;

  Node();
  ~Node() override;
  static Ref<Node> create() { return make<Node>(); }
  virtual bool init() { return true; }

  // The tree. Children are kept in drawing order: by z, equal z in the order of adding. Adding null does
  // nothing; adding a node that has a parent takes it from there, and its schedules and actions go on.
  void add(Node* child);
  void add(Node* child, int z);
  virtual void add(Node* child, int z, int tag);
  // A node that is taken out leaves the stage at once and lives until the end of the step.
  void remove(Removal removal = CleanUp);
  void removeChild(int tag, Removal removal = CleanUp);
  // Leaves the children that a control is made of.
  void removeAll(Removal removal = CleanUp);
  virtual bool isPart(const Node& child) const { return false; }
  // The first with this tag in drawing order; null when there is none or it is no `T`.
  Node* child(int tag) const;
  template <class T>
  T* child(int tag) const {
    return as<T>(child(tag));
  }
  const std::vector<Ref<Node>>& children() const { return children_; }
  Node* parent() const { return parent_; }
  // Whether this is `node` or lies below it.
  bool isWithin(const Node& node) const;
  // Whether it lies in that node or is drawn after it.
  bool isInFrontOf(const Node& node) const;
  bool isOnStage() const { return onStage_; }

  int z() const { return z_; }
  void setZ(int z);
  int tag() const { return tag_; }
  void setTag(int tag) { tag_ = tag; }

  // Place. Scale and rotation (degrees, clockwise) turn about the anchor, a fraction of the size.
  Point position() const { return position_; }
  virtual void setPosition(Point position);
  void setX(float x) { setPosition({x, position_.y}); }
  void setY(float y) { setPosition({position_.x, y}); }
  Point anchor() const { return anchor_; }
  void setAnchor(Point anchor);
  // When false, as in layers, the position means the lower left corner.
  void setPositionByAnchor(bool byAnchor);
  Size size() const { return size_; }
  virtual void setSize(Size size);
  float scaleX() const { return scaleX_; }
  float scaleY() const { return scaleY_; }
  void setScale(float scale) { setScale(scale, scale); }
  void setScale(float x, float y);
  void setScaleX(float x) { setScale(x, scaleY_); }
  float rotation() const { return rotation_; }
  void setRotation(float degrees);
  // The angle about the upright axis, as of a card being turned over.
  float turn() const { return turn_; }
  void setTurn(float degrees);

  // From the node's own space to its parent's, and to the screen's.
  Transform transform() const;
  const Transform& worldTransform() const {
    if (stale_) refresh();
    return world_;
  }
  Point toWorld(Point local) const { return worldTransform().apply(local); }
  Point toLocal(Point world) const { return worldTransform().inverse().apply(world); }
  // The content box in the parent's space, and on the screen.
  Rect boundingBox() const { return transform().apply(Rect({}, size_)); }
  Rect worldBox() const { return worldTransform().apply(Rect({}, size_)); }

  // Look. Opacity (0 to 255), colour and grey act on the node's own look, not on its children.
  bool isVisible() const { return visible_; }
  virtual void setVisible(bool visible) { visible_ = visible; }
  // Whether it and all nodes above it are visible.
  bool isShown() const;
  int opacity() const { return opacity_; }
  virtual void setOpacity(int opacity);
  Color color() const { return color_; }
  virtual void setColor(Color color);
  bool isGrey() const { return grey_; }
  virtual void setGrey(bool grey);
  // Lets the opacity act on everything below too.
  void setFadeChildren(bool fade);
  // The opacity with what fading nodes above pass down.
  int drawnOpacity() const;
  // Changes whenever the world transform, size, opacity, colour or grey does; never 0. What was computed
  // from them holds while it stays the same.
  uint32_t version() const {
    if (stale_) refresh();
    return version_;
  }

  // Whatever the game wants to find again at this node. `value` gives the fallback for another type.
  void setValue(std::any value);
  const std::any& anyValue() const;
  template <class T>
  T value(T fallback = T()) const {
    const T* held = std::any_cast<T>(&anyValue());
    return held ? *held : fallback;
  }
  using Attribute = std::variant<int, std::string>;
  void setAttribute(std::string_view key, Attribute value);
  // Null when it was never set.
  const Attribute* attribute(std::string_view key) const;

  // Time. What is started off stage begins when the node enters. The timeline is not inherited.
  Timeline& timeline() const;
  void setTimeline(Timeline* timeline);
  // Calls `update` once a step.
  void everyFrame(bool on = true);
  void schedule(std::string_view key, double interval, Tick tick, ScheduleOptions options = {});
  void once(std::string_view key, double delay, Tick tick);
  void unschedule(std::string_view key);
  void unscheduleAll();
  bool isScheduled(std::string_view key) const;
  void run(const Action& action);
  void stop(int actionTag);
  void stopActions();
  bool isRunning(int actionTag) const;
  bool hasActions() const;

  // Fingers. With a mode other than `Off` the node registers whenever it enters, before its children.
  void setTouch(TouchMode mode);
  TouchMode touchMode() const { return touchMode_; }
  void setTouchClaim(TouchClaim claim) { touchClaim_ = claim; }
  TouchClaim touchClaim() const { return touchClaim_; }
  void setTouchPriority(int priority) { touchPriority_ = priority; }
  // What was set; else, for a control, that of the nearest layer above that has one set; else 0.
  int touchPriority() const;
  // Whether the node is shown and no clipping node above it hides this point of the screen.
  bool isExposedAt(Point world) const;
  // Whether a point of the screen lies in the content box, exposed.
  bool isHitAt(Point world) const;
  // A page keeps fingers from what it covers. Its own controls, and what is drawn above it, are not
  // concerned.
  void setCover(Cover cover);
  Cover cover() const { return cover_; }
  // Whether it does so at this point of the screen. A page of another shape than its cover's says so here.
  virtual bool coversAt(Point world) const;

  // Hooks. `onEnter` and `onExit` call the base; `onEnter` does so first. They may add, move and remove
  // any node.
  virtual void onEnter();
  virtual void onExit();
  virtual void update(float seconds) {}
  // Draws the children below z 0, the node itself, then the other children.
  virtual void visit(Painter& painter);
  virtual void draw(Painter& painter) {}
  // Answers true to claim the finger; only claimers hear the rest of it.
  virtual bool onTouchBegan(Touch& touch) { return false; }
  virtual void onTouchMoved(Touch& touch) {}
  virtual void onTouchEnded(Touch& touch) {}
  virtual void onTouchCancelled(Touch& touch) {}
  virtual void onTouchesBegan(Touches touches) {}
  virtual void onTouchesMoved(Touches touches) {}
  virtual void onTouchesEnded(Touches touches) {}
  virtual void onTouchesCancelled(Touches touches) {}
  // A view has begun to scroll with a finger that this node holds. Controls inside it give up their press.
  virtual void onScrollBegan(Node& view, Touch& touch) {}
  // Whether this node clips what is below it away at a point of the screen.
  virtual bool clipsAt(Point world) const { return false; }

 protected:
  // For menus, buttons, views, inputs and widget layers: see `touchPriority`.
  void inheritTouchPriority() { inheritsTouchPriority_ = true; }

 private:
  friend class Director;
  friend class Timeline;
  friend class TouchDispatcher;
  struct Notes;

  void insert(Ref<Node> child);
  void enterStage();
  void leaveStage();
  void cleanUp();
  template <class Value>
  void change(Value& member, Value value);
  void invalidate();
  void refresh() const;
  Notes& notes();

  Node* parent_ = nullptr;
  std::vector<Ref<Node>> children_;
  int z_ = 0;
  bool visible_ = true;

  // Everything below a stale node is stale too.
  mutable bool stale_ = true;
  mutable uint8_t inheritedOpacity_ = 255;
  mutable uint32_t version_ = 0;
  mutable Transform world_;

  Point position_, anchor_;
  Size size_;
  float scaleX_ = 1, scaleY_ = 1, rotation_ = 0, turn_ = 0;
  Color color_;
  uint8_t opacity_ = 255;
  bool positionByAnchor_ = true, grey_ = false, fadeChildren_ = false;

  bool onStage_ = false, leaving_ = false;
  // Lets one removal notice another inside it.
  unsigned removals_ = 0;
  int tag_ = kNoTag;
  std::unique_ptr<Notes> notes_;

  Ref<Timeline> timeline_;
  // Spares the timeline a search for the many nodes that it has never seen.
  bool knownToTimeline_ = false;

  TouchMode touchMode_ = TouchMode::Off;
  TouchClaim touchClaim_ = Swallow;
  Cover cover_ = Cover::Nothing;
  std::optional<int> touchPriority_;
  bool inheritsTouchPriority_ = false;
  // Its place among handlers of equal priority, kept from its first registration on; 0 before.
  uint64_t touchOrder_ = 0;
};

}  // namespace engine

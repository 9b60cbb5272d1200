#pragma once

#include <array>
#include <optional>

#include "engine/scene/Layer.h"
#include "engine/ui/Listener.h"

namespace engine {

enum class Direction { Horizontal, Vertical, Both };

// A window, as large as the node, on a container that the player drags and flings. It claims fingers without
// swallowing them; to scroll from a control in it too, it needs a lower priority number than that control.
// After `setTouch(TouchMode::Off)` its owner may drive it by calling the touch hooks.
class ScrollView : public Layer {
 public:
  // A finger that moves further than this drags; one that doesn't taps.
  static constexpr float kDragThreshold = 10;

  ScrollView();
  // Without a container it makes an empty one.
  static Ref<ScrollView> create(Size viewSize = {}, Node* container = nullptr) {
    return make<ScrollView>(viewSize, container);
  }
  bool init() override { return init({}); }
  bool init(Size viewSize, Node* container = nullptr);

  Node* container() const { return container_; }
  // Its anchor becomes (0, 0).
  void setContainer(Node* container);
  // Puts the child into the container, where it is also to be looked for.
  using Layer::add;
  void add(Node* child, int z, int tag) override;
  bool isPart(const Node& child) const override { return &child == container_.get(); }

  Size viewSize() const { return size(); }
  Size contentSize() const { return container_->size(); }
  void setContentSize(Size size) { container_->setSize(size); }
  // The window on the screen.
  Rect window() const { return worldBox(); }
  // `Both` at the start.
  Direction direction() const { return direction_; }
  virtual void setDirection(Direction direction) { direction_ = direction; }
  // Whether the content may be pulled beyond its ends; on at the start.
  void setBounce(bool bounce) { bounce_ = bounce; }

  // The container's lower left corner in the view. Setting it is not clamped and ends any glide.
  Point offset() const { return container_->position(); }
  void setOffset(Point offset);
  void setOffset(Point offset, double seconds);
  // Vertically the top is in view at the least offset, horizontally the start at the greatest. Both are the
  // same for content that is shorter than the view.
  Point minOffset() const;
  Point maxOffset() const;
  // Brings the offset back between them.
  virtual void relocate(bool animated);
  // Hears every change of offset, also one made by code. One listener; an empty one takes it off.
  void onScroll(Listener<ScrollView&> listener) { scrollListener_ = std::move(listener); }

  // Whether the finger that is down has dragged.
  bool hasMoved() const { return drag_ && drag_->moved; }

  void onExit() override;
  void visit(Painter& painter) override;
  bool clipsAt(Point world) const override { return !window().contains(world); }
  bool onTouchBegan(Touch& touch) override;
  void onTouchMoved(Touch& touch) override;
  void onTouchEnded(Touch& touch) override;
  void onTouchCancelled(Touch& touch) override;

 protected:
  // Before the listener hears of it.
  virtual void offsetChanged() {}
  // The view's finger lifted in the window without having dragged.
  virtual void tapped(Touch& touch) {}
  // Whether content that is shorter than the view hangs from its top or stands on its bottom.
  virtual bool hangsFromTop() const { return true; }

 private:
  // A finger and where it has lately been, in the view's space.
  struct Drag {
    struct Sample {
      double time;
      Point place;
    };
    void note(Point place);
    Point speed() const;

    int finger;
    Point start, followedTo;
    bool moved = false;
    std::array<Sample, 32> samples{};
    size_t sampleCount = 0;
  };

  bool follows(const Touch& touch) const { return drag_ && drag_->finger == touch.id; }
  Point alongDirection(Point change) const;
  Point clamped(Point offset) const;
  void pull(Point change);
  void fling(Point speed);
  void glide(Tick step);
  void moveContainer(Point offset);

  Ref<Node> container_;
  Direction direction_ = Direction::Both;
  bool bounce_ = true;
  std::optional<Drag> drag_;
  Listener<ScrollView&> scrollListener_;
};

}  // namespace engine

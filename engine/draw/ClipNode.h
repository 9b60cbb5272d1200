#pragma once

#include "engine/scene/Node.h"

namespace engine {

// Shows its children only inside a rectangle; outside it they take no touches either.
class ClipNode : public Node {
 public:
  // `clip` is in the node's own space.
  static Ref<ClipNode> create(Rect clip) { return make<ClipNode>(clip); }
  using Node::init;
  bool init(Rect clip);

  Rect clip() const { return clip_; }
  void setClip(Rect clip) { clip_ = clip; }
  // The clip in world space.
  Rect window() const { return worldTransform().apply(clip_); }

  void visit(Painter& painter) override;
  bool clipsAt(Point world) const override { return !window().contains(world); }

 private:
  Rect clip_;
};

}  // namespace engine

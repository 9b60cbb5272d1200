/*
 * Wraps the usual drawing of a node and its children in a clip.
 */
#include "engine/draw/ClipNode.h"

#include "engine/draw/Painter.h"

namespace engine {

bool ClipNode::init(Rect clip) {
  clip_ = clip;
  return true;
}

void ClipNode::visit(Painter& painter) {
  painter.pushClip(window());
  Node::visit(painter);
  painter.popClip();
}

}  // namespace engine

/*
 * Decides which touches an invisible layer swallows. `init` registers the layer for touches at its
 * priority, and `isBlock`, which the two special layers override, answers both for touches and for
 * questions of cover. Points arrive in world coordinates, and the watched node, held weakly, is
 * compared in those of its parent.
 */
#include "Classes/Layers/Common/Toolkit/BlockLayer.h"

#include "Classes/Core/Hooks/Common.h"
#include "engine/ui/ScrollView.h"

namespace game {
namespace {

using namespace engine;

const FillHooks fill([] {
  hook::createBlockLayer = [](int priority) { return Ref<Node>(BlockLayer::create(priority)); };
});

// A node's position and bounding box are in its parent's coordinates; without a parent, the
// world's serve.
Point inParentOf(const Node* node, Point world) {
  return node->parent() ? node->parent()->toLocal(world) : world;
}

}  // namespace

bool BlockLayer::init(int priority) {
  if (!Layer::init()) return false;
  touches().add(this, priority, Swallow);
  setCover(Cover::Screen);
  return true;
}

Ref<BlockNodeLayer> BlockNodeLayer::create(int priority, Node* node) {
  Ref<BlockNodeLayer> layer = make<BlockNodeLayer>(priority);
  layer->setBlockNode(node);
  return layer;
}

bool BlockNodeLayer::isBlock(Point point) const {
  return !node_ || node_->boundingBox().contains(inParentOf(node_.get(), point));
}

Ref<BlockTableViewCellLayer> BlockTableViewCellLayer::create(int priority, ScrollView* tableView) {
  Ref<BlockTableViewCellLayer> layer = make<BlockTableViewCellLayer>(priority);
  layer->setBlockTableView(tableView);
  return layer;
}

void BlockTableViewCellLayer::setBlockTableView(ScrollView* tableView) { tableView_ = tableView; }

bool BlockTableViewCellLayer::isBlock(Point point) const {
  if (!tableView_) return true;
  const Point at = inParentOf(tableView_.get(), point);
  const Rect window(tableView_->position(), tableView_->viewSize());
  if (window.contains(at)) return false;
  // Beside the window, only the strip along which the cells scroll is taken. For a horizontal list
  // with a window from y 100 to 200, a point to its left at y 150 is taken, and one at y 250
  // passes.
  if (tableView_->direction() == Direction::Horizontal) return at.y >= window.y && at.y <= window.top();
  return at.x >= window.x && at.x <= window.right();
}

}  // namespace game

/*
 * Keeps a control's parts in a list beside the ordinary children, so that opacity and grey reach
 * them and `isPart` can tell them apart.
 */
#include "engine/ui/Composite.h"

#include <algorithm>
#include <limits>

namespace engine {

Composite::Composite() { setAnchor({0.5, 0.5}); }

void Composite::setOpacity(int opacity) {
  Node::setOpacity(opacity);
  for (const Ref<Node>& part : parts_) part->setOpacity(opacity);
}

void Composite::setGrey(bool grey) {
  Node::setGrey(grey);
  for (const Ref<Node>& part : parts_) part->setGrey(grey);
}

bool Composite::isPart(const Node& child) const {
  return std::find(parts_.begin(), parts_.end(), &child) != parts_.end();
}

void Composite::addPart(Node* part, Depth depth) {
  if (!part) return;
  parts_.emplace_back(part);
  // A part added to an opaque control keeps the opacity it came with.
  if (opacity() < 255) part->setOpacity(opacity());
  if (isGrey()) part->setGrey(true);
  // Depths count up from the smallest int: `Fill` gets the minimum itself, `Text` the minimum plus
  // 3.
  Node::add(part, std::numeric_limits<int>::min() + static_cast<int>(depth), part->tag());
}

void Composite::removePart(Node* part) {
  if (!part) return;
  if (part->parent() == this) part->remove();
  std::erase(parts_, part);
}

void Composite::center(Node* part) const {
  if (!part) return;
  part->setPositionByAnchor(true);
  part->setAnchor({0.5, 0.5});
  part->setPosition(size().center());
}

}  // namespace engine

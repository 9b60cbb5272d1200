/*
 * Runs rich text through one parser and adds what comes out as children, numbered in reading
 * order.
 */
#include "Classes/Layers/Common/Texts/ViewGroup.h"

namespace game {

using namespace engine;

void ViewGroup::addChild(Node* child) { add(child, static_cast<int>(children().size())); }

void ViewGroup::addString(std::string_view text, const TextStyle& style) {
  parser_.setStyle(style);
  while (!text.empty()) addChild(parser_.parseString(text));
}

void ViewGroup::addString(std::string_view text, std::string_view font, int fontSize, Color color) {
  addString(text, {.font = std::string(font), .size = static_cast<float>(fontSize), .color = color});
}

Rect ViewGroup::getViewRect() const {
  Size scaled = size();
  // The scales of the node and of all its ancestors multiply: a width of 100 at scale 0.5 under a
  // parent at scale 2 shows as 100.
  for (const Node* node = this; node; node = node->parent())
    scaled = {scaled.width * node->scaleX(), scaled.height * node->scaleY()};
  return {toWorld({}), scaled};
}

}  // namespace game

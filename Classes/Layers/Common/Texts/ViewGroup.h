#pragma once

#include <string_view>

#include "Classes/Layers/Common/Texts/StringUnit.h"

namespace game {

// Collects the pieces of rich text, and other nodes, as its children in the order in which they are read.
class ViewGroup : public engine::Node {
 public:
  // Puts the node behind all that was added before.
  void addChild(engine::Node* child);
  void addString(std::string_view text, const engine::TextStyle& style);
  void addString(std::string_view text, std::string_view font, int fontSize, engine::Color color);
  // On the screen.
  engine::Rect getViewRect() const;

  virtual void updateLayout() = 0;

 private:
  StringUnit parser_;
};

}  // namespace game

#pragma once

#include <span>
#include <string>

#include "engine/draw/Label.h"

namespace game {

// One stretch of a line whose words differ in colour.
struct Words {
  std::string text;
  engine::Color color{255, 255, 255};
  // The width of the line beneath it; 0 draws none.
  float underline = 0;
};

// The stretches side by side, in a node that is as large as they are and anchored at the middle of its left.
engine::Ref<engine::Node> createWordRow(std::span<const Words> stretches, float fontSize);

}  // namespace game

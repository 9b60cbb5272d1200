// The two pages of the gallery, six cards each.
#pragma once

#include <functional>
#include <string_view>

#include "engine/scene/Node.h"

namespace desktop::gallery {

// Tells the player what a control has just done.
using Report = std::function<void(std::string_view news)>;

// Sprites, text, gauges, a map, skeletons and a canvas.
engine::Ref<engine::Node> createSightsPage();
// Buttons, a menu, inputs, a table, a scroll view and a layout.
engine::Ref<engine::Node> createControlsPage(const Report& report);

}  // namespace desktop::gallery

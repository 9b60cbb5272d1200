// Reads layout files: one JSON object for each widget, positions from the parent's lower left corner.
//
//   kind       "panel", "image", "button", "check", "label" or "input"; the only key that must be there
//   all kinds  name, at [x, y], size [w, h], anchor [x, y], scale (one number or two), z, tag, visible,
//              enabled, touchable, margin [above, below], children [...]
//   pictures   image, slice (true keeps the corners); buttons and checks: pressed, disabled; checks: checked
//   texts      text, font (the size), color [r, g, b], align [h, v], outline [r, g, b, width]; a button's
//              text is its title, a label with a size wraps in it
//   panels     fill [r, g, b, opacity], arrange ("vertical")
#pragma once

#include <string_view>

#include "engine/ui/Widget.h"

namespace engine {

// The root widget. Null, and one log line, when the file is missing or damaged.
Ref<Widget> loadLayout(std::string_view file);
// The same for a text in memory; `name` is for the log.
Ref<Widget> parseLayout(std::string_view json, std::string_view name);

}  // namespace engine

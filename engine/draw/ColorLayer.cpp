/*
 * Fills a layer with a white picture stretched over it. The mesh is rebuilt at the first draw and
 * after a change of size; a new colour or opacity leaves it alone.
 */
#include "engine/draw/ColorLayer.h"

namespace engine {

bool ColorLayer::init(Color color, int opacity) { return init(color, opacity, kDesignSize); }

bool ColorLayer::init(Color color, int opacity, Size size) {
  if (!Layer::init()) return false;
  setColor(color);
  setOpacity(opacity);
  setSize(size);
  return true;
}

void ColorLayer::draw(Painter& painter) {
  if (builtFor_ != size()) {
    white_ = pictures().white();
    mesh_.clear();
    mesh_.add(*white_, {{}, size()});
    builtFor_ = size();
  }
  mesh_.draw(painter, *this);
}

}  // namespace engine

#pragma once

#include "engine/draw/Mesh.h"
#include "engine/scene/Layer.h"

namespace engine {

// A layer filled with its colour: the shade behind a pop-up, a line, a bar.
class ColorLayer : public Layer {
 public:
  // Without a size it covers the window.
  static Ref<ColorLayer> create(Color color, int opacity = 255) { return make<ColorLayer>(color, opacity); }
  static Ref<ColorLayer> create(Color color, int opacity, Size size) {
    return make<ColorLayer>(color, opacity, size);
  }

  using Layer::init;
  bool init(Color color, int opacity);
  bool init(Color color, int opacity, Size size);

  void draw(Painter& painter) override;

 private:
  Ref<Picture> white_;
  Mesh mesh_;
  std::optional<Size> builtFor_;
};

}  // namespace engine

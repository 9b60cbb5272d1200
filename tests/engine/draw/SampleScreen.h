#pragma once

#include <vector>

#include "engine/draw/Image.h"
#include "engine/draw/Picture.h"
#include "engine/scene/Scene.h"

namespace engine {

constexpr int kSamplePictures = 40;

// A round token of 24 to 43 pixels with a soft edge; each index has its own colour.
Image sampleImage(int index);

// A screen crowded with 1,000 visible nodes: 600 sprites of 40 pictures, 250 labels, 100 nine-slices and 50
// buttons, mixed as on the cards of a shop. It needs the pack and the default font.
class SampleScreen : public Scene {
 public:
  static constexpr int kNodes = 1000;

  static Ref<SampleScreen> create() { return make<SampleScreen>(); }
  bool init() override;

  // Lets that many nodes, spread over the screen, sway for ever; the others stand still.
  void sway(int count);

 private:
  void addCard(int index, const std::vector<Ref<Picture>>& tokens);
};

}  // namespace engine

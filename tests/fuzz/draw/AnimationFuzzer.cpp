/*
 * Plays the animation "wave_animate" from the input on a sprite, at its start, at 0.1 and at its
 * end.
 */
#include "engine/draw/DrawActions.h"
#include "engine/draw/Sheet.h"
#include "engine/draw/Sprite.h"
#include "tests/fuzz/draw/FuzzedFile.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  using namespace engine;
  // This empties the draw caches, so it has to run before the two frames are added for the input
  // to name.
  const char* file = fuzzedFile(data, size);
  for (const char* name : {"wave_00.png", "wave_01.png"}) frames().add(name, pictures().get("wave.png"));
  animations().load(file);

  const auto sprite = Sprite::create();
  const auto step = act::play(animations().get("wave_animate")).step().clone();
  const bool stopped = false;
  step->start(*sprite);
  step->seek(*sprite, {0.1, false, stopped});
  step->seek(*sprite, {step->duration(), true, stopped});
  return 0;
}

// Any bytes as a skeleton's atlas.
#include "engine/draw/Sprite.h"
#include "engine/media/SkeletonAtlas.h"
#include "tests/fuzz/media/Workbench.h"

using namespace engine;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  Workbench bench("fuzzed.atlas", data, size);
  const Ref<SkeletonAtlas> atlas = SkeletonAtlas::read("fuzzed.atlas");
  // The input chooses its own region names, so just an atlas that happens to define "a" gets as
  // far as painting.
  if (atlas && atlas->region("a")) bench.paint(*Sprite::create(Ref(atlas->region("a"))));
  return 0;
}

/*
 * Loads the input as a sheet and paints one sprite for each frame name; input that gives no sheet
 * ends the run.
 */
#include "engine/draw/Sheet.h"
#include "engine/draw/Sprite.h"
#include "tests/fuzz/draw/FuzzedFile.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  using namespace engine;
  const Ref<Sheet> sheet = frames().load(fuzzedFile(data, size));
  if (!sheet) return 0;
  for (const auto& frame : sheet->frames()) paint(Sprite::fromFrame(frame.first));
  return 0;
}

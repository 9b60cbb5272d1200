/*
 * Paints text with a line break and an invalid byte, using the input as picture font.
 */
#include "engine/draw/GlyphLabel.h"
#include "tests/fuzz/draw/FuzzedFile.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  using namespace engine;
  paint(GlyphLabel::create("01攻\n9\xFF", fuzzedFile(data, size)));
  return 0;
}

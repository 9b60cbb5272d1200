/*
 * Paints an outlined label in a narrow box, with the input as its font and a byte that is not
 * UTF-8 in its text.
 */
#include "engine/draw/Label.h"
#include "tests/fuzz/draw/FuzzedFile.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  using namespace engine;
  paint(Label::create("攻击 Ag8\n\xFF",
                      {.font = fuzzedFile(data, size), .outline = {{0, 0, 0}, 3}, .box = {60, 0}}));
  return 0;
}

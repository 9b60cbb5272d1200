// Any bytes as the page of the desktop's web view.
#include <cstdint>
#include <cstdlib>

#include "host/desktop/platform/PageText.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  for (const desktop::TextBlock& block : desktop::readPage({reinterpret_cast<const char*>(data), size})) {
    if (block.text.empty()) std::abort();
  }
  return 0;
}

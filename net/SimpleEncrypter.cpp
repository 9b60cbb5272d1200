/*
 * XORs the last frame in place: 0x41 becomes 0xE6, and a second pass restores it.
 */
#include "net/SimpleEncrypter.h"

#include <span>

#include "net/Frames.h"

namespace net {

void SimpleEncrypter::Encrypty(FrameQueue& frames) {
  if (frames.empty()) return;
  for (uint8_t& byte : std::span(frames.back().data<uint8_t>(), frames.back().size())) byte ^= kMask;
}

}  // namespace net

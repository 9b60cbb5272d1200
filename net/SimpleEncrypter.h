#pragma once

#include <cstdint>

#include "net/IEncrypter.h"

namespace net {

// Masks every byte of a message's last frame, so that a payload is not readable at a glance. It keeps nothing
// secret: the mask is part of the wire format.
class SimpleEncrypter : public IEncrypter {
 public:
  static constexpr const char* kName = "Simple";
  static constexpr uint8_t kMask = 0xA7;

  void Encrypty(FrameQueue& frames) override;
  void Decrypty(FrameQueue& frames) override { Encrypty(frames); }
};

}  // namespace net

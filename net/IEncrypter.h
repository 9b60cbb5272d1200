#pragma once

#include "net/FrameQueue.h"

namespace net {

// Scrambles what a connection sends and unscrambles what it receives, in place.
class IEncrypter {
 public:
  virtual ~IEncrypter() = default;
  virtual void Encrypty(FrameQueue& frames) = 0;
  virtual void Decrypty(FrameQueue& frames) = 0;
};

}  // namespace net

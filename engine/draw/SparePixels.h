// The memory of large decoded pictures is used again: fresh pages from the system cost more than decoding.
#pragma once

#include <mutex>
#include <vector>

#include "engine/draw/Image.h"

namespace engine {

// For any thread. All buffers are of one capacity, so that each fits every picture; what a picture leaves
// untouched costs no memory.
class SparePixels {
 public:
  // They may still show an earlier picture.
  std::vector<Pixel> take(size_t count) {
    std::vector<Pixel> pixels;
    if (count >= kFewest && count <= kCapacity) pixels = nextBuffer();
    pixels.resize(count);
    return pixels;
  }

  void keep(std::vector<Pixel> pixels) {
    const std::lock_guard lock(mutex_);
    if (pixels.capacity() == kCapacity && kept_.size() < kMostKept) kept_.push_back(std::move(pixels));
  }

 private:
  static constexpr size_t kFewest = 100 * 1024, kCapacity = 2048 * 1280, kMostKept = 4;

  std::vector<Pixel> nextBuffer() {
    std::vector<Pixel> pixels;
    if (const std::lock_guard lock(mutex_); !kept_.empty()) {
      pixels = std::move(kept_.back());
      kept_.pop_back();
    }
    pixels.reserve(kCapacity);
    return pixels;
  }

  std::mutex mutex_;
  std::vector<std::vector<Pixel>> kept_;
};

inline SparePixels& sparePixels() {
  static auto* spare = new SparePixels;
  return *spare;
}

}  // namespace engine

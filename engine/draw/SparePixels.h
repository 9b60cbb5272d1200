// The memory of large decoded pictures is used again: fresh pages from the system cost more than decoding.
#pragma once

#include <algorithm>
#include <map>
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
    if (pixels.capacity() != kCapacity) return;
    const std::lock_guard lock(mutex_);
    size_t& touched = touched_[pixels.data()];
    touched = std::max(touched, pixels.size());
    kept_.emplace(touched, std::move(pixels));
    if (kept_.size() <= kMostKept) return;
    touched_.erase(kept_.begin()->second.data());
    kept_.erase(kept_.begin());
  }

 private:
  static constexpr size_t kFewest = 100 * 1024, kCapacity = 2048 * 1280, kMostKept = 4;

  // The one of which the most has been touched.
  std::vector<Pixel> nextBuffer() {
    const std::lock_guard lock(mutex_);
    if (!kept_.empty()) return std::move(kept_.extract(std::prev(kept_.end())).mapped());
    std::vector<Pixel> pixels;
    pixels.reserve(kCapacity);
    touched_[pixels.data()] = 0;
    return pixels;
  }

  std::mutex mutex_;
  // The largest picture that each buffer has held, and the free buffers by that measure.
  std::map<const Pixel*, size_t> touched_;
  std::multimap<size_t, std::vector<Pixel>> kept_;
};

inline SparePixels& sparePixels() {
  static auto* spare = new SparePixels;
  return *spare;
}

}  // namespace engine

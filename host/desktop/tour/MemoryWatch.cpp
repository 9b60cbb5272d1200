#include "host/desktop/tour/MemoryWatch.h"

#include <malloc.h>

#include <algorithm>
#include <span>

#include "engine/base/Object.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Texture.h"

#ifdef __SANITIZE_ADDRESS__
extern "C" size_t __sanitizer_get_current_allocated_bytes();
#endif

namespace desktop {
namespace {

constexpr size_t kFewestMeasures = 30;
// A city that is played in gains buildings, and the server's world gains mail and records.
constexpr int64_t kObjectsAllowed = 500, kKilobytesAllowed = 1024;

size_t heapInUse() {
#ifdef __SANITIZE_ADDRESS__
  return __sanitizer_get_current_allocated_bytes();
#else
  const struct mallinfo2 heap = mallinfo2();
  return heap.uordblks + heap.hblkhd;
#endif
}

// Caches come and go, but what leaks raises the floor beneath them.
int64_t riseOfFloor(std::span<const int64_t> measures) {
  const size_t third = measures.size() / 3;
  return std::ranges::min(measures.last(third)) - std::ranges::min(measures.subspan(third, third));
}

}  // namespace

std::string MemoryWatch::measure() {
  // The cache of pictures swings by more than any small leak amounts to.
  engine::pictures().removeUnused();
  int64_t objects = 0;
  for (const auto& [name, living] : engine::Object::census()) {
    // Cached sheets and animations keep their pictures, and a player meets new ones for as long as he plays.
    if (name == "engine::Picture" || name == "engine::TextureArea") continue;
    std::vector<int64_t>& measures = objectsByClass_[name];
    measures.resize(objects_.size());
    measures.push_back(living);
    objects += living;
  }
  objects_.push_back(objects);
  // One more texture in use is larger than any small leak.
  kilobytes_.push_back(static_cast<int64_t>((heapInUse() - engine::Texture::bytesInUse()) / 1024));
  return std::to_string(objects) + " objects and " + std::to_string(kilobytes_.back()) + " KB in use";
}

std::optional<std::string> MemoryWatch::growth() const {
  if (objects_.size() < kFewestMeasures) return std::nullopt;
  const int64_t objects = riseOfFloor(objects_), kilobytes = riseOfFloor(kilobytes_);
  if (objects <= kObjectsAllowed && kilobytes <= kKilobytesAllowed) return std::nullopt;
  return "memory has grown by " + std::to_string(objects) + " objects (" + grownClasses() + ") and " +
         std::to_string(kilobytes) + " KB";
}

std::string MemoryWatch::grownClasses() const {
  std::vector<std::pair<int64_t, std::string>> grown;
  for (const auto& [name, measures] : objectsByClass_) {
    const int64_t rise = measures.size() == objects_.size() ? riseOfFloor(measures) : 0;
    if (rise > 0) grown.emplace_back(rise, name);
  }
  std::ranges::sort(grown, std::greater());
  std::string text;
  for (const auto& [rise, name] : grown)
    text += (text.empty() ? "" : ", ") + std::to_string(rise) + " " + name;
  return text;
}

}  // namespace desktop

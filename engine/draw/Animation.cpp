/*
 * Makes animations from lists of pictures, from the cells of one picture or from a property list
 * that names loaded frames, and keeps them by name. Loading is all or nothing: the whole file is
 * turned into animations before the first one enters the cache.
 */
#include "engine/draw/Animation.h"

#include <algorithm>

#include "engine/base/Files.h"
#include "engine/base/PropertyList.h"
#include "engine/draw/Sheet.h"

namespace engine {
namespace {

constexpr double kLongestDelay = 3600;

Ref<Animation> readAnimation(const Property& entry) {
  const double delay = entry["delay"].real();
  const Property& names = entry["frames"];
  // A missing delay is refused, while a written 0 is allowed. The range is tested in the positive
  // and then negated so that NaN, which fails every comparison, is refused too.
  if (!entry["delay"] || !(delay >= 0 && delay <= kLongestDelay) || names.items().empty()) return nullptr;
  std::vector<Ref<Picture>> shown;
  for (const Property& name : names.items()) {
    // One unknown frame gives up the whole animation, as leaving it out would shorten the duration
    // unnoticed.
    if (!shown.emplace_back(frames().get(name.text()))) return nullptr;
  }
  return Animation::create(std::move(shown), static_cast<float>(delay));
}

}  // namespace

Ref<Animation> Animation::create(std::vector<Ref<Picture>> frames, float delay, int loops) {
  auto animation = construct<Animation>();
  animation->frames_ = std::move(frames);
  animation->delay_ = delay;
  animation->loops_ = loops;
  return animation;
}

Ref<Animation> Animation::fromCells(const Ref<Picture>& picture, Size cell, int first, int last,
                                    float delay) {
  if (!picture || picture->cellCount(cell) == 0) return nullptr;
  // Of 8 cells, a request for 6 to 20 gives cells 6 and 7. A range wholly outside gives an
  // animation without frames, not null.
  last = std::min(last, picture->cellCount(cell) - 1);
  std::vector<Ref<Picture>> frames;
  for (int i = std::max(first, 0); i <= last; ++i) frames.push_back(picture->cell(cell, i));
  return create(std::move(frames), delay);
}

Ref<Animation> Animation::slice(int first, int last) const {
  first = std::max(first, 0);
  last = std::min(last, static_cast<int>(frames_.size()) - 1);
  // With 3 frames, a slice from 5 to 9 has `last` cut to 2; the iterators below would then run
  // backwards.
  if (first > last) return create({}, delay_);
  return create({frames_.begin() + first, frames_.begin() + last + 1}, delay_);
}

bool AnimationCache::load(std::string_view name) {
  const auto file = Property::read(name);
  if (!file) return false;
  if (file->kind() != Property::Kind::Dictionary) {
    reportBadFile(name, "is no dictionary of animations");
    return false;
  }
  std::vector<Ref<Animation>> read;
  for (size_t i = 0; i < file->keys().size(); ++i) {
    if (read.emplace_back(readAnimation(file->items()[i]))) continue;
    reportBadFile(name,
                  "has an animation with a bad delay or a frame that is not loaded: " + file->keys()[i]);
    return false;
  }
  // Reached only when every entry was good, so a damaged file leaves the cache as it was. A name
  // already there gets the new animation.
  for (size_t i = 0; i < read.size(); ++i) add(file->keys()[i], read[i]);
  return true;
}

Ref<Animation> AnimationCache::get(std::string_view animationName) const {
  // The map's `std::less<>` lets it search by the view without building a string.
  const auto found = animations_.find(animationName);
  return found == animations_.end() ? nullptr : found->second;
}

void AnimationCache::add(std::string_view animationName, Ref<Animation> animation) {
  animations_[std::string(animationName)] = std::move(animation);
}

void AnimationCache::remove(std::string_view animationName) { animations_.erase(std::string(animationName)); }

void AnimationCache::clear() { animations_.clear(); }

AnimationCache& animations() {
  static auto* cache = new AnimationCache;
  return *cache;
}

}  // namespace engine

/*
 * Works out how bones and slots stand at a given time of an animation, and blends two such poses.
 * `apply` writes only to targets that have a key by then, so `setToRest` has to come first: it
 * supplies the other values and gives both vectors the lengths that the tracks index. `mixFrom`
 * walks by this pose's lengths, so `earlier` must hold at least as many bones and slots.
 */
#include "engine/media/SkeletonPose.h"

namespace engine {
namespace {

constexpr float kOpaque = 255;

BonePose between(const BonePose& from, const BonePose& to, float share) {
  return {from.position + (to.position - from.position) * share, std::lerp(from.rotation, to.rotation, share),
          std::lerp(from.scaleX, to.scaleX, share), std::lerp(from.scaleY, to.scaleY, share)};
}

// Calls `use(from, to, share)` with the keys around `time`; not at all before the first key.
template <class Key, class Use>
void sample(const std::vector<Key>& keys, float time, Use use) {
  const auto next =
      std::upper_bound(keys.begin(), keys.end(), time, [](float t, const Key& key) { return t < key.time; });
  if (next == keys.begin()) return;
  const Key& last = next[-1];
  if (next == keys.end()) return use(last, last, 0.0f);
  // The divisor is above 0, as `last` is at or before `time` and `next` is after it. Keys at 1 and
  // 3 with time 1.5 give a share of 0.25.
  use(last, *next, (time - last.time) / (next->time - last.time));
}

}  // namespace

void SkeletonPose::setToRest(const SkeletonFile& skeleton) {
  bones.clear();
  slots.clear();
  for (const SkeletonFile::Bone& bone : skeleton.bones) bones.push_back(bone.rest);
  for (const SkeletonFile::Slot& slot : skeleton.slots) slots.push_back({kOpaque, slot.region});
}

void SkeletonPose::apply(const SkeletonFile::Animation& animation, float time) {
  for (const auto& track : animation.bones) {
    sample(track.keys, time, [&](const auto& from, const auto& to, float share) {
      bones[track.target] = between(from.pose, to.pose, share);
    });
  }
  for (const auto& track : animation.slots) {
    sample(track.keys, time, [&](const auto& from, const auto& to, float share) {
      slots[track.target] = {std::lerp(from.opacity, to.opacity, share), from.region};
    });
  }
}

void SkeletonPose::mixFrom(const SkeletonPose& earlier, float share) {
  constexpr float kFullTurn = 360;
  for (size_t i = 0; i < bones.size(); ++i) {
    BonePose from = earlier.bones[i];
    // Two animations know nothing of each other's turns, so the bone takes the shorter way.
    from.rotation = bones[i].rotation + std::remainder(from.rotation - bones[i].rotation, kFullTurn);
    // From 350 to 10, the remainder of 340 is -20, so the turn runs from -10 to 10 and is at 0
    // halfway.
    bones[i] = between(from, bones[i], share);
  }
  for (size_t i = 0; i < slots.size(); ++i)
    slots[i].opacity = std::lerp(earlier.slots[i].opacity, slots[i].opacity, share);
}

}  // namespace engine

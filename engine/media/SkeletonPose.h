#pragma once

#include <vector>

#include "engine/media/SkeletonFile.h"

namespace engine {

// How all bones and slots of a skeleton stand at one moment.
struct SkeletonPose {
  struct Slot {
    float opacity;
    int region;
  };

  void setToRest(const SkeletonFile& skeleton);
  // Moves what the animation has keys for by then. Between two keys values are linear; regions switch at
  // their key.
  void apply(const SkeletonFile::Animation& animation, float time);
  // Turns this pose into one between `earlier` (share 0) and itself (share 1); it keeps its own regions.
  void mixFrom(const SkeletonPose& earlier, float share);

  std::vector<BonePose> bones;
  std::vector<Slot> slots;
};

}  // namespace engine

#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"

namespace engine {

// Where a bone stands in its parent's space. Degrees, clockwise.
struct BonePose {
  Point position;
  float rotation = 0;
  float scaleX = 1, scaleY = 1;
};

// What a skeleton's ".json" file says, with all names turned into indices and checked. Plain data: it may be
// read on any thread.
struct SkeletonFile {
  static constexpr int kNone = -1;

  struct Bone {
    std::string name;
    int parent;  // an earlier bone, or none
    BonePose rest;
  };
  // Draws a region centred on its bone; later slots lie in front.
  struct Slot {
    std::string name;
    int bone;
    int region;
  };
  struct Skin {
    std::string name;
    std::vector<std::pair<int, int>> regionOfSlot;
  };

  struct BoneKey {
    float time;
    BonePose pose;
  };
  struct SlotKey {
    float time;
    float opacity;
    int region;
  };
  // The keys of one bone or slot, in order of time.
  template <class Key>
  struct Track {
    int target;
    std::vector<Key> keys;
  };
  struct Animation {
    std::string name;
    float length;
    bool loop;
    std::vector<Track<BoneKey>> bones;
    std::vector<Track<SlotKey>> slots;
  };

  // Nothing, and one warning in the log, for a missing or damaged file.
  static std::optional<SkeletonFile> read(std::string_view name);

  // The index of the first bone, slot, skin or animation of that name, or none.
  template <class Named>
  static int indexOf(const std::vector<Named>& list, std::string_view name) {
    const auto found = std::find_if(list.begin(), list.end(), [&](const Named& n) { return n.name == name; });
    return found == list.end() ? kNone : static_cast<int>(found - list.begin());
  }

  std::string name;
  // With the skeleton's folder; empty unless the file names its own atlas.
  std::string atlas;
  std::vector<std::string> regions;
  std::vector<Bone> bones;
  std::vector<Slot> slots;
  std::vector<Skin> skins;
  std::vector<Animation> animations;
};

}  // namespace engine

#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "engine/draw/Picture.h"

namespace engine {

// What an ".atlas" file says. Plain data: it may be read on any thread.
struct AtlasFile {
  // Nothing, and one warning in the log, for a missing or damaged file.
  static std::optional<AtlasFile> read(std::string_view name);

  std::string name;
  // With the atlas's folder.
  std::string image;
  std::map<std::string, Rect> regions;
};

// The named regions of one picture, which skeletons are put together from.
class SkeletonAtlas : public Object {
 public:
  // Both give null, and one warning in the log, for a missing or damaged file.
  static Ref<SkeletonAtlas> read(std::string_view name);
  static Ref<SkeletonAtlas> create(const AtlasFile& file);

  // Null when the atlas has none of that name.
  Picture* region(std::string_view name) const;

 private:
  std::map<std::string, Ref<Picture>, std::less<>> regions_;
};

}  // namespace engine

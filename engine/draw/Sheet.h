#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/draw/Picture.h"

namespace engine {

// The named frames that a ".plist" file cuts from one picture.
class Sheet : public Object {
 public:
  using Frames = std::map<std::string, Ref<Picture>, std::less<>>;

  // Null, and one warning in the log, for a missing or damaged file.
  static Ref<Sheet> read(std::string_view name);

  const Frames& frames() const { return frames_; }
  Ref<Picture> frame(std::string_view name) const;

 private:
  Frames frames_;
};

// The frames of all loaded sheets, by name.
class FrameCache {
 public:
  // Reads the file the first time it is asked for; null as for `Sheet::read`.
  Ref<Sheet> load(std::string_view name);
  // Null when no loaded sheet has the frame. Of two frames with one name the later loaded counts.
  Ref<Picture> get(std::string_view frameName) const;
  void add(std::string_view frameName, Ref<Picture> frame);
  void clear();

 private:
  std::map<std::string, Ref<Sheet>, std::less<>> sheets_;  // by the file found
  Sheet::Frames frames_;
};

FrameCache& frames();

}  // namespace engine

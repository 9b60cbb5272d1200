#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace engine {

struct Image;
class TextureArea;

// A rectangle of pixels, one pixel to a point: a whole file, a part of one, or a frame of a sheet. It never
// changes, so any number of nodes share it. Without a renderer it has only its size.
class Picture : public Object {
 public:
  static Ref<Picture> fromImage(const Image& image);
  // `area` may be null: the picture then has a size and draws nothing.
  static Ref<Picture> fromArea(Ref<TextureArea> area, Size size);
  Picture();
  ~Picture() override;

  // The size of the stored pixels, and the size before a sheet trimmed the transparent margin off. They
  // differ for trimmed frames only; nodes take the full size.
  Size size() const { return pixels_.size(); }
  Size fullSize() const { return fullSize_; }

  // A part, counted from the top left of the full size. What lies outside the picture is transparent.
  Ref<Picture> part(Rect rect) const;
  // All whole cells of that size, row by row from the top left.
  int cellCount(Size cell) const;
  Ref<Picture> cell(Size cell, int index) const;
  // Whether a part lies wholly inside.
  bool covers(Rect rect) const;
  // The same part, drawn so that no scale lets the pixels around it show at its edges. For tiles, whose seams
  // would be seen; it costs a little sharpness.
  Ref<Picture> sealed() const;
  // These pixels as the trimmed core of a larger picture, `offset` from its top left.
  Ref<Picture> withMargin(Point offset, Size fullSize) const;

  // For drawing: the stored pixels lie at `pixels()` in `area()` and at `offset()` in the full size.
  const TextureArea* area() const { return area_.get(); }
  Rect pixels() const { return pixels_; }
  Point offset() const { return offset_; }
  bool isSealed() const { return sealed_; }

 private:
  Ref<TextureArea> area_;
  Rect pixels_;
  Point offset_;
  Size fullSize_;
  bool sealed_ = false;
};

// Loads each PNG or JPEG file once. Emptying it never harms a node that shows one of its pictures.
class PictureCache {
 public:
  // Null, and one warning in the log, for a missing or damaged file. An empty name is just null.
  Ref<Picture> get(std::string_view name);
  // Decodes on a worker. `done` runs on the engine thread in a later step, with null where `get` gives null.
  void getLater(std::string_view name, std::function<void(Ref<Picture>)> done);
  // Returns when the worker has decoded all it was asked for; the next step then calls every `done`.
  void waitForWorker();
  // No `done` that is still owed will be called.
  void cancelPending();

  // One opaque white pixel, for plain colours.
  Ref<Picture> white();

  void remove(std::string_view name);
  // Drops the pictures that nothing else holds.
  void removeUnused();
  void clear();

 private:
  void deliver(uint64_t request, const std::string& name);

  std::unordered_map<std::string, Ref<Picture>> pictures_;  // by the file found
  std::unordered_map<uint64_t, std::function<void(Ref<Picture>)>> pending_;
  uint64_t lastRequest_ = 0;
  Ref<Picture> white_;
};

PictureCache& pictures();

}  // namespace engine

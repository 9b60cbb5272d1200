/*
 * Cuts picture and node into three rows and three columns and pairs them as up to nine mesh parts.
 * The setters store the picture and the stretching centre and ask for a rebuild; `build` then
 * slices both axes at the next draw.
 */
#include "engine/draw/NineSlice.h"

namespace engine {
namespace {

// A stretch of one axis: where it lies in the picture, and where in the node.
struct Slice {
  float source, sourceLength, target, targetLength;
};

// The two caps keep their length and the middle takes the rest. With caps of 10 and 10 and a
// length of 12, `shrink` is 0.6: the caps become 6 and 6 and the middle 0.
std::array<Slice, 3> sliceAxis(float pictureLength, float centre, float centreLength, float length) {
  const float before = centre, after = pictureLength - centre - centreLength;
  const float shrink = before + after > length ? std::max(length, 0.f) / (before + after) : 1;
  const float middle = std::max(length - before - after, 0.f);
  return {{{0, before, 0, before * shrink},
           {centre, centreLength, before * shrink, middle},
           {centre + centreLength, after, before * shrink + middle, after * shrink}}};
}

// Caps of whole pixels stay sharp.
Rect middleThird(Size size) {
  const Point cap{std::floor(size.width / 3), std::floor(size.height / 3)};
  return {cap, Size(size.width - 2 * cap.x, size.height - 2 * cap.y)};
}

}  // namespace

Ref<NineSlice> NineSlice::create(std::string_view file, Rect centre) {
  return create(pictures().get(file), centre);
}

Ref<NineSlice> NineSlice::create(Ref<Picture> picture, Rect centre) {
  return make<NineSlice>(std::move(picture), centre);
}

bool NineSlice::init(Ref<Picture> picture, Rect centre) {
  setPicture(std::move(picture), centre);
  return true;
}

void NineSlice::setPicture(Ref<Picture> picture, Rect centre) {
  picture_ = std::move(picture);
  // Has to precede the build, which stretches to the node's size.
  if (picture_ && size() == Size()) setSize(picture_->fullSize());
  setCentre(centre);
}

void NineSlice::setCentre(Rect centre) {
  centre_ = centre;
  rebuild();
}

void NineSlice::build(Mesh& mesh) {
  if (!picture_) return;
  const Size full = picture_->fullSize();
  Rect centre = centre_.intersection({{}, full});
  // Also reached when the given centre lies wholly outside the picture.
  if (centre.width <= 0 || centre.height <= 0) centre = middleThird(full);
  for (const Slice& row : sliceAxis(full.height, centre.y, centre.height, size().height)) {
    for (const Slice& column : sliceAxis(full.width, centre.x, centre.width, size().width)) {
      // Rows count from the picture's top, but the node's y grows upwards, so the target is
      // flipped.
      mesh.addPart(*picture_, {column.source, row.source, column.sourceLength, row.sourceLength},
                   {column.target, size().height - row.target - row.targetLength, column.targetLength,
                    row.targetLength});
    }
  }
}

}  // namespace engine

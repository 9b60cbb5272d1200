/*
 * Shows one picture as a single quad. Changes of picture or flip call rebuild only when something
 * differs, and build then describes the quad anew.
 */
#include "engine/draw/Sprite.h"

#include "engine/base/Files.h"
#include "engine/draw/Sheet.h"

namespace engine {

Ref<Sprite> Sprite::fromFrame(std::string_view frameName) {
  Ref<Picture> frame = frames().get(frameName);
  if (!frame) reportBadFile(frameName, "is no frame of a loaded sheet");
  return create(std::move(frame));
}

bool Sprite::init(std::string_view file) { return init(pictures().get(file)); }

bool Sprite::init(Ref<Picture> picture) {
  setPicture(std::move(picture));
  return picture_ != nullptr;
}

void Sprite::setPicture(Ref<Picture> picture) {
  // Comes before the comparison, so setting the same picture again still restores a size changed
  // by setSize.
  setSize(picture ? picture->fullSize() : Size());
  if (picture_ == picture) return;
  picture_ = std::move(picture);
  rebuild();
}

void Sprite::setFlipX(bool flip) {
  if (std::exchange(flipX_, flip) != flip) rebuild();
}

void Sprite::setFlipY(bool flip) {
  if (std::exchange(flipY_, flip) != flip) rebuild();
}

void Sprite::build(Mesh& mesh) {
  if (!picture_) return;
  // A flipped side starts at the far edge and runs backwards: a width of 100 gives x = 100 and
  // width -100, which covers the same box.
  const auto [width, height] = picture_->fullSize();
  mesh.add(*picture_,
           {flipX_ ? width : 0, flipY_ ? height : 0, flipX_ ? -width : width, flipY_ ? -height : height});
}

}  // namespace engine

#pragma once

#include <optional>

#include "engine/base/Object.h"
#include "engine/draw/Image.h"
#include "engine/draw/ShelfPacker.h"

namespace engine {

// Pixels in the renderer's memory: a page that many pictures share, one large picture, or a canvas.
// Needs a renderer.
class Texture : public Object {
 public:
  enum class Use { Pictures, Canvas };

  // Its pixels are still to be written or drawn.
  static Ref<Texture> create(PixelSize size, Use use) { return make<Texture>(size, use); }
  bool init(PixelSize size, Use use);
  ~Texture() override;

  // Memory of all living textures.
  static size_t bytesInUse();

  PixelSize size() const { return size_; }
  unsigned name() const { return name_; }
  // False once its renderer has died.
  bool isUsable() const;
  void write(int x, int y, Image image);
  // Whoever draws into it says so.
  void markChanged();
  // Differs between any two textures, and before and after each change of a pixel.
  uint64_t version() const { return version_; }

 private:
  PixelSize size_;
  unsigned format_ = 0;
  unsigned name_ = 0;
  unsigned renderer_ = 0;
  uint64_t version_ = 0;
};

// Where one image lies in a texture. The place is free for another when the last picture that shows it dies.
class TextureArea : public Object {
 public:
  // Small images go onto the shared pages, so that a whole screen is drawn in a few batches.
  static Ref<TextureArea> upload(const Image& image);
  static Ref<TextureArea> whole(Ref<Texture> texture);
  TextureArea();
  ~TextureArea() override;

  Texture& texture() const { return *texture_; }
  PixelRect place() const { return place_; }
  // True for a large picture that lets nothing behind it show: it is drawn without blending.
  bool isOpaque() const { return opaque_; }

 private:
  class Page;
  bool settleOn(Page& page, Image& bordered);

  Ref<Texture> texture_;
  Ref<Page> page_;
  PixelRect place_;
  bool opaque_ = false;
};

}  // namespace engine

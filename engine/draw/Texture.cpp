/*
 * Puts images into GLES textures and keeps count of the memory these take. A picture of up to 512
 * pixels a side gets a border and goes onto the first usable shared page with room, or onto a new
 * one; a larger picture gets its own texture, filled in bands. An area on a page holds a reference
 * to it, so the page lives as long as its areas, and an area that dies gives its place back to the
 * page's packer. Textures remember the serial of the renderer they were made under, which decides
 * whether their names still mean anything.
 */
#include "engine/draw/Texture.h"

#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>

#include <algorithm>

#include "engine/draw/Renderer.h"

namespace engine {
namespace {

constexpr int kPageSide = 2048;
constexpr int kLargestOnPage = 512;
// Filtering reads one pixel beyond a picture's edge; it must not find the neighbour there.
constexpr int kBorder = 1;
constexpr int kPixelsPerBand = 24 * 1024;

size_t bytesOfAllTextures = 0;
uint64_t lastVersion = 0;

// `sizeof` stands first, so that the whole product is reckoned in size_t.
size_t bytesOf(PixelSize size) { return sizeof(Pixel) * size.width * size.height; }

// A name from an earlier renderer may belong to another texture in the current one, so it must be
// neither deleted nor given new pictures.
bool isOfCurrentRenderer(unsigned serial) {
  return Renderer::current() && Renderer::current()->serial() == serial;
}

Image withBorder(const Image& image) {
  Image bordered(image.width + 2 * kBorder, image.height + 2 * kBorder);
  for (int y = 0; y < bordered.height; ++y) {
    // For 10 rows, y runs from 0 to 11 and reads rows 0, 0, 1 to 8, 9, 9. The image needs at least
    // one row and one column.
    const Pixel* row = &image.pixels[std::clamp(y - kBorder, 0, image.height - 1) * image.width];
    std::fill_n(&bordered.at(0, y), kBorder, row[0]);
    std::copy_n(row, image.width, &bordered.at(kBorder, y));
    std::fill_n(&bordered.at(kBorder + image.width, y), kBorder, row[image.width - 1]);
  }
  return bordered;
}

// A copy of a whole large image would take fresh memory from the system, which costs more than decoding it.
void writeInBands(Texture& texture, const Image& image) {
  // A width of 1000 gives bands of 24 rows, and one over 24576 still gets one row at a time. The
  // inner `max` keeps a width of 0 from dividing by zero.
  const int rows = std::max(kPixelsPerBand / std::max(image.width, 1), 1);
  for (int y = 0; y < image.height; y += rows) {
    Image band(image.width, std::min(rows, image.height - y));
    std::copy_n(image.pixels.begin() + y * image.width, band.pixels.size(), band.pixels.begin());
    texture.write(0, y, std::move(band));
  }
}

PixelRect grown(PixelRect rect, int by) {
  return {rect.x - by, rect.y - by, rect.width + 2 * by, rect.height + 2 * by};
}

}  // namespace

bool Texture::init(PixelSize size, Use use) {
  size_ = size;
  format_ = use == Use::Pictures && Renderer::current()->takesBlueFirst() ? GL_BGRA_EXT : GL_RGBA;
  renderer_ = Renderer::current()->serial();
  markChanged();
  bytesOfAllTextures += bytesOf(size_);
  glGenTextures(1, &name_);
  glBindTexture(GL_TEXTURE_2D, name_);
  // The default filter wants mipmaps, which are not made here. GLES 2 also samples sizes that are
  // no powers of two only without mipmaps and with clamped edges.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  glTexImage2D(GL_TEXTURE_2D, 0, format_, size.width, size.height, 0, format_, GL_UNSIGNED_BYTE, nullptr);
  return true;
}

Texture::~Texture() {
  bytesOfAllTextures -= bytesOf(size_);
  if (isUsable()) glDeleteTextures(1, &name_);
}

size_t Texture::bytesInUse() { return bytesOfAllTextures; }

bool Texture::isUsable() const { return isOfCurrentRenderer(renderer_); }

void Texture::markChanged() { version_ = ++lastVersion; }

void Texture::write(int x, int y, Image image) {
  markChanged();
  if (format_ == GL_BGRA_EXT) image.swapRedAndBlue();
  glBindTexture(GL_TEXTURE_2D, name_);
  glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, image.width, image.height, format_, GL_UNSIGNED_BYTE,
                  image.pixels.data());
}

// A shared texture and the plan of what lies where on it. The areas on it own it.
class TextureArea::Page : public Object {
 public:
  static std::vector<Page*>& all() {
    // Never destroyed, so that a page that dies while the program exits can still take itself off
    // the list.
    static auto* pages = new std::vector<Page*>;
    return *pages;
  }

  Page() { all().push_back(this); }
  ~Page() override { std::erase(all(), this); }

  Ref<Texture> texture = Texture::create({kPageSide, kPageSide}, Texture::Use::Pictures);
  ShelfPacker packer{kPageSide};
};

TextureArea::TextureArea() = default;

TextureArea::~TextureArea() {
  // The packer gave out the place with its border, so it gets the border back too. `page_` is let
  // go only after this body.
  if (page_) page_->packer.giveBack(grown(place_, kBorder));
}

Ref<TextureArea> TextureArea::whole(Ref<Texture> texture) {
  auto area = construct<TextureArea>();
  area->place_ = {0, 0, texture->size().width, texture->size().height};
  area->texture_ = std::move(texture);
  return area;
}

Ref<TextureArea> TextureArea::upload(const Image& image) {
  if (image.width > kLargestOnPage || image.height > kLargestOnPage) {
    auto area = whole(Texture::create({image.width, image.height}, Texture::Use::Pictures));
    writeInBands(*area->texture_, image);
    area->opaque_ = std::all_of(image.pixels.begin(), image.pixels.end(), [](Pixel p) { return p.a == 255; });
    return area;
  }
  Image bordered = withBorder(image);
  auto area = construct<TextureArea>();
  for (Page* page : Page::all()) {
    if (page->texture->isUsable() && area->settleOn(*page, bordered)) return area;
  }
  // The new page lives on through `page_`, which `settleOn` sets. With its border the picture is
  // at most 514 pixels a side, against the page's 2048.
  area->settleOn(*construct<Page>(), bordered);
  return area;
}

// Uses the image up when it finds room.
bool TextureArea::settleOn(Page& page, Image& bordered) {
  const auto place = page.packer.take(bordered.width, bordered.height);
  if (!place) return false;
  page_ = &page;
  texture_ = page.texture;
  // A picture of 32 by 32 takes 34 by 34; if that lies at (100, 200), its own pixels begin at
  // (101, 201).
  place_ = grown(*place, -kBorder);
  texture_->write(place->x, place->y, std::move(bordered));
  return true;
}

}  // namespace engine

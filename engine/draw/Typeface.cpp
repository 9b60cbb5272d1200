#include "engine/draw/Typeface.h"

#include <ft2build.h>
// The build header comes before all others of FreeType.
#include <freetype/freetype.h>
#include <freetype/ftoutln.h>
#include <freetype/ftsizes.h>

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/base/Files.h"
#include "engine/base/Utf8.h"
#include "engine/draw/Font.h"
#include "engine/draw/Image.h"

namespace engine {
namespace {

// FreeType counts in 64ths of a pixel.
constexpr float kUnitsPerPixel = 64;
constexpr float kLargestSize = 256;
constexpr float kWidestOutline = 16;
constexpr int kCovered = 255;
// No sound font has a glyph or a line that reaches this many times its size from the pen.
constexpr float kFarthestReach = 4;
// Snaps stems to pixel rows and leaves the shapes alone.
constexpr FT_Int32 kLoading = FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP;

// Chat can bring any character in any size. Beyond this, new typefaces begin, and the old end with their
// labels.
constexpr size_t kMostCachedPixels = 4 * 1024 * 1024;

// The measures of a blank box, and of lines when there is no font at all, in parts of the size.
constexpr float kPlainAscent = 0.95f, kPlainDescent = 0.25f, kBoxHeight = 0.75f;
constexpr char32_t kFirstWideCharacter = 0x2E80;

FT_Library library() {
  static const FT_Library library = [] {
    FT_Library made = nullptr;
    FT_Init_FreeType(&made);
    return made;
  }();
  return library;
}

bool isControl(char32_t character) { return character < U' '; }

// Sizes come from tables and layouts; what is no number counts as the lowest.
float limited(float value, float lowest, float highest) {
  return value > lowest ? std::min(value, highest) : lowest;
}

Typeface::Shape shapeOf(const FT_GlyphSlotRec& slot) {
  const FT_Bitmap& bitmap = slot.bitmap;
  Typeface::Shape shape{.width = static_cast<int>(bitmap.width), .height = static_cast<int>(bitmap.rows)};
  shape.corner = Point(slot.bitmap_left, slot.bitmap_top - shape.height);
  shape.coverage.reserve(shape.width * shape.height);
  for (int y = 0; y < shape.height; ++y) {
    const uint8_t* row = bitmap.buffer + y * bitmap.pitch;
    shape.coverage.insert(shape.coverage.end(), row, row + shape.width);
  }
  return shape;
}

// A partly covered pixel has the shape's edge that far inside it, so it reaches as much less far than a full
// one. This takes a fraction of the time of stroking the character's curves.
Typeface::Shape grown(const Typeface::Shape& shape, float width) {
  const int margin = static_cast<int>(std::ceil(width)), side = 2 * margin + 1;
  std::vector<int> brush(side * side);
  for (int index = 0; index < side * side; ++index) {
    const int x = index % side - margin, y = index / side - margin;
    brush[index] = static_cast<int>(kCovered * (width - std::sqrt(static_cast<float>(x * x + y * y))));
  }

  Typeface::Shape wider{.corner = shape.corner - Point(margin, margin),
                        .width = shape.width + 2 * margin,
                        .height = shape.height + 2 * margin};
  wider.coverage.resize(wider.width * wider.height);
  for (int index = 0; index < shape.width * shape.height; ++index) {
    const int covered = shape.coverage[index];
    if (covered == 0) continue;
    uint8_t* row = &wider.coverage[index / shape.width * wider.width + index % shape.width];
    const int* reach = brush.data();
    for (int y = 0; y < side; ++y, row += wider.width) {
      for (int x = 0; x < side; ++x) row[x] = std::clamp<int>(covered + *reach++, row[x], kCovered);
    }
  }
  return wider;
}

Typeface::Glyph whiteGlyph(const Typeface::Shape& shape) {
  Image image(shape.width, shape.height);
  std::transform(shape.coverage.begin(), shape.coverage.end(), image.pixels.begin(), [](uint8_t covered) {
    return Pixel{covered, covered, covered, covered};
  });
  return {Picture::fromImage(image), shape.corner};
}

}  // namespace

// An opened font file, shared by its typefaces.
class Typeface::File : public Object {
 public:
  bool init(std::string_view name) {
    // A name without an ending is that of a system font, and this device has none.
    if (name.find('.') == name.npos) return false;
    auto bytes = files().read(name);
    if (bytes) {
      bytes_ = std::move(*bytes);
      FT_New_Memory_Face(library(), reinterpret_cast<const FT_Byte*>(bytes_.data()), bytes_.size(), 0,
                         &face_);
    }
    if (face_ && FT_IS_SCALABLE(face_)) return true;
    reportBadFile(name, bytes ? "is no scalable font" : "is missing");
    return false;
  }
  ~File() override { FT_Done_Face(face_); }

  FT_Face face() const { return face_; }

 private:
  std::string bytes_;
  FT_Face face_ = nullptr;
};

namespace {

struct Cache {
  // By the name asked for; all names that fall back share the default font's file, which may be null.
  std::map<std::string, Ref<Typeface::File>, std::less<>> files;
  std::map<std::pair<Typeface::File*, float>, Ref<Typeface>> typefaces;
  // Of all shapes and outlines made since the typefaces began.
  size_t pixels = 0;
};

Cache& cache() {
  static auto* cache = new Cache;
  return *cache;
}

Typeface::File* fontFile(std::string_view name) {
  if (const auto known = cache().files.find(name); known != cache().files.end()) return known->second;
  Ref<Typeface::File> file = make<Typeface::File>(name);
  if (!file && name != defaultFont()) file = fontFile(defaultFont());
  return cache().files[std::string(name)] = file;
}

}  // namespace

Ref<Typeface> Typeface::get(std::string_view font, float size) {
  size = limited(size, 1, kLargestSize);
  if (cache().pixels > kMostCachedPixels) {
    cache().typefaces.clear();
    cache().pixels = 0;
  }
  File* file = fontFile(font);
  Ref<Typeface>& typeface = cache().typefaces[{file, size}];
  if (!typeface) typeface = make<Typeface>(file, size);
  return typeface;
}

void Typeface::clearCache() { cache() = {}; }

Typeface::Typeface() = default;

Typeface::~Typeface() { FT_Done_Size(scaling_); }

bool Typeface::init(Ref<File> file, float size) {
  size_ = size;
  float ascent = size * kPlainAscent, descent = size * kPlainDescent;
  if (file && !FT_New_Size(file->face(), &scaling_)) {
    file_ = std::move(file);
    FT_Face face = file_->face();
    FT_Activate_Size(scaling_);
    FT_Set_Char_Size(face, 0, std::lround(size * kUnitsPerPixel), 0, 0);
    ascent = limited(size * face->ascender / face->units_per_EM, 1, size * kFarthestReach);
    descent = limited(size * -face->descender / face->units_per_EM, 0, size * kFarthestReach);
  }
  lineHeight_ = std::round(ascent + descent);
  baseLine_ = std::round(descent);
  return true;
}

bool Typeface::has(char32_t character) const {
  return file_ && FT_Get_Char_Index(file_->face(), character) != 0;
}

// Brings the character into the face's slot; false when the font has no sound glyph for it.
bool Typeface::load(char32_t character) const {
  if (!file_ || character == utf8::kBroken) return false;
  FT_Face face = file_->face();
  const FT_UInt index = FT_Get_Char_Index(face, character);
  FT_Activate_Size(scaling_);
  if (index == 0 || FT_Load_Glyph(face, index, kLoading) || face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) {
    return false;
  }
  FT_BBox box;
  FT_Outline_Get_CBox(&face->glyph->outline, &box);
  const float reach = size_ * kFarthestReach * kUnitsPerPixel;
  const auto isNear = [reach](FT_Pos length) { return length >= -reach && length <= reach; };
  const FT_Pos advance = face->glyph->advance.x;
  return advance >= 0 && isNear(advance) && isNear(box.xMin) && isNear(box.xMax) && isNear(box.yMin) &&
         isNear(box.yMax);
}

float Typeface::advance(char32_t character) { return isControl(character) ? 0 : shape(character).advance; }

const Typeface::Glyph& Typeface::glyph(char32_t character, float outlineWidth) {
  outlineWidth = limited(outlineWidth, 0, kWidestOutline);
  const uint64_t key = static_cast<uint64_t>(outlineWidth * kUnitsPerPixel) << 32 | character;
  const auto [entry, isNew] = glyphs_.try_emplace(key);
  if (!isNew || isControl(character) || character == U' ') return entry->second;
  const Shape& plain = shape(character);
  if (outlineWidth > 0) cache().pixels += plain.coverage.size();
  if (!plain.coverage.empty())
    entry->second = outlineWidth > 0 ? whiteGlyph(grown(plain, outlineWidth)) : whiteGlyph(plain);
  return entry->second;
}

// Fitting a character to the pixels is the slow part, so it is done once for its width and all its pictures.
const Typeface::Shape& Typeface::shape(char32_t character) {
  const auto [entry, isNew] = shapes_.try_emplace(character);
  if (isNew) {
    entry->second = render(character);
    cache().pixels += entry->second.coverage.size();
  }
  return entry->second;
}

Typeface::Shape Typeface::render(char32_t character) const {
  if (!load(character)) return blankBox(character);
  const FT_GlyphSlot slot = file_->face()->glyph;
  Shape drawn = FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) ? Shape() : shapeOf(*slot);
  drawn.advance = std::round(slot->advance.x / kUnitsPerPixel);
  return drawn;
}

Typeface::Shape Typeface::blankBox(char32_t character) const {
  constexpr int kGap = 1;
  const float advance = std::round(character >= kFirstWideCharacter ? size_ : size_ / 2);
  Shape box{.advance = advance,
            .corner = {kGap, 0},
            .width = std::max(static_cast<int>(advance) - 2 * kGap, 1),
            .height = static_cast<int>(std::lround(size_ * kBoxHeight))};
  box.coverage.assign(box.width * box.height, kCovered);
  for (int y = 1; y < box.height - 1; ++y) {
    for (int x = 1; x < box.width - 1; ++x) box.coverage[y * box.width + x] = 0;
  }
  return box;
}

}  // namespace engine

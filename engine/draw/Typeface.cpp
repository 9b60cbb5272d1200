#include "engine/draw/Typeface.h"

#include <ft2build.h>
// The build header comes before all others of FreeType.
#include <freetype/freetype.h>
#include <freetype/ftglyph.h>
#include <freetype/ftoutln.h>
#include <freetype/ftsizes.h>
#include <freetype/ftstroke.h>

#include <algorithm>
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
// No sound font has a glyph or a line that reaches this many times its size from the pen.
constexpr float kFarthestReach = 4;
// Snaps stems to pixel rows and leaves the shapes alone.
constexpr FT_Int32 kLoading = FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP;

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

Image whiteImage(const FT_Bitmap& coverage) {
  Image image(coverage.width, coverage.rows);
  Pixel* pixel = image.pixels.data();
  for (int y = 0; y < image.height; ++y) {
    const uint8_t* row = coverage.buffer + y * coverage.pitch;
    for (int x = 0; x < image.width; ++x) *pixel++ = {row[x], row[x], row[x], row[x]};
  }
  return image;
}

void grow(FT_Glyph& glyph, float width) {
  FT_Stroker stroker = nullptr;
  if (FT_Stroker_New(library(), &stroker)) return;
  FT_Stroker_Set(stroker, std::lround(width * kUnitsPerPixel), FT_STROKER_LINECAP_ROUND,
                 FT_STROKER_LINEJOIN_ROUND, 0);
  FT_Glyph_StrokeBorder(&glyph, stroker, /*inside=*/false, /*destroy=*/true);
  FT_Stroker_Done(stroker);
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

float Typeface::advance(char32_t character) {
  if (isControl(character)) return 0;
  const auto [entry, isNew] = advances_.try_emplace(character);
  if (isNew) {
    entry->second = load(character) ? std::round(file_->face()->glyph->advance.x / kUnitsPerPixel)
                                    : blankBoxAdvance(character);
  }
  return entry->second;
}

const Typeface::Glyph& Typeface::glyph(char32_t character, float outlineWidth) {
  outlineWidth = limited(outlineWidth, 0, kWidestOutline);
  const uint64_t key = static_cast<uint64_t>(outlineWidth * kUnitsPerPixel) << 32 | character;
  const auto [entry, isNew] = glyphs_.try_emplace(key);
  if (isNew && !isControl(character) && character != U' ') entry->second = render(character, outlineWidth);
  return entry->second;
}

Typeface::Glyph Typeface::render(char32_t character, float outlineWidth) const {
  FT_Glyph shape = nullptr;
  if (!load(character) || FT_Get_Glyph(file_->face()->glyph, &shape)) {
    return renderBlankBox(character, std::lround(outlineWidth));
  }
  if (outlineWidth > 0) grow(shape, outlineWidth);
  Glyph glyph;
  if (shape && !FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, nullptr, /*destroy=*/true)) {
    const auto& drawn = *reinterpret_cast<FT_BitmapGlyph>(shape);
    const Image image = whiteImage(drawn.bitmap);
    if (!image.pixels.empty()) glyph = {Picture::fromImage(image), {drawn.left, drawn.top - image.height}};
  }
  FT_Done_Glyph(shape);
  return glyph;
}

int Typeface::blankBoxAdvance(char32_t character) const {
  return std::lround(character >= kFirstWideCharacter ? size_ : size_ / 2);
}

Typeface::Glyph Typeface::renderBlankBox(char32_t character, int outlineWidth) const {
  constexpr int kGap = 1;
  const int stroke = 1 + 2 * outlineWidth;
  Image image(std::max(blankBoxAdvance(character) - 2 * kGap, 1) + 2 * outlineWidth,
              std::lround(size_ * kBoxHeight) + 2 * outlineWidth, {255, 255, 255, 255});
  for (int y = stroke; y < image.height - stroke; ++y) {
    for (int x = stroke; x < image.width - stroke; ++x) image.at(x, y) = {};
  }
  return {Picture::fromImage(image), {kGap - outlineWidth, -outlineWidth}};
}

}  // namespace engine

/*
 * Makes pictures as views into shared texture areas and caches those loaded from files. `get`
 * loads at once; `getLater` decodes on a worker, hands the image to the engine thread for upload,
 * and answers through `deliver`, which ends in `get` as well. Without a renderer a file is read
 * for its size alone. The maps of the cache are touched on the calling side and in engine thread
 * steps, not in the worker's job.
 */
#include "engine/draw/Picture.h"

#include "engine/base/EngineThread.h"
#include "engine/base/Files.h"
#include "engine/draw/Decoder.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/SparePixels.h"
#include "engine/draw/Texture.h"

namespace engine {
namespace {

// A player who leafs through every page without a fight between would otherwise fill the memory.
constexpr float kMostUnusedPixels = 8 * 1024 * 1024;

// A count of 1 is the cache's own reference. Parts hold the area and not the picture they were cut
// from, so a shared area also means in use.
bool isUnused(const Picture& cached) {
  const bool hasParts = cached.area() && cached.area()->referenceCount() > 1;
  return cached.referenceCount() == 1 && !hasParts;
}

// Two unused pictures of 2048 x 2048 come to exactly the limit and may stay; one more pixel makes
// the cache drop them.
bool holdsTooManyUnused(const auto& cached) {
  float pixels = 0;
  for (const auto& [path, picture] : cached) {
    if (isUnused(*picture)) pixels += picture->size().width * picture->size().height;
  }
  return pixels > kMostUnusedPixels;
}

Ref<Picture> pictureOfDecoded(Image image) {
  Ref<Picture> picture = Picture::fromImage(image);
  // The upload is done by now, so the memory can serve the next image.
  sparePixels().keep(std::move(image.pixels));
  return picture;
}

Ref<Picture> pictureOfFile(std::string_view bytes) {
  if (Renderer::current()) {
    auto image = Image::decode(bytes);
    return image ? pictureOfDecoded(std::move(*image)) : nullptr;
  }
  const auto size = Image::readSize(bytes);
  return size ? Picture::fromArea(nullptr, {size->width, size->height}) : nullptr;
}

// Cells below one pixel count as none, which also keeps a zero size from dividing.
int wholeCells(float length, float cell) { return cell >= 1 ? static_cast<int>(length / cell) : 0; }

}  // namespace

Picture::Picture() = default;
Picture::~Picture() = default;

Ref<Picture> Picture::fromImage(const Image& image) {
  const bool drawable = Renderer::current() && !image.pixels.empty();
  return fromArea(drawable ? TextureArea::upload(image) : nullptr, {image.width, image.height});
}

Ref<Picture> Picture::fromArea(Ref<TextureArea> area, Size size) {
  auto picture = construct<Picture>();
  picture->area_ = std::move(area);
  picture->pixels_ = {{}, size};
  picture->fullSize_ = size;
  return picture;
}

Ref<Picture> Picture::part(Rect rect) const {
  // For stored pixels of 20 x 20 at (100, 50) with offset (4, 4), the part (0, 0, 16, 16) meets
  // them in (4, 4, 12, 12). It gets the 12 x 12 pixels at (100, 50), offset (4, 4) and a full size
  // of 16 x 16.
  const Rect stored = rect.intersection({offset_, size()});
  auto part = fromArea(area_, rect.size());
  part->pixels_ = {pixels_.origin() + stored.origin() - offset_, stored.size()};
  part->offset_ = stored.origin() - rect.origin();
  return part;
}

int Picture::cellCount(Size cell) const {
  return wholeCells(fullSize_.width, cell.width) * wholeCells(fullSize_.height, cell.height);
}

Ref<Picture> Picture::cell(Size cell, int index) const {
  // Without a whole cell the count is 0, so this also guards the division by `columns` below.
  if (index < 0 || index >= cellCount(cell)) return nullptr;
  const int columns = wholeCells(fullSize_.width, cell.width);
  // With 4 columns, index 5 is column 1 of row 1.
  const int column = index % columns, row = index / columns;
  return part({{column * cell.width, row * cell.height}, cell});
}

bool Picture::covers(Rect rect) const {
  return rect.x >= 0 && rect.y >= 0 && rect.width >= 0 && rect.height >= 0 &&
         rect.right() <= fullSize_.width && rect.top() <= fullSize_.height;
}

Ref<Picture> Picture::sealed() const {
  // No margin and the same full size give a plain copy, so the shared original stays unsealed.
  auto copy = withMargin({}, fullSize_);
  copy->sealed_ = true;
  return copy;
}

Ref<Picture> Picture::withMargin(Point offset, Size fullSize) const {
  auto framed = fromArea(area_, fullSize);
  framed->pixels_ = pixels_;
  framed->offset_ = offset_ + offset;
  return framed;
}

Ref<Picture> PictureCache::get(std::string_view name) {
  if (name.empty()) return nullptr;
  std::string path = files().find(name);
  // The key is the path found, so two names that lead to one file share a picture.
  if (const auto cached = pictures_.find(path); cached != pictures_.end()) return cached->second;

  // Done before loading, so the new picture is not counted yet.
  if (holdsTooManyUnused(pictures_)) removeUnused();
  const auto bytes = files().read(path);
  Ref<Picture> picture = bytes ? pictureOfFile(*bytes) : nullptr;
  if (picture) {
    pictures_.emplace(std::move(path), picture);
  } else {
    // Failures are not cached: the next request tries the file again.
    reportBadFile(name, bytes ? "is no PNG or JPEG picture of at most 4096 x 4096" : "is missing");
  }
  return picture;
}

void PictureCache::getLater(std::string_view name, std::function<void(Ref<Picture>)> done) {
  const uint64_t request = ++lastRequest_;
  const std::string path = files().find(name);
  // The check keeps `[]` from adding a null entry, which `get` would then return as a hit.
  const Ref<Picture> cached = pictures_.contains(path) ? pictures_[path] : nullptr;
  // The worker will not decode it, so it has to stay in the cache until the answer.
  pending_[request] = [cached, done = std::move(done)](Ref<Picture> picture) {
    if (done) done(std::move(picture));
  };
  // The name is copied, since the caller's view may be gone when the answer comes.
  auto finish = [this, request, name = std::string(name)] { deliver(request, name); };
  if (!Renderer::current()) return runOnEngineThread(finish);

  // Cached pictures queue as well, so that the answers come in the order of asking.
  decoder().add([this, finish, path, name = std::string(name), isCached = cached != nullptr] {
    const auto bytes = isCached ? std::nullopt : files().read(name);
    runOnEngineThread([this, finish, path, image = bytes ? Image::decode(*bytes) : std::nullopt]() mutable {
      // Another request may have loaded the same file meanwhile; its picture stays. If decoding
      // failed, nothing is added, and the `get` in `deliver` tries again and reports it.
      if (image && !pictures_.contains(path)) pictures_.emplace(path, pictureOfDecoded(std::move(*image)));
      finish();
    });
  });
}

void PictureCache::deliver(uint64_t request, const std::string& name) {
  // Taken out before the call, so `done` may itself change `pending_`. A cancelled request finds
  // no entry and stays silent.
  const auto entry = pending_.extract(request);
  if (entry) entry.mapped()(get(name));
}

void PictureCache::waitForWorker() { decoder().waitUntilIdle(); }

void PictureCache::cancelPending() {
  // After the wait, answers may still be queued on the engine thread; with `pending_` empty they
  // call nobody.
  waitForWorker();
  pending_.clear();
}

Ref<Picture> PictureCache::white() {
  if (!white_) white_ = Picture::fromImage(Image(1, 1, {255, 255, 255, 255}));
  return white_;
}

void PictureCache::remove(std::string_view name) { pictures_.erase(files().find(name)); }

void PictureCache::removeUnused() {
  std::erase_if(pictures_, [](const auto& entry) { return isUnused(*entry.second); });
}

void PictureCache::clear() {
  pictures_.clear();
  white_.reset();
}

PictureCache& pictures() {
  // Never destroyed, so code that runs at exit can still use it.
  static auto* cache = new PictureCache;
  return *cache;
}

}  // namespace engine

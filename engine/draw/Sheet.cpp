/*
 * Reads sheets, which name rectangles of one picture, and keeps their frames for lookup by name.
 * Sheet::read parses the property list, gets the picture from the sheet's own folder and cuts
 * every frame at once, so a sheet is either complete or null. FrameCache::load keeps each sheet
 * under the path of its file and copies its frames into one map shared by all sheets, where get
 * finds them.
 */
#include "engine/draw/Sheet.h"

#include "engine/base/Files.h"
#include "engine/base/PropertyList.h"
#include "engine/draw/Image.h"
#include "engine/draw/Numbers.h"

namespace engine {
namespace {

// "x y w h", and for a trimmed frame "left top fullWidth fullHeight" after it.
Ref<Picture> cutFrame(const Picture& picture, std::string_view description) {
  constexpr size_t kPlain = 4, kTrimmed = 8;
  const auto numbers = readNumbers(description);
  if (!numbers || (numbers->size() != kPlain && numbers->size() != kTrimmed)) return nullptr;
  const std::vector<int>& n = *numbers;
  const Rect rect{n[0], n[1], n[2], n[3]};
  if (!picture.covers(rect)) return nullptr;
  if (n.size() == kPlain) return picture.part(rect);

  // Where the cut piece lies in the untrimmed frame. "10 20 30 40 5 6 50 60" cuts 30 by 40 pixels
  // and puts them at (5, 6) in a frame of 50 by 60.
  const Rect core{Point(n[4], n[5]), rect.size()};
  const Size fullSize{n[6], n[7]};
  if (fullSize.width > kMaxImageSide || fullSize.height > kMaxImageSide) return nullptr;
  auto frame = picture.part(rect)->withMargin(core.origin(), fullSize);
  // Refuses a piece that sticks out of the full size, as a left of 25 would in that example: 25 +
  // 30 is more than 50.
  return frame->covers(core) ? frame : nullptr;
}

Ref<Picture> lookUp(const Sheet::Frames& frames, std::string_view name) {
  const auto found = frames.find(name);
  return found == frames.end() ? nullptr : found->second;
}

}  // namespace

Ref<Sheet> Sheet::read(std::string_view name) {
  const auto file = Property::read(name);
  if (!file) return nullptr;
  const Property& list = (*file)["frames"];
  if (file->text("image").empty() || list.kind() != Property::Kind::Dictionary) {
    reportBadFile(name, "is no sheet: it needs \"image\" and \"frames\"");
    return nullptr;
  }
  const Ref<Picture> picture = pictures().get(folderOf(name) + file->text("image"));
  if (!picture) return nullptr;

  auto sheet = construct<Sheet>();
  // Keys and items run in parallel: item i describes the frame named by key i.
  for (size_t i = 0; i < list.keys().size(); ++i) {
    auto frame = cutFrame(*picture, list.items()[i].text());
    if (!frame) {
      reportBadFile(name, "has a frame that is malformed or outside its picture: " + list.keys()[i]);
      return nullptr;
    }
    sheet->frames_.emplace(list.keys()[i], std::move(frame));
  }
  return sheet;
}

Ref<Picture> Sheet::frame(std::string_view name) const { return lookUp(frames_, name); }

// The path found is the key, so different names that lead to one file share a sheet. A failure is
// not remembered, and the next call tries to read again.
Ref<Sheet> FrameCache::load(std::string_view name) {
  std::string path = files().find(name);
  if (const auto loaded = sheets_.find(path); loaded != sheets_.end()) return loaded->second;
  Ref<Sheet> sheet = Sheet::read(name);
  if (!sheet) return nullptr;
  for (const auto& [frameName, frame] : sheet->frames()) add(frameName, frame);
  sheets_.emplace(std::move(path), sheet);
  return sheet;
}

Ref<Picture> FrameCache::get(std::string_view frameName) const { return lookUp(frames_, frameName); }

void FrameCache::add(std::string_view frameName, Ref<Picture> frame) {
  // Replaces an earlier frame of the same name, whichever sheet it came from.
  frames_[std::string(frameName)] = std::move(frame);
}

void FrameCache::clear() {
  sheets_.clear();
  frames_.clear();
}

FrameCache& frames() {
  // Never deleted, so it can still be used while other static objects are destroyed at exit.
  static auto* cache = new FrameCache;
  return *cache;
}

}  // namespace engine

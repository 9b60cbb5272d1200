/*
 * Turns the text of an atlas into named parts of one picture. `AtlasFile::read` only parses and
 * touches no picture; `SkeletonAtlas::create` then gets the picture and cuts out each region. One
 * bad region fails the whole atlas, so a finished one has every region its file lists.
 */
#include "engine/media/SkeletonAtlas.h"

#include <sstream>

#include "engine/base/DamagedFile.h"

namespace engine {
namespace {

// The caller has already taken the name off the line: of "head 0 0 64 32" this reads the four
// numbers.
Rect readRegion(std::istream& line, const std::string& name) {
  int x = 0, y = 0, width = 0, height = 0;
  if (!(line >> x >> y >> width >> height))
    throw DamagedFile("region " + name + " is not \"x y width height\"");
  return {x, y, width, height};
}

}  // namespace

std::optional<AtlasFile> AtlasFile::read(std::string_view name) {
  return readOrReport(name, [&](const std::string& text) {
    std::istringstream lines(text);
    std::string keyword, image;
    if (!(lines >> keyword >> image) || keyword != "image") throw DamagedFile("it names no picture");

    AtlasFile file{std::string(name), folderOf(name) + image};
    // The first pass sees the rest of the picture's own line; a line without words is skipped. A
    // name given twice keeps its last rectangle.
    for (std::string line; std::getline(lines, line);) {
      std::istringstream words(line);
      if (std::string region; words >> region) file.regions[region] = readRegion(words, region);
    }
    return std::optional(std::move(file));
  });
}

Ref<SkeletonAtlas> SkeletonAtlas::read(std::string_view name) {
  const std::optional<AtlasFile> file = AtlasFile::read(name);
  return file ? create(*file) : nullptr;
}

Ref<SkeletonAtlas> SkeletonAtlas::create(const AtlasFile& file) {
  const Ref<Picture> picture = pictures().get(file.image);
  if (!picture) {
    reportBadFile(file.name, "its picture cannot be loaded");
    return nullptr;
  }
  const Ref<SkeletonAtlas> atlas = construct<SkeletonAtlas>();
  for (const auto& [name, rect] : file.regions) {
    if (!picture->covers(rect)) {
      reportBadFile(file.name, "region " + name + " lies outside the picture");
      return nullptr;
    }
    atlas->regions_[name] = picture->part(rect);
  }
  return atlas;
}

// The pointer is borrowed: the atlas holds the reference.
Picture* SkeletonAtlas::region(std::string_view name) const {
  const auto found = regions_.find(name);
  return found == regions_.end() ? nullptr : found->second.get();
}

}  // namespace engine

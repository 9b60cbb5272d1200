// The engine reads every file that the builder has written.
#include <gmock/gmock.h>

#include <filesystem>

#include "engine/base/Files.h"
#include "engine/base/PropertyList.h"
#include "engine/draw/Animation.h"
#include "engine/draw/GlyphLabel.h"
#include "engine/draw/Sheet.h"
#include "engine/media/SkeletonData.h"
#include "engine/media/TileMap.h"
#include "engine/test/TestApp.h"
#include "engine/ui/Layout.h"

namespace engine {
namespace {

// Cut off to find the sheet that belongs to the animations: "x_animate.plist" needs "x.plist"
// beside it.
constexpr std::string_view kAnimationsEnding = "_animate.plist";

bool readPropertyList(const std::string& name) {
  const auto content = files().read(name);
  // Sorted by content first: a list with an image key is read as a sheet whatever its name.
  if (content->find("<key>image</key>") != std::string::npos) return Sheet::read(name) != nullptr;
  if (!name.ends_with(kAnimationsEnding)) return Property::read(name).has_value();
  // The frames go first, and the animations are tried only if those have loaded.
  return frames().load(name.substr(0, name.size() - kAnimationsEnding.size()) + ".plist") &&
         animations().load(name);
}

bool readJson(const std::string& name) {
  if (name.ends_with(".armature.json")) return armatures().get(name) != nullptr;
  // This relies on the exact bytes at the start. With a space after the brace, a skeleton would be
  // taken for a layout, which is what remains for other names.
  if (files().read(name)->starts_with("{\"bones\"")) return SkeletonFile::read(name).has_value();
  return loadLayout(name) != nullptr;
}

TEST(PackFiles, TheEngineReadsEveryOne) {
  const auto picture = [](const std::string& name) { return pictures().get(name) != nullptr; };
  const std::map<std::string, std::function<bool(const std::string&)>> readers = {
      {".png", picture},
      {".jpg", picture},
      {".plist", readPropertyList},
      {".xml", readPropertyList},
      {".json", readJson},
      {".fnt", [](const std::string& name) { return GlyphFont::load(name) != nullptr; }},
      {".atlas", [](const std::string& name) { return SkeletonAtlas::read(name) != nullptr; }},
      {".tmx", [](const std::string& name) { return TileMap::create(name) != nullptr; }},
  };
  // Relative to the working directory; the iterator throws if the folder is not there.
  const std::filesystem::path pack = "build/pack";
  TestApp app;
  std::set<std::string> kindsRead;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(pack)) {
    const auto reader = readers.find(entry.path().extension());
    // Files with other endings are passed over without a failure.
    if (reader == readers.end()) continue;
    EXPECT_TRUE(reader->second(entry.path().lexically_relative(pack))) << entry.path();
    kindsRead.insert(reader->first);
  }
  // Each of the eight endings must have occurred at least once, or its reader would have passed
  // untried.
  EXPECT_EQ(kindsRead.size(), readers.size());
  // A reader can succeed and still have logged a complaint, so the log is checked after the last
  // file.
  EXPECT_THAT(app.log().lines(LogLevel::Warning), testing::IsEmpty());
}

}  // namespace
}  // namespace engine

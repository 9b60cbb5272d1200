/*
 * Walks through the whole package and loads each map, atlas and skeleton it recognises, so that a
 * broken file fails here by name. The file's ending chooses the loader, and any logged warning
 * fails the test.
 */
#include <filesystem>

#include "engine/media/SkeletonData.h"
#include "engine/media/TileMap.h"
#include "tests/engine/media/MediaFixture.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

using SamplePack = MediaFixture;

// Layouts end in ".json" too.
bool isSkeleton(const std::string& name) {
  return name.ends_with(".json") && files().read(name)->find("\"bones\"") != std::string::npos;
}

TEST_F(SamplePack, EveryMapAtlasAndSkeletonLoads) {
  int loaded = 0;
  for (const fs::path& path : fs::recursive_directory_iterator(files().packageRoot())) {
    const std::string name = path.lexically_relative(files().packageRoot());
    // A skeleton with an atlas of the same name beside it is loaded together with that atlas.
    const std::string ownAtlas = fs::path(name).replace_extension(".atlas");
    // The order matters: armatures end in ".json" as well and must be taken before the general
    // skeleton check.
    if (name.ends_with(".tmx"))
      loaded += TileMap::create(name) != nullptr;
    else if (name.ends_with(".atlas"))
      loaded += SkeletonAtlas::read(name) != nullptr;
    else if (name.ends_with(".armature.json"))
      loaded += armatures().get(name) != nullptr;
    else if (isSkeleton(name) && files().exists(ownAtlas))
      loaded += SkeletonData::read(name, SkeletonAtlas::read(ownAtlas)) != nullptr;
    else if (isSkeleton(name))
      loaded += SkeletonFile::read(name).has_value();
  }
  // Keeps the test from passing on an empty package.
  EXPECT_GT(loaded, 0);
  for (const LogLine& line : app.log().lines(LogLevel::Warning)) ADD_FAILURE() << line.text;
}

}  // namespace
}  // namespace engine

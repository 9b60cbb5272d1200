#include "Classes/Core/SearchPaths.h"

#include "engine/base/Files.h"

namespace game {

void useGameSearchPaths() {
  // The art for a screen of 960 by 640 points.
  const std::string art = "iphone";
  const std::string downloads = engine::files().writableFolder() + "tempData";
  engine::files().setSearchPaths(
      {downloads, downloads + "/config", downloads + "/" + art, "common", art, "config"});
}

}  // namespace game

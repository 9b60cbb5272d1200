// Any bytes as a tile map: what loads is painted too, with some tiles turned into sprites.
#include "engine/media/TileMap.h"
#include "tests/fuzz/media/Workbench.h"

using namespace engine;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  Workbench bench("fuzzed.tmx", data, size);
  const Ref<TileMap> map = TileMap::create("fuzzed.tmx");
  if (!map) return 0;

  for (const Ref<Node>& child : map->children()) {
    TileLayer& layer = *as<TileLayer>(child);
    layer.picture(layer.firstId() + 7);
    for (int i = 0; i <= layer.rows(); ++i) layer.tile(i, i);
  }
  bench.paint(*map);
  return 0;
}

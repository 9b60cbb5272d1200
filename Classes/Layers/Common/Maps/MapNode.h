#pragma once

#include <string>
#include <string_view>

#include "engine/draw/Animation.h"
#include "engine/draw/Sprite.h"
#include "engine/media/TileMap.h"

namespace game {

// The ground of the city and of the battlefields: a tile map whose sea moves and whose named objects have
// become fires, waves and animals.
class MapNode : public engine::Node {
 public:
  // One object of the map.
  struct ConfigData {
    explicit ConfigData(const engine::TileMap::MapObject& object);
    engine::Point center() const { return {x + width / 2, y + height / 2}; }

    float x = 0, y = 0, width = 0, height = 0;
    bool flipX = false, flipY = false;
    int rotation = 0;
    float scale = 1;
    std::string name;
    // Seconds before it starts; negative starts it at once, on a random frame.
    float delay = -1;
  };

  // `mapName` is a ".tmx" file in "scene/map/". Never null: without the file the node is empty and has no
  // size.
  static engine::Ref<MapNode> create(std::string_view mapName);
  // As `TileMap::loadAhead`.
  [[nodiscard]] static engine::Ref<engine::Object> loadAhead(std::string_view mapName);
  bool init(std::string_view mapName);

  // The size of a tile, and so of a battlefield's cell.
  engine::Size getHeroContentSize() const { return tileSize_; }

 private:
  void animateSea();
  void addProp(const ConfigData& config, int z);
  void addCommonAnimate(const std::string& animationBase, const std::string& fileBase,
                        const ConfigData& config, int z);
  void addFeiHuDieAnimate(const ConfigData& config, int z);
  void addCommonAnimalAnimate(const std::string& animal, const std::string& direction,
                              const ConfigData& config, int z);
  void addSkeletonAnimate(const ConfigData& config, std::string_view jsonPath, std::string_view atlasPath,
                          int z);

  static engine::Ref<engine::Sprite> createAniamteSprite(const ConfigData& config,
                                                         const engine::Animation& animation);
  static engine::Ref<engine::Animation> randomStartAnimation(const engine::Animation& animation);
  static engine::Ref<engine::Animation> sliceAnimation(int from, int to, const engine::Animation& animation);
  // From 0 up to, but without, 1.
  static float _random();
  static void runAnimalAnimate(engine::Node& sprite);

  engine::Size tileSize_;
  engine::Ref<engine::TileMap> tileMap_;
};

}  // namespace game

#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/media/TileLayer.h"

namespace engine {

// The ground of a city or battlefield, from a ".tmx" file: its tile layers are its children, and its object
// groups tell the game where to put props. Layers and groups are numbered together in the file's order, from
// 0; a layer's number is its z.
class TileMap : public Node {
 public:
  // An object's attributes and properties. "name", "x", "y", "width" and "height" are always there; "y" is
  // the bottom edge, counted from the bottom of the map.
  using MapObject = std::map<std::string, std::string, std::less<>>;

  struct ObjectGroup {
    std::string name;
    int index;
    std::vector<MapObject> objects;
  };

  // Null, and one warning in the log, for a missing or damaged file.
  static Ref<TileMap> create(std::string_view file) { return make<TileMap>(file); }
  // Has the worker decode the pictures of a map that may soon be needed. They stay in the cache while the
  // answer is held, which may be null. The map's faults are left to `create`.
  [[nodiscard]] static Ref<Object> loadAhead(std::string_view file);
  using Node::init;
  bool init(std::string_view file);

  int columns() const { return grid_.columns; }
  int rows() const { return grid_.rows; }
  Size tileSize() const { return grid_.cell; }
  // The first of that name; null when there is none.
  TileLayer* layer(std::string_view name) const;
  const std::vector<ObjectGroup>& objectGroups() const { return groups_; }

 private:
  TileGrid grid_;
  std::vector<ObjectGroup> groups_;
};

}  // namespace engine

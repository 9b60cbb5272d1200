/*
 * Reads the XML of a tile map into layers, which become child nodes, and groups of objects. `init`
 * goes in a fixed order: the grid gives layers their cell size and objects the height to turn
 * their y by, and the tile sets must be known before the ids of a layer can be checked. The
 * reading helpers throw `DamagedFile` at the first fault, within the function handed to
 * `readOrReport`. `loadAhead` parses the file separately, only to request its pictures.
 */
#include "engine/media/TileMap.h"

#include <tinyxml2.h>

#include <algorithm>
#include <charconv>
#include <sstream>

#include "engine/base/DamagedFile.h"
#include "engine/base/Files.h"

namespace engine {
namespace {

using tinyxml2::XMLElement;

// Also keeps the cell count within an int: 1024 * 1024 is 1,048,576.
constexpr int kMaxCellsASide = 1024;
constexpr int kMaxTileId = 1 << 28;
constexpr float kMaxCoordinate = 1e7f;

std::string textOf(const XMLElement& element, const char* attribute) {
  const char* text = element.Attribute(attribute);
  // The library answers null for a missing attribute, from which no string may be made; here it
  // counts as empty.
  return text ? text : "";
}

template <class Number>
Number numberOf(const XMLElement& element, const char* attribute, Number lowest, Number highest) {
  const std::string text = textOf(element, attribute);
  Number number{};
  std::istringstream stream(text);
  // The number must take up the whole text. "32" passes, while an empty text, "32px" and, for an
  // int, "32.5" throw.
  if (!(stream >> number) || !stream.eof() || number < lowest || number > highest)
    throw DamagedFile(std::string("<") + element.Name() + "> has no usable \"" + attribute + '"');
  return number;
}

float coordinateOf(const XMLElement& object, const char* attribute) {
  // A missing coordinate is 0, but one that is there and unreadable still throws.
  return object.Attribute(attribute) ? numberOf(object, attribute, -kMaxCoordinate, kMaxCoordinate) : 0;
}

std::string shortestText(float number) {
  // Enough for any float written out without an exponent.
  char text[64];
  return {text, std::to_chars(std::begin(text), std::end(text), number, std::chars_format::fixed).ptr};
}

// All children for a null name.
std::vector<const XMLElement*> childrenOf(const XMLElement* parent, const char* name = nullptr) {
  std::vector<const XMLElement*> children;
  // Lets callers pass an optional element without a check of their own.
  if (!parent) return children;
  for (auto* child = parent->FirstChildElement(name); child; child = child->NextSiblingElement(name))
    children.push_back(child);
  return children;
}

Size readTileSize(const XMLElement& element) {
  return {numberOf(element, "tilewidth", 1, kMaxImageSide),
          numberOf(element, "tileheight", 1, kMaxImageSide)};
}

TileGrid readGrid(const XMLElement& element, Size cell) {
  return {numberOf(element, "width", 1, kMaxCellsASide), numberOf(element, "height", 1, kMaxCellsASide),
          cell};
}

std::string pictureOf(const XMLElement& tileSet) {
  const XMLElement* image = tileSet.FirstChildElement("image");
  return image ? textOf(*image, "source") : "";
}

Ref<TileSets> readTileSets(const XMLElement& map, const std::string& folder) {
  const Ref<TileSets> tiles = construct<TileSets>();
  for (const XMLElement* set : childrenOf(&map, "tileset")) {
    const std::string source = pictureOf(*set);
    if (source.empty()) throw DamagedFile("a tile set names no picture");
    const Ref<Picture> picture = pictures().get(folder + source);
    if (!picture) throw DamagedFile("the picture of a tile set cannot be loaded");
    if (!tiles->add(numberOf(*set, "firstgid", 1, kMaxTileId), picture, readTileSize(*set)))
      throw DamagedFile(source + " is smaller than a tile");
  }
  return tiles;
}

std::vector<int> readIds(const XMLElement& layer, const TileGrid& grid, const TileSets& tiles) {
  const XMLElement* data = layer.FirstChildElement("data");
  if (!data || textOf(*data, "encoding") != "csv" || !data->GetText())
    throw DamagedFile("a layer has no data in the encoding \"csv\"");
  std::string text = data->GetText();
  // With spaces for commas, the stream can read the ids one after another, across line breaks too.
  std::replace(text.begin(), text.end(), ',', ' ');
  std::istringstream numbers(text);
  std::vector<int> ids;
  // Skipping white space first lets a line break after the last id end the loop, not count as an
  // unreadable id.
  while (!(numbers >> std::ws).eof()) {
    int id = 0;
    // A number too big for an int fails to be read and is refused like an unknown id. The size of
    // `ids` is the number of the cell being read, from 0.
    if (!(numbers >> id) || (id != TileLayer::kEmpty && tiles.firstIdOf(id) == 0))
      throw DamagedFile("cell " + std::to_string(ids.size()) + " of a layer names no tile");
    ids.push_back(id);
  }
  // `TileLayer` finds ids by row and column without a check of its own, so the count must match
  // the grid exactly.
  if (std::ssize(ids) != grid.columns * grid.rows) throw DamagedFile("a layer has too few or too many tiles");
  return ids;
}

Ref<TileLayer> readLayer(const XMLElement& layer, Size cell, const Ref<TileSets>& tiles) {
  // The layer's own width and height count here, not the map's.
  const TileGrid grid = readGrid(layer, cell);
  return construct<TileLayer>(textOf(layer, "name"), grid, tiles, readIds(layer, grid, *tiles));
}

TileMap::MapObject readObject(const XMLElement& element, float mapHeight) {
  // Later steps overwrite earlier ones: attributes replace this empty name, properties replace
  // attributes, and the computed edges come last, so that a property called "x" cannot displace
  // the position.
  TileMap::MapObject object{{"name", ""}};
  for (auto* attribute = element.FirstAttribute(); attribute; attribute = attribute->Next())
    object[attribute->Name()] = attribute->Value();
  for (const XMLElement* property : childrenOf(element.FirstChildElement("properties"), "property"))
    object[textOf(*property, "name")] = textOf(*property, "value");
  for (const char* key : {"x", "width", "height"}) object[key] = shortestText(coordinateOf(element, key));
  // The file counts y down from the top to the upper edge. In a map 640 high, an object at y 100
  // with height 40 gets "500".
  object["y"] = shortestText(mapHeight - coordinateOf(element, "y") - coordinateOf(element, "height"));
  return object;
}

TileMap::ObjectGroup readGroup(const XMLElement& element, int index, float mapHeight) {
  TileMap::ObjectGroup group{textOf(element, "name"), index};
  for (const XMLElement* object : childrenOf(&element, "object"))
    group.objects.push_back(readObject(*object, mapHeight));
  return group;
}

}  // namespace

Ref<Object> TileMap::loadAhead(std::string_view file) {
  struct Held : Object {
    std::vector<Ref<Picture>> pictures;
  };
  const std::optional<std::string> xml = files().read(file);
  tinyxml2::XMLDocument document;
  if (!xml || document.Parse(xml->data(), xml->size()) != tinyxml2::XML_SUCCESS) return nullptr;
  const Ref<Held> held = construct<Held>();
  // `hold` refers to the vector inside `held`, so it may only run while that object exists; this
  // is why it is tied to it.
  const auto hold =
      guard(held, [&pictures = held->pictures](Ref<Picture> picture) { pictures.push_back(picture); });
  for (const XMLElement* set : childrenOf(document.FirstChildElement("map"), "tileset"))
    pictures().getLater(folderOf(file) + pictureOf(*set), hold);
  return held;
}

bool TileMap::init(std::string_view file) {
  return readOrReport(file, [&](const std::string& xml) {
    tinyxml2::XMLDocument document;
    const bool parsed = document.Parse(xml.data(), xml.size()) == tinyxml2::XML_SUCCESS;
    // A text that does not parse and one with another root element both end as null here.
    const XMLElement* map = parsed ? document.FirstChildElement("map") : nullptr;
    if (!map) throw DamagedFile("it is no tile map");

    grid_ = readGrid(*map, readTileSize(*map));
    setSize(grid_.size());
    const Ref<TileSets> tiles = readTileSets(*map, folderOf(file));
    int index = 0;
    // Only layers and object groups use up a number: tileset, layer, objectgroup, layer gives 0, 1
    // and 2 to the last three. The tile sets were read in a pass of their own, so their place
    // among the layers does not matter.
    for (const XMLElement* element : childrenOf(map)) {
      const std::string_view kind = element->Name();
      if (kind == "layer") add(readLayer(*element, grid_.cell, tiles), index++);
      if (kind == "objectgroup") groups_.push_back(readGroup(*element, index++, size().height));
    }
    return true;
  });
}

TileLayer* TileMap::layer(std::string_view name) const {
  for (const Ref<Node>& child : children()) {
    // Other nodes may have been added to the map as well; the cast gives null for them.
    TileLayer* layer = as<TileLayer>(child);
    if (layer && layer->name() == name) return layer;
  }
  return nullptr;
}

}  // namespace engine

/*
 * Checks how a tile map in XML becomes layers, object groups and pictures, and which damage makes
 * loading fail. The fixture writes two images of a red and a green square, and load() stores the
 * given XML beside them before creating the map, so a test can vary kMap by replacing a piece of
 * its text. DrawnTileMaps repeats the setup with drawing on and compares pixels.
 */
#include "engine/media/TileMap.h"

#include "tests/engine/media/MediaFixture.h"

namespace engine {
namespace {

// Three by two tiles of 64 make 192 by 128. Ids 1 and 2 are the squares of land.png, 5 and 6 those
// of sea.png, and 0 is an empty cell.
const std::string kMap = R"(<map width="3" height="2" tilewidth="64" tileheight="64">
 <tileset firstgid="1" tilewidth="64" tileheight="64"><image source="land.png"/></tileset>
 <tileset firstgid="5" tilewidth="64" tileheight="64"><image source="sea.png"/></tileset>
 <layer name="ground" width="3" height="2"><data encoding="csv">1,0,0,
0,0,2</data></layer>
 <objectgroup name="props"><object name="wave" x="100" y="40" width="40" height="20.5">
  <properties><property name="rotation" value="90"/></properties></object><object/></objectgroup>
 <layer name="Till-Sea" width="3" height="2"><data encoding="csv">0,6,0,0,0,0</data></layer></map>)";

struct TileMaps : MediaFixture {
  explicit TileMaps(Drawing drawing = NoDraw) : MediaFixture(drawing) {
    writeSquares("art/land.png", 64, {kRed, kGreen});
    writeSquares("art/sea.png", 64, {kRed, kGreen});
  }
  static Ref<TileMap> load(const std::string& xml) {
    files().write("art/field.tmx", xml);
    return TileMap::create("art/field.tmx");
  }
};

TEST_F(TileMaps, LayersAndGroupsShareOneOrderAndObjectsCountFromTheBottom) {
  const Ref<TileMap> map = load(kMap);
  ASSERT_NE(map, nullptr);
  EXPECT_EQ(map->size(), Size(192, 128));
  EXPECT_EQ(map->layer("ground")->z(), 0);
  EXPECT_EQ(map->objectGroups().at(0).index, 1);
  EXPECT_EQ(map->layer("Till-Sea")->z(), 2);
  EXPECT_EQ(map->layer("Till-Sea")->firstId(), 5);
  // The second image ends at id 6, so 7 has no picture.
  EXPECT_EQ(map->layer("Till-Sea")->picture(7), nullptr);

  using Object = TileMap::MapObject;
  // The file measures y down from the top to the object's upper edge, the map up from the bottom
  // to its lower edge: 128 - 40 - 20.5 = 67.5. An object without attributes gets y = 128 - 0 - 0.
  EXPECT_THAT(
      map->objectGroups()[0].objects,
      testing::ElementsAre(Object{{"name", "wave"},
                                  {"x", "100"},
                                  {"y", "67.5"},
                                  {"width", "40"},
                                  {"height", "20.5"},
                                  {"rotation", "90"}},
                           Object{{"name", ""}, {"x", "0"}, {"y", "128"}, {"width", "0"}, {"height", "0"}}));
}

TEST_F(TileMaps, DamagedFilesGiveNullAndOneWarning) {
  // Each text breaks one rule. The cell lists have five or seven entries instead of six, or an id
  // such as 3, which lies between the two tilesets.
  for (const std::string& xml :
       {std::string(), kMap.substr(0, 300), std::string("<plist/>"),
        replaced(kMap, "width=\"3\"", "width=\"99999\""),
        replaced(kMap, "tilewidth=\"64\"", "tilewidth=\"0\""), replaced(kMap, "land.png", "gone.png"),
        replaced(kMap, "\"1\" tilewidth=\"64\"", "\"1\" tilewidth=\"200\""), replaced(kMap, "csv", "base64"),
        replaced(kMap, "0,0,2", "0,2"), replaced(kMap, "0,0,2", "0,0,2,1"), replaced(kMap, "0,0,2", "0,0,3"),
        replaced(kMap, "0,0,2", "0,0,-2"), replaced(kMap, "0,0,2", "0,0,x"),
        replaced(kMap, "\"100\"", "\"1e99\"")}) {
    SCOPED_TRACE(xml);
    EXPECT_EQ(load(xml), nullptr);
    expectOneWarningAbout("art/field.tmx");
  }
}

struct DrawnTileMaps : TileMaps {
  DrawnTileMaps() : TileMaps(Draw) {}
};

TEST_F(DrawnTileMaps, RowsCountFromTheTopAndASpriteTakesItsTilesPlace) {
  const Ref<TileMap> map = load(kMap);
  app.show(map);
  EXPECT_EQ(pixelAt({32, 96}), kRed);
  EXPECT_EQ(pixelAt({32, 32}), kBlack);
  EXPECT_EQ(pixelAt({160, 32}), kGreen);

  TileLayer& ground = *map->layer("ground");
  // An empty cell and a column outside the map both give null.
  EXPECT_EQ(ground.tile(1, 0), nullptr);
  EXPECT_EQ(ground.tile(5, 0), nullptr);
  // Column 2, row 1 is the lower right cell, with its middle at (160, 32). Changing its sprite
  // shows on screen at once.
  ground.tile(2, 1)->setPicture(ground.picture(1));
  EXPECT_EQ(pixelAt({160, 32}), kRed);
  ground.tile(2, 1)->setVisible(false);
  EXPECT_EQ(pixelAt({160, 32}), kBlack);
}

}  // namespace
}  // namespace engine

/*
 * Writes a small map file into the writable folder, loads it as a MapNode and checks where its
 * props end up, how they are scaled and whether they move.
 */
#include <gmock/gmock.h>

#include "Classes/Layers/Common/Maps/MapNode.h"
#include "engine/base/Files.h"
#include "engine/draw/ClipNode.h"
#include "tests/support/TestGame.h"

namespace game {
namespace {

using namespace engine;
using testing::Each, testing::SizeIs;

TEST(MapNode, PropsFillTheirRectanglesAndButterfliesStayInTheirs) {
  TestGame game;
  const auto frame = pictures().get("hero/figure/2.png")->part({0, 0, 200, 40});
  for (const char* name : {"wave_animate", "hudie_lanfei_animate", "qingwa_left"}) {
    animations().add(name, Animation::create({frame, frame}, 0.1f));
  }
  files().setSearchPaths({files().writableFolder()});
  files().makeFolder("scene/map");
  // Turned by 90 degrees, the 200 by 40 picture covers the wave's 40 by 200 rectangle exactly, so
  // both scales must be 1. No animation is registered for the dragon, so three props remain of
  // four objects.
  files().write("scene/map/pond.tmx", R"(<map width="20" height="20" tilewidth="10" tileheight="10">
    <objectgroup name="props">
      <object name="wave" x="0" y="0" width="40" height="200">
        <properties><property name="rotation" value="90"/></properties></object>
      <object name="feilanhudie" x="100" y="100" width="100" height="100"/>
      <object name="leftqingwa" x="0" y="0" width="10" height="10"/>
      <object name="dragon" x="0" y="0" width="10" height="10"/>
    </objectgroup></map>)");
  const auto map = MapNode::create("pond.tmx");
  game.show(map);
  ASSERT_TRUE(game.find<ClipNode>());
  const auto& props = game.find<TileMap>()->children();
  ASSERT_THAT(props, SizeIs(3));
  EXPECT_THAT((std::array{props[0]->scaleX(), props[0]->scaleY()}), Each(1));
  const Point start = props[1]->position();
  for (int hop = 0; hop < 200; ++hop) {
    game.step(0.5);
    // Map files count y downwards: in a map 200 high, the butterfly's rectangle at y 100 covers 0
    // to 100 here. Its position keeps 24 points from each side, hence 124 to 176 across.
    ASSERT_TRUE(Rect(124, 24, 52, 52).contains(props[1]->position()));
  }
  EXPECT_NE(props[1]->position(), start);
  EXPECT_TRUE(props[2]->hasActions());
  EXPECT_EQ(MapNode::create("missing.tmx")->size(), Size());
}

}  // namespace
}  // namespace game

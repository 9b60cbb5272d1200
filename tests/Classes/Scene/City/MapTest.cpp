// The grid and the map: where buildings may stand, and what fingers do.
#include <gtest/gtest.h>

#include <cmath>

#include "Classes/Layers/Guide/YindaoLayer.h"
#include "Classes/Object/Building/BuildingPanel.h"
#include "Classes/Object/Building/BuildingWorker.h"
#include "Classes/Object/Building/ProductionBuilding.h"
#include "Classes/Rules/Buildings.h"
#include "Classes/Scene/City/MainLayer.h"
#include "tests/support/CityGame.h"

namespace game {
namespace {

using namespace engine;
using Container = BuildingContainer;

// Plays with the city map through simulated fingers and checks the grid, the map's place and zoom,
// and the player's data. Each test starts its own game, often razed and given a few buildings at
// known cells. Taps, drags and pinches use screen points, which the game works out from cells, so
// they stay right only as long as the map isn't moved in between. A move shows on the screen first
// and is then booked with the server, and an empty list of differences means that both sides agree
// at the end.
constexpr int kTreeId = 0, kHallId = 1, kWoodStoreId = 61;

TEST(CityMap, BuildingsKeepInsideTheBorderAndOffEachOther) {
  CityGame game({"raze", "building 0 10 10"});
  const struct {
    int tableId;
    GridCell cell;
    // The hall covers 3 by 3 cells, so from 8, 8 it reaches the tree at 10, 10, while from 7, 8 it
    // ends one row short of it. A tree may be put where a tree already stands. The largest int
    // must be outside without overflowing.
    Container::Room room;
  } cases[] = {{kHallId, {15, 25}, Container::kFree},        {kHallId, {16, 25}, Container::kOutside},
               {kHallId, {15, 26}, Container::kOutside},     {kHallId, {2, 2}, Container::kFree},
               {kHallId, {1, 2}, Container::kOutside},       {kHallId, {8, 8}, Container::kOverlapping},
               {kHallId, {7, 8}, Container::kFree},          {kHallId, {11, 10}, Container::kFree},
               {kHallId, {INT_MAX, 5}, Container::kOutside}, {kTreeId, {10, 10}, Container::kFree}};
  for (const auto& [tableId, cell, room] : cases)
    EXPECT_EQ(game.grid().collideCheck(-1, tableId, cell), room) << cell.row << "," << cell.col;
}

TEST(CityMap, ADraggedBuildingJumpsAtHalfACell) {
  CityGame game;
  game.tapCell(game.kWoodStore);
  const Point start = game.pointOf(game.kWoodStore);
  game.press(start);
  // Along this diagonal a cell is 48 points long, so the jumps come at 24 and 72. The distances
  // are measured from the first touch and not from the last move, which is why the list can go
  // back to a negative one.
  for (const auto& [distance, cells] :
       {std::pair{23.5f, 0}, {24.5f, 1}, {71.5f, 1}, {72.5f, 2}, {-24.5f, -1}}) {
    // Distances are given at the map's own scale; the finger has to travel them as they appear on
    // the screen.
    game.move(start + Point(distance, distance) * game.map().scaleX());
    EXPECT_EQ(game.at(game.kWoodStore)->data().last, (GridCell{6 - cells, 5 + cells})) << distance;
  }
  const Rect box = game.map().boundingBox();
  // The first finger is still down on the building, so this one would otherwise make a pinch.
  game.press({700, 300}, 1);
  game.move({800, 400}, 1);
  EXPECT_EQ(game.map().boundingBox().size(), box.size()) << "a second finger does not zoom meanwhile";
}

TEST(CityMap, ABlockedMoveGoesBackAndARefusedOneIsUndone) {
  CityGame game;
  game.tapCell(game.kWoodStore);
  const Point home = game.at(game.kWoodStore)->position();
  game.drag(game.pointOf(game.kWoodStore), game.pointOf(game.kHall));
  // A tap on the ground puts the building down. The hall is in the way, so it returns home but
  // remains selected, ready for another try.
  game.tapCell(game.kGround);
  EXPECT_EQ(game.grid().getActivatedNode(), game.at(game.kWoodStore));
  EXPECT_EQ(game.at(game.kWoodStore)->position(), home);

  // This time the new cell is free and the move is booked at once; only the reply refuses it. The
  // building must then be found at its old cell again.
  game.peer().command("refuse BuildingMoveTo ERR_BUILDING_MOVE_FAILED");
  game.drag(game.pointOf(game.kWoodStore), game.pointOf({3, 9}));
  game.tapCell(game.kGround);
  game.settle();
  game.step();
  EXPECT_TRUE(game.at(game.kWoodStore));
  EXPECT_EQ(game.differences(), "");
}

TEST(CityMap, ADraggedBuildingStaysWhenThePlayerLeaves) {
  CityGame game;
  game.tapCell(game.kWoodStore);
  game.drag(game.pointOf(game.kWoodStore), game.pointOf({3, 9}));
  // The building was never put down by a tap. Leaving the city has to book the move itself, and
  // the server has to hear of it.
  MainLayer::show_tollgate1();
  game.settle();
  EXPECT_GE(GetPlayer()->getBuildCreateIdByKey(buildingKeyAt(3, 9)), 0);
  EXPECT_EQ(game.differences(), "");
}

TEST(CityMap, TheMapAlwaysCoversTheScreen) {
  CityGame game({"raze"});
  // Every comparison with NAN is false, so simple bounds would let it pass; the map has to fall
  // back to 0.8.
  GetPlayer()->cityZoom = NAN;
  game.run(MainLayer::scene());
  EXPECT_FLOAT_EQ(game.map().scaleX(), 0.8f);
  const auto covers = [&] {
    const Rect box = game.map().boundingBox();
    // The screen is 960 by 640, with a tenth of a point allowed for rounding.
    return box.x < 0.1f && box.y < 0.1f && box.right() > 959.9f && box.top() > 639.9f;
  };
  game.drag({300, 300}, {480, 360}, 0.1);
  game.advance(0.4);
  EXPECT_NEAR(game.map().position().y, 320 + 60 + 5 * 10, 0.1) << "it glides on for five steps of the finger";
  EXPECT_TRUE(covers());

  // The fingers go from 20 to 650 points apart, over thirty times the zoom, which stops at 3. The
  // next pinch brings them to 2 points apart and stops at 0.5.
  game.pinch({470, 300}, {150, 300}, {490, 300}, {800, 300});
  EXPECT_FLOAT_EQ(game.map().scaleX(), 3);
  game.pinch({150, 300}, {699, 300}, {800, 300}, {701, 300});
  EXPECT_FLOAT_EQ(game.map().scaleX(), 0.5f);
  game.drag({300, 300}, {500, 400}, 0.1);
  game.advance(0.4);
  EXPECT_TRUE(covers());
  // Leaving the scene stores the zoom with the player.
  game.run(Scene::create());
  EXPECT_FLOAT_EQ(GetPlayer()->cityZoom, 0.5f);

  game.run(MainLayer::scene());
  game.map().setScale(1);
  game.drag({100, 300}, {900, 300}, 0.5);
  // The glide has to end first, or it would add to the movement measured below.
  game.advance(0.5);
  const float height = game.map().position().y;
  game.press({300, 300});
  // The map already lies against its side edge, so the 10 points sideways are lost, but the 40
  // upwards must still count in full.
  game.move({310, 340});
  EXPECT_FLOAT_EQ(game.map().position().y, height + 40) << "it slides along its edge";
}

TEST(CityMap, TheMapMovesToWhatIsSelected) {
  constexpr int kTavernStep = 39;
  constexpr Point kInItsHole{230, 254}, kOnTheBeaconBesideTheBar{720, 540};
  CityGame game({"raze", "building 5 9 14", "building 134 3 19"});
  game.map().setScale(2);
  const auto isInSight = [&] {
    // The map needs a moment to travel before the place can be judged. The name above the building
    // must also stay below 549, not just the building itself.
    game.advance(0.4);
    const BuildingEntity& selected = *game.grid().getActivatedNode();
    const Rect box = selected.worldBox();
    return box.x > 0 && box.right() < 960 && box.y > 0 &&
           selected.child(BuildingEntity::kNameTag)->worldBox().top() < 549;
  };
  const auto lookAway = [&] {
    for (int i = 0; i < 3; ++i) game.drag({900, 500}, {100, 100});
    game.advance(0.4);
  };
  lookAway();
  game.map().placeNewBuilding(kWoodStoreId);
  EXPECT_TRUE(isInSight()) << "a new building";
  lookAway();
  // This proves that the drags do take it out of sight; without it the checks after them would say
  // nothing.
  EXPECT_FALSE(isInSight());
  game.tap({500, 300});
  EXPECT_TRUE(isInSight()) << "a tap leads back to it";
  for (int upwards = 0; upwards < 5; ++upwards) {
    // Each round drops the building near the top of the screen, so the map has to follow every
    // time, until the grid's border holds it back.
    game.drag(game.grid().getActivatedNode()->worldBox().center(), {600, 630});
    EXPECT_TRUE(isInSight()) << "where it is put down, and it can't leave the grid";
  }

  GetPlayer()->cityZoom = GamePlayer::kFirstCityZoom;
  game.run(MainLayer::scene());
  game.tap(kOnTheBeaconBesideTheBar);
  EXPECT_TRUE(isInSight());

  Create_yindao(kTavernStep);
  const Point before = game.map().position();
  // The drag begins inside the spot that the guide leaves open. If the map moved, that spot would
  // no longer lie over the thing it points at.
  game.drag(kInItsHole, kInItsHole + Point(100, 100));
  EXPECT_EQ(game.map().position(), before) << "the guide points at a place on the screen";
}

TEST(CityMap, CancelledFingersAreForgotten) {
  CityGame game;
  game.press(game.pointOf(game.kHall), 0);
  game.press(game.pointOf(game.kWoodStore), 1);
  game.cancel(0);
  game.cancel(1);
  // A cancelled touch is no tap: nothing is selected. The taps that follow then work as single
  // fingers, first selecting and then letting go, so neither of the two is still counted as down.
  EXPECT_EQ(game.at(game.kHall)->data().state, BuildingEntityData::kIdle);
  EXPECT_FALSE(game.grid().getActivatedNode());
  game.tapCell(game.kWoodStore);
  EXPECT_EQ(game.grid().getActivatedNode(), game.at(game.kWoodStore));
  game.tapCell(game.kWoodStore);
  EXPECT_FALSE(game.grid().getActivatedNode());
  EXPECT_FALSE(game.find<BuildingPanel>());
}

TEST(CityMap, ASignTakesTapsForItsBuildingAndLeavesTheMapToOtherFingers) {
  CityGame game;
  const int wood = GetPlayer()->GetAttribute(PDT_WOOD);
  // Looked up anew at each use, because the signs move and grow with the map.
  const auto signOf = [&](GridCell cell, int row) {
    return game.withRow(row, game.at(cell))->worldBox().center();
  };
  const auto yardsSign = [&] { return signOf(game.kLumberYard, ProductionBuilding::kCanCollectBubble); };
  for (const auto& [cell, row] :
       {std::pair{game.kLumberYard, ProductionBuilding::kCanCollectBubble}, {game.kHall, BubbleSpec().row}}) {
    const Point before = signOf(cell, row);
    game.drag(before, before + Point(50, 0));
    game.advance(0.5);
    EXPECT_GT(signOf(cell, row).x, before.x + 40) << row;
    const float zoom = game.map().scaleX();
    // One finger lies on the sign and the other 60 points beside it; drawn to 120 apart they
    // should double the zoom. The second pinch takes it back for the next round.
    const Point sign = signOf(cell, row), beside = sign + Point(60, 0);
    game.pinch(sign, sign - Point(30, 0), beside, beside + Point(30, 0));
    EXPECT_GT(game.map().scaleX(), zoom * 1.5f) << row;
    game.pinch(sign - Point(30, 0), sign, beside + Point(30, 0), beside);
  }
  // Dragging and pinching from a sign must neither collect its wood nor select its building; that
  // is left to a tap.
  EXPECT_EQ(GetPlayer()->GetAttribute(PDT_WOOD), wood);
  EXPECT_FALSE(game.grid().getActivatedNode());

  game.tap(signOf(game.kHall, BubbleSpec().row));
  game.advance(0.3);
  EXPECT_EQ(game.grid().getActivatedNode(), game.at(game.kHall));

  // A new building hides what lies under it, its buttons and its name.
  game.grid().createNewWaitForBuild(kWoodStoreId);
  // One row to either side, different parts of the new building lie over the yard's sign, and each
  // of them must keep the tap from it.
  for (const int below : {-1, 1}) {
    game.grid().getActivatedNode()->dragTo({game.kLumberYard.row + below, game.kLumberYard.col});
    game.tap(yardsSign());
    EXPECT_EQ(GetPlayer()->GetAttribute(PDT_WOOD), wood) << below;
  }
  game.grid().menuCallBackDeleteNewWaitForBuild();
  game.advance(0.5);
  game.tap(yardsSign());
  EXPECT_GT(GetPlayer()->GetAttribute(PDT_WOOD), wood);
}

TEST(CityMap, ADamagedCityShowsTheRestAndTakesTaps) {
  CityGame game({"raze"});
  GamePlayer& player = *GetPlayer();
  // The arguments are table id, row, column and building id. The list has an unknown table id, a
  // cell far off the grid, two stores that overlap, and a building id that occurs twice. Loading
  // must drop what can't be shown and keep the rest usable.
  player.AddBuilding(99999, 4, 10, 1);
  player.AddBuilding(kWoodStoreId, INT_MAX, INT_MIN, 2);
  player.AddBuilding(kWoodStoreId, 6, 10, 3);
  player.AddBuilding(kWoodStoreId, 7, 11, 4);
  player.AddBuilding(kWoodStoreId, 9, 20, 4);
  game.run(MainLayer::scene());
  EXPECT_EQ(game.grid().getBuildCount(), 3);

  game.tapCell({8, 12});
  EXPECT_EQ(game.grid().getActivatedNode(), game.grid().building(4));
  game.tapText("升级");
  game.tapText("升级");
  // The city has no hall, so the upgrade is turned down with the message that the hall must reach
  // level 2, and nothing fails for want of it.
  EXPECT_EQ(game.toast(), "需要帅府达到2级");
  game.tapRow(FrameSpec::kStandardClose);
  game.tapCell({6, 20});
  EXPECT_FALSE(game.grid().getActivatedNode()) << "it is let go where it overlaps";
  // Nothing is checked after this; the building list merely has to open and take a tap in such a
  // city.
  game.tapRow(MainLayer::kBuildButton);
  game.tapText("建造");
}

TEST(CityMap, AWorkerFacesWhereHeWalks) {
  using Worker = BuildingWorker;
  CityGame game({"raze", "building 0 5 5"});
  const struct {
    GridCell from;
    Worker::Direction direction;
  } cases[] = {{{8, 4}, Worker::kBack}, {{2, 5}, Worker::kFront}, {{5, 1}, Worker::kRight},
               {{4, 7}, Worker::kLeft}, {{8, 2}, Worker::kRight}, {{5, 5}, Worker::kFront}};
  for (const auto& [from, direction] : cases) {
    const auto worker = Worker::create(from, &game.grid());
    // This call chooses the way and with it the direction, so it must come before the direction is
    // read.
    EXPECT_EQ(worker->setRowAndColToMoveForWorker() < 0, (from == GridCell{5, 5}));
    EXPECT_EQ(worker->getDirection(), direction) << from.row << "," << from.col;
  }
  // Even without animations he arrives, and the next one starts there.
  game.grid().addBuildingWorker({5, 10})->runAllAction();
  game.advance(2.5);
  // The cell 9, 9 given here is passed over: the worker appears at 5, 5, where the one before him
  // ended his walk.
  EXPECT_EQ(game.grid().addBuildingWorker({9, 9})->position(),
            game.grid().getPositionByPointRowAndColInContainer({5, 5}));
}

}  // namespace
}  // namespace game

/*
 * Puts the resource bar on a simulated game's scene and checks its figures, its gift, its
 * purchases and its tool tip. A test changes the player directly, or commands the peer and
 * fetches, and then refreshes the bar to have it read the player again. Taps go to fixed places or
 * to a button found from the figure beside it. What the client asked for is judged by the requests
 * that the peer received.
 */
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Dialogs/AwardLayer.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Common/ResourceBar/ValueLayer.h"
#include "Classes/Layers/Common/ResourceBar/ValueToolTip.h"
#include "tests/Classes/Layers/Common/WidgetGame.h"

namespace game {
namespace {

using namespace engine;
using testing::IsEmpty;

constexpr Point kOnTheBar{500, 610}, kOnTheGift{170, 562};

// The bar goes on the scene under its own tag, which is how sceneChild finds it again.
class BarGame : public WidgetGame {
 public:
  explicit BarGame(std::initializer_list<std::string_view> commands = {}) : WidgetGame(commands) {
    showOnScene(ValueLayer::create(), scene_z::kResourceBar, scene_tag::kResourceBar);
  }

  void tapGift() { tap(kOnTheGift); }
  // The "+" right of that figure.
  void tapPlusOf(std::string_view figure) {
    // Climbs from the label to the nearest node whose last child is a button. The label has no
    // children itself, which counts as no button. The figure has to sit beneath such a node, or
    // the climb runs past the root.
    Node* ground = withText(figure);
    while (!as<Button>(ground->children().empty() ? nullptr : ground->children().back().get()))
      ground = ground->parent();
    tapNode(ground->children().back());
  }
  // The fill is the first child of the node that holds the figure, and its horizontal scale is the
  // filled share, from 0 to 1.
  float fillOf(std::string_view figure) { return withText(figure)->parent()->children().front()->scaleX(); }
};

std::string ofLimit(int amount, int limit) { return std::to_string(amount) + "/" + std::to_string(limit); }

TEST(ResourceBar, RereadsAllThatItShows) {
  BarGame game({"attribute PDT_MONEY 250000", "attribute PDT_WOOD 100"});
  GamePlayer& player = *GetPlayer();
  const int limit = player.GetMaxWoodCount();
  EXPECT_TRUE(game.shows("25万"));
  EXPECT_FLOAT_EQ(game.fillOf(ofLimit(100, limit)), 100.f / limit);

  int strengthRefreshes = 0;
  player.SetName("改名");
  player.SetAttribute(PDT_GOLD, 77, false);
  // Twice the limit would scale the fill to 2 if it weren't capped.
  player.SetAttribute(PDT_WOOD, 2 * limit, false);
  hook::refreshStrength = [&] { ++strengthRefreshes; };
  hook::refreshResourceBar();
  EXPECT_TRUE(game.shows("77") && game.shows("改名"));
  EXPECT_EQ(game.fillOf(ofLimit(2 * limit, limit)), 1) << "an overfull store stays in its trough";
  EXPECT_EQ(strengthRefreshes, 1);
  EXPECT_THAT(game.warnings(), IsEmpty());
}

TEST(ResourceBar, KeepsItsPartsAboveThePagesWhenItsScenePlacesIt) {
  // At height 640 with a size of 128 the bar reaches down to 512, below the pages' top at 548. Its
  // parts must therefore keep to the upper 92 points.
  constexpr float kTopOfPages = 548;
  BarGame game;
  Node& bar = *sceneChild(scene_tag::kResourceBar);
  bar.setPositionByAnchor(true);
  bar.setAnchor({0, 1});
  bar.setPosition({0, 640});
  bar.setSize({960, 128});
  ValueLayer::refresh();
  // Makes sure that a gift is on offer, so that its button is among the parts checked.
  ASSERT_NE(ValueLayer::GetOpenAwardNow(), ValueLayer::kNoGift);
  for (const Node* part : bar.children()) {
    EXPECT_GT(part->worldBox().center().y, kTopOfPages);
    EXPECT_LE(part->worldBox().top(), 640);
  }
}

TEST(ResourceBar, ShowsTheStoresOnceTheCityIsOpen) {
  BarGame game({"raze", "flag 9 0", "attribute PDT_WOOD 31"});
  GetPlayer()->SetExFlag(9, true);
  GetPlayer()->SetExFlag(309, false);
  ValueLayer::refresh();
  // Without flag 309 the stores aren't drawn, so their figure can't be found.
  EXPECT_FALSE(game.shows("31/0"));
  GetPlayer()->SetExFlag(309, true);
  ValueLayer::refresh();
  ASSERT_TRUE(game.shows("31/0"));
  // With a limit of 0 there is no share to compute; the trough has to be empty although 31 are in
  // stock.
  EXPECT_EQ(game.fillOf("31/0"), 0);

  int panels = 0;
  hook::openBuyWoodsLayer = [&] { ++panels; };
  game.tapPlusOf("31/0");
  EXPECT_EQ(panels, 1);
}

TEST(ResourceBar, SellsSilverAtARisingPrice) {
  BarGame game({"attribute PDT_MONEY 0", "attribute PDT_GOLD 100"});
  const consumptionRecord& row = GetTable().consumption.row(BuyMoney);
  for (const int bought : {0, 1}) {
    // The plus is found by the current amount of silver, which is 0 in the first round and param1
    // after one purchase.
    game.tapPlusOf(std::to_string(bought * row.param1));
    game.waitForOpening();
    game.tapNode(game.withText("确定"));
    game.settle();
  }
  EXPECT_TRUE(game.shows(std::to_string(2 * row.param1)));
  // The first purchase costs param2 and the second param2 + param3, which leaves 100 - 2 * param2
  // - param3.
  EXPECT_TRUE(game.shows(std::to_string(100 - 2 * row.param2 - row.param3)));
  EXPECT_EQ(game.differences(), "");
}

TEST(ResourceBar, OffersTheFirstOwnedGiftFromItsLevelOn) {
  BarGame game({"item CARRY 45 1", "attribute PDT_LEVEL 14"});
  EXPECT_EQ(ValueLayer::GetOpenAwardNow(), ValueLayer::kNoGift);
  // The peer's change reaches the client only with the fetch. Level 14 offers nothing, level 15
  // does.
  game.peer().command("attribute PDT_LEVEL 15");
  game.fetch();
  EXPECT_EQ(ValueLayer::GetOpenAwardNow(), 3);

  // While a node with the guide's tag is on the scene, a tap on the gift sends no request. Once it
  // is removed and the bar refreshed, the same tap sends one.
  showOnScene(Node::create(), 0, scene_tag::kGuide);
  ValueLayer::refresh();
  game.tapGift();
  EXPECT_EQ(game.sent("UseGiftItem"), 0u);

  sceneChild(scene_tag::kGuide)->remove();
  ValueLayer::refresh();
  game.tapGift();
  EXPECT_EQ(game.sent("UseGiftItem"), 1u);
  EXPECT_TRUE(game.find<AwardLayer>());
  game.tapNode(game.find<PictureItem>());
  EXPECT_TRUE(game.getsThrough(kOnTheGift)) << "the next gift is for level 20";
  EXPECT_EQ(game.differences(), "");
}

TEST(ResourceBar, WarningsOnAGiftOutliveARefresh) {
  BarGame game;
  // Sets the bag's room to the number of items already in it, so it is full. The tap then only
  // warns, and confirming opens the bag and sends nothing.
  GetPlayer()->SetBagNowCount(CARRY, GetPlayer()->GetBagItemsCount(CARRY));
  int bagsOpened = 0;
  hook::openBag = [&](int) { ++bagsOpened; };
  game.tapGift();
  // Refreshes while the warning is open; its button must still work afterwards.
  ValueLayer::refresh();
  game.tapNode(game.withText("确定"));
  EXPECT_EQ(bagsOpened, 1);
  EXPECT_EQ(game.sent("UseGiftItem"), 0u);

  GetPlayer()->SetBagNowCount(CARRY, 30);
  for (const int overflowing : {PDT_WOOD, PDT_BUILDERPHYSICAL}) {
    // Replaces the contents of gift 46 with 9'999'999 of one resource, more than the player can
    // hold, so that the tap asks first.
    GetTable().giftContents.loadNamed("id=46 allGiven=10000 entryCount0=9999999 entryItem0=" +
                                      std::to_string(overflowing));
    game.peer().clearRequests();
    // The refusal keeps the gift unused, so the second round finds it again. The requests are
    // cleared above so that each round counts from zero.
    game.peer().command("refuse UseGiftItem ERR_LEVEL_NOT_ENOUGH");
    game.tapGift();
    ValueLayer::refresh();
    ASSERT_TRUE(game.find<ConfirmDialog>()) << overflowing;
    EXPECT_EQ(game.sent("UseGiftItem"), 0u);
    game.tapNode(game.withText("确定"));
    EXPECT_EQ(game.sent("UseGiftItem"), 1u);
  }
}

TEST(ResourceBar, TakesFingersOnItsTwoAreasOnly) {
  BarGame game;
  // True marks a place where the finger reaches the screen beneath. The x values lie one point
  // apart, 129 against 130 and 699 against 700.
  const std::pair<Point, bool> cases[] = {
      {{129, 600}, true}, {{130, 580}, false}, {{700, 520}, false}, {{699, 550}, true}};
  for (const auto& [place, free] : cases) EXPECT_EQ(game.getsThrough(place), free) << place.x;
}

TEST(ResourceBar, ToolTipFollowsTheClockWhileTheFingerRests) {
  BarGame game({"attribute PDT_MONEY 1234567", "attribute PDT_PHYSICAL 59", "exdata HomeFightPoint 4321"});
  // Worked out anew at each call, so the first text is kept to prove that the line has changed.
  const auto timeLine = [] {
    return dictionary(1758, global().getDiffTime(GetPlayer()->Getxingdonglitime()));
  };
  game.press(kOnTheBar);
  const std::string first = timeLine();
  EXPECT_TRUE(game.shows("1234567") && game.shows("4321") && game.shows(first));
  // Slightly more than a second, enough for the countdown to show another text.
  game.advance(1.05);
  EXPECT_TRUE(game.shows(timeLine()) && !game.shows(first));
  game.cancel();
  // The tip's clock must not bring it back after the touch was cancelled.
  game.advance(1.05);
  EXPECT_FALSE(game.shows("1234567"));

  // Together these two changes take away the time line and the fight points, while the silver
  // stays.
  GetPlayer()->SetAttribute(PDT_PHYSICAL, 60, false);
  GetPlayer()->SetExFlag(9, false);
  game.press(kOnTheBar);
  EXPECT_TRUE(game.shows("1234567"));
  EXPECT_FALSE(game.shows("4321") || game.shows(timeLine()));
  game.lift();
  EXPECT_FALSE(game.shows("1234567"));
  EXPECT_THAT(game.warnings(), IsEmpty());
}

TEST(ResourceBar, ToolTipHidesRaidsInASmallCity) {
  BarGame game({"raze", "building 3 9 14", "exdata HomeFightPoint 4321"});
  game.press(kOnTheBar);
  // The note takes the place of both the raid caption and the points.
  EXPECT_TRUE(game.withRow(kRaidsLockedNote));
  EXPECT_FALSE(game.shows("4321") || game.withRow(kRaidCaption));
}

}  // namespace
}  // namespace game

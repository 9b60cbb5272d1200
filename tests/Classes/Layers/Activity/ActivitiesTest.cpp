// Refusals, late replies and odd data in the activities. Their main paths are legs of the tour.
#include <gmock/gmock.h>

#include "Classes/Core/SceneTags.h"
#include "Classes/Layers/Activity/ActiveBarbarianAwardLayer.h"
#include "Classes/Layers/Activity/ActiveNotify.h"
#include "Classes/Layers/Activity/ActivityLayer.h"
#include "Classes/Layers/Activity/Astrology.h"
#include "Classes/Layers/Activity/CardPrizeLayer.h"
#include "Classes/Layers/Activity/Monthsign.h"
#include "Classes/Layers/Activity/VIPLayer.h"
#include "Classes/Layers/Common/Items/ItemNode.h"
#include "Classes/Layers/Common/Toolkit/BlockLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Rules/FixedIds.h"
#include "engine/base/Files.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/EditBox.h"
#include "tests/support/PlayerGame.h"

namespace game {
namespace {

using namespace engine;
using State = ActivityLayer::State;
using testing::ElementsAre;

// Opens the activity centre for a player of level 40 against a scripted peer. A test passes
// commands to open, presses banners by type, and then compares what the centre shows with what the
// player's model holds.
class Centre : public testing::Test {
 protected:
  // The commands run before the model is filled.
  void open(std::initializer_list<std::string> commands = {}) {
    game.setPace(TestApp::Hasty);
    for (const std::string& command : commands) game.peer().command(command);
    game.fetch();
    centre = ActivityLayer::create();
    showOnScene(centre, scene_z::kActivityCentre, scene_tag::kActivityCentre);
    game.step();
  }
  // Goes straight to the centre without a touch. The same call opens a page and closes it again,
  // and the wait lets the strip finish moving before the state is read.
  void press(int type) {
    centre->pressButton(type);
    game.advance(0.7);
  }
  void close() {
    // The member is emptied first, while the returned reference keeps the layer alive until remove
    // is done.
    std::exchange(centre, nullptr)->remove();
    game.step();
  }
  void tap(std::string_view widget) {
    game.tapWidget(widget);
    game.settle();
  }
  Node& banner(int type) { return *centre->button(type); }
  std::string label(std::string_view name) { return as<LabelWidget>(game.named(name))->text(); }

  // The order of these members matters: the game must exist before GetPlayer is asked, and the
  // centre is released before the game ends.
  PlayerGame game{{"attribute PDT_LEVEL 40"}};
  GamePlayer& player = *GetPlayer();
  Ref<ActivityLayer> centre;
};

TEST_F(Centre, EveryPageOpensBesideItsBannerAndLeavesTheStripAsItWas) {
  open();
  ScrollViewEx& strip = *centre->GetScrollView();
  for (const int type : {0, 1, 3, 4, 5, 6, 7, 8, 9}) {
    // The banner stands half outside the window's right edge, as far as the strip goes.
    strip.setOffset({strip.viewSize().width - banner(type).position().x - 90, 0});
    strip.relocate(false);
    const float before = banner(type).worldBox().x;
    press(type);
    ASSERT_EQ(centre->state(), State::Expanded) << type;
    // An open page pushes the strip until its banner touches the window's left edge. The page
    // starts 40 beyond the banner's width, and the next banner is out of sight. The second press
    // must bring the banner back to the place measured before.
    EXPECT_NEAR(banner(type).worldBox().x, strip.window().x, 0.1) << type;
    EXPECT_NEAR(centre->expandLayer()->position().x, banner(type).size().width + 40, 0.1) << type;
    EXPECT_GT(banner(type + 1).worldBox().x, strip.window().right()) << type;
    press(type);
    ASSERT_EQ(centre->state(), State::Idle) << type;
    EXPECT_NEAR(banner(type).worldBox().x, before, 0.1) << type;
  }
}

TEST_F(Centre, ALevelOpensItsBannerAndCountsItsBadge) {
  open({"attribute PDT_LEVEL 9"});
  EXPECT_EQ(player.getAllShowActivitys(), 0);
  press(kActivityRanking);
  EXPECT_THAT(game.takeToasts(), ElementsAre("主公达到10级后开放"));
  player.SetAttribute(PDT_LEVEL, 10, false);
  // The badge count and the banner's colour are read only after updateActivity has run for the new
  // level.
  player.updateActivity(kActivityRanking);
  EXPECT_EQ(player.getAllShowActivitys(), 2);
  EXPECT_FALSE(as<PictureItem>(&banner(kActivityRanking))->normalPicture()->isGrey());
  EXPECT_FALSE(ActButtonData::getInstance().CanExpand(11));
}

TEST_F(Centre, OnlyAFingerThatStaysPressesABanner) {
  open();
  const Point at = banner(kActivityNotices).worldBox().center();
  // A slip of 10 still counts as a press and 10.5 does not. The refused slip goes first, because
  // an expanded page would move the banner away from the point measured above.
  for (const auto& [slip, state] : {std::pair{10.5f, State::Idle}, {10.0f, State::Expanded}}) {
    game.press(at);
    game.move(at - Point(slip, 0));
    game.lift();
    game.advance(1);
    EXPECT_EQ(centre->state(), state) << slip;
  }
}

TEST_F(Centre, ItRecoversFromARequestThatBringsNoPage) {
  open();
  player.worldBossOpen = true;
  // The banner notices the flag by itself within this time; nothing here tells it to refresh.
  game.advance(1.1);
  EXPECT_FALSE(as<PictureItem>(&banner(kActivityWorldBoss))->normalPicture()->isGrey());
  const std::pair<const char*, int> cases[] = {{"refuse GetRankingList ERR_UNKNOWN", kActivityRanking},
                                               {"boss 0 1 0", kActivityWorldBoss},
                                               {"drop GetWorldBoss", kActivityWorldBoss}};
  for (const auto& [command, type] : cases) {
    game.peer().command(command);
    press(type);
    // A dropped request gets no reply at all, so the wait must be long enough for the centre to
    // give up by itself. Afterwards the strip has to take touches again, or no other banner could
    // be pressed.
    game.advance(11);
    EXPECT_EQ(centre->state(), State::Idle) << command;
    EXPECT_TRUE(touches().contains(centre->GetScrollView())) << command;
  }
}

TEST_F(Centre, RepliesAreBookedAfterItHasClosed) {
  const std::pair<int, const char*> cases[] = {{kActivitySaveStar, "juxing"},
                                               {kActivityGossip, "item_0"},
                                               {kActivityRanking, "award"},
                                               {kActivitySouthernerIntrusion, "pingdinganniu"}};
  for (const auto& [type, button] : cases) {
    open({"mend"});
    press(type);
    // The delays are set once the page is open. The centre closes before the reply arrives, and
    // the two seconds that follow carry the game past it, so the booking has to work without the
    // page.
    for (const char* method : {"SaveStar", "GossipAward", "ReceiveRankListAward", "SouthernerIntrusion"})
      game.peer().command(std::string("delay ") + method + " 1");
    game.tapWidget(button);
    close();
    game.advance(2);
    game.settle();
    EXPECT_EQ(game.differences(), "") << button;
    // Clears the scene for the next round, which opens a new centre.
    director().running()->removeAll();
  }
}

TEST_F(Centre, ARefusalLeavesNothingSpent) {
  const struct {
    int type;
    const char *method, *button;
  } cases[] = {{kActivitySaveStar, "SaveStar", "juxing"},
               {kActivityGossip, "GossipAward", "item_2"},
               {kActivityRanking, "ReceiveRankListAward", "award"},
               {kActivityStore, "PlayerShopBuy", "buy"},
               {kActivitySouthernerIntrusion, "SouthernerIntrusion", "pingdinganniu"}};
  open({"attribute PDT_GOLD 5000"});
  for (const auto& given : cases) {
    game.peer().command(std::string("refuse ") + given.method + " ERR_UNKNOWN");
    press(given.type);
    Node* page = centre->expandLayer();
    // Several widgets may share the name, and some may be covered or scrolled away. Asking for a
    // hit at the centre picks one that a tap really reaches.
    Node* button = findShown(page, [&](Node& node) {
      return as<Widget>(&node) && as<Widget>(&node)->name() == given.button &&
             node.isHitAt(node.worldBox().center());
    });
    game.peer().clearRequests();
    game.tapNode(button);
    game.settle();
    EXPECT_THAT(game.takeErrors(), ElementsAre(ERR_UNKNOWN)) << given.method;
    EXPECT_EQ(game.differences(), "") << given.method;
    // The button has to work again after the refusal so that the player can retry, and a refused
    // gossip card must not use up one of the three turns.
    EXPECT_TRUE(as<Widget>(button)->isEnabled()) << given.method;
    if (given.type == kActivityGossip) {
      EXPECT_EQ(label("cishu"), "0/3");
    }
    // Closes the page, so that the next round's press opens its own.
    press(given.type);
  }
}

TEST_F(Centre, PiecesLeaveAllTheirStacksAndReturnOnARefusal) {
  open({"item CARRY 406 3", "item CARRY 406 2"});
  press(kActivityAstrology);
  game.choose("碎片兑换");
  const auto exchange = [&] {
    game.tapNode(as<Widget>(game.withText("兵法残卷")->parent())->find("duihuan"));
    game.settle();
    // A list that has just been redrawn takes no second of two quick taps.
    game.advance(0.3);
  };
  // The two stacks hold 3 + 2 = 5 pieces and an exchange costs 3. The refused one leaves 5, the
  // second takes 3 across the stacks and leaves 2, and the third finds too few, so only one item
  // 306 is gained.
  game.peer().command("refuse PlayerShopBuy ERR_UNKNOWN");
  exchange();
  EXPECT_EQ(label("count2"), "5");
  exchange();
  EXPECT_EQ(label("count2"), "2");
  EXPECT_EQ(game.differences(), "");
  exchange();
  EXPECT_EQ(player.GetItemCount(306), 1);
}

TEST_F(Centre, DrawsArePaidOnceHoweverSoonTheNextOnesFollow) {
  open({"attribute PDT_MONEY 300000"});
  press(kActivityAstrology);
  for (const char* button : {"占星一次", "占星十次"}) {
    game.tapText(button);
    // The comparison right after the reply shows that the cost is booked at once. The one 20
    // seconds later, when the draws have played out, would show a cost booked a second time.
    game.settle();
    EXPECT_EQ(game.differences(), "") << button;
    game.advance(1.7);
  }
  game.advance(20);
  EXPECT_EQ(game.differences(), "");
}

TEST_F(Centre, ANewDayTurnsCardsAndBannersBack) {
  open();
  press(kActivityGossip);
  for (const char* card : {"item_1", "item_4", "item_6"}) tap(card);
  game.advance(3);
  EXPECT_EQ(player.getActivityState(kActivityGossip), kActivityDone);
  game.peer().command("newday");
  game.settle();
  EXPECT_EQ(label("cishu"), "0/3");
  // This card was already turned before the new day, so counting it again shows that the cards
  // themselves were turned back and not just the label.
  tap("item_4");
  EXPECT_EQ(label("cishu"), "1/3");
  EXPECT_EQ(game.differences(), "");
}

TEST_F(Centre, RaggedDrawsEndWithoutABlocker) {
  open();
  press(kActivityAstrology);
  // The replies hold no values, an id far outside the usual ones, and two lists of unequal length.
  // Whatever the draw makes of them, it must end with one toast and no blocker left on the page.
  for (const char* draws : {"", "Values1: [405, 999999]", "Values1: 405 Values2: [77, 1, 2]"}) {
    game.peer().command(std::string("reply DoAstrology ") + draws);
    player.SetExData(ex_data::kAstrologyStar, 0);
    game.tapText("占星十次");
    game.advance(3.5);
    EXPECT_THAT(game.takeToasts(), ElementsAre("银两不足")) << draws;
    EXPECT_FALSE(findShown(centre->expandLayer(), [](Node& node) { return as<BlockLayer>(&node); })) << draws;
  }
}

TEST_F(Centre, ANoticeReachesNeitherOtherFilesNorOtherSchemes) {
  const std::string picture = "ui/activity/notice_gift.png";
  const std::string absolute = std::filesystem::absolute(files().find(picture));
  // The second path is the absolute form of the first, so the picture exists and is hidden because
  // of how its path is written. The third climbs out of the folder and back in. Of the links only
  // the https one is handed to the host, and exactly once.
  const struct {
    std::string path, link;
    bool shown, opened;
  } cases[] = {{picture, "https://example.com/a", true, true},
               {absolute, "file:///etc/passwd", false, false},
               {"ui/../../pack/" + picture, "javascript:alert(1)", false, false}};
  for (const auto& given : cases) {
    // Removes the previous round's notice, so that the row found below belongs to this case.
    game.peer().world().notices.Clear();
    open({"notice " + given.path + " " + given.link});
    press(kActivityNotices);
    Node& button = game.awaitRow(ActiveNotify::kOpenButton);
    EXPECT_EQ(as<Sprite>(button.parent()->children().front().get()) != nullptr, given.shown) << given.path;
    game.tapNode(&button);
    EXPECT_EQ(std::ranges::count(game.host().openedAddresses(), given.link), given.opened) << given.link;
    close();
  }
}

TEST_F(Centre, TheMonthHasFiveDaysARowAndStampsThoseSigned) {
  open({"exdata 150 6"});
  press(kActivityMonthSign);
  auto& page = *as<Monthsign>(centre->expandLayer());
  const Node& grid = *findShown(&page, [](Node& node) { return as<ItemNode>(&node); })->parent();
  // Children are found by day, counted from 1. Day 6 starts the second row, and day 20 lies 19 = 3
  // * 5 + 4 steps on, which is four columns right and three rows down. The six sprites are the
  // stamps of the six days signed.
  const Point first = grid.child(1)->position();
  EXPECT_EQ(grid.child(6)->position() - first, Point(0, -92));
  EXPECT_EQ(grid.child(20)->position() - first, Point(4 * 128, -3 * 92));
  EXPECT_EQ(std::ranges::count_if(grid.children(), [](Node* node) { return as<Sprite>(node); }), 6);

  // Silver has no details; the tenth day's hero has his card.
  for (const int day : {1, 10}) {
    page.AwardTouch(*grid.child(day));
    EXPECT_EQ(sceneChild(scene_tag::kHeroCard) != nullptr, day == 10);
  }
}

TEST_F(Centre, AGiftCodeIsCutBetweenCharactersAndStaysAfterARefusal) {
  open();
  press(kActivityGiftCode);
  game.tapText("兑 换");
  // An empty box is turned down with a toast and never becomes an error reply.
  EXPECT_THAT(game.takeToasts(), ElementsAre("请输入礼包码"));
  game.write(CardPrizeLayer::kCodeBox, "桃园三结义");
  game.tapText("兑 换");
  game.settle();
  EXPECT_THAT(game.takeErrors(), ElementsAre(ERR_REDEMPTION_CODE_INVALID));
  // Of the five characters three whole ones remain, and they stay in the box after the refusal.
  // The state is idle because this banner expands no page in the strip.
  EXPECT_EQ(as<EditBox>(game.withRow(CardPrizeLayer::kCodeBox))->text(), "桃园三");
  EXPECT_EQ(centre->state(), State::Idle);
}

TEST_F(Centre, RankingsAreFoundByTypeAndAMissingOneIsUnranked) {
  open();
  // Type 3 comes first in the reply, so taking lists by position would show the wrong one. The
  // value 5000000000 does not fit in 32 bits. An old rank of -1 marks a newcomer; 5 to 2 is a rise
  // of 3 and 2 to 5 a fall of 3.
  game.peer().command(R"(reply GetRankingList RankList { Type: 3 OwnRank: 9 } RankList { Type: 0 OwnRank: 2
      RankDataList { Name: "甲" Rank: 1 OldRank: -1 Value: 5000000000 }
      RankDataList { Name: "乙" Rank: 2 OldRank: 5 } RankDataList { Name: "丙" Rank: 5 OldRank: 2 } })");
  press(kActivityRanking);
  const auto colourOf = [&](std::string_view text) { return game.awaitText(text).color(); };
  EXPECT_TRUE(game.withText("5000000000"));
  EXPECT_EQ(colourOf("新上榜"), Color(0, 255, 0));
  EXPECT_EQ(colourOf("乙"), Color(0, 255, 0));
  EXPECT_EQ(colourOf("↑ 3"), Color(0, 255, 0));
  EXPECT_EQ(colourOf("↓ 3"), Color(255, 0, 0));
  EXPECT_TRUE(game.named("award")->isEnabled());

  const Rect tabs = game.named("tuodongtitle")->worldBox();
  // Three eighths of the width is the middle of the second quarter, and so the second tab. The
  // reply has no list of that type, which must clear the old names and disable the award.
  game.tap({tabs.x + tabs.width * 3 / 8, tabs.center().y});
  EXPECT_EQ(label("selfRankInfo"), "主公尚未上榜");
  EXPECT_FALSE(game.named("award")->isEnabled());
  EXPECT_FALSE(game.withText("甲"));
}

TEST_F(Centre, TheInvasionsCardsCloseOnlyAfterOneWasTapped) {
  int closed = 0;
  const auto cards = ActiveBarbarianAwardLayer::create();
  cards->setMsg({});
  cards->setEndCallback([&] { ++closed; });
  cards->loadData();
  game.show(cards);
  // The same tap is made twice. Before a card is chosen it must do nothing; after the card has had
  // time to turn, it closes the layer and runs the callback once.
  game.tap({480, 40});
  EXPECT_EQ(closed, 0);
  game.tapWidget("danyuan_0");
  game.advance(3);
  game.tap({480, 40});
  EXPECT_EQ(closed, 1);
}

TEST(Vip, ItOpensAtTheHighestBoxThatWaits) {
  PlayerGame game;
  // A set flag is a box that waits, at 11 plus its level. Flags 12 and 13 are levels 1 and 2, so 2
  // opens. Flag 15 is level 4, out of reach at level 3, and with nothing else waiting the player's
  // own level opens. The top level has no next amount to show.
  const struct {
    int level;
    std::vector<int> flags;
    const char *box, *progress;
  } cases[] = {{3, {12, 13}, "贵宾2级礼包", "420/2000"},
               {3, {15}, "贵宾3级礼包", "420/2000"},
               {2, {11}, "首充礼包", "420/1000"},
               {10, {}, "贵宾10级礼包", "420/???"}};
  for (const auto& given : cases) {
    GetPlayer()->SetAttribute(PDT_VIPLEVEL, given.level, false);
    // Writes all eleven flags, as those of the previous case are still set on the same player.
    for (int flag = 11; flag <= 21; ++flag)
      GetPlayer()->SetExFlag(flag, std::ranges::count(given.flags, flag));
    const auto screen = VIPLayer::create();
    screen->loadData();
    game.show(screen);
    EXPECT_EQ(game.textOfRow(VIPLayer::kBoxTitle), given.box);
    EXPECT_EQ(game.textOfRow(VIPLayer::kProgress), given.progress);
  }
}

TEST(Vip, OnlyAReachedBoxIsClaimedAndARefusalUndoesIt) {
  PlayerGame game({"flag VIP3Award", "refuse ReceiveVIPAward ERR_UNKNOWN"});
  const auto screen = VIPLayer::create();
  screen->loadData();
  game.show(screen);
  // The next box to the right is beyond the player's level and fails for that reason. The prepared
  // refusal is met only after scrolling back to the box that was reached.
  screen->ScrollRight();
  game.tapRow(VIPLayer::kClaim);
  game.settle();
  EXPECT_THAT(game.takeErrors(), ElementsAre(ERR_VIPLEVEL_NOT_ENOUGH));
  screen->ScrollLeft();
  game.tapRow(VIPLayer::kClaim);
  game.settle();
  EXPECT_THAT(game.takeErrors(), ElementsAre(ERR_UNKNOWN));
  EXPECT_EQ(game.differences(), "");
}

TEST(PagedView, ALongSwipeTurnsOnePageAndAShortOneSpringsBack) {
  TestApp app;
  const auto view = PageView::create({400, 300});
  int changes = 0;
  view->setPageNum(3);
  view->setPageChangeCallback([&] { ++changes; });
  view->setCurPage(0);
  app.show(view);
  // The count starts at 1 because setCurPage already runs the callback. The limit lies between 50
  // and 51, and even a swipe of 380 turns a single page. A drag starting at 500 is outside the
  // view, which is 400 wide, and the last page cannot turn further.
  const struct {
    float x, dx;
    int page, changes;
  } swipes[] = {{200, 80, 0, 1},   {200, -50, 0, 1}, {200, -51, 1, 2}, {500, -200, 1, 2},
                {390, -380, 2, 3}, {200, -80, 2, 3}, {200, 51, 1, 4}};
  for (const auto& swipe : swipes) {
    app.drag({swipe.x, 100}, {swipe.x + swipe.dx, 100});
    app.advance(0.2);
    EXPECT_EQ(view->offset(), Point(-400 * swipe.page, 0)) << swipe.dx;
    EXPECT_EQ(changes, swipe.changes) << swipe.dx;
  }
}

}  // namespace
}  // namespace game

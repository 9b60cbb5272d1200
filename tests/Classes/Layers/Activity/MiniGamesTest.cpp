/*
 * Plays the pairs game and the flight game with lists handed in through the hooks, and then claims
 * their prizes from the server directly. The screens must work with odd lists without trapping the
 * player, and the server must judge each claim by itself, whatever the client reports.
 */
#include "Classes/Core/Hooks/Activity.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Layers/Activity/ActivityHeroBirdLayer.h"
#include "Classes/Layers/Activity/ActivityHeroDoubleLayer.h"
#include "Classes/Rules/FixedIds.h"
#include "tests/Classes/Layers/Common/WidgetGame.h"

namespace game {
namespace {

using namespace testing;

const std::vector<int> kBoard{10001, 10002, 10003, 10002, 10001, 10003, 10004, 10004, 10005, 10005};

TEST(PairsGame, TheAutomaticPlayReportsItsFirstPairAndNeedsSevenTries) {
  WidgetGame game;
  // Six tries are too few for the automatic play, so the choice by hand is still there and shows
  // 12 turns, two per try. With seven, cards 0 to 3 are turned in order, and card 3 matches card
  // 1.
  hook::startHeroDouble(6, kBoard);
  game.choose("听天由命");
  game.choose("亲手翻牌");
  EXPECT_TRUE(game.shows("12"));
  game.find<ActivityHeroDoubleLayer>()->close();

  hook::startHeroDouble(7, kBoard);
  game.choose("听天由命");
  game.advance(10);
  game.choose("收 下");
  EXPECT_THAT(game.peer().requests("DuiduiPengResult"), ElementsAre("index1: 3 index2: 1"));
  EXPECT_TRUE(game.getsThrough(WidgetGame::kCorner));
}

TEST(MiniGames, NoListFromTheServerLocksThePlayerIn) {
  WidgetGame game;
  hook::startHeroDouble(7, {});
  hook::startHeroBird(1, {});
  EXPECT_TRUE(game.getsThrough(WidgetGame::kCorner));

  const struct {
    std::vector<int> heroes;
    int tries;
    const char* way;
  } cases[] = {{{10001}, 7, "听天由命"},
               {{10001}, 7, "亲手翻牌"},
               {kBoard, -1, "亲手翻牌"},
               {std::vector(40, 77777), 7, "听天由命"}};
  for (const auto& each : cases) {
    hook::startHeroDouble(each.tries, each.heroes);
    game.choose(each.way);
    game.advance(10);
    // Some of these boards end with a prize to accept and others close on a tap; either way the
    // layer must be gone.
    game.shows("收 下") ? game.choose("收 下") : game.tap(WidgetGame::kCorner);
    EXPECT_EQ(game.find<ActivityHeroDoubleLayer>(), nullptr) << each.way << each.heroes.size();
  }

  hook::startHeroBird(1, {10001});
  game.tap(WidgetGame::kCorner);
  game.advance(8);
}

TEST(MiniGames, TheServerPaysEachPrizeOnce) {
  PlayerGame game;
  std::vector<int> heroes;
  const auto keep = [&](const Int32ArrayResult& reply) {
    heroes.assign(reply.data().values().begin() + 1, reply.data().values().end());
  };
  const int before = GetPlayer()->GetBagItemsCount(HERO);
  const DBItem pairs = *GetPlayer()->GetBagItemByItemId(CARRY, kPairsGameItem);
  server().UseDuiduiPeng(CARRY, pairs.bagindex(), pairs.id(), keep);
  game.settle();
  // Needs the settled reply, since keep fills the list. The claims try the card with itself, a
  // place off the board, the true pair and that pair again; one hero is paid.
  const int twin = static_cast<int>(std::find(heroes.begin() + 1, heroes.end(), heroes[0]) - heroes.begin());
  for (const int second : {0, 99, twin, twin}) server().DuiduiPengResult(0, second);

  const DBItem flight = *GetPlayer()->GetBagItemByItemId(CARRY, kKiteGameItem);
  server().UseHeroBird(CARRY, flight.bagindex(), flight.id(), keep);
  game.settle();
  // The last report repeats the one before it, and the three add two heroes.
  for (const int hero : {heroes[1], heroes[0], heroes[0]}) server().HeroBirdResult(0, hero, 20000, 9);
  game.settle();
  EXPECT_EQ(GetPlayer()->GetBagItemsCount(HERO), before + 1 + 2);
}

}  // namespace
}  // namespace game

/*
 * Drives the layers that follow a fight the way a player would: a PlayerGame shows a layer, lets
 * game time pass, taps, and looks up what is on the scene afterwards. Awards are built by hand
 * through one helper, so a test decides which rows a panel gets. Order matters throughout, because
 * the layers react to elapsed time: a tap or a lookup placed before its advance() meets a
 * different state.
 */
#include <gmock/gmock.h>

#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Scene/Fight/FightFailGuideLayer.h"
#include "Classes/Scene/Fight/FightResultLayer.h"
#include "Classes/Scene/Fight/LevelUpLayer.h"
#include "tests/support/PlayerGame.h"

namespace game {
namespace {

using namespace engine;

constexpr int kIron = 301, kSilk = 302, kJade = 303;

ItemPair& addAward(AwardList& list, int item, int count) {
  ItemPair& pair = *list.add_itemlist();
  pair.set_type(item);
  pair.set_count(count);
  return pair;
}

TEST(Results, AVictoryShowsItsAwardOnceTheBannerHasGone) {
  PlayerGame game;
  AwardList awards;
  addAward(awards, kIron, 1);
  addAward(awards, kSilk, 2).set_bsurprisedrop(1);
  addAward(awards, kJade, 3).set_awardtype(1);
  addAward(awards, PDT_EXPERIENCE, 5000);
  const auto result = FightResultLayer::create(true, &awards, "", 3);
  int closed = 0;
  result->setCallback([&] { ++closed; });
  game.show(result);
  // At 1.6 seconds the award panel must still be absent; the next step brings the total to 3.6,
  // when it must be there.
  game.advance(1.6);
  EXPECT_FALSE(game.find<FightAwardLayer>());
  game.advance(2);

  const auto heightOf = [&](const char* text) { return game.awaitText(text).worldBox().y; };
  // Iron, silk and jade were added in that order, yet jade (award type 1) must have the greatest
  // y, then silk (surprise drop), then iron.
  EXPECT_GT(heightOf("玉璧"), heightOf("蜀锦"));
  EXPECT_GT(heightOf("蜀锦"), heightOf("精铁"));
  EXPECT_GT(heightOf("+5000"), game.named("ok_button")->worldBox().top());
  // Experience shows as its amount, without a row name.
  EXPECT_FALSE(game.withText("经验"));
  game.tapWidget("ok_button");
  EXPECT_EQ(closed, 1);
  EXPECT_FALSE(result->parent());
}

TEST(Results, ThePanelFitsItsRowsAndTheScreen) {
  PlayerGame game;
  AwardList awards;
  addAward(awards, kIron, 1);
  EXPECT_EQ(FightAwardLayer::create("title", 2, awards, 0)->panelRect().height -
                FightAwardLayer::create(nullptr, 0, awards, 0)->panelRect().height,
            70);
  // With 31 entries the button must still be within reach of a tap.
  for (int i = 0; i < 30; ++i) addAward(awards, kSilk, 1);
  game.show(FightAwardLayer::create(nullptr, 0, awards, 0));
  game.tapWidget("ok_button");
  EXPECT_FALSE(game.find<FightAwardLayer>());
}

TEST(Results, ADefeatIsDismissedOnlyBesideItsAdvice) {
  // With both flags at 0, three of the four buttons are missing and the remaining one moves to the
  // panel's centre.
  PlayerGame game{"flag 9 0", "flag 302 0"};
  const auto result = FightResultLayer::create(false, nullptr, nullptr, -1);
  int closed = 0;
  result->setCallback([&] { ++closed; });
  game.show(result);
  const Rect panel = game.find<FightFailGuideLayer>()->panelRect();
  EXPECT_FALSE(game.named("qianghua") || game.named("zhuangbei") || game.named("choujiang"));
  EXPECT_EQ(game.named("zhenxing")->worldBox().center().x, panel.center().x);
  game.tap(panel.origin() + Point(5, 5));
  EXPECT_EQ(closed, 0);
  game.tap({900, 600});
  // The repeated tap proves that the callback doesn't run twice.
  game.tap({900, 600});
  EXPECT_EQ(closed, 1);
}

TEST(Results, ALostLadderFightEndsInTheAwardToo) {
  PlayerGame game;
  game.show(PkFightResultLayer::create(false, nullptr));
  game.advance(3);
  game.tapWidget("ok_button");
  EXPECT_FALSE(game.find<PkFightResultLayer>());
}

TEST(Results, ASweepReplacesTheLastAndItsLevelUpWaitsForTheShow) {
  PlayerGame game;
  AwardList awards;
  const auto first = PassFightResultLayer::create(&awards);
  showOnScene(first);
  constexpr bool kLevelUp = true;
  showOnScene(PassFightResultLayer::create(&awards, kLevelUp));
  EXPECT_FALSE(first->parent());
  // This point lies beside the list, but the tap comes too early; after two seconds the same point
  // closes the layer.
  game.tap({900, 600});
  game.advance(2);
  game.tap({480, 200});
  EXPECT_TRUE(game.find<LevelUpLayer>()) << "neither an early tap nor one on its list closes it";
  EXPECT_FALSE(game.find<FightAwardLayer>()) << "the celebration is translucent";
  game.tap({900, 600});
  EXPECT_FALSE(game.find<LevelUpLayer>());
  EXPECT_TRUE(game.find<FightAwardLayer>());
}

}  // namespace
}  // namespace game

/*
 * Plays the pages of the hero screen by taps, drags and presses and checks what is shown and what
 * the lord then owns. A HeroPlace is looked up anew at each use, so it names whoever stands in
 * that slot at the moment. The heroes chosen on a page are kept in the shared groupState(), which
 * HeroGame clears when it is built. Commands to the peer prepare its answers and must come before
 * the tap that asks for them. Checks before settle() see what the client shows ahead of the
 * answer, those after it what the answer left.
 */
#include <gmock/gmock.h>

#include "Classes/Layers/Common/ResourceBar/MissionMark.h"
#include "Classes/Layers/Guide/YindaoLayer.h"
#include "Classes/Layers/Hero/EvolutionNotice.h"
#include "Classes/Layers/Hero/HeroSelectLayer.h"
#include "Classes/Layers/Share/ShareToFriendLayer.h"
#include "Classes/Rules/GuideSteps.h"
#include "Saved.pb.h"
#include "peer/Server.h"
#include "peer/World.h"
#include "tests/Classes/Layers/Hero/HeroGame.h"

namespace game {
namespace {

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr HeroPlace kHuaXiong{HERO, 1}, kLiuBei{HEROUSED, 0};

// Hero bag slots as they are, those of the line-up plus 100.
std::vector<int> codes(const GroupData& data) {
  // The hero in line-up slot 0 becomes 100 and the one in bag slot 0 stays 0, which is unambiguous
  // only while bag slots stay below 100. Each id must belong to an owned hero, since the result of
  // ownHero is used unchecked.
  std::vector<int> codes;
  for (const int64_t id : data.heroes()) codes.push_back(slotOf(*ownHero(id)) + (isOnField(id) ? 100 : 0));
  return codes;
}

// Slots in the order in which the materials are held, for tests that don't care about ids. Every
// chosen card must still be owned.
std::vector<int> materialSlots() {
  std::vector<int> slots;
  for (const int64_t id : groupState().L_qianghua) slots.push_back(slotOf(*ownHero(id)));
  return slots;
}

// The added hero takes slot 9, which is why 9 turns up among the expected codes. The experience
// cards in slots 7 and 8 are missing from every line-up row: the same sort and filter give nobody
// there, but slot 8 on the strengthening page.
TEST(HeroList, OrdersAndFilters) {
  HeroGame game({"hero 11012 3"});
  constexpr int kLineup = GamePlayer::kLineupPage, kStrengthening = GamePlayer::kStrengthenPage;
  const struct {
    int sort, filter, page;
    std::vector<int> expected;
  } cases[] = {
      {kUnsorted, kUnfiltered, kLineup, {100, 101, 102, 103, 104, 0, 1, 2, 3, 4, 5, 6, 9}},
      {kByQuality, 300, kLineup, {101, 102, 0, 1, 2, 3, 9, 100, 103, 104, 4, 5, 6}},
      {kByLevel, 3, kLineup, {100, 103, 104, 0, 1, 9, 2, 3}},
      {kByLevel, 2, kLineup, {}},
      {kByLevel, 2, kStrengthening, {8}},
      {kByGrowth, 201, kLineup, {9, 0, 3, 4, 100}},
      {kUnsorted, 107, kLineup, {9}},
      {kUnsorted, 207, kLineup, {}},
  };
  for (const auto& [sort, filter, page, expected] : cases)
    EXPECT_EQ(codes(GroupData(sort, filter, page)), expected) << sort << " " << filter << " " << page;

  // Filter 4 is set, yet the count for kUnfiltered covers the whole page. It is 13 for the
  // line-up, five in line and eight in the bag, and 15 for strengthening, where slots 7 and 8 are
  // added.
  EXPECT_EQ(GroupData(kUnsorted, 4, kLineup).filterCounts().at(kUnfiltered), 13);
  EXPECT_EQ(GroupData(kUnsorted, 4, kStrengthening).filterCounts().at(kUnfiltered), 15);
}

// The commands fill slots 9 to 15 in order. Slot 13 differs from slots 9 to 12 only by its 29 in
// place of 30, and that alone keeps it out of both lists.
TEST(HeroList, OffersOnlyFreeCardsOfTheSameHeroForEvolution) {
  HeroGame game({"hero 10019 30", "hero 10019 30", "hero 10019 30", "hero 10019 30", "hero 10019 29",
                 "hero 10020 30", "hero 10001 30"});
  const auto offered = [](HeroPlace evolving) {
    return codes(GroupData(kUnsorted, kUnfiltered, GamePlayer::kEvolutionPage, evolving.id()));
  };
  // The default hero in slot 11 and the defender in slot 12 may still be evolved, so the first
  // list has them, but neither may be used up for another.
  GetPlayer()->SetDefaultHeroUID(uuidOf(*HeroPlace{HERO, 11}.item()));
  GetPlayer()->SetBagItemExData(HERO, 12, HEDT_DEFENCE, 1);
  EXPECT_THAT(offered({}), ElementsAre(9, 10, 11, 12, 14));
  // Slot 9 can't be its own material, 11 and 12 are taken, and 14 is another hero, which leaves
  // only 10.
  EXPECT_THAT(offered({HERO, 9}), ElementsAre(10));
}

// The figure is dragged off the board and the count falls to 4/6 before the server has answered.
// Only settle() brings the refusal in, so the first count has to be read before it.
TEST(Lineup, ShowsTheServersBoardAgainAfterARefusal) {
  HeroGame game;
  game.open(GamePlayer::kLineupPage);
  game.peer().command("refuse HeroReset ERR_HERO_MOVE_FAILED");
  const Rect board = game.awaitRow(LineupPage::kBoard).worldBox();
  game.drag({board.right() - 50, board.top() - 50}, {700, 300});
  EXPECT_EQ(game.textOfRow(LineupPage::kCount), "4/6");
  game.settle();
  EXPECT_EQ(game.textOfRow(LineupPage::kCount), "5/6");
  EXPECT_EQ(game.differences(), "");
}

// The second finger, number 1, presses and lifts on a listed hero while the first still holds a
// figure. Neither the card may open nor the first drag end, for the figure is then moved off the
// board and must come back on the cancel.
TEST(Lineup, IgnoresASecondFingerAndPutsACancelledFigureBack) {
  HeroGame game;
  game.open(GamePlayer::kLineupPage);
  const Rect board = game.awaitRow(LineupPage::kBoard).worldBox();
  game.press({board.right() - 50, board.top() - 50});
  game.press(game.listed(kHuaXiong), 1);
  game.lift(1);
  EXPECT_FALSE(game.find<HeroSelectLayer>());
  game.move({700, 300});
  game.cancel();
  EXPECT_TRUE(game.withText("Lv.20 关羽"));
  EXPECT_EQ(game.textOfRow(LineupPage::kCount), "5/6");
}

TEST(Lineup, ForgivesTheGuidedDropAndOpensCardsOnlyInTheirLesson) {
  HeroGame game;
  game.open(GamePlayer::kLineupPage);
  ASSERT_TRUE(Create_yindao(kDraggingStep));
  game.advance(1);
  // The middle of the opening that the guide step leaves, read from the table so that the test
  // follows it if the step is moved.
  const Point hole = [] {
    const guideRecord& step = GetTable().guide.row(kDraggingStep);
    return Rect(step.holeX, step.holeY, step.holeWidth, step.holeHeight).center();
  }();
  // The opening has fixed coordinates while the list scrolls, so the list is put to a known offset
  // before anything is touched through it.
  game.find<Hero_TableLayer>()->setOffset({});
  game.tap(hole);
  EXPECT_FALSE(game.find<HeroSelectLayer>());

  // Liu Bei stands in the cell beside the one that the hand shows.
  const Rect board = game.awaitRow(LineupPage::kBoard).worldBox();
  // The drop misses the middle of the board by an eighth of its width, and the hero must still
  // come to stand in cell {1, 2}. Line-up slots 0 to 4 are filled, so he takes slot 5.
  game.drag(hole, board.center() - Point(board.width / 8, 0));
  EXPECT_EQ(game.textOfRow(LineupPage::kCount), "6/6");
  EXPECT_EQ(itemExData(*HeroPlace{HEROUSED, 5}.item(), HEDT_POSITION), cellKey({1, 2}));
}

// The mark and the callback are set before refresh_group(true) and are used only after it, so both
// checks fail if the rebuild loses what was set on the layer.
TEST(HeroScreen, KeepsTheMissionsPointerAndTheCloseCallbackOverARebuild) {
  HeroGame game;
  game.open(GamePlayer::kLineupPage);
  int closed = 0;
  game.find<GroupLayer>()->setAttribute(kMissionMarkName, "强化");
  game.find<GroupLayer>()->setCloseCallback([&closed] { ++closed; });
  refresh_group(true);
  game.tapText("强化");
  EXPECT_TRUE(findChildByMissionMark(game.find<GroupLayer>(), "强化")->child(kMissionMarkerTag));
  game.find<GroupLayer>()->Click_Close();
  EXPECT_EQ(closed, 1);
}

// The first accepted tap chooses the target and later ones add materials. The two refused taps
// must leave the target unset, or Hua Xiong would be taken for a material.
TEST(Strengthening, GivesWhatThePreviewPromisedAndStopsAtTheCap) {
  HeroGame game({"attribute PDT_LEVEL 5", "hero 3003 1"});
  game.open(GamePlayer::kStrengthenPage);
  game.tapListed({HERO, 9});
  EXPECT_TRUE(game.toasted(StrengtheningPage::kTextTargetIsExperience));
  game.tapListed(kLiuBei);
  EXPECT_TRUE(game.toasted(StrengtheningPage::kTextTargetAbovePlayer));

  game.tapListed(kHuaXiong);
  game.tapListed({HERO, 9});
  // The experience card alone gives more than he can take, so the waste is announced and the next
  // card is turned away. The preview then says level 15, and the same level is expected after the
  // server has answered.
  EXPECT_TRUE(game.withRow(StrengtheningPage::kWastedCaption));
  game.tapListed({HERO, 4});
  EXPECT_TRUE(game.toasted(StrengtheningPage::kTextNeedsNoMore));
  EXPECT_EQ(groupState().shownProgress->level, 15);

  game.tapRow(StrengtheningPage::kStrengthen);
  game.settle();
  EXPECT_EQ(levelOf(*kHuaXiong.item()), 15);
  EXPECT_EQ(game.differences(), "");
}

TEST(Strengthening, ChoosesCheapCardsWithoutWasteAndGivesThemBack) {
  // The last two are his only strategists.
  HeroGame game({"attribute PDT_LEVEL 1", "hero 3003 1", "hero 10044 1", "hero 10044 1"});
  game.open(GamePlayer::kStrengthenPage);
  game.tapListed(kHuaXiong);
  // Guards the premise: the card in slot 9 gives more than twice what the target lacks, so
  // choosing it would be waste. Were it smaller, its absence from the choice would show nothing.
  ASSERT_GT(GetProvideExp(HeroPlace{HERO, 9}.item()), 2 * GetNeedExpToMax(kHuaXiong.item()));
  game.tapText("自动选择");
  // Slot 8 is left open, neither demanded here nor forbidden below. Of the two equal cards in 10
  // and 11 only the first may go, so that one of the kind remains. A second tap on the button
  // empties the choice.
  EXPECT_THAT(materialSlots(), testing::IsSupersetOf({4, 5, 6, 7, 10}));
  for (const int kept : {0, 1, 2, 3, 9, 11})
    EXPECT_FALSE(groupState().isMaterial(HeroPlace{HERO, kept}.id())) << kept;
  game.tapText("自动选择");
  EXPECT_THAT(groupState().L_qianghua, IsEmpty());

  // With this filter the button takes the listed cards without sparing the last of a kind, hence
  // 11 is now among them.
  groupState().now_filter = 1;
  refresh_group(false);
  game.tapText("全选白色");
  EXPECT_THAT(materialSlots(), ElementsAre(4, 5, 6, 7, 10, 11));
}

TEST(Strengthening, FeedsWhoWasChosenAlsoWhileTheBagIsSorted) {
  HeroGame game;
  game.open(GamePlayer::kStrengthenPage);
  game.tapListed(kHuaXiong);
  // Ids are noted before the sorting, because afterwards kHuaXiong and the two slots may name
  // other heroes.
  const int64_t target = kHuaXiong.id(), fed[] = {HeroPlace{HERO, 4}.id(), HeroPlace{HERO, 7}.id()};
  game.tapListed({HERO, 4});
  game.tapListed({HERO, 7});
  const int before = GetPlayer()->GetBagItemsCount(HERO), experience = experienceOf(*ownHero(target));

  // The answer with the bag's contents is held back so that the strengthening is asked for while
  // the sorting is still under way.
  game.peer().command("delay GetBagInfo 1");
  GetPlayer()->SortBag(HERO);
  game.runUntil([] { return global().waitingCount() == 0; });
  game.tapRow(StrengtheningPage::kStrengthen);
  EXPECT_EQ(GetPlayer()->GetBagItemsCount(HERO), before);
  game.settle();
  // If he kept his slot, feeding by slot and feeding by id would look alike and the test would
  // prove nothing.
  EXPECT_NE(kHuaXiong.id(), target) << "the sorting moves nobody";
  EXPECT_EQ(GetPlayer()->GetBagItemsCount(HERO), before - 2);
  for (const int64_t card : fed) EXPECT_FALSE(ownHero(card));
  EXPECT_GT(experienceOf(*ownHero(target)), experience);
  EXPECT_EQ(game.differences(), "");
}

TEST(Strengthening, ALongPressOpensTheCardAndChoosesNobody) {
  HeroGame game;
  game.open(GamePlayer::kStrengthenPage);
  // A press of the same length that moves a little and is then cancelled opens no card. The place
  // is asked for again afterwards, as the list may have moved under the finger.
  const Point hero = game.listed(kHuaXiong);
  game.press(hero);
  game.move(hero + Point(0, 6));
  game.advance(0.7);
  game.cancel();
  EXPECT_FALSE(game.find<HeroSelectLayer>());

  game.press(game.listed(kHuaXiong));
  game.advance(0.7);
  game.lift();
  EXPECT_TRUE(game.find<HeroSelectLayer>());
  EXPECT_EQ(groupState().qianghua_hero, kNone);
}

// Zhao Yun stands in a line-up that is beyond the leadership already; Cao Ren waits in the bag.
class Evolution : public testing::Test {
 protected:
  // The target must be tapped before the material, since the order decides who evolves and who is
  // used up. It returns without waiting for the answer.
  void evolve(HeroPlace target, HeroPlace material) {
    game.open(GamePlayer::kEvolutionPage);
    game.tapListed(target);
    game.tapListed(material);
    game.tapRow(EvolutionPage::kEvolve);
  }

  // The first two heroes join the line-up, and Zhao Yun takes slot 5 there. The others fill bag
  // slots 9 to 11: his second card, then two of Cao Ren. Each test gets a game of its own.
  HeroGame game{{"attribute PDT_LEVEL 25", "hero 10005 30 1 2", "hero 10013 1 1 0", "hero 10005 30",
                 "hero 10019 30", "hero 10019 30", "item CARRY 304 2", "item CARRY 306 2"}};
};

// One piece of item 306 is removed, while item 304 suffices. Both cards and all ten pieces of 304
// must remain, so nothing may be taken before all has been checked.
TEST_F(Evolution, TakesNothingWhenOneItemLacks) {
  GetPlayer()->Del_item(306, 1);
  evolve({HEROUSED, 5}, {HERO, 9});
  EXPECT_TRUE(game.toasted(PlayerLineup::kTextLacksItems));
  EXPECT_EQ(GetPlayer()->GetItemCount(304), 10);
  EXPECT_EQ(GetPlayer()->GetItemCount(10005), 2);
}

TEST_F(Evolution, ARefusalRestoresAllAndIsNotShared) {
  game.peer().command("reply HeroEvolution ReturnValue: 7");
  evolve({HERO, 10}, {HERO, 11});
  // The evolved hero is there before the answer and has to be taken back after it. The three
  // seconds that follow leave time for a share layer that would open late.
  EXPECT_EQ(GetPlayer()->GetItemCount(11019), 1);
  game.settle();
  game.advance(3);
  EXPECT_EQ(game.differences(), "");
  EXPECT_EQ(GetPlayer()->GetItemCount(304), 10);
  EXPECT_FALSE(game.find<ShareToFriendLayer>());
}

TEST_F(Evolution, FreesTheMaterialsEquipmentAndLastsOverARestart) {
  create_heroselect(HERO, 11);
  game.advance(0.2);
  game.tapRow(HeroSelectLayer::kArmourSlot);
  game.tapText("穿上");
  game.find<HeroSelectLayer>()->close();
  game.settle();
  game.advance(0.5);
  // Noted by id before the evolution, since the hero who wears it is about to be used up.
  const auto armour = static_cast<uint64_t>(itemExData(*HeroPlace{HERO, 11}.item(), HEDT_EQUIP_ARMOR));
  ASSERT_TRUE(GetPlayer()->GetBagItem(EQUIP, armour));

  evolve({HERO, 10}, {HERO, 11});
  game.settle();
  EXPECT_EQ(itemExData(*GetPlayer()->GetBagItem(EQUIP, armour), EEDT_HERO), kNone);
  EXPECT_EQ(game.differences(), "");

  // A second world is filled from the saved message alone, so what was changed only in memory
  // would be missing in it.
  peer::saved::World saved;
  game.peer().world().save(saved);
  peer::World restarted;
  restarted.restore(saved);
  peer::PlayerState& lord = *restarted.findPlayer(GetPlayer()->GetUUID());
  EXPECT_EQ(lord.itemAt(HERO, 10)->tableid(), 11019u);
  EXPECT_FALSE(lord.itemAt(HERO, 11));
}

TEST_F(Evolution, DecliningOrLeavingTheNoticeTakesNothing) {
  evolve({HEROUSED, 5}, {HERO, 9});
  game.tapText("取消");
  EXPECT_EQ(game.differences(), "");

  // The page is still open, so the heroes are chosen again without evolve(). This time the whole
  // screen is removed under the open notice, which must go with it.
  game.tapListed({HEROUSED, 5});
  game.tapListed({HERO, 9});
  game.tapRow(EvolutionPage::kEvolve);
  ASSERT_TRUE(game.find<EvolutionNotice>());
  game.find<GroupLayer>()->remove();
  EXPECT_EQ(game.differences(), "");
  EXPECT_FALSE(game.find<EvolutionNotice>());
}

}  // namespace
}  // namespace game

/*
 * Plays the bag, hero and piece screens against a scripted server and checks that the player's
 * records and the server's end up the same. The fixture holds the one running game: open builds it
 * from scenario commands and shows a bag, a test then taps rows and texts, and expectAgreement
 * lets the answers arrive before it compares. Commands to the peer refuse, delay, drop or replace
 * an answer, so they have to be given before the request they are meant for. Some tests pass the
 * screen by and call the server or a data class directly.
 */
#include <gmock/gmock.h>

#include "Classes/Core/SceneTags.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Bag/BagLayer.h"
#include "Classes/Layers/Bag/BookLayer.h"
#include "Classes/Layers/Bag/CanEquipLayer.h"
#include "Classes/Layers/Bag/PropDetailsLayer.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "engine/ui/Widgets.h"
#include "peer/Server.h"
#include "tests/support/PlayerGame.h"

namespace game {
namespace {

using namespace engine;
using testing::ElementsAre;

constexpr int kIron = 301, kSilk = 302, kSteelSpear = 512, kSerpentSpear = 513;

class Bag : public testing::Test {
 protected:
  // Replaces the whole game, which destroys the one before it, so references into an earlier bag
  // or player are dead after a second call. The game has to exist before the layer is created.
  BagLayer& open(int bagType, std::initializer_list<std::string_view> commands = {}) {
    game.emplace(commands);
    const auto bag = BagLayer::create(bagType);
    showOnScene(bag, scene_z::kBag, scene_tag::kBag);
    game->settle();
    return *bag;
  }
  // Moves on by a fifth of a second without settling, so a delayed answer can still be under way
  // afterwards.
  void tapRow(int row) {
    game->tapRow(row);
    game->advance(0.2);
  }
  // Settles first, because a comparison made while an answer is outstanding would find the two
  // sides apart.
  void expectAgreement() {
    game->settle();
    EXPECT_EQ(game->differences(), "");
  }
  std::string labelText(std::string_view name) { return as<LabelWidget>(game->named(name))->text(); }

  std::optional<PlayerGame> game;
};

TEST_F(Bag, SellPrices) {
  game.emplace();
  GetTable().item.loadNamed(
      "id=1 type=1001 sellPrice=150\nid=2 type=10000 sellPrice=70\nid=3 sellPrice=9\n"
      "id=4 type=1002 sellPrice=-1");
  // Item 1 fits its price times one more than the tens of its level, rounded to hundreds: level 25
  // gives 3 x 150 = 450 and so 500, level 9 gives 200 apiece. Item 2 is multiplied by the level
  // itself, 12 x 70 = 840. Item 3 ignores the level, 4 x 9 = 36. A price of -1 is handed through,
  // and an unknown item yields 0.
  const struct {
    int item, level, count, price;
  } cases[] = {{1, 25, 1, 500}, {1, 9, 2, 400}, {1, 10, 1, 300}, {2, 12, 1, 840},
               {3, 50, 4, 36},  {4, 0, 1, -1},  {5, 1, 1, 0}};
  // Must stay a reference: the subtraction turns its address into the index of the failing case.
  for (const auto& each : cases)
    EXPECT_EQ(BagLayer::_getSellPrice(each.item, each.level, each.count), each.price) << &each - cases;
}

TEST_F(Bag, ItemsComeBeforeEmptySlotsAndEachTabKeepsItsPlace) {
  BagLayer& bag = open(CARRY);
  // Empties slot 0. After the reset the next item moves up to cell 0, and the emptied slot turns
  // up behind the items, at cell 13.
  GetPlayer()->Del_item(CARRY, 0, 12);
  bag.reset();
  EXPECT_EQ(bag.cellAt(0)->getItemId(), kSilk);
  EXPECT_EQ(bag.cellAt(13)->getIndex(), 0);

  bag.grid().scrollTo(99);
  EXPECT_EQ(bag.cellAt(99)->getItemId(), BagItem::kLocked);
  EXPECT_FALSE(bag.cellAt(100));
  tapRow(BagLayer::kRowHeroTab);
  // The hero tab joins two bags: the fielded heroes end at cell 4 and the others begin at cell 5.
  EXPECT_EQ(bag.cellAt(4)->getBagId(), HEROUSED);
  EXPECT_EQ(bag.cellAt(5)->getBagId(), HERO);
  tapRow(BagLayer::kRowItemTab);
  // Nothing scrolls after the change of tab, so finding cell 99 shows that the tab has come back
  // to where it was left.
  EXPECT_TRUE(bag.cellAt(99));
}

TEST_F(Bag, TheSellDialogWrapsAndRepeatsAndARefusalGivesAllBack) {
  BagLayer& bag = open(CARRY);
  tapRow(BagLayer::kRowSell);
  game->choose("精铁");
  game->press(game->named("add_button")->worldBox().center());
  // A held button repeats itself, which brings the count to 3 within this time.
  game->advance(0.33);
  game->lift();
  EXPECT_EQ(labelText("number_label"), "3");
  // The taps lead from 3 to 2, to 1, and from there around to the largest count, which is worth
  // 2400.
  for (int i = 0; i < 3; ++i) game->tapWidget("reduce_button");
  EXPECT_EQ(labelText("money_label"), "2400");

  game->peer().command("refuse SellItem ERR_ITEM_CAN_NOT_DELETE");
  // The delay leaves a moment in which the iron is already gone from the player's bag though the
  // server has not yet refused.
  game->peer().command("delay SellItem 1");
  game->tapWidget("ok_button");
  EXPECT_EQ(GetPlayer()->GetItemCount(kIron), 0);
  expectAgreement();
  EXPECT_TRUE(game->withText("精铁"));

  // A drag stays in the mode; a tap on an empty cell leaves it.
  game->drag({700, 60}, {700, 100});
  game->advance(2);
  EXPECT_EQ(bag.mode(), BagLayer::kSell);
  bag.grid().scrollTo(12);
  game->tapNode(bag.cellAt(16));
  EXPECT_EQ(bag.mode(), BagLayer::kBrowse);
}

TEST_F(Bag, ARefusedForgingIsToldAndUndone) {
  open(CARRY);
  game->peer().command("reply UseItem ReturnValue: 15");
  game->choose("丈八蛇矛图");
  tapRow(PropDetailsLayer::kRowUse);
  expectAgreement();
  // The scripted return value has to surface as an error. The success text stays away and the
  // spear that would have been used up is still there.
  EXPECT_THAT(game->takeErrors(), ElementsAre(ERR_ITEM_DO_NOT_EXIST));
  EXPECT_FALSE(game->withText("锻造成功"));
  EXPECT_EQ(GetPlayer()->GetItemCount(kSteelSpear), 1);
}

TEST_F(Bag, ForgingTakesTheBestPieceAndIronFromSeveralStacks) {
  BagLayer& bag = open(CARRY, {"equipment 512 3", "item CARRY 301 4"});
  // Selling ten from the first stack leaves it too small for the forging, which must then draw on
  // the four added pieces as well. The call passes the screen by, so the fetch below brings the
  // player up to date.
  server().SellItem(CARRY, bag.cellAt(0)->getUuid(), 10, [](const SellItemResult&) {});
  game->fetch();
  game->choose("丈八蛇矛图");
  tapRow(PropDetailsLayer::kRowUse);
  expectAgreement();
  EXPECT_EQ(GetPlayer()->GetItemCount(kIron), 1);
  // The spear added above has level 3. A new piece at level 10 shows that the better one went into
  // it.
  EXPECT_EQ(
      PlayerBags::GetItemExData(GetPlayer()->GetBagItemByItemId(EQUIP, kSerpentSpear), EEDT_ENHANCELEVEL),
      10);
}

TEST_F(Bag, UniversalSoulsStandInForAtMostHalf) {
  open(PIECE, {"item PIECE 20009 10", "item PIECE 20300 9"});
  game->choose("黄忠之魂");
  const auto canCompose = [&] {
    return as<MenuItem>(game->withRow(PropDetailsLayer::kRowCompose))->isEnabled();
  };
  EXPECT_FALSE(canCompose());
  // Stepping down wraps around to 10, the most that may stand in, although the label's second
  // number is 15. Stepping up from there wraps back to 0.
  tapRow(UniversalPieceCounter::kRowMinus);
  EXPECT_EQ(game->textOfRow(UniversalPieceCounter::kRowCounterLabel), "10/15");
  EXPECT_TRUE(canCompose());
  tapRow(UniversalPieceCounter::kRowPlus);
  EXPECT_EQ(game->textOfRow(UniversalPieceCounter::kRowCounterLabel), "0/15");

  tapRow(UniversalPieceCounter::kRowMinus);
  game->peer().command("refuse UsePiece ERR_MASTER_PIECE_NOT_ENOUGH");
  tapRow(PropDetailsLayer::kRowCompose);
  game->tapText("确定");
  expectAgreement();
  EXPECT_TRUE(game->withText("黄忠之魂"));
}

TEST_F(Bag, TheServerRefusesWhatNoScreenWouldAsk) {
  open(HERO);
  std::vector<int> answers;
  // Collects the answers in the order of their arrival, which the expectation below relies on. The
  // callbacks refer to locals of this test, so they have to be settled before it ends.
  const auto note = [&](const auto& error) { answers.push_back(error); };
  const auto decompose = [&](int bag, int slot) {
    server().HeroDecomposition(static_cast<int64_t>(GetPlayer()->GetBagItemByBagIndex(bag, slot)->id()),
                               [&](const HeroDecompositionMsg& reply) { note(reply.error()); });
  };
  server().UsePiece(0, 0, note);
  // This call and the next differ in the second argument alone: a negative amount is an argument
  // error, while 7 is reported as a shortage.
  server().UsePiece(1, -5, note);
  server().UsePiece(1, 7, note);
  server().UseItem(CARRY, 0, note);
  decompose(HEROUSED, 1);
  decompose(HERO, 0);
  expectAgreement();
  EXPECT_THAT(answers, ElementsAre(ERR_HERO_PIECE_NOT_ENOUGH, ERR_ARGUMNET_ERROR, ERR_MASTER_PIECE_NOT_ENOUGH,
                                   ERR_ARGUMNET_ERROR, ERR_USED_HERO_CAN_NOT_DECOMPOSITION,
                                   ERR_HERO_CAN_NOT_DECOMPOSITION));
}

TEST_F(Bag, AGiftWaitsForRoom) {
  open(CARRY, {"bag EQUIP 11 100"});
  game->choose("木宝箱");
  tapRow(PropDetailsLayer::kRowUse);
  EXPECT_TRUE(game->find<ConfirmDialog>());
  // Both chests are still held, so the question came before anything was used up.
  EXPECT_EQ(GetPlayer()->GetItemCount(211), 2);
  EXPECT_FALSE(PropDetailsLayer::create(-1));
  EXPECT_FALSE(game->find<PropDetailsLayer>());
}

TEST_F(Bag, ShowsWhatAGiftBrought) {
  open(EQUIP);
  const int held = GetPlayer()->GetBagItemsCount(EQUIP);
  // Works out the cell when called, not here: items stand before empty slots, so with n pieces the
  // last one is in cell n - 1.
  const auto shown = [] { return BagLayer::shown()->cellAt(GetPlayer()->GetBagItemsCount(EQUIP) - 1); };
  const DBItem* chest = GetPlayer()->GetBagItemByItemId(CARRY, 211);
  GetPlayer()->useGift(CARRY, static_cast<int>(chest->bagindex()));
  game->settle();
  ASSERT_GT(GetPlayer()->GetBagItemsCount(EQUIP), held);
  EXPECT_GE(shown()->getItemId(), 0);
}

TEST_F(Bag, AGiftOpenedWhileTheBagIsSortedIsTheOneShown) {
  constexpr int kChest = 211;
  open(CARRY);
  // Remembered before the sorting. Had the chest stayed in this slot, the test would prove
  // nothing, which the message further down guards against.
  const int slot = GetPlayer()->GetBagItemByItemId(CARRY, kChest)->bagindex();
  game->peer().command("delay GetBagInfo 1");
  game->tapRow(BagLayer::kRowSort);
  // Waits for the waiting count alone and does not settle, so the delayed bag can still be on its
  // way when the chest is tapped.
  game->runUntil([] { return global().waitingCount() == 0; });
  game->tapText("木宝箱");
  tapRow(PropDetailsLayer::kRowUse);
  expectAgreement();
  EXPECT_NE(GetPlayer()->GetBagItemTableId(CARRY, slot), kChest) << "the sorting moves nothing";
  EXPECT_EQ(GetPlayer()->GetItemCount(kChest), 1);
}

TEST_F(Bag, APieceMovesFromHeroToHeroAndARefusalMovesItBack) {
  // Each round starts a fresh game, so the refusal of the first cannot reach the second.
  for (const bool refused : {true, false}) {
    open(EQUIP);
    if (refused) game->peer().command("refuse HeroEquipAction ERR_HERO_NOT_EXIST");
    const uint64_t piece = GetPlayer()->GetBagItemByBagIndex(EQUIP, 1)->id();
    // Finds the piece by its id and not by its slot, and reads the wearer anew at each call.
    const auto wearer = [&] {
      return PlayerBags::GetItemExData(GetPlayer()->GetBagItem(EQUIP, piece), EEDT_HERO);
    };
    const int64_t first = wearer();
    game->tapNode(BagLayer::shown()->cellAt(1));
    CanEquipLayer& picker = game->await<CanEquipLayer>();
    EXPECT_EQ(picker.heroes()[0], first);
    const uint64_t second = picker.heroes()[1];

    game->tap(picker.list().entry(1)->worldBox().center() - Point(80, 0));
    EXPECT_EQ(wearer(), first) << "the hero's side of a row does nothing";
    game->tapNode(picker.list().entry(1)->child(CanEquipLayer::kWornTag));
    expectAgreement();
    EXPECT_EQ(wearer(), refused ? first : second);
    // The picker stays open after a refusal, so that another choice can be made, and closes after
    // a success.
    EXPECT_EQ(game->find<CanEquipLayer>() != nullptr, refused);
  }
}

TEST_F(Bag, TheHeroBookCountsAnEvolvedHeroOnceAndAsksAgainUntilItIsAnswered) {
  game.emplace(std::initializer_list<std::string_view>{"hero 11002 1", "hero 11005 1"});
  HeroCardData& book = *HeroCardData::GetInstance();
  game->peer().command("drop GetHadItemIDList");
  // Neither of the first two loads gets a usable answer: one is dropped and the other comes back
  // without a list. The third can finish only if the book has not taken itself for loaded.
  book.load([] {});
  game->advance(1);
  // As a server answers that knows nobody on the connection.
  game->peer().command("reply GetHadItemIDList ItemType: 0");
  book.load([] {});
  game->settle();
  bool loaded = false;
  book.load([&] { loaded = true; });
  game->runUntil([&] { return loaded; });

  constexpr int kShu = 1;
  std::vector<int> shu;
  for (int i = 0; book.itemAt(kShu, i) >= 0; ++i) shu.push_back(book.itemAt(kShu, i));
  // Of the evolved heroes 11002 and 11005 the book lists 10002 and 10005. AddHero then turns down
  // 10005, which is already in it, and accepts 10008, which is not.
  EXPECT_THAT(shu, ElementsAre(10006, 10005, 10002, 10012, 10009, 10007));
  EXPECT_FALSE(book.AddHero(10005));
  EXPECT_FALSE(book.AddHero(3000));
  EXPECT_TRUE(book.AddHero(10008));
}

}  // namespace
}  // namespace game

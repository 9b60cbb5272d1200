/*
 * Checks how the client gets back to the server's state after deeds whose outcome is refused,
 * lost, late or overtaken. The client books a deed in its model at once and sends it. When
 * something goes wrong, the state reader marks the model as doubtful, waits until no deed is under
 * way and reads the state again. Payments are held back meanwhile, and the player is told
 * afterwards what became of them. Most tests arrange a fault on the server, perform a deed, let
 * time pass and then compare both sides.
 */
#include "Classes/Object/Player/StateReader.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Object/Player/My_Buy.h"
#include "Classes/Object/Player/Payment.h"
#include "Classes/Util/Format.h"
#include "engine/base/Notices.h"
#include "tests/Classes/Object/Player/SmallGame.h"

namespace game {
namespace {

using testing::IsEmpty;
using testing::SizeIs;

constexpr int kIron = 301, kReserveHero = 10034, kPieceOffer = 500;

class StateReaderTest : public testing::Test {
 protected:
  // Counts finished readings through the notice that the reader posts. The page is the listener
  // and lives as long as the fixture.
  StateReaderTest() {
    engine::notices().observe(page, notice::kStateRead, [this] { ++readings; });
  }

  // A deed that the model has booked and the server does not know of.
  void lineUp() {
    // Needs the reserve hero to be in the hero bag still, so it can be repeated in one test only
    // after a refusal.
    const DBItem* hero = me().GetBagItemByItemId(HERO, kReserveHero);
    ASSERT_TRUE(me().Up_Hero(static_cast<int>(hero->bagindex()), 1, 0));
  }

  PlayerGame game;
  engine::Ref<engine::Node> page = engine::Node::create();
  int readings = 0;
};

// Two deeds fail at once while a third takes 2 seconds. After one second nothing may have been
// read; after three, one reading covers both failures.
TEST_F(StateReaderTest, WhatFailedTogetherIsReadOnceWhenNothingIsUnderWay) {
  game.peer().command("refuse HeroOnFight ERR_UNKNOWN");
  game.peer().command("refuse SetDefualtHero ERR_UNKNOWN");
  game.peer().command("delay HeroReset 2");
  ASSERT_TRUE(me().Down_Hero(1, true));
  lineUp();
  server().SetDefualtHero(1, [](const ErrorCodes&) {});
  game.advance(1);
  EXPECT_EQ(readings, 0);
  game.advance(2);
  EXPECT_EQ(readings, 1);
  // A reading asks for the user information once, so this counts the readings from the server's
  // side.
  EXPECT_THAT(game.peer().requests("GetUserInfo"), SizeIs(1));
  EXPECT_EQ(game.differences(), "");
}

// The readings are sent before the hero joins, so their replies show a bag without that deed.
// Taking them over would undo the booking on the client alone.
TEST_F(StateReaderTest, AReadingThatADeedHasOvertakenIsDroppedAndRepeated) {
  me().RequestBagInfo(HERO);
  me().stateReader.doubtAll();
  game.step();
  lineUp();
  game.settle();
  EXPECT_EQ(game.differences(), "");
}

TEST_F(StateReaderTest, APushThatCrossesADeedDoesNotUndoItsBooking) {
  // It is on its way when the client pays.
  game.peer().command("attribute PDT_GOLD 700");
  // Taken after the gold has changed, so the difference found below can come only from the
  // line-up.
  const std::string before = game.peer().player().record.SerializeAsString();
  lineUp();
  game.settle();
  EXPECT_NE(game.peer().player().record.SerializeAsString(), before);
  EXPECT_EQ(game.differences(), "");
  // The city is asked for only when everything is read anew. No such request means that the push
  // was merged without a full reading.
  EXPECT_THAT(game.peer().requests("GetCityInfo"), IsEmpty());
}

// The pushed item claims a slot that the client has already filled. The item that was there must
// stay in the bag, while a lookup by slot finds the new one.
TEST_F(StateReaderTest, APushedItemTakesNoOthersPlace) {
  // A copy, because the bag's own entry may move or change during the update.
  const DBItem held = *me().GetBagItemByItemId(CARRY, kIron);
  DBItem pushed = held;
  pushed.set_id(held.id() + 1'000'000);
  ItemsChangedMsg message;
  ChangedItem& change = *message.add_changeditems();
  change.set_bagtype(CARRY);
  change.set_bagindex(static_cast<int>(held.bagindex()));
  change.set_itemid(held.tableid());
  change.set_itemguid(pushed.id());
  change.set_itemcount(1);
  me().UpdateBagItems(message);
  EXPECT_NE(me().GetBagItem(CARRY, held.id()), nullptr);
  EXPECT_EQ(me().GetBagItemByBagIndex(CARRY, static_cast<int>(held.bagindex()))->id(), pushed.id());
  // The server has never heard of that push.
  game.settle();
  EXPECT_EQ(game.differences(), "");
}

// A retry every second would make about 60 requests in this minute; growing pauses leave between 4
// and 8.
TEST_F(StateReaderTest, AfterAFailureItTriesAgainWithGrowingPauses) {
  game.peer().command("refuse GetCityInfo ERR_UNKNOWN 100");
  me().stateReader.doubtAll();
  game.advance(60);
  EXPECT_GE(game.peer().requests("GetCityInfo").size(), 4u);
  EXPECT_LE(game.peer().requests("GetCityInfo").size(), 8u);
  // What was read successfully is not asked for again. Only the refused part is repeated.
  EXPECT_THAT(game.peer().requests("GetUserInfo"), SizeIs(1));
}

TEST_F(StateReaderTest, WhatHappenedWhileTheGameWasAwayIsReadOnReturn) {
  global().floatButtonHidden = false;
  game.peer().command("delay HeroOnFight 2");
  lineUp();
  // Steps without time let the request leave, while its reply is still 2 seconds away.
  for (int i = 0; i < 3; ++i) game.step(0);
  global().enterBackground();
  game.peer().command("mail Steward Title Text 0 20000");
  // The reply and the mail both fall into these 100 seconds in the background, so the client must
  // catch up on them when it returns.
  game.step(100);
  global().enterForeground();
  game.advance(1);
  EXPECT_EQ(game.differences(), "");
  EXPECT_FALSE(me().CheckMailAllReaded());
}

// The first case loses the reply after the server has sold, the second loses the request, so
// nothing was sold. The client cannot tell them apart until it has read the state, and any payment
// before that must be turned away.
TEST_F(StateReaderTest, NobodyPaysAgainBeforeHeIsToldWhatHasBecomeOfHisPurse) {
  const consumptionRecord& offer = GetTable().consumption.row(BuyMoney);
  const int price = offer.param2;
  const My_Buy purchase(BT_ATTRIBUTE, PDT_GOLD, price, PDT_MONEY, offer.param1);
  const int gold = me().GetAttribute(PDT_GOLD);
  // The reply is lost, or the request itself.
  for (const auto& [fault, bought] : {std::pair("drop BuyObjects", 1), {"mute 10.5", 0}}) {
    SCOPED_TRACE(fault);
    game.peer().clearRequests();
    // Puts the purse back to the same gold for each case. The silver is read anew instead, since
    // the first case has increased it.
    game.peer().command("attribute PDT_GOLD " + std::to_string(gold));
    game.settle();
    game.peer().command(fault);
    const int silver = me().GetAttribute(PDT_MONEY);
    purchase.Send_Buy();
    // Another deed must not hide what the purchase has taken.
    server().SetDefualtHero(1, [](const ErrorCodes&) {});
    while (!me().stateReader.isOutcomeOpen()) game.step(0.1);
    // The outcome is still open here, so this second purchase must end in a toast and never reach
    // the server.
    purchase.Send_Buy();
    EXPECT_THAT(game.takeToasts(), testing::ElementsAre(localText("payment_is_open")));
    game.settle();
    game.advance(1);
    const std::string changes = formatText("%s %d → %d\n%s %d → %d", itemName(PDT_GOLD), gold, gold - price,
                                           itemName(PDT_MONEY), silver, silver + offer.param1);
    EXPECT_THAT(game.takeToasts(), testing::ElementsAre(bought ? localText("payment_was_checked") + changes
                                                               : localText("payment_was_not_made")));
    // One request where only the reply was lost, none where the request was. The refused second
    // purchase would make it one more.
    EXPECT_THAT(game.peer().requests("BuyObjects"), SizeIs(bought));
    EXPECT_EQ(game.peer().player().attribute(PDT_GOLD), gold - price * bought);
    EXPECT_EQ(game.differences(), "");
  }
}

// The payment is booked in the model only, and the deed sent with it fails. The gold that comes
// back with the next reading must not be reported as a change of the purse, so the single toast
// says that nothing was paid.
TEST_F(StateReaderTest, WhatARefusedPaymentHadBookedIsNotToldAsHisPurse) {
  for (const char* fault : {"refuse SetDefualtHero ERR_UNKNOWN", "drop SetDefualtHero"}) {
    game.peer().command(fault);
    ASSERT_TRUE(payOrToast(PDT_GOLD, 1));
    server().SetDefualtHero(1, [](const ErrorCodes&) {});
    while (me().stateReader.isDeedUnderWay()) game.step(0.1);
  }
  game.settle();
  game.advance(1);
  EXPECT_THAT(game.takeToasts(), testing::ElementsAre(localText("payment_was_not_made")));
}

// The currency here is an item, so the answer lies in a bag and not among the attributes.
TEST_F(StateReaderTest, AnItemThatWasPaidIsToldWhenItsBagHasBeenRead) {
  const storeRecord& offer = GetTable().store.row(kPieceOffer);
  game.peer().command("item CARRY " + std::to_string(offer.currency) + " 20");
  game.settle();
  // The reply is lost, or the request itself.
  for (const auto& [fault, bought] : {std::pair("drop PlayerShopBuy", 1), {"mute 10.5", 0}}) {
    SCOPED_TRACE(fault);
    const int before = me().GetItemCount(offer.currency);
    game.peer().command(fault);
    // Makes the first reading of a bag fail, so the player may be told only after a later one has
    // succeeded.
    game.peer().command("refuse GetBagInfo ERR_UNKNOWN");
    ASSERT_TRUE(mayPay(offer.currency));
    me().buyOffer(offer, [] {});
    // The lord and his builders recover meanwhile.
    for (const PlayerDataType strength : {PDT_PHYSICAL, PDT_BUILDERPHYSICAL})
      game.peer().command(formatText("attribute %d %d", strength, me().GetAttribute(strength) + 1));
    // Leaves time for the time-out, the refused reading and its repetition. The strengths that
    // grew meanwhile must not appear in the toast, which names just the currency.
    game.advance(30);
    const std::string change =
        formatText("%s %d → %d", itemName(offer.currency), before, before - offer.price);
    EXPECT_THAT(game.takeToasts(), testing::ElementsAre(bought ? localText("payment_was_checked") + change
                                                               : localText("payment_was_not_made")));
    EXPECT_EQ(game.differences(), "");
  }
}

TEST_F(StateReaderTest, NobodyPaysWhileTheServerDoesNotKnowHim) {
  const int silver = me().GetAttribute(PDT_MONEY);
  game.peer().command("refuse GetRankingList ERR_NOT_LOGIN");
  // The reply's handler runs while the client is not signed in, so the payment must fail there and
  // leave the silver as it was.
  server().GetRankingList(0, [](const RankListMsg&) { EXPECT_FALSE(payOrToast(PDT_MONEY, 1)); });
  game.settle();
  EXPECT_THAT(game.takeToasts(), testing::ElementsAre(localText("payment_needs_the_server")));
  EXPECT_EQ(me().GetAttribute(PDT_MONEY), silver);
  EXPECT_TRUE(payOrToast(PDT_MONEY, 1)) << "the game has signed in again by itself";
}

TEST_F(StateReaderTest, ASuccessIsToldOnceTheServerHasConfirmedIt) {
  // The refused round comes first, because it returns the hero to the reserve and the second round
  // can line him up again.
  for (const bool isRefused : {true, false}) {
    if (isRefused) game.peer().command("refuse HeroOnFight ERR_UNKNOWN");
    lineUp();
    toastOnceDone("ready");
    EXPECT_THAT(game.takeToasts(), IsEmpty());
    game.settle();
    EXPECT_THAT(game.takeToasts(), SizeIs(isRefused ? 0 : 1));
  }
}

// No dialog and no waiting display depends on this deed, yet its missing reply must lead to
// exactly one new login.
TEST_F(StateReaderTest, ADeadLinkIsNoticedAlsoByADeedThatNobodyWaitsFor) {
  game.peer().clearRequests();
  game.peer().command("mute 14");
  lineUp();
  game.advance(40);
  EXPECT_THAT(game.peer().requests("LoginByMac"), SizeIs(1));
  EXPECT_EQ(game.differences(), "");
}

TEST_F(StateReaderTest, WhatNamesASlotWaitsUntilTheSlotsAreTheServers) {
  std::vector<int> runs;
  // Hands over work that may run now or later. The run number is copied, while the list is shared
  // with the test.
  const auto note = [&runs](int run) { me().stateReader.onceSettled([&runs, run] { runs.push_back(run); }); };
  // With nothing under way the work runs before onceSettled returns.
  note(1);
  EXPECT_THAT(runs, testing::ElementsAre(1));

  me().SortBag(CARRY);
  note(2);
  note(3);
  game.step();
  EXPECT_THAT(runs, testing::ElementsAre(1));
  // As long as work is queued the player is kept waiting, so he cannot choose by slots that are
  // about to change.
  EXPECT_GT(global().waitingCount(), 0);
  game.settle();
  EXPECT_THAT(runs, testing::ElementsAre(1, 2, 3));
  EXPECT_EQ(global().waitingCount(), 0);

  // The server declines the sorting, so the slots the player saw were not the real ones. The
  // queued work is dropped, not postponed, and the waiting ends all the same.
  game.peer().command("reply SortBag ReturnValue: false");
  me().SortBag(CARRY);
  note(4);
  game.settle();
  EXPECT_THAT(runs, testing::ElementsAre(1, 2, 3)) << "the player chose by a wrong picture";
  EXPECT_EQ(global().waitingCount(), 0);
}

}  // namespace
}  // namespace game

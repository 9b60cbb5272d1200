// Buying, the award pop-up, and the icons that fly after both.
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Dialogs/AwardLayer.h"
#include "Classes/Layers/Common/Dialogs/BuyLayer.h"
#include "Classes/Layers/Common/Dialogs/CommonBuyLayer.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Common/Items/FlyItemLayer.h"
#include "engine/base/Notices.h"
#include "tests/Classes/Layers/Common/WidgetGame.h"

namespace game {
namespace {

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

// An item id, as opposed to the PDT_ attributes that the same award lists can hold.
constexpr int kBun = 201;

// Icons fly as children of one shared layer, so the size of this list is the number of icons still
// in the air.
const std::vector<Ref<Node>>& inFlight() { return FlyItemLayer::shareFly()->children(); }

// Both numbers come from the consumption table, so the gold check below follows the table. The
// last field is how many purchases are left: further down, 3 is shown as a count and 0 refuses the
// sale, while -1 lets this one go ahead.
My_Buy silverPurchase() {
  const consumptionRecord& row = GetTable().consumption.row(BuyMoney);
  return {BT_ATTRIBUTE, PDT_GOLD, row.param2, PDT_MONEY, row.param1, -1};
}

// Every pair becomes its own entry, so twelve pairs with the same id make twelve entries.
AwardList awardsOf(const std::vector<std::pair<int, uint32_t>>& items) {
  AwardList awards;
  for (const auto& [itemId, count] : items) {
    ItemPair& award = *awards.add_itemlist();
    award.set_type(itemId);
    award.set_count(count);
  }
  return awards;
}

TEST(AwardPopUps, TheUpperOneTakesEveryFinger) {
  WidgetGame game;
  AwardList awards;
  const auto lower = AwardLayer::show(awards);
  // Noted while the lower pop-up is alone, because later searches find the button of the upper
  // one.
  const Point lowerOk = game.find<PictureItem>()->worldBox().center();
  // Four more entries give the upper pop-up another layout, so its button does not lie over the
  // lower one's. The tap at lowerOk must then close neither.
  for (int i = 0; i < 4; ++i) awards.add_itemlist()->set_count(1);
  const auto upper = AwardLayer::show(awards);
  game.tap(lowerOk);
  EXPECT_TRUE(lower->parent() && upper->parent());
  game.tapNode(game.find<PictureItem>());
  EXPECT_TRUE(lower->parent() && !upper->parent());
}

TEST(BuyDialogs, BlockWhatIsBeneathAndBuyOnce) {
  WidgetGame game;
  const int gold = GetPlayer()->GetAttribute(PDT_GOLD);
  create_buy(silverPurchase(), "silver?");
  game.waitForOpening();
  EXPECT_FALSE(game.getsThrough(WidgetGame::kCorner));
  EXPECT_LT(sceneChild(scene_tag::kBuyDialog)->z(), scene_z::kFirstToast);

  // A question above it has the fingers first; its own "cancel" lies where the dialog's does.
  showOnTop(ConfirmDialog::create("wait"));
  // If this tap also reached the purchase below, the buy dialog would be gone and the lookup by
  // tag would fail.
  game.tapNode(game.withText("取消"));
  const Ref<PurchaseLayer> dialog = sceneChild<PurchaseLayer>(scene_tag::kBuyDialog);
  ASSERT_TRUE(dialog);

  // Should this notice arrive while the purchase is under way, Cancel runs in the middle of it.
  // The capture is a raw pointer, so the observer does not become another owner of the dialog.
  notices().observe(dialog, notice::kGuideClose, [raw = dialog.get()] { raw->Cancel(); });
  game.tapNode(game.withText("确定"));
  // The Ref keeps the dialog alive after it has closed, so a second Buy can be tried directly. One
  // message and one deduction of the price must remain.
  dialog->Buy();
  EXPECT_EQ(game.sent("BuyObjects"), 1u);
  EXPECT_EQ(GetPlayer()->GetAttribute(PDT_GOLD), gold - silverPurchase().price);
  ASSERT_EQ(inFlight().size(), 1u);
  EXPECT_EQ(game.differences(), "");
  EXPECT_TRUE(game.getsThrough(WidgetGame::kCorner));
  EXPECT_THAT(game.warnings(), IsEmpty());
}

TEST(BuyDialogs, OfEitherKindReplaceEachOtherUnsent) {
  // Starting from 0, any positive value at the end proves that the purchase arrived.
  WidgetGame game({"attribute PDT_PHYSICAL 0"});
  create_buy(silverPurchase(), "first");
  ASSERT_TRUE(GetPlayer()->BuyPhysic());
  // Both kinds of dialog are found under the same scene tag, and opening one removes the other,
  // whichever came first.
  EXPECT_TRUE(sceneChild<CommonBuyLayer>(scene_tag::kBuyDialog));
  EXPECT_FALSE(game.shows("first"));
  create_buy(silverPurchase(), "last");
  EXPECT_FALSE(game.find<CommonBuyLayer>());
  game.waitForOpening();
  game.tapNode(game.withText("取消"));
  EXPECT_FALSE(game.find<PurchaseLayer>());
  // Two dialogs were replaced and one was cancelled by now, and none of them may have sent a
  // purchase.
  EXPECT_EQ(game.sent("BuyObjects"), 0u);

  GetPlayer()->BuyPhysic();
  game.waitForOpening();
  game.tapNode(game.withText("确定"));
  EXPECT_EQ(game.sent("BuyObjects"), 1u);
  EXPECT_GT(GetPlayer()->GetAttribute(PDT_PHYSICAL), 0);
  EXPECT_EQ(inFlight().size(), 1u);
}

TEST(BuyDialogs, SayWhatIsLeftToday) {
  // With the day's count at 99, the first question must say that 0 are left.
  WidgetGame game({"exdata DayBuyResetThreeStarFubenCount 99"});
  create_buy({BT_FUBEN, PDT_GOLD, 10, 1, 1}, "again?");
  EXPECT_TRUE(game.shows(dictionary(1540, 0)));

  create_buy({BT_ATTRIBUTE, PDT_GOLD, 10, PDT_PHYSICAL, 20, 3}, "");
  EXPECT_TRUE(game.shows(formatText(TableHelper::GetLocalString("xingdongli_count"), 3)));

  // With 0 left there is nothing to choose: the dialog shows another text without a cancel button,
  // and its "ok" closes it without sending.
  create_buy({BT_ATTRIBUTE, PDT_GOLD, 10, PDT_PHYSICAL, 20, 0}, "");
  game.waitForOpening();
  EXPECT_TRUE(game.shows(dictionary(1220)));
  EXPECT_FALSE(game.shows("取消"));
  game.tapNode(game.withText("确定"));
  EXPECT_FALSE(game.find<PurchaseLayer>());
  EXPECT_EQ(game.sent("BuyObjects"), 0u);
}

TEST(BuyDialogs, CountNothingThatTheVipLevelMakesUnlimited) {
  WidgetGame game({"attribute PDT_VIPLEVEL 1"});
  for (const int unlimited : {DayBuyResetThreeStarFubenCount, DayBuyPhysicalCount}) {
    // Makes one counter unlimited per round. In the first round text 1551 must appear and 1549
    // must not; in the second it is the other way round.
    GetTable().vip.loadNamed("id=1 exDataAddition0=10000000 exDataKey0=" + std::to_string(unlimited));
    create_buy({BT_FUBEN, PDT_GOLD, 10, 1, 1}, "again?");
    EXPECT_EQ(game.shows(dictionary(1551)), unlimited == DayBuyResetThreeStarFubenCount);
    create_buy({BT_ATTRIBUTE, PDT_GOLD, 10, PDT_PHYSICAL, 20, 3}, "");
    EXPECT_EQ(game.shows(dictionary(1549)), unlimited == DayBuyPhysicalCount);
  }
}

TEST(AwardPopUp, CountsUpExactly) {
  WidgetGame game;
  // The second amount needs exact arithmetic: floats near two thousand million lie 128 apart, so
  // 2000000001 would come out as 2000000000.
  AwardLayer::show(awardsOf({{kBun, 7}, {PDT_MONEY, 2'000'000'001}}));
  std::vector<GlyphLabel*> numbers;
  // Collects the amount labels in child order, which matches the order of the awards: the 7 first,
  // then the silver.
  for (Node* child : game.find<AwardLayer>()->children()) {
    if (auto* number = as<GlyphLabel>(child)) numbers.push_back(number);
  }
  ASSERT_EQ(numbers.size(), 2u);
  // The text before the first step counts too, so 17 texts are joined: "+0" three times, then 1 to
  // 7 twice each.
  std::string seen = numbers[0]->text();
  for (int frame = 0; frame < 16; ++frame) {
    game.step();
    seen += numbers[0]->text();
  }
  EXPECT_EQ(seen, "+0+0+0+1+1+2+2+3+3+4+4+5+5+6+6+7+7");
  EXPECT_EQ(numbers[1]->text(), "+2000000001");
  // The box is 300 wide, and even ten digits must end by 270; the 0.01 allows for rounding.
  EXPECT_LE(numbers[1]->boundingBox().right(), 270.01);
}

TEST(AwardPopUp, KeepsItsButtonOnTheScreen) {
  WidgetGame game;
  EXPECT_EQ(AwardLayer::create(nullptr)->boundingBox(), Rect(330, 260, 300, 120));
  const AwardList many = awardsOf(std::vector<std::pair<int, uint32_t>>(12, {kBun, 1}));
  // Centred on (480, 320) like the empty one, a box 720 high would begin at 320 - 360 = -40. It is
  // expected at 0 instead, which keeps its lower end in view.
  EXPECT_EQ(AwardLayer::create(&many)->boundingBox(), Rect(0, 0, 300, 720));
}

TEST(AwardPopUp, BlocksWhatIsBeneathAndClosesOnce) {
  WidgetGame game;
  std::vector<std::string> closed;
  hook::showAward(awardsOf({{PDT_GOLD, 5}}), touch_priority::kAward, 10);
  game.find<AwardLayer>()->setCallback([&] { closed.push_back("lower"); });
  AwardLayer* upper = AwardLayer::show(awardsOf({{kBun, 1}}));
  // Removing the pop-up from its own callback must neither break the closing nor run the callback
  // again.
  upper->setCallback([&, upper] {
    closed.push_back("upper");
    upper->remove();
  });
  EXPECT_FALSE(game.getsThrough(WidgetGame::kCorner));

  game.tapNode(game.find<PictureItem>());
  EXPECT_THAT(closed, ElementsAre("upper"));
  ASSERT_EQ(inFlight().size(), 1u);
  // Lets the first icon land, so that the next count holds nothing but what the lower pop-up sends
  // off.
  game.advance(1.1);

  game.tapNode(game.find<PictureItem>());
  EXPECT_THAT(closed, ElementsAre("upper", "lower"));
  ASSERT_EQ(inFlight().size(), 1u);
  // The lower pop-up awarded gold, which flies as a Sprite; the upper one awarded the bun.
  EXPECT_TRUE(as<Sprite>(inFlight()[0].get())) << "each pop-up flies its own items";
  EXPECT_TRUE(game.getsThrough(WidgetGame::kCorner));
}

}  // namespace
}  // namespace game

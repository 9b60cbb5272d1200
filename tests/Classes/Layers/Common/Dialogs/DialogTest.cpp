/*
 * Checks what lies over a screen: toasts, shades, message boxes, questions and layers that block
 * touches. One fixture serves all the suites, which are aliases of it. It puts a tap counter at
 * the bottom, so a test can tell whether a finger was stopped above, and it gathers callbacks in a
 * string, so order and repetition show in one comparison. Time moves only as the tests advance it,
 * which lets them look just before and just after something expires.
 */
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/Hooks/Success.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Arena/BuyDialog.h"
#include "Classes/Layers/Common/Dialogs/LogLayer.h"
#include "Classes/Layers/Common/Dialogs/MessageBoxLayer.h"
#include "Classes/Layers/Common/Dialogs/MsgBoxCommonLayer.h"
#include "Classes/Layers/Common/Dialogs/NoTouchLayer_Image.h"
#include "Classes/Layers/Common/Toolkit/BlockLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Util/Charset.h"
#include "engine/scene/Director.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Widget.h"
#include "tests/Classes/Layers/Common/TapCounter.h"
#include "tests/support/TestGame.h"

namespace game {
namespace {

using namespace engine;
using testing::IsEmpty;

// Lies away from the dialogs' buttons, so a tap here tests the blocking and not a control.
constexpr Point kCorner{20, 20};

// The constructor shows the counter before a test body runs, so whatever a test opens comes above
// it. googletest builds a new fixture for each test, so taps and answers start empty.
class OverAScreen : public testing::Test {
 protected:
  OverAScreen() { game.show(beneath); }

  // Sends a real tap and compares the counter before and after. Whatever lies under the finger
  // reacts as it would for a player.
  bool getsThrough(Point at) {
    const int before = beneath->taps;
    // Not the second of two quick taps.
    engine::clock().advance(0.3);
    game.tap(at);
    return beneath->taps > before;
  }
  // Notes its answers as "NAME ok" and "NAME cancel".
  Ref<ConfirmDialog> ask(const std::string& name, int priority) {
    // The name is captured by value, because the callbacks run long after the caller's string may
    // be gone.
    auto dialog = ConfirmDialog::create(name, priority, [this, name] { answers += name + " ok;"; });
    dialog->setCancelCallback([this, name] { answers += name + " cancel;"; });
    showOnTop(dialog);
    return dialog;
  }

  // Declared before the node, so the game exists when the node is created and outlives the
  // fixture's hold on it.
  TestGame game;
  const Ref<TapCounter> beneath = TapCounter::create();
  std::string answers;
};

using Toasts = OverAScreen;

TEST_F(Toasts, GrowLieOverEachOtherLetFingersThroughAndGo) {
  LogLayer::create_txt("粮草不足");
  // The flag says that the text is GBK; getStr must give it back as UTF-8.
  LogLayer::create_txt(Utf8ToGBK("援军已到"), true);
  // A toast's name is also its z, counting up from 60001, so newer ones lie in front.
  EXPECT_EQ(game.node("60001")->z(), 60001);
  EXPECT_EQ(game.node<LogLayer>("60002")->getStr(), "援军已到");
  // Toasts are left out of the highest z, or the next dialog would be placed above them.
  EXPECT_EQ(getSceneMaxZorder(), 0);

  const Node* text = game.withText("援军已到");
  // The text starts at a fifth of its width and has its full size after 0.31 seconds.
  EXPECT_NEAR(text->worldBox().width, text->size().width / 5, 0.01);
  game.advance(0.31);
  EXPECT_NEAR(text->worldBox().width, text->size().width, 0.01);
  EXPECT_TRUE(getsThrough(text->worldBox().center()));
  // The test has advanced 0.31 + 1.6 = 1.91 seconds of frames here, and 2.11 after the next
  // advance; the toast must go between the two.
  game.advance(1.6);
  EXPECT_TRUE(game.find<LogLayer>());
  game.advance(0.2);
  EXPECT_FALSE(game.find<LogLayer>());
  EXPECT_THAT(game.warnings(), IsEmpty());
}

TEST_F(Toasts, MakeRoomForANewerOneUnlessItRepeatsTheNewest) {
  const auto panelOf = [this](const char* path) { return game.node(path)->children().front()->worldBox(); };
  LogLayer::create_txt("木材增加420");
  LogLayer::create_txt("繁荣度提升40");
  // A repeat of the newest text takes the same place, while a different text gets a place of its
  // own.
  LogLayer::create_txt("繁荣度提升40");
  game.advance(0.31);
  const Rect first = panelOf("60001"), second = panelOf("60002");
  EXPECT_LE(first.y + first.height, second.y);
  EXPECT_EQ(second, panelOf("60003"));
}

TEST_F(Toasts, TickASuccess) {
  // A text this wide leaves the least room for the tick, which must still fit between the panel's
  // edge and the label.
  const std::string text(120, 'W');
  LogLayer::create_txt(text);
  const Node* label = game.withText(text);
  const size_t parts = label->parent()->children().size();
  // Works on the toast already shown: its panel gains one child, placed first, and no second toast
  // appears.
  hook::tickToast();
  ASSERT_EQ(label->parent()->children().size(), parts + 1);
  const Rect tick = label->parent()->children().front()->boundingBox();
  EXPECT_GT(tick.x, 0);
  EXPECT_LE(tick.x + tick.width, label->boundingBox().x);
}

TEST_F(Toasts, KeepALongTextOnTheirPanel) {
  const std::string text(120, 'W');
  LogLayer::create_txt(text);
  const Node* label = game.withText(text);
  EXPECT_LT(label->boundingBox().width, label->parent()->size().width);
}

TEST_F(Toasts, NameAnErrorByItsTextOrItsNumber) {
  LogLayer::ShowMessage(ERR_COLLECT_MAX);
  // A number without a text in the table is shown as the number itself.
  hook::showError(987654);
  EXPECT_TRUE(game.withText(TableHelper::GetErrorString(ERR_COLLECT_MAX)));
  EXPECT_TRUE(game.withText("Error Code:987654"));
}

TEST_F(Toasts, TheirPlacesGoRoundAlsoWithoutAPanel) {
  GetTable().component.clear();
  // Makes 9998 toasts, which use up the names 60001 to 69998. The next gets 69999, and the one
  // after it wraps round to 60000.
  for (int count = 1; count < 9999; ++count) {
    LogLayer::create_txt("");
    // Lets each batch of 50 expire. The last 48 (9998 - 199 * 50) go with the step after the loop.
    if (count % 50 == 0) game.step(2.1);
  }
  game.step(2.1);
  LogLayer::create_txt("last");
  LogLayer::create_txt("first");
  EXPECT_EQ(game.node<LogLayer>("69999")->getStr(), "last");
  EXPECT_EQ(game.node<LogLayer>("60000")->getStr(), "first");
}

TEST_F(OverAScreen, APopUpInsideAPageDarkensAllOfThePage) {
  const auto page = Node::create(), contents = Node::create(), tab = Node::create(), popUp = Node::create();
  page->add(contents, 0);
  page->add(tab, 5);
  addShade(*popUp);
  contents->add(popUp);
  showOnScene(page);
  // The pop-up sits in contents, which has z 0 and lies behind the tab with z 5. Its shade must
  // cover the tab all the same, and the old order must return when it goes.
  EXPECT_TRUE(popUp->children().front()->isInFrontOf(*tab));
  popUp->remove();
  EXPECT_TRUE(tab->isInFrontOf(*contents));
}

using MessageBoxes = OverAScreen;

TEST_F(MessageBoxes, CloseOnceByATapOrByTimeAndTheTopmostFirst) {
  ShowMsgBox("lower", -5)->closeCallback = [&] { answers += "lower;"; };
  ShowMsgBox("upper", -5)->closeCallback = [&] { answers += "upper;"; };
  // Pressing alone closes nothing; the box closes when the finger lifts.
  game.press(kCorner);
  EXPECT_EQ(answers, "");
  game.lift();
  EXPECT_EQ(answers, "upper;");

  // Its time runs out under a finger.
  game.advance(1.9);
  game.press(kCorner);
  EXPECT_EQ(answers, "upper;");
  // Completes 1.9 + 0.1 = 2 seconds with the finger still down. Time closes the box, and the lift
  // that follows must neither close it again nor count as a tap beneath.
  game.advance(0.1);
  game.lift();
  EXPECT_EQ(answers, "upper;lower;");
  EXPECT_EQ(beneath->taps, 0);
  EXPECT_TRUE(getsThrough(kCorner));
}

TEST_F(MessageBoxes, MayReplaceTheSceneAsTheyCloseButGoSilentlyWithIt) {
  ShowMsgBox("lower", -5)->closeCallback = [&] { answers += "lower;"; };
  // This callback takes away the scene in which both boxes stand, while the upper one is still
  // closing.
  ShowMsgBox("upper", -6)->closeCallback = [] { director().replace(Scene::create()); };
  game.tap(kCorner);
  // Longer than the two seconds after which a box closes by itself, so a callback of the lower one
  // would have shown up by now.
  game.advance(2.1);
  EXPECT_FALSE(beneath->isOnStage());
  EXPECT_EQ(answers, "");
}

TEST_F(MessageBoxes, WithASignLowerTheirText) {
  ShowMsgBox("plain", 0);
  ShowErrMsgBox("failed", nullptr, 0);
  ShowOKMsgBox("done", nullptr, 0);
  const Node *plain = game.withText("plain"), *failed = game.withText("failed"),
             *done = game.withText("done");
  EXPECT_EQ(plain->worldBox().center(), Point(480, 320));
  EXPECT_EQ(plain->size().width, 430);
  // A sign above the text moves it down by 50, from 320 to 270.
  EXPECT_EQ(failed->worldBox().center(), Point(480, 270));
  EXPECT_EQ(done->worldBox().center(), Point(480, 270));
  EXPECT_EQ(failed->color(), Color(252, 52, 34));
  EXPECT_EQ(done->color(), plain->color());
  EXPECT_THAT(game.warnings(), IsEmpty());
}

using Questions = OverAScreen;

TEST_F(MessageBoxes, TheOneWithButtonsWorksBesideTheSystemMenusRows) {
  const auto box = MsgBoxCommonLayer::create(-5);
  box->addMenuItem("是");
  showOnScene(box);
  game.tapNode(game.withText("是"));
  EXPECT_FALSE(box->isOnStage());
  EXPECT_THAT(game.warnings(), IsEmpty());
}

TEST_F(Questions, OnlyTheTopmostAnswersAndOnlyOnce) {
  // Priority 0 stands for the default of -7900, while another value is kept as given. Lower
  // numbers get the finger first.
  EXPECT_EQ(ask("lower", 0)->touchPriority(), -7900);
  EXPECT_EQ(ask("upper", -10000)->touchPriority(), -10000);
  // Both dialogs have the same layout, so these points also hit the lower one's buttons once the
  // upper is gone.
  const Point ok = game.named("ok_button")->worldBox().center();
  const Point cancel = game.named("cancel_button")->worldBox().center();
  EXPECT_FALSE(getsThrough(kCorner));

  game.press(ok);
  // A finger that slides off the button before lifting gives no answer.
  game.move(kCorner);
  game.lift();
  EXPECT_EQ(answers, "");

  // Two fingers hold both buttons. The first to lift decides, and the other must then answer
  // neither this dialog nor the one below.
  game.press(ok, 0);
  game.press(cancel, 1);
  game.lift(1);
  game.lift(0);
  EXPECT_EQ(answers, "upper cancel;");
  game.advance(0.3);
  game.tap(ok);
  EXPECT_EQ(answers, "upper cancel;lower ok;");
  EXPECT_EQ(beneath->taps, 0);
  EXPECT_TRUE(getsThrough(ok));
}

TEST_F(Questions, OfEqualPriorityTheNewerAnswersFirst) {
  // Both get the default priority, so the order in which they were shown decides.
  ask("lower", 0);
  ask("upper", 0);
  game.tapNode(game.named("ok_button"));
  EXPECT_EQ(answers, "upper ok;");
}

TEST_F(Questions, AnAnswerMayAskAgainAndRemoveItsOwnDialog) {
  auto dialog = ask("first", 0);
  dialog->setOkCallback([this, dialog] {
    // The callback runs while the dialog is still on the stage, so removing it here happens in the
    // middle of its own closing.
    EXPECT_TRUE(dialog->isOnStage());
    dialog->remove();
    showOnTop(ConfirmDialog::create("second"));
  });
  // Gives up the test's own hold, leaving the dialog to the scene and to the Ref inside its
  // callback.
  dialog.reset();
  game.tapNode(game.named("ok_button"));
  EXPECT_FALSE(game.withText("first"));
  EXPECT_TRUE(game.withText("second"));
  // No time has passed since the first tap, so this one must not answer the question that has just
  // appeared in the same place.
  game.tap(game.named("ok_button")->worldBox().center());
  EXPECT_TRUE(game.withText("second")) << "the second of two quick taps answers no question that is new";
  game.advance(0.3);
  game.tapNode(game.named("ok_button"));
  EXPECT_FALSE(game.find<ConfirmDialog>());
}

TEST_F(Questions, APriceIsOneCentredRow) {
  showOnTop(BuyDialog::create(50, "立即完成？", 0, [&] { answers += "bought"; }));
  const Node* price = game.withText(TableHelper::GetLocalDictUtf8Content(1720, 50));
  ASSERT_TRUE(price);
  const Rect left = price->worldBox(), right = game.withText("立即完成？")->worldBox();
  EXPECT_NEAR(right.x - left.right(), 40, 0.01);
  // Price and goods are centred together: the middle of the whole row, gap of 40 included, must
  // match the middle of the panel.
  EXPECT_NEAR((left.x + right.right()) / 2, game.named("text_panel")->worldBox().center().x, 0.01);
  game.tapNode(game.named("ok_button"));
  EXPECT_EQ(answers, "bought");
  EXPECT_THAT(game.warnings(), IsEmpty());
}

TEST_F(Questions, ALongOfferStaysInItsPanelAndIsNotCancelledOnceTaken) {
  const std::string goods(60, 'W');
  std::string answers;
  const auto dialog = BuyDialog::create(50, goods, 0, [&] { answers += "ok"; });
  dialog->setCancelCallback([&] { answers += "cancel"; });
  showOnTop(dialog);
  EXPECT_LT(game.withText(goods)->worldBox().right(), dialog->worldBox().right());

  game.tapNode(game.withText("确定"));
  // The Ref keeps the dialog alive after "ok", and a late cancel must not add a second answer.
  dialog->onCancelClick();
  EXPECT_EQ(answers, "ok");
}

TEST_F(Questions, WaitBehindTheOverlayWhichWaitsBehindTheFarewell) {
  // The most urgent priority used here for a question; the loading overlay must still come before
  // it.
  ask("question", -10000);
  const Point ok = game.named("ok_button")->worldBox().center();
  // The second round shows that the spinner starts again from 0; had it gone on from 90, it would
  // now stand near 180.
  for (int round = 0; round < 2; ++round) {
    global().showLoadingLayer();
    const Node* spinner = game.find<NoTouchLayer_Image>()->children().back();
    game.advance(0.25);
    // A full turn takes a second, so 0.25 seconds make 90 degrees. The 7 degrees of leeway are
    // about 0.02 seconds.
    EXPECT_NEAR(spinner->rotation(), 90, 7);
    EXPECT_FALSE(getsThrough(ok));
    global().hideLoadingLayer();
  }
  global().showLoadingLayer();
  global().showFarewell("再会");
  game.advance(0.3);
  // Over both the overlay and the question, this tap must reach the farewell, which starts one new
  // login.
  game.tap(ok);
  game.step();
  EXPECT_EQ(game.relogins(), 1);
  EXPECT_EQ(answers, "");
}

using Blockers = OverAScreen;

TEST_F(Blockers, AModalLayerKeepsItsControlsAndBlocksAgainWhenItReturns) {
  const auto popUp = Layer::create();
  const auto button = Button::create("ok");
  button->setPosition({300, 300});
  button->on(Button::Release, [&] { answers += "ok;"; });
  popUp->add(button);
  makeModal(*popUp, -200);
  // A modal layer that is not on the stage blocks nothing, although makeModal has already run.
  EXPECT_TRUE(getsThrough(kCorner));
  for (int round = 0; round < 2; ++round) {
    showOnScene(popUp);
    // The layer's own button must still get its taps in front of the blocking.
    game.tapNode(button);
    EXPECT_FALSE(getsThrough(kCorner));
    popUp->remove();
    EXPECT_TRUE(getsThrough(kCorner));
  }
  EXPECT_EQ(answers, "ok;ok;");
}

TEST_F(Blockers, OneOnANodeTakesItsBoxOrEverythingOnceItIsGone) {
  // Not const, because the test must later drop its last hold on the panel.
  Ref<Node> panel = Node::create();
  panel->setSize({100, 100});
  beneath->setPosition({200, 200});
  beneath->add(panel);
  showOnScene(BlockNodeLayer::create(-1, panel));
  // The panel covers 200 to 300 both ways, since its parent stands at (200, 200). The first point
  // lies inside, the second outside.
  EXPECT_FALSE(getsThrough({250, 250}));
  EXPECT_TRUE(getsThrough({50, 50}));
  panel->remove();
  panel.reset();
  // The blocker does not keep the panel alive. Once the panel is gone there is no box to compare
  // with, and it blocks everywhere.
  game.step();
  EXPECT_FALSE(getsThrough({50, 50}));
}

TEST_F(Blockers, OneOnAListTakesItsColumnOrRowOutsideTheWindow) {
  // The window spans x 100 to 400 and y 50 to 250. A vertical list blocks the column above and
  // below it, a horizontal one the row beside it. The points (400, 10) and (50, 250) show that the
  // edges belong to the column and the row.
  const auto list = ScrollView::create({300, 200});
  list->setPosition({100, 50});
  const auto blocker = BlockTableViewCellLayer::create(-1, list);
  const struct {
    Point at;
    bool vertical, horizontal;
  } cases[] = {{{150, 120}, false, false},
               {{150, 300}, true, false},
               {{400, 10}, true, false},
               {{50, 300}, false, false},
               {{50, 250}, false, true}};
  for (const auto& [at, vertical, horizontal] : cases) {
    list->setDirection(Direction::Vertical);
    EXPECT_EQ(blocker->isBlock(at), vertical) << at.x << "," << at.y;
    list->setDirection(Direction::Horizontal);
    EXPECT_EQ(blocker->isBlock(at), horizontal) << at.x << "," << at.y;
  }
}

}  // namespace
}  // namespace game

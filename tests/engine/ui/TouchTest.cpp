// Who gets a finger when handlers, controls and views compete for it.
#include <climits>

#include "engine/draw/ClipNode.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/WidgetLayer.h"
#include "engine/ui/Widgets.h"
#include "tests/engine/ui/Stage.h"

namespace engine {
namespace {

// A layer whose touch hooks a test fills in.
struct Handler : Layer {
  bool onTouchBegan(Touch& touch) override {
    // Runs before the claim is decided, so a handler that turns the finger down is still heard to
    // have been asked.
    began();
    return claims(touch);
  }
  void onTouchMoved(Touch&) override { moved(); }
  void onTouchEnded(Touch&) override { ended(); }
  void onTouchCancelled(Touch&) override { ended(); }
  void onTouchesBegan(Touches fingers) override {
    // Copies the places, because a touch goes on changing as its finger moves. In these tests it
    // is filled for handlers in Multi mode.
    for (const Touch* finger : fingers) landed.push_back(finger->location);
  }

  std::function<bool(Touch&)> claims = [](Touch&) { return true; };
  Listener<> began, moved, ended;
  std::vector<Point> landed;
};

class Fingers : public Stage {
 protected:
  // Claims and swallows everything.
  Ref<Handler> makeHandler(std::string name, int priority) {
    const Ref<Handler> handler = make<Handler>();
    handler->began = note(name);
    handler->setTouchPriority(priority);
    handler->setTouch(TouchMode::Single);
    return handler;
  }
  Ref<Handler> addHandler(std::string name, int priority) {
    const Ref<Handler> handler = makeHandler(name, priority);
    scene->add(handler);
    return handler;
  }
  // A window from (100, 100) to (300, 300) on content that is 600 high.
  Ref<ScrollView> addList() {
    const Ref<ScrollView> list = place(ScrollView::create(), scene, {100, 100, 200, 200});
    // At offset 0 the lower 200 of the 600 are in the window, so a height h in the content is at
    // 100 + h on the screen.
    list->setContentSize({200, 600});
    list->setDirection(Direction::Vertical);
    list->setTouchPriority(-2);
    return list;
  }
  void slide(Point from, Point change) {
    app.press(from);
    app.move(from + change);
    app.lift();
  }

  static constexpr Rect kBox{100, 100, 100, 100};
  static constexpr Point kInBox{150, 150}, kElsewhere{700, 500};
};

TEST_F(Fingers, TheLowestPriorityWinsOverTheWholeRange) {
  addHandler("zero", 0);
  // The two extremes would overflow if priorities were compared by subtracting them.
  addHandler("lowest", INT_MIN);
  addHandler("highest", INT_MAX);
  app.tap(kInBox);
  EXPECT_EQ(heard(), Notes{"lowest"});
}

TEST_F(Fingers, AButtonWorksAtThePriorityOfAFrameThatClaimsEverything) {
  const auto frame = makeHandler("frame", 5000);
  // With equal priorities the button, a child of the frame, is asked before it. Elsewhere the
  // frame still gets the finger.
  addButton(frame, kBox, "close")->setTouchPriority(5000);
  scene->add(frame);
  app.tap(kInBox);
  app.tap(kElsewhere);
  EXPECT_EQ(heard(), (Notes{"close", "frame"}));
}

TEST_F(Fingers, AScreenIsAskedBeforeItsOlderBlockerAlsoAfterAPushedScene) {
  const auto screen = makeHandler("screen", 0), blocker = makeHandler("blocker", 0);
  // The blocker is registered before its parent comes on stage, so going by age alone would ask it
  // first.
  touches().add(blocker, 0, Swallow);
  screen->add(blocker);
  scene->add(screen);
  app.tap(kInBox);
  director().push(Scene::create());
  app.step();
  // This tap falls while the pushed scene is showing, so three taps leave two notes. The third
  // checks that the order survives coming back.
  app.tap(kInBox);
  director().pop();
  app.step();
  app.tap(kInBox);
  EXPECT_EQ(heard(), (Notes{"screen", "screen"}));
}

TEST_F(Fingers, AStripThatDoesNotSwallowSharesATapWithTheMenu) {
  // The handler is already registered as one that swallows. This second registration has to
  // replace that: the strip is noted once and the item still gets the tap.
  touches().add(addHandler("strip", -2), -2, Pass);
  const auto menu = addMenu(scene);
  menu->setTouchPriority(-1);
  addItem(menu, kBox, "item");
  app.tap(kInBox);
  EXPECT_EQ(heard(), (Notes{"strip", "item"}));
}

TEST_F(Fingers, ControlsInAHiddenFrameLetTheFingerPass) {
  addHandler("below", 1);
  const auto frame = place(Layer::create(), scene, {});
  addButton(frame, kBox, "button");
  addItem(addMenu(frame), kBox, "item");
  place(EditBox::create({}), frame, kBox);
  frame->add(WidgetLayer::create(place(ButtonWidget::create(), frame, kBox)));
  place(ScrollView::create(), frame, kBox)->setTouchClaim(Swallow);
  // The controls themselves stay visible and lie under the tap; what has to stop them is the
  // hidden ancestor.
  frame->setVisible(false);
  app.tap(kInBox);
  EXPECT_EQ(heard(), Notes{"below"});
}

TEST_F(Fingers, AHandlerMayRemoveItselfAndTheNextWhileItIsAsked) {
  Handler* const first = addHandler("first", 0);
  Handler* const next = addHandler("next", 1);
  addHandler("last", 2);
  // Lets the finger go on to the others, or "last" would not be asked whatever the first handler
  // did.
  first->setTouchClaim(Pass);
  first->ended = note("first ended");
  first->claims = [&](Touch&) {
    // The scene's reference goes away while this function is still running and about to read its
    // next capture. Although it then returns true, a removed handler gets no end of the touch, so
    // "first ended" is not noted.
    first->remove();
    next->remove();
    return true;
  };
  app.tap(kInBox);
  EXPECT_EQ(heard(), (Notes{"first", "last"}));
}

TEST_F(Fingers, TheMapGetsOnlyTheFingerThatNoButtonSwallowed) {
  const auto map = addHandler("map", -100);
  // Despite its priority of -100 the map hears of a finger after the single-touch button has had
  // its choice, so the one on the button does not reach it.
  map->setTouch(TouchMode::Multi);
  addButton(scene, kBox, "button");
  app.pinch(kInBox, kInBox, kElsewhere, kElsewhere);
  EXPECT_EQ(map->landed, std::vector{kElsewhere});
  EXPECT_EQ(heard(), Notes{"button"});
}

TEST_F(Fingers, TenPointsPressAControlInAListAndElevenScrollInstead) {
  const auto list = addList();
  const auto row = place(Layer::create(), list, {});
  // The list, at -2, is asked before the controls in the row and has to leave them their press
  // until the finger has gone too far.
  row->setTouchPriority(-1);
  addButton(row, {0, 0, 50, 200}, "button");
  addItem(addMenu(row), {50, 0, 50, 200}, "item");
  const auto widget = place(ButtonWidget::create(), row, {100, 0, 50, 200});
  widget->onClick(note("widget"));
  row->add(WidgetLayer::create(widget));
  const auto box = place(EditBox::create({}), row, {150, 0, 50, 200});

  // Eleven comes first, because a tap of ten opens the edit box and nothing here closes it again.
  for (const int distance : {11, 10}) {
    // The middles of the four columns, each 50 wide, starting at the list's left edge of 100.
    for (const int x : {125, 175, 225, 275}) {
      list->setOffset({0, 0});
      app.press({x, 200});
      app.move({x, 200 - distance});
      EXPECT_EQ(list->offset().y, distance == 11 ? -11 : 0);
      app.lift();
    }
    EXPECT_EQ(heard(), (distance == 11 ? Notes{} : Notes{"button", "item", "widget"}));
    EXPECT_EQ(box->isOpen(), distance == 10);
  }
}

TEST_F(Fingers, AScrollLeavesThePressOfAButtonThatOnlyLiesOverTheList) {
  addList();
  // A sibling of the list, not one of its descendants, so the list's scroll has no say over its
  // press. After 30 points the finger is still on the button.
  addButton(scene, kBox, "over");
  slide(kInBox, {0, -30});
  EXPECT_EQ(heard(), Notes{"over"});
}

TEST_F(Fingers, AButtonIsHitOnlyWhereItsWindowShowsIt) {
  const auto list = addList();
  addButton(list, {0, 150, 100, 100}, "in list");
  const auto clip = place(ClipNode::create({0, 0, 50, 50}), scene, {500, 100, 0, 0});
  addButton(clip, {0, 0, 100, 100}, "in clip");
  // At offset 0 the button reaches from 250 to 350 on the screen, but the window ends at 300, so a
  // tap at 320 misses. Scrolled by -100 it reaches from 150 to 250, and 220 hits.
  app.tap({150, 320});
  // Within the button, which is 100 wide from x = 500, but beyond the clip, which ends at 550.
  app.tap({575, 125});
  EXPECT_EQ(heard(), Notes{});
  list->setOffset({0, -100});
  app.tap({150, 220});
  app.tap({525, 125});
  EXPECT_EQ(heard(), (Notes{"in list", "in clip"}));
}

TEST_F(Fingers, TheEdgeOfAGuidesOpeningLetsTheFingerThrough) {
  addButton(scene, kBox, "button");
  const auto guide = addHandler("guide", -9000);
  // It would be noted at every tap, also at those the guide lets through; the end of a touch comes
  // to it when it has claimed one.
  guide->began = nullptr;
  guide->claims = [](Touch& touch) { return !kBox.contains(touch.location); };
  guide->ended = note("guide");
  // Both corners of the box belong to the opening and to the button; half a point further right
  // the guide takes the finger.
  for (const Point at : {Point(100, 100), Point(200, 200), Point(200.5, 200)}) app.tap(at);
  EXPECT_EQ(heard(), (Notes{"button", "button", "guide"}));
}

TEST_F(Fingers, AScreenCanSwallowASecondFingerAndTellItFromTheFirst) {
  addHandler("below", 1);
  const auto screen = addHandler("screen", 0);
  std::vector<const Touch*> held;
  screen->claims = [&](Touch& touch) {
    held.push_back(&touch);
    return true;
  };
  app.press(kInBox, 0);
  app.press(kElsewhere, 1);
  app.move({0, 0}, 1);
  app.lift(1);
  app.move({160, 150}, 0);
  EXPECT_EQ(heard(), (Notes{"screen", "screen"}));
  // The kept pointer has to stay valid, and its start unchanged, while the other finger comes,
  // moves and goes. The delta is that of the last move: 160 - 150.
  EXPECT_EQ(held.at(0)->start, kInBox);
  EXPECT_EQ(held.at(0)->delta(), Point(10, 0));
  app.lift(0);
}

TEST_F(Fingers, ANewSceneHearsNothingOfAFingerThatWasAlreadyDown) {
  addButton(scene, kBox, "old button");
  app.press(kInBox);
  const Ref<Scene> next = Scene::create();
  const auto handler = makeHandler("began", 1);
  // The finger went down before this scene ran, so neither its move nor its lift may arrive here,
  // nor may the old button fire.
  handler->moved = handler->ended = note("rest");
  next->add(handler);
  addButton(next, kBox, "new button");
  app.run(next);
  app.move(kInBox + Point(1, 1));
  app.lift();
  EXPECT_EQ(heard(), Notes{});
}

TEST_F(Fingers, AControlWithoutAPriorityComesBeforeTheBlockerOfItsPopUp) {
  const auto popUp = place(Layer::create(), scene, {});
  popUp->setTouchPriority(-500);
  // The button and the node around it set no priority, so the pop-up's -500 applies, one ahead of
  // the blocker.
  addButton(place(Node::create(), popUp, {}), kBox, "button");
  popUp->add(makeHandler("blocker", -499));
  app.tap(kInBox);
  EXPECT_EQ(heard(), Notes{"button"});
}

// Below the page lie a button that is asked first of all and a map; within it and above it, buttons that are
// asked last.
TEST_F(Fingers, WhatAPageCoversTakesNoFinger) {
  const auto map = addHandler("map", 0);
  map->setTouch(TouchMode::Multi);
  for (const Point corner : {kBox.origin(), Point(700, 100)})
    addButton(scene, {corner, kBox.size()}, "below")->setTouchPriority(INT_MIN);
  const auto page = place(Layer::create(), scene, {0, 0, 400, 300});
  page->setTouchPriority(INT_MAX);
  const auto within = addButton(page, {200, 100, 100, 100}, "within");
  const auto above = addButton(scene, {300, 100, 50, 100}, "above");
  above->setTouchPriority(INT_MAX);

  const struct {
    Cover cover;
    Notes buttons;
    std::vector<Point> onMap;
  } cases[] = {{Cover::Nothing, {"below", "within", "above", "below"}, {{50, 50}, {600, 50}}},
               {Cover::Box, {"within", "above", "below"}, {{600, 50}}},
               {Cover::Screen, {"within", "above"}, {}}};
  // The first and fourth taps hit the buttons below, inside and outside the page; the last two hit
  // free spots, again inside and outside. Box takes the inner ones away from button and map,
  // Screen the outer ones too. The buttons in and above the page are reached each time.
  for (const auto& [cover, buttons, onMap] : cases) {
    page->setCover(cover);
    map->landed.clear();
    for (const Point at :
         {kInBox, Point(250, 150), Point(325, 150), Point(750, 150), Point(50, 50), Point(600, 50)})
      app.tap(at);
    EXPECT_EQ(heard(), buttons);
    EXPECT_EQ(map->landed, onMap);
  }
  // The cover is still Screen from the last case, but a hidden page covers nothing.
  page->setVisible(false);
  app.tap(kInBox);
  EXPECT_EQ(heard(), Notes{"below"});
}

// A shade lies behind everything in its pop-up, which is its parent.
TEST_F(Fingers, AShadeLeavesThePopUpAliveThatItLiesIn) {
  addHandler("below", -1);
  const auto popUp = addHandler("pop-up", 0);
  const auto shade = Layer::create();
  shade->setCover(Cover::Screen);
  popUp->add(shade, -1);
  app.tap(kInBox);
  // The handler below would be asked first, at -1, but the shade covers it. The pop-up lies behind
  // the shade as well and is spared as its parent.
  EXPECT_EQ(heard(), Notes{"pop-up"});
}

TEST_F(Fingers, TheSecondOfTwoQuickTapsDoesNotReachWhatTheFirstBroughtUp) {
  addButton(scene, kBox, "below");
  const struct {
    Point second;
    double pause;
    // At the same spot 0.1 s is too soon and 0.4 s is enough; 40 points away in x and y, even 0.1
    // s will do.
    Notes heard;
  } cases[] = {
      {kInBox, 0.1, {"close"}}, {kInBox, 0.4, {"close", "below"}}, {{110, 110}, 0.1, {"close", "below"}}};
  for (const auto& [second, pause, expected] : cases) {
    const auto page = place(Layer::create(), scene, {});
    page->setCover(Cover::Screen);
    addButton(page, kBox, "close")->on(Button::Release, [&] { page->remove(); });
    app.tap(kInBox);
    app.advance(pause);
    app.tap(second);
    EXPECT_EQ(heard(), expected);
    // Keeps the next round's first tap from counting as a quick second one.
    app.advance(1);
  }
  app.tap(kInBox);
  // Nothing came or went between these two, so both count, however quick they are.
  app.tap(kInBox);
  EXPECT_EQ(heard(), (Notes{"below", "below"}));
}

}  // namespace
}  // namespace engine

/*
 * Presses menu items, toggles and buttons with simulated fingers and checks what they report, in
 * which order, and how they look meanwhile; a last test covers pages that take turns on the stage.
 * Handlers write notes into the fixture, and a button's event codes go into a list of their own;
 * reading either one empties it, so each check sees what happened since the one before. Several
 * tests pull a control away in the middle of its press or from within its own handler.
 */
#include "engine/draw/ColorLayer.h"
#include "engine/ui/PageSwitcher.h"
#include "tests/engine/ui/Stage.h"

namespace engine {
namespace {

constexpr Rect kBox{100, 100, 100, 100};
// The second point is outside kBox but in the middle of the neighbours that some tests place at
// (350, 350), so a finger that strays there could set one off by mistake.
constexpr Point kInside{150, 150}, kOutside{400, 400};

Ref<Node> picture(Size size) { return ColorLayer::create({}, 255, size); }

using Menus = Stage;

TEST_F(Menus, AnItemShowsItsSelectedPictureOnlyWhileTheFingerIsOnIt) {
  const auto menu = addMenu(scene);
  const auto item = place(PictureItem::create(picture({1, 1}), picture({1, 1}), note("item")), menu, kBox);
  addItem(menu, {350, 350, 100, 100}, "neighbour");
  // Also checks that exactly one of the two pictures is visible.
  const auto looksPressed = [&] {
    EXPECT_NE(item->selectedPicture()->isVisible(), item->normalPicture()->isVisible());
    return item->selectedPicture()->isVisible();
  };
  app.press(kInside);
  EXPECT_TRUE(looksPressed());
  app.move(kOutside);
  EXPECT_FALSE(looksPressed());
  app.lift();
  EXPECT_EQ(heard(), Notes{});

  app.press(kInside);
  app.move(kOutside);
  app.move(kInside);
  EXPECT_TRUE(looksPressed());
  app.lift();
  EXPECT_FALSE(looksPressed());
  EXPECT_EQ(heard(), Notes{"item"});
}

TEST_F(Menus, TheTopmostVisibleEnabledItemWinsAndWithoutOneTheFingerPassesOn) {
  addButton(scene, kBox, "below")->setTouchPriority(1);
  const auto menu = addMenu(scene);
  // Of two items in the same place, the one added later lies on top. Hiding it and then disabling
  // the other sends the third tap on to the button, which is asked after the menu.
  const auto lower = addItem(menu, kBox, "lower"), upper = addItem(menu, kBox, "upper");
  app.tap(kInside);
  upper->setVisible(false);
  app.tap(kInside);
  lower->setEnabled(false);
  app.tap(kInside);
  EXPECT_EQ(heard(), (Notes{"upper", "lower", "below"}));
}

TEST_F(Menus, AMenuThatIsNotPlacedCountsFromTheCentreOfTheScreen) {
  const auto item = TextItem::create("Back", note("back"));
  item->setPosition({240, -90});
  scene->add(Menu::create({item}));
  // The menu's origin is at (480, 320), so the item stands at (480 + 240, 320 - 90).
  app.tap({720, 230});
  EXPECT_EQ(heard(), Notes{"back"});
}

TEST_F(Menus, AToggleTurnsBeforeItsHandlerRuns) {
  const auto toggle = ToggleItem::create(
      {PictureItem::create(picture({40, 40}), nullptr), PictureItem::create(picture({60, 40}), nullptr)});
  std::vector<std::pair<int, float>> seen;
  // Reads the toggle from inside the handler: the first tap must already show index 1 and the
  // width of the second picture, 60, and the second tap index 0 and 40.
  toggle->setHandler([&](Node& sender) { seen.emplace_back(toggle->index(), sender.size().width); });
  scene->add(Menu::create({toggle}));
  app.tapNode(toggle);
  EXPECT_FALSE(toggle->item(0)->isVisible());
  app.tapNode(toggle);
  EXPECT_EQ(seen, (decltype(seen){{1, 60}, {0, 40}}));
}

TEST_F(Menus, AnItemSoundsAfterItsHandlerAndAButtonBefore) {
  // A control without a sound id of its own reports -1, as the button does below.
  setClickSoundHook([&](int id) { note("sound " + std::to_string(id))(); });
  addItem(addMenu(scene), kBox, "item")->setSoundId(3);
  addButton(scene, {350, 350, 100, 100}, "button");
  app.tap(kInside);
  app.tap(kOutside);
  EXPECT_EQ(heard(), (Notes{"item", "sound 3", "sound -1", "button"}));
}

TEST_F(Menus, APressEndsWithoutEffectWhenItsItemOrMenuGoesAway) {
  const std::function<void(Menu&, MenuItem&)> disturbances[] = {[](Menu&, MenuItem& item) { item.remove(); },
                                                                [](Menu&, MenuItem& item) { item.setEnabled(false); },
                                                                [](Menu&, MenuItem& item) { item.setVisible(false); },
                                                                [](Menu& menu, MenuItem&) { menu.remove(); },
                                                                [](Menu& menu, MenuItem&) { menu.setEnabled(false); },
                                                                [](Menu& menu, MenuItem&) { menu.cancelPress(); },
                                                                [](Menu&, MenuItem&) { touches().cancelAll(); }};
  for (const auto& disturb : disturbances) {
    // Each round needs a new menu, because some disturbances leave the old one without its item,
    // disabled or off the stage.
    const auto menu = addMenu(scene);
    const auto item = addItem(menu, kBox, "item");
    app.press(kInside);
    disturb(*menu, *item);
    app.lift();
    EXPECT_FALSE(item->isSelected());
    EXPECT_EQ(heard(), Notes{});
    menu->remove();
  }
}

TEST_F(Menus, AHandlerMayReplaceItselfAndRemoveItsMenu) {
  // The scene holds the item, so removing the menu inside the handler gives up the item as well.
  // Clearing the handler first must not destroy the function that is still running, whose captured
  // done is called last.
  const Weak<MenuItem> item = addItem(addMenu(scene), kBox, "");
  item->setHandler([&, done = note("ran to its end")] {
    item->setHandler(nullptr);
    item->parent()->remove();
    done();
  });
  app.tap(kInside);
  EXPECT_EQ(heard(), Notes{"ran to its end"});
  EXPECT_FALSE(item);
}

class Buttons : public Stage {
 protected:
  Buttons() {
    // The mask is 1 + 16 + 32 + 128, the four codes that the table of presses below expects.
    button->on(177, [this](Button&, int event) { events_.push_back(event); });
  }
  std::vector<int> events() { return std::exchange(events_, {}); }

  Ref<Button> button = place(Button::create(), scene, kBox);

 private:
  std::vector<int> events_;
};

TEST_F(Buttons, EveryPressReportsHowItEnded) {
  // Leaving the button reports 16 at once, not at the lift: the third case gets 16 on the way out
  // and still 32 for the lift after the return. Hiding it counts as leaving too, whereas disabling
  // or removing it gives 128, even if that is undone before the finger lifts.
  const struct {
    std::function<void()> between;
    std::vector<int> events;
  } cases[] = {{[&] {}, {1, 32}},
               {[&] { app.move(kOutside); }, {1, 16}},
               {[&] { app.move(kOutside), app.move(kInside); }, {1, 16, 32}},
               {[&] { touches().cancelAll(); }, {1, 128}},
               {[&] { button->setVisible(false); }, {1, 16}},
               {[&] { button->setEnabled(false), button->setEnabled(true); }, {1, 128}},
               {[&] { button->remove(), scene->add(button); }, {1, 128}}};
  // A scale other than 1 shows that a press enlarges the button from its own scale and goes back
  // to exactly that.
  button->setScale(0.9f);
  for (const auto& each : cases) {
    button->setVisible(true);
    app.press(kInside);
    EXPECT_EQ(button->state(), Button::Highlighted);
    EXPECT_GT(button->scaleX(), 0.9f);
    each.between();
    app.lift();
    EXPECT_EQ(events(), each.events);
    EXPECT_EQ(button->state(), Button::Normal);
    EXPECT_EQ(button->scaleX(), 0.9f);
  }
}

TEST_F(Buttons, TwoFingersReleaseItOnce) {
  app.press(kInside, 0);
  app.press(kInside, 1);
  app.lift(0);
  app.lift(1);
  EXPECT_THAT(events(), testing::Contains(Button::Release).Times(1));
}

TEST_F(Buttons, HandlersRunInOrderAndAKeyCountsOnceForEachEvent) {
  button->on(Button::Release, note("by row"), "Shop::buy");
  button->on(Button::Release, note("plain"));
  // This shares its key with the first handler. Nothing else is registered for Press, so it runs
  // there; for Release the first one already holds the key, so this one is left out.
  button->on(Button::Release | Button::Press, note("by code"), "Shop::buy");
  app.press(kInside);
  EXPECT_EQ(heard(), Notes{"by code"});
  app.lift();
  EXPECT_EQ(heard(), (Notes{"by row", "plain"}));
}

TEST_F(Buttons, AStateShowsItsOwnLookAndElseTheNormalOne) {
  constexpr Color kRed{255, 0, 0}, kGrey{100, 100, 100};
  button = Button::create("Buy", "ui/kit/walnut.png", {.color = kRed});
  button->setBackground("ui/kit/dim.png", Button::Disabled);
  button->setTitle("Sold out", Button::Disabled);
  button->setTitleColor(kGrey, Button::Highlighted);
  button->setSize({50, 20});

  // Highlighted has a title colour of its own here but no title or background, so those two come
  // from the normal state.
  button->setHighlighted(true);
  EXPECT_EQ(button->title(), "Buy");
  EXPECT_EQ(button->titleLabel().color(), kGrey);
  EXPECT_TRUE(button->background()->isVisible());

  // The highlight is still set, yet the disabled look wins. It has no title colour, so the normal
  // red returns and not the highlighted grey.
  button->setEnabled(false);
  EXPECT_EQ(button->title(), "Sold out");
  EXPECT_EQ(button->titleLabel().color(), kRed);
  EXPECT_FALSE(button->background()->isVisible());
  EXPECT_EQ(button->background(Button::Disabled)->boundingBox(), Rect(0, 0, 50, 20));
}

TEST_F(Buttons, ItsPartsFadeWithItAndOutlastItsChildren) {
  button->setBackground("ui/kit/walnut.png");
  const auto icon = place(Node::create(), button, {});
  button->setOpacity(100);
  // Takes away the icon but not the background, which is a part of the button and not one of its
  // children. The opacity likewise reached the background and left the icon at 255.
  button->removeAll();
  EXPECT_EQ(button->background()->opacity(), 100);
  EXPECT_TRUE(button->background()->isOnStage());
  EXPECT_EQ(icon->opacity(), 255);
  EXPECT_FALSE(icon->isOnStage());
}

using Pages = Stage;

TEST_F(Pages, OnlyTheShownPageIsOnStageAndTheOthersWait) {
  const auto pages = PageSwitcher::create({Layer::create(), Layer::create()});
  pages->page(0)->once("tick", 1, note("first page"));
  scene->add(pages);
  pages->switchTo(1);
  // There are two pages, so index 2 is out of range and leaves page 1 in place. The timer of the
  // first page stands still while that page is off the stage.
  pages->switchTo(2);
  app.advance(2);
  EXPECT_EQ(pages->pageIndex(), 1);
  EXPECT_EQ(pages->children(), std::vector<Ref<Node>>{pages->page(1)});
  EXPECT_EQ(heard(), Notes{});
  pages->switchTo(0);
  app.advance(1);
  EXPECT_EQ(heard(), Notes{"first page"});
}

}  // namespace
}  // namespace engine

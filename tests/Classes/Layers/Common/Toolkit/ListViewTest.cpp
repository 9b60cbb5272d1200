/*
 * Checks a scrolling list on a modal layer, replies that may arrive after their screen has gone,
 * and the shrinking of wide nodes. The list asks the fixture for its count and has it fill each
 * entry, so a test changes the count and calls refresh. Buttons and entries report into one list
 * of events, which shows who took a touch.
 */
#include "Classes/Layers/Common/Toolkit/ListView.h"

#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Reply.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "engine/ui/Button.h"
#include "tests/support/TestGame.h"

namespace game {
namespace {

using namespace engine;
using testing::ElementsAre;

struct Lists : testing::Test {
  Lists() {
    const auto popUp = Layer::create();
    makeModal(*popUp, -50);
    // Two entries of 200 x 100 fit side by side and two rows fit above each other. The list takes
    // the same touch priority as its modal layer.
    list = ListView::create(
        {.size = {400, 200}, .entrySize = {200, 100}, .priority = -50, .across = 2}, [this] { return count; },
        [this](Node& entry, int index) {
          const auto button = Button::create("B" + std::to_string(index));
          button->on(Button::Release, [this, index] { events.push_back("button " + std::to_string(index)); });
          addAt(entry, button, {40, 50});
        });
    list->onEntryTapped([this](int index) { events.push_back("entry " + std::to_string(index)); });
    popUp->add(list);
    game.show(popUp);
  }

  TestGame game;
  int count = 9;
  std::vector<std::string> events;
  Ref<ListView> list;
};

TEST_F(Lists, TellButtonsFromEntriesAndScrollFromAButton) {
  game.tapText("B1");
  game.tapNode(list->entry(2));
  const Point button = game.withText("B2")->worldBox().center();
  // A drag that starts on a button scrolls and triggers neither the button nor its entry. It also
  // moves the first row out, whose entries then no longer exist.
  game.drag(button, button + Point(0, 140), 1);
  game.advance(2);
  EXPECT_THAT(events, ElementsAre("button 1", "entry 2"));
  EXPECT_EQ(list->entry(0), nullptr);
}

TEST_F(Lists, KeepTheirPlaceAsFarAsTheyStillReach) {
  list->scrollTo(4);
  count = 20;
  list->refresh();
  // Entry 4 is in the third row, now the upper visible one, so its lower edge is at 100. With only
  // three entries left there is nothing to scroll, and the list goes back to its start.
  EXPECT_EQ(list->entry(4)->worldBox().y, 100);
  count = 3;
  list->refresh();
  EXPECT_EQ(list->entry(0)->worldBox().y, 100);
  EXPECT_EQ(list->entry(3), nullptr);
}

TEST(Replies, AreBookedAlwaysAndShownWhileTheScreenLives) {
  TestGame game;
  auto screen = Node::create();
  int booked = 0, shown = 0;
  const auto handler = onReply(
      screen.get(), [&](int) { ++booked; }, [&](int) { ++shown; });
  handler(0);
  screen.reset();
  // The first function still runs after the screen has gone, since the data has to be booked
  // anyway; the second is dropped.
  handler(0);
  EXPECT_EQ(std::pair(booked, shown), std::pair(2, 1));
}

TEST(ShrunkTexts, GetTheirOwnScaleBack) {
  TestGame game;
  const auto node = Node::create();
  node->setScale(0.5f);
  // At scale 0.5 a width of 400 takes up 200, so the scale is halved to 0.25. The second width
  // takes up 75 at the original scale, which must come back rather than be worked out from 0.25.
  for (const auto& [width, scale] : {std::pair{400.f, 0.25f}, {150.f, 0.5f}}) {
    node->setSize({width, 10});
    shrinkToFit(*node, 100);
    EXPECT_FLOAT_EQ(node->scaleX(), scale);
  }
}

}  // namespace
}  // namespace game

/*
 * Builds nodes from rows of the component table and checks their type, size, text, colour,
 * placement, children and tap handling. Most tests load rows as text, with row 1 as the root, then
 * build it either directly through UIComponent or through Rows, which adds it to a screen.
 * Handlers are found by the key in the row and by the class of the target, and what they do is
 * recorded in one shared list together with the click sounds, so that order can be compared. The
 * last tests cover the common message box and the text area, which take their looks from fixed row
 * numbers.
 */
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Dialogs/MsgBoxCommonLayer.h"
#include "Classes/Layers/Common/Texts/LinearLayout.h"
#include "Classes/Layers/Common/Toolkit/LayoutLayer.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Layers/Common/Toolkit/TextFieldCtrl.h"
#include "Classes/Util/Charset.h"
#include "engine/draw/GlyphLabel.h"
#include "engine/scene/Director.h"
#include "engine/test/TestApp.h"
#include "engine/ui/EditBox.h"
#include "tests/Classes/Layers/Common/TapCounter.h"

namespace game {
namespace {

using namespace engine;
using testing::ElementsAre;

// A picture of 52 x 52, and its pressed look.
const std::string kPictures = " image=ui/kit/close.png image2=ui/kit/close_down.png ";

// Sounds and handler calls go into the same list, which is how the tests see which of them came
// first.
std::vector<std::string> heard;

class Shop : public Layer {
 public:
  void buy() { heard.push_back("buy"); }
  void choose(Node& sender) { heard.push_back("choose " + std::to_string(sender.tag())); }
  // Reads its own children after removing itself, so it works only if the caller keeps the layer
  // alive until the handler returns.
  void leave() {
    remove();
    heard.push_back("left " + std::to_string(children().size()));
  }
};
// Has no handlers of its own, to show that a key registered for Shop also binds for a class
// derived from it.
class Tavern : public Shop {};

// Keys must match a row's handler text exactly. Functions for buttons take no argument, while
// those for menu items receive the sender, and the two kinds are looked up separately.
const Handlers<Shop> handlers{{"Shop::buy", &Shop::buy}, {"Shop::leave", &Shop::leave}};
const MenuHandlers<Shop> menuHandlers{{"Shop::choose", &Shop::choose}};

class Components : public testing::Test {
 protected:
  Components() {
    setClickSoundHook([](int id) { heard.push_back("sound " + std::to_string(id)); });
  }

  // Row 1 is the first.
  static void load(const std::string& rows) { GetTable().component.loadNamed("id=1 " + rows); }
  // Builds row 1 without target or parent. The temporary reference lives until the end of the
  // return statement, so the node is already held by the returned Ref when the temporary goes.
  template <class T = Node>
  static Ref<T> build(const std::string& rows, std::optional<std::string_view> text = {},
                      std::optional<Size> box = {}) {
    load(rows);
    return as<T>(UIComponent::CreateNodeByUIComponentConfig(1, nullptr, nullptr, false, text, box).get());
  }
  size_t warnings() { return app.log().lines(LogLevel::Warning).size(); }

  TestApp app;
};

TEST_F(Components, EachTypeGivesItsNodeAtItsSize) {
  // A case without a size is compared with itself, which leaves only its type checked. Zero or
  // negative heights give pictures their natural 52 x 52, and a label then drops its width of 90
  // as well. A button works its scale into its size: 100 x 40 at 0.5 becomes 50 x 20. A sprite
  // ignores width and height altogether.
  const struct {
    std::string row;
    const std::type_info& type;
    std::optional<Size> size;
  } cases[] = {
      {"type=0" + kPictures, typeid(PictureItem), Size(52, 52)},
      {"type=0 image2=ui/kit/close.png", typeid(PictureItem), Size()},
      {"type=1 text=退出", typeid(TextItem), {}},
      {"type=2 text=兵 width=90 height=40", typeid(Label), Size(90, 40)},
      {"type=2 text=兵 width=90 height=-1", typeid(Label), Size(20, lineHeight(TestApp::kFont, 20))},
      {"type=3 width=9 height=9" + kPictures, typeid(Sprite), Size(52, 52)},
      {"type=3", typeid(Sprite), Size()},
      {"type=5" + kPictures, typeid(ToggleItem), Size(52, 52)},
      {"type=7 width=100 height=40 scale=0.5" + kPictures, typeid(Button), Size(50, 20)},
      {"type=7 width=100 height=0" + kPictures, typeid(Button), Size(52, 52)},
      {"type=8 width=300 height=44" + kPictures, typeid(EditBox), Size(300, 44)},
      {"type=9 width=300 height=200" + kPictures, typeid(NineSlice), Size(300, 200)},
      {"type=9 width=300 height=-1" + kPictures, typeid(NineSlice), Size(52, 52)},
      {"type=10 text=99 image=Number/Number-20.fnt", typeid(GlyphLabel), {}},
      {"type=11 width=200 height=90", typeid(TextField), Size(200, 90)},
      {"type=12 text=unused width=300", typeid(LinearLayout), Size(300, 0)},
  };
  for (const auto& [row, type, size] : cases) {
    const Ref<Node> node = build(row);
    ASSERT_TRUE(node) << row;
    // typeid on the object itself gives its exact class, so a base class or another derived one
    // would not pass.
    EXPECT_STREQ(typeid(*node.get()).name(), type.name()) << row;
    EXPECT_EQ(node->size(), size.value_or(node->size())) << row;
  }
  EXPECT_EQ(warnings(), 0u);
  // Types without a node, and pictures or fonts that cannot be found, give null, so callers of the
  // direct function have to check.
  for (const char* row :
       {"type=4", "type=6", "type=13", "type=-1", "type=3 image=no.png", "type=10 image=no.fnt"})
    EXPECT_FALSE(build(row)) << row;
}

TEST_F(Components, TextsAndColoursComeFromTheRowUnlessTheCallerGivesOne) {
  const std::string label =
      "type=2 text=甲 fontSize=30 colorR=300 colorG=2 colorB=3 strokeR=9 strokeSize=2 hAlign=2";
  // Colour parts wrap at 256 and are not clamped: 300 becomes 44.
  EXPECT_EQ(build<Label>(label)->style(),
            (TextStyle{TestApp::kFont, 30, {44, 2, 3}, {{9, 0, 0}, 2}, {}, HAlign::Right}));
  EXPECT_EQ(build<Label>(label, "乙")->text(), "乙");
  // For a label an empty text counts as none given, and the row's own stays. For a button, further
  // down, an empty text does clear the title.
  EXPECT_EQ(build<Label>(label, "")->text(), "甲");
  EXPECT_EQ(build<Label>(label + " width=9 height=9", {}, Size(70, 50))->size(), Size(70, 50));

  const std::string button = "type=7 text=甲 scale=0.5" + kPictures;
  EXPECT_EQ(build<Button>(button)->title(), "甲");
  // A button built directly takes the caller's text in GBK, whereas the text option of Rows below
  // is passed as UTF-8.
  EXPECT_EQ(build<Button>(button, Utf8ToGBK("乙"))->title(), "乙");
  EXPECT_EQ(build<Button>(button, "")->title(), "");
  // The scale has already gone into the button's size, so the node itself stays at 1; scaling it
  // again would shrink it twice.
  EXPECT_EQ(build<Button>(button)->scaleX(), 1);
  EXPECT_EQ(build<Button>(button)->background(Button::Disabled)->color(), Color(100, 100, 100));
  EXPECT_EQ(Rows().make<Button>(1, nullptr, {.text = "丙"})->title(), "丙");

  EXPECT_EQ(build<EditBox>("type=8 text=账号 width=99 height=40")->placeholder(), "账号");
  const std::string digits = "type=10 text=9 image=Number/Number-20.fnt colorR=7 colorG=8 ";
  EXPECT_EQ(build(digits + "colorB=9")->color(), Color(7, 8, 9));
  // A single negative part switches the whole colour off, even if the other two are valid.
  EXPECT_EQ(build(digits + "colorB=-1")->color(), Color());
  EXPECT_EQ(build("type=12 width=100", "{#00ff0000红}")->children().at(0)->color(), Color(255, 0, 0));
}

TEST_F(Components, RowsArePlacedAgainstTheirParentOrTheScreen) {
  load(
      "type=3 xPercent=0.5 yPercent=1 xOffset=10 yOffset=-5 anchorX=0 scale=0.5 width=7 height=8\n"
      "id=2 type=4\nid=3 type=13 xOffset=1 width=1");
  const auto parent = Node::create();
  parent->setSize({200, 100});
  const auto node = UIComponent::CreateNodeByUIComponentConfig(1, nullptr, parent, false);
  // The position is a share of the parent plus the offset: 0.5 * 200 + 10 = 110 and 1 * 100 - 5 =
  // 95.
  EXPECT_EQ(node->position(), Point(110, 95));
  EXPECT_EQ(node->anchor(), Point(0, 0.5));
  EXPECT_EQ(node->scaleX(), 0.5);
  // The parent serves only as a measure; adding the node to it is left to the caller.
  EXPECT_EQ(node->parent(), nullptr);

  node->setScale(2);
  // Row 2 has a type that stands for no node, so it changes nothing and the scale of 2 survives.
  UIComponent::SetNodePostion(2, nullptr, node);
  EXPECT_EQ(node->scaleX(), 2);
  UIComponent::SetNodePostion(1, nullptr, node);
  UIComponent::SetNodePostion(3, nullptr, node);
  EXPECT_EQ(node->scaleX(), 0.5);
  // Without a parent the screen is the measure: 0.5 * 960 + 10 = 490 and 640 - 5 = 635. Row 3,
  // applied last, has left this as it was.
  EXPECT_EQ(node->position(), Point(490, 635));

  EXPECT_EQ(UIComponent::GetUIPoint(1), Point(10, -5));
  EXPECT_EQ(UIComponent::GetUISize(1), Size(7, 8));
  // A row of an unusable type counts like a missing one, so its offset of 1 is not returned.
  EXPECT_EQ(UIComponent::GetUIPoint(3), Point());
  EXPECT_EQ(UIComponent::GetUISize(99), Size());
}

TEST_F(Components, OptionsGoBeforeWhatTheRowSays) {
  load("type=3 xOffset=5 image=ui/kit/gold.png\nid=2 type=10 text=1 image=Number/Number-20.fnt");
  const auto screen = Layer::create();
  const Rows rows(screen.get());
  // Added first but with z 3, this node ends up last among the children. Its anchor is the lower
  // left corner, so its box starts exactly at (1, 2), and the row's offset of 5 plays no part.
  rows.add(1, {.picture = "ui/kit/close.png", .anchor = Point(), .position = Point(1, 2), .z = 3, .tag = 4});
  rows.add(2, {.text = "42", .color = Color(1, 2, 3), .tag = 5});
  EXPECT_EQ(screen->children().back()->tag(), 4);
  EXPECT_EQ(screen->child(4)->boundingBox(), Rect(1, 2, 52, 52));
  EXPECT_EQ(screen->child<GlyphLabel>(5)->text(), "42");
  EXPECT_EQ(screen->child(5)->color(), Color(1, 2, 3));
}

TEST_F(Components, ChildrenAreBuiltInOrderPastMissingRowsAndLoops) {
  // Row 99 does not exist and is passed over, while row 3 is listed twice and built twice. Row 2
  // names its own parent and itself; both would recurse without end, so each is left out and
  // logged, which makes two messages.
  const auto root = build(
      "type=9 width=200 height=100 children=3,99,2,3\n"
      "id=2 type=2 text=b children=1,2\nid=3 type=2 text=a xPercent=1");
  std::string texts;
  for (const Ref<Node>& child : root->children()) texts += as<Label>(child.get())->text();
  EXPECT_EQ(texts, "aba");
  EXPECT_EQ(root->children()[0]->position().x, 200);
  EXPECT_TRUE(root->children()[1]->children().empty());
  EXPECT_EQ(app.log().count("among its own children"), 2);
}

TEST_F(Components, AKeyIsBoundOnlyForItsClassAndItsKindOfRow) {
  // Type 7 looks among the plain handlers, types 0 and 5 among those that take the sender. A
  // button sounds before its handler runs, a menu item after it. With a wrong class, no target, a
  // key in other letter case or a handler of the other kind, nothing is bound, but the click still
  // sounds.
  const struct {
    std::string row;
    Ref<Layer> target;
    std::vector<std::string> expected;
  } cases[] = {
      {"type=7 handler=Shop::buy soundId=3", make<Shop>(), {"sound 3", "buy"}},
      {"type=0 handler=Shop::choose soundId=3", make<Shop>(), {"choose 8", "sound 3"}},
      {"type=5 handler=Shop::choose soundId=-7", make<Tavern>(), {"choose 8", "sound -2"}},
      {"type=7 handler=Shop::buy soundId=3", Layer::create(), {"sound 3"}},
      {"type=7 handler=Shop::buy soundId=3", nullptr, {"sound 3"}},
      {"type=7 handler=Shop::Buy soundId=3", make<Shop>(), {"sound 3"}},
      {"type=7 handler=Shop::choose soundId=3", make<Shop>(), {"sound 3"}},
      {"type=0 handler=Shop::buy soundId=3", make<Shop>(), {"sound 3"}},
  };
  for (const auto& [row, target, expected] : cases) {
    load(row + " xPercent=0.5 yPercent=0.5" + kPictures);
    const auto screen = Layer::create();
    // The target is only where handlers are looked up; the control goes into the menu of another
    // layer, so the target need not be on the stage.
    const auto control = Rows(target.get()).add(1, addMenu(screen), {.tag = 8});
    app.show(screen);
    heard.clear();
    app.tapNode(control);
    EXPECT_EQ(heard, expected) << row;
  }
}

TEST_F(Components, AHandlerMayCloseItsScreenAndNeverRunsAfterIt) {
  load("type=7 handler=Shop::leave soundId=3 xOffset=99 yOffset=99" + kPictures);
  Ref<Shop> shop = make<Shop>();
  const auto button = Rows(shop.get()).add<Button>(1, {.onTap = [] { heard.push_back("tapped"); }});
  app.show(shop);
  // From here the scene is what keeps the shop alive, so its handler takes away the layer that it
  // is running on.
  shop.reset();
  app.tapNode(button);
  // A release sent after the shop has gone still sounds, but neither the row's handler nor onTap
  // runs again. The first tap ran both, the handler before onTap.
  button->send(Button::Release);
  EXPECT_THAT(heard, ElementsAre("sound 3", "left 1", "tapped", "sound 3"));
}

TEST_F(Components, TheQuitKeyEndsTheGame) {
  load("type=1 text=退出 handler=UIComponent::onMenuQuitGame");
  const auto screen = Layer::create();
  // The target is a plain Layer, so this key binds without belonging to the target's class.
  Rows(screen.get()).add<MenuItem>(1)->activate();
  EXPECT_TRUE(director().hasEnded());
}

TEST_F(Components, WhatIsMissingOrOfAnotherKindHasAStandInAndIsLoggedOnce) {
  load("type=3");
  const auto screen = Layer::create();
  const Rows rows(screen.get());
  // The second round asks for the same things again and must add no warnings. Two remain in all:
  // one for the wrong type of row 1 and one for the missing row 77, although that is asked for as
  // two different classes.
  for (int round = 0; round < 2; ++round) {
    rows.add<Label>(1, {.tag = 4})->setText("still there");
    rows.add<GlyphLabel>(77)->setText("12");
    rows.add<ToggleItem>(77)->activate();
  }
  EXPECT_EQ(screen->child<Label>(4)->text(), "still there");
  EXPECT_EQ(app.log().count("row 1 has type 3"), 1);
  EXPECT_EQ(warnings(), 2u);

  const auto layout = LayoutLayer::create("no.json");
  layout->setText("title", "x");
  layout->widget<CheckWidget>("title").setChecked(true);
  EXPECT_EQ(app.log().count("no widget \"title\""), 1);
}

TEST_F(Components, TheCommonBoxClosesByItsButtonsUnlessTheyHaveAHandler) {
  load("type=4\nid=398 type=9 width=400 height=200\nid=5000 type=0" + kPictures + "\nid=5001 type=2");
  const auto beneath = TapCounter::create();
  const auto box = MsgBoxCommonLayer::create(-5);
  box->setMsg("出征？");
  box->addMenuItem("是", "否");
  int agreed = 0;
  EXPECT_TRUE(box->setCallBack(0, [&] { ++agreed; }));
  // There are two buttons, 0 and 1, so index 2 is refused and its function is never kept.
  EXPECT_FALSE(box->setCallBack(2, [&] { ++agreed; }));
  beneath->add(box);
  app.show(beneath);

  app.tapNode(app.withText("出征？"));
  // A button with a function runs it and leaves closing to that function, so the box is still
  // there; the other button has none and closes the box.
  app.tapNode(app.withText("是"));
  EXPECT_TRUE(box->isOnStage());
  app.tapNode(app.withText("否"));
  EXPECT_FALSE(box->isOnStage());
  EXPECT_EQ(agreed, 1);
  // Of the three taps, exactly one reaches the layer beneath.
  EXPECT_EQ(beneath->taps, 1);
}

// The area is a member and so is created before the constructor's body loads row 10111. The tests
// can therefore still swap that row before they show the area.
class TextArea : public Components {
 protected:
  TextArea() {
    load("type=4\nid=10111 type=11");
    area->setSize({100, 60});
    area->setPosition({300, 300});
  }
  const Ref<TextFieldCtrl> area = TextFieldCtrl::create();
};

TEST_F(TextArea, TakesTextUpToItsLimitAndKeepsItAcrossAPushedScene) {
  area->setText("汉");
  area->setMaxLen(4);
  // The text set so far is not readable until the area is shown, but it is kept and appears then.
  EXPECT_EQ(area->getText(), "");
  app.show(area);
  app.tap({398, 302});
  app.type("贼不两立");
  // The limit counts characters, not bytes: one was there, so three of the four typed ones fit.
  EXPECT_EQ(area->getText(), "汉贼不两");
  app.backspace();
  app.type("ab");
  // Pushing a scene takes the area off the stage and popping it brings the area back; the typed
  // text must survive both. Of "ab" only the first letter fitted, after one character had been
  // deleted.
  director().push(Scene::create());
  app.step();
  director().pop();
  app.step();
  EXPECT_EQ(area->getText(), "汉贼不a");
}

TEST_F(TextArea, OpensAtTheTopOfALongTextAndFollowsTheTyping) {
  area->setText("一二三四五六七八九十一二三四五六七八九十一二三四五");
  app.show(area);
  const auto* field = app.find<TextField>();
  ASSERT_GT(field->size().height, 60);
  // The area reaches from 300 to 360. The long text first has its top at 360, which shows its
  // beginning; after typing its bottom lies at 300, which shows its end.
  EXPECT_EQ(field->worldBox().top(), 360);
  app.tapNode(area);
  app.type("终");
  EXPECT_EQ(field->worldBox().y, 300);
}

TEST_F(TextArea, WithoutItsRowTakesNothing) {
  load("type=4\nid=10111 type=2");
  app.show(area);
  app.tapNode(area);
  EXPECT_EQ(area->getText(), "");
}

}  // namespace
}  // namespace game

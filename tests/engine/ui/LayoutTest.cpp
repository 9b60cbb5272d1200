/*
 * Builds dialogs from JSON and checks the widgets that come out: where they stand, how they are
 * found by name, which of them takes a finger, and what a listener may do to its own dialog. Up to
 * the last two, the tests share one parsed dialog on a running scene; simulated fingers reach its
 * widgets through the app, and listeners leave notes that are read back with heard(). The last two
 * load layouts from disk, first real ones and then broken ones.
 */
#include "engine/ui/Layout.h"

#include <filesystem>

#include "engine/base/Files.h"
#include "engine/ui/WidgetLayer.h"
#include "engine/ui/Widgets.h"
#include "tests/engine/ui/Stage.h"

namespace engine {
namespace {

constexpr std::string_view kDialog = R"(
{"kind":"panel","name":"root","at":[480,320],"size":[460,220],"image":"ui/kit/panel.png","slice":true,
 "children":[
  {"kind":"label","name":"title","at":[230,180],"text":"?","font":24,"color":[85,37,29]},
  {"kind":"panel","name":"list","at":[300,20],"anchor":[0,0],"size":[100,150],"arrange":"vertical",
   "fill":[0,0,0,100],"children":[
    {"kind":"image","name":"title","at":[50,0],"size":[80,20],"image":"ui/kit/star.png","margin":[5,10]},
    {"kind":"label","name":"note","size":[48,0],"anchor":[0,1],"text":"一二三"}]},
  {"kind":"check","name":"check","at":[40,120],"image":"ui/kit/check_off.png","checked":"ui/kit/check_on.png"},
  {"kind":"input","name":"name","at":[180,120],"size":[160,40]},
  {"kind":"button","name":"ok","at":[120,40],"size":[120,50],"image":"ui/kit/walnut.png",
   "pressed":"ui/kit/walnut_down.png"}]})";

class Layouts : public Stage {
 protected:
  Layouts() { scene->add(layer); }

  Ref<WidgetLayer> layer = WidgetLayer::create(parseLayout(kDialog, "dialog.json"));
};

TEST_F(Layouts, WidgetsStandWhereTheFileSaysAndAreFoundBreadthFirst) {
  EXPECT_EQ(layer->find("root"), layer->root());
  // The root's lower left corner is (480 - 230, 320 - 110) = (250, 210). The button's centre lies
  // (120, 40) from there, so its box starts at (250 + 120 - 60, 210 + 40 - 25).
  EXPECT_EQ(layer->find("ok")->worldBox(), Rect(310, 225, 120, 50));
  ASSERT_TRUE(layer->find<LabelWidget>("title"));
  EXPECT_EQ(layer->find<LabelWidget>("title")->style().color, Color(85, 37, 29));
  // The height of 0 in the JSON gives way to that of the text, which needs two lines at a width of
  // 48.
  EXPECT_EQ(layer->find("note")->size(), Size(48, 2 * lineHeight("", 24)));
  EXPECT_EQ(layer->find("absent"), nullptr);
  EXPECT_EQ(layer->find<LabelWidget>("ok"), nullptr);
  EXPECT_EQ(app.log().lines(LogLevel::Warning).size(), 0u);
}

TEST_F(Layouts, AStackingPanelKeepsItsChildrenAtItsTopWhenItGrows) {
  Widget* const list = layer->find("list");
  // Stacking overrides the y of "at": a height of 150, less 5 of margin above and 20 of picture,
  // gives 125. The margin of 10 below then puts the top of the note at 115.
  EXPECT_EQ(list->find("title")->boundingBox(), Rect(10, 125, 80, 20));
  EXPECT_EQ(list->find("note")->position().y, 115);
  list->setSize({100, 250});
  EXPECT_EQ(list->find("note")->position().y, 215);
}

TEST_F(Layouts, AnEmptiedPanelKeepsItsBackground) {
  layer->root()->removeAll();
  // The background is itself a child of the panel, so an emptied panel still has one.
  ASSERT_EQ(layer->root()->children().size(), 1u);
  EXPECT_EQ(as<NineSlice>(layer->root()->children()[0])->size(), Size(460, 220));
}

TEST_F(Layouts, AWidgetHearsItsFingerAndEndsOnlyWhenLiftedOnIt) {
  Widget* const ok = layer->find("ok");
  // The codes as they turn up here: 0 for the touch, 1 for a move, 2 for a lift on the widget, 3
  // for a press that ends in another way.
  ok->onTouch([&](Widget&, int event) { note(std::to_string(event))(); });
  app.tapNode(ok);
  EXPECT_EQ(heard(), (Notes{"0", "2"}));

  app.press(ok->worldBox().center());
  app.move({0, 0});
  app.lift();
  EXPECT_EQ(heard(), (Notes{"0", "1", "3"}));

  app.press(ok->worldBox().center());
  layer->remove();
  app.lift();
  EXPECT_EQ(heard(), (Notes{"0", "3"}));
}

TEST_F(Layouts, TheFrontmostWidgetThatWantsTheFingerTakesIt) {
  addButton(scene, {{}, kDesignSize}, "below")->setTouchPriority(1);
  Widget *const root = layer->root(), *const ok = layer->find("ok");
  ok->onClick(note("ok"));
  root->onClick(note("root"));
  // The changes add up from row to row. In the last one ok is still untouchable, so once the root
  // wants no touch either, the finger goes on to the button behind the dialog.
  const std::pair<std::function<void()>, std::string> steps[] = {
      {[&] { ok->setBright(false); }, "ok"},
      {[&] { ok->setEnabled(false); }, "root"},
      {[&] { ok->setEnabled(true), ok->setTouchable(false); }, "root"},
      {[&] { root->onTouch(nullptr); }, "below"}};
  for (const auto& [change, taker] : steps) {
    change();
    app.tapNode(ok);
    EXPECT_EQ(heard(), Notes{taker});
  }
}

TEST_F(Layouts, ADimWidgetIsDrawnGrey) {
  Widget* const ok = layer->find("ok");
  const Node* const face = ok->children().at(0);
  ok->setEnabled(false);
  EXPECT_TRUE(face->isGrey());
  ok->setEnabled(true);
  EXPECT_FALSE(face->isGrey());
  ok->setBright(false);
  EXPECT_TRUE(face->isGrey());
}

TEST_F(Layouts, ACheckTurnsBeforeItsListenerRunsAndAnInputTakesText) {
  CheckWidget* const check = layer->find<CheckWidget>("check");
  check->onClick([&] { note(check->isChecked() ? "on" : "off")(); });
  app.tapNode(check);
  app.tapNode(check);
  EXPECT_EQ(heard(), (Notes{"on", "off"}));

  // Lower numbers are asked first, so -7901 puts the dialog just ahead of the full-screen button
  // at -7900.
  layer->setTouchPriority(-7901);
  addButton(scene, {{}, kDesignSize}, "blocker")->setTouchPriority(-7900);
  app.tapNode(layer->find("name"));
  app.type("42");
  EXPECT_EQ(layer->find<InputWidget>("name")->text(), "42");
}

TEST_F(Layouts, AListenerMayRemoveTheWholeDialog) {
  // From here on the scene keeps the dialog alive, so remove() gives it up while the button's own
  // listener is still running. The captured done must stay usable until that listener returns.
  const Weak<WidgetLayer> dialog = std::exchange(layer, nullptr);
  dialog->find("ok")->onClick([&, done = note("closed")] {
    dialog->remove();
    done();
  });
  app.tapNode(dialog->find("ok"));
  EXPECT_EQ(heard(), Notes{"closed"});
  EXPECT_FALSE(dialog);
}

TEST_F(Layouts, EveryLayoutOfTheSamplePackLoadsWithAllItsPictures) {
  int loaded = 0;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(files().packageRoot())) {
    const std::string path = std::filesystem::absolute(entry.path());
    if (!path.ends_with(".json") || files().read(path)->find("\"kind\"") == std::string::npos) continue;
    EXPECT_NE(loadLayout(path), nullptr) << path;
    ++loaded;
  }
  EXPECT_GT(loaded, 0);
  for (const LogLine& line : app.log().lines(LogLevel::Warning)) ADD_FAILURE() << line.text;
}

TEST_F(Layouts, MissingCutAndDamagedFilesGiveNullAndOneLogLine) {
  std::string nested;
  for (int i = 0; i < 100; ++i) nested = R"({"kind":"panel","children":[)" + nested + "]}";
  // The fourth and fifth texts are well-formed JSON: one has to be refused for the 2 MiB of spaces
  // behind it, the other for its 100 nested panels.
  const std::string damaged[] = {"",
                                 std::string(kDialog.substr(0, 300)),
                                 std::string(200'000, '['),
                                 std::string(kDialog) + std::string(2 << 20, ' '),
                                 nested,
                                 R"({"kind":"slider"})",
                                 R"({"kind":"panel","children":[7]})",
                                 R"({"kind":"panel","at":[1]})",
                                 R"({"kind":"panel","size":[-1,1e300]})",
                                 R"({"kind":"label","text":5})",
                                 R"({"kind":"label","font":100000})",
                                 R"({"kind":"label","align":[3,0]})"};
  const std::string path = app.writableFolder() + "bad.json";
  const auto expectRefused = [&] {
    // A bad path is logged once until this call, so the second load below adds no line and each
    // new text gets a line of its own.
    forgetBadFiles();
    app.log().clear();
    EXPECT_EQ(loadLayout(path), nullptr);
    EXPECT_EQ(loadLayout(path), nullptr);
    EXPECT_EQ(app.log().count("bad.json"), 1);
  };
  expectRefused();
  for (const std::string& text : damaged) {
    SCOPED_TRACE(text.substr(0, 60));
    files().write(path, text);
    expectRefused();
  }
  // There is no forgetBadFiles() before this load: an earlier refusal must not keep a repaired
  // file from loading.
  files().write(path, kDialog);
  EXPECT_NE(loadLayout(path), nullptr);
}

}  // namespace
}  // namespace engine

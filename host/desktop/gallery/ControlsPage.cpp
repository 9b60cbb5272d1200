/*
 * Builds a gallery page of six cards on which the engine's controls can be tried by hand.
 * `createControlsPage` asks for a card for each, and a `show...` function fills its room. What the
 * user does comes back as a line of text through `Report`, which is copied into the listeners that
 * use it, because they outlive the call that sets them. The hero list, the landscape and the
 * dialog are nodes of their own, since they hold data beyond that call.
 */
#include <algorithm>
#include <array>

#include "Classes/Rules/Kinds.h"
#include "engine/draw/ColorLayer.h"
#include "engine/media/Sound.h"
#include "engine/scene/Director.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Menu.h"
#include "engine/ui/TableView.h"
#include "engine/ui/TextField.h"
#include "engine/ui/WidgetLayer.h"
#include "host/desktop/gallery/GalleryKit.h"
#include "host/desktop/gallery/Pages.h"

namespace desktop::gallery {
namespace {

using namespace engine;

std::function<void()> reportingPress(const Report& report, std::string_view title) {
  // The text is built now and kept in the listener: `title` is only a view, and what it looks at
  // may be gone when the press comes.
  return [report, news = "按下了「" + std::string(title) + "」"] { report(news); };
}

void showButtons(Node& room, const Report& report) {
  const auto addButton = [&](std::string_view look, std::string_view title, Rect box) {
    Button* button = place(room, kitButton(look, title, box.size()), box.center());
    button->on(Button::Release, reportingPress(report, title));
    return button;
  };
  addButton("cinnabar", "出征", {32, 104, 200, 60});
  addButton("walnut", "鸣钟", {4, 24, 120, 54})->on(Button::Release, [] {
    sound().playEffect("sound_android/gallery.ogg");
  });
  addButton("walnut", "未开放", {140, 24, 120, 54})->setEnabled(false);
}

void showMenu(Node& room, const Report& report) {
  Menu& menu = *place(room, Menu::create(), {});
  place(menu, kitItem("hud_hero", reportingPress(report, "武将")), {46, 128});
  place(menu, kitItem("hud_bag", reportingPress(report, "背包")), {132, 128});
  place(menu, kitItem("hud_task", reportingPress(report, "任务")), {218, 128});

  const auto side = [](std::string_view name) { return PictureItem::create(kitFile(name), ""); };
  // Side 0 is `toggle_on`, so the order of the list below must agree with this test.
  const auto tellSide = [report](Node& toggle) {
    report(as<ToggleItem>(&toggle)->index() == 0 ? "开关：开" : "开关：关");
  };
  place(menu, ToggleItem::create({side("toggle_on"), side("toggle_off")}, tellSide), {64, 42});

  TextItem* link = place(menu, TextItem::create("文字菜单 ›", reportingPress(report, "文字菜单")), {192, 42});
  link->setFontSize(22);
  link->setColor(kStress);
}

EditBox* addEditBox(Node& room, std::string_view placeholder, Rect box) {
  EditBox* input = place(room, EditBox::create(box.size(), kitFile("input"), kBodyText), box.center());
  input->setPlaceholder(placeholder);
  input->setPlaceholderStyle(kCaptionText);
  return input;
}

void showInputs(Node& room, const Report& report) {
  constexpr int kLongestName = 8, kLongestNote = 36;
  EditBox* name = addEditBox(room, "请输入名字", {0, 130, 150, 44});
  name->setMaxLength(kLongestName);
  name->onReturn([report](TextInput& input) { report("你好，" + input.text()); });
  addEditBox(room, "密码", {162, 130, 102, 44})->setPassword(true);

  // A text field takes no fingers, so the paper that it is written on opens it.
  constexpr Rect kPaper{0, 0, kExhibit.width, 118};
  Button* paper = place(room, Button::create("", kitFile("inset")), kPaper.center());
  paper->setSize(kPaper.size());
  paper->setZoomOnPress(false);
  TextField* note =
      place(*paper, TextField::create("写几句话，会自己换行", kBodyText), {10, kPaper.top() - 10});
  note->setPlaceholderStyle(kCaptionText);
  note->setSize({kPaper.width - 20, 0});
  // With the anchor at its top left, a field that grows taller reaches further down and keeps its
  // first line in place.
  note->setAnchor({0, 1});
  note->setMaxLength(kLongestNote);
  paper->on(Button::Release, [note] { note->attach(); });
}

// A list of heroes, of whom the player may choose one.
class HeroList : public Node, public TableSource {
 public:
  bool init(Report report) {
    report_ = std::move(report);
    TableView* table = place(*this, TableView::create(kTrayWindow.size(), this), {});
    table->onCellTouched([this, table](TableCell& cell) {
      // Set before the reload, since `cellFor` compares its row with it. The offset is kept, so
      // the list does not jump under the finger.
      chosen_ = cell.row();
      report_(std::string("选中了") + kHeroes[chosen_].name);
      table->reload(KeepOffset);
    });
    return true;
  }

  int rowCount(TableView&) override { return static_cast<int>(kHeroes.size()); }
  Size rowSize(TableView&, int) override { return kRow; }

  // Builds a new cell on each call and leaves the one that it is handed unused, so no look of
  // another row has to be cleared. The chosen row gets another background and text style.
  Ref<TableCell> cellFor(TableView&, int row, TableCell*) override {
    const Hero& hero = kHeroes[row];
    const bool chosen = row == chosen_;
    const float middle = kRow.height / 2;
    const Ref<TableCell> cell = TableCell::create();
    place(*cell, slice(chosen ? "row_chosen" : "row", {kRow.width - 4, kRow.height - 4}), kRow.center());
    place(*cell, Sprite::create(kitFile("faction_" + std::to_string(hero.faction))), {28, middle});
    place(*cell, Label::create(hero.name, chosen ? kButtonText : kBodyText), {54, middle})
        ->setAnchor({0, 0.5f});
    place(*cell, Sprite::create(kitFile("troop_" + std::to_string(hero.troop))), {kRow.width - 28, middle});
    return cell;
  }

 private:
  // The numbers are part of file names: `Shu` is 1, so 关羽 gets "faction_1". A new order here would
  // need the pictures renamed.
  enum Faction { Wei, Shu, Wu, Others };
  struct Hero {
    const char* name;
    Faction faction;
    game::Troop troop;
  };
  static constexpr Size kRow{kTrayWindow.width, 48};
  static constexpr std::array<Hero, 8> kHeroes{{{"关羽", Shu, game::kRiders},
                                                {"张辽", Wei, game::kSpearmen},
                                                {"周瑜", Wu, game::kSages},
                                                {"黄忠", Shu, game::kArchers},
                                                {"吕布", Others, game::kRiders},
                                                {"典韦", Wei, game::kFootmen},
                                                {"华佗", Others, game::kHealers},
                                                {"太史慈", Wu, game::kArchers}}};

  Report report_;
  int chosen_ = TableCell::kNoRow;
};

void showTable(Node& room, const Report& report) {
  addTray(room);
  place(room, make<HeroList>(report), kTrayWindow.origin());
}

// A landscape that one finger moves, and two fingers anywhere on the screen zoom.
class Panorama : public Layer {
 public:
  bool init() override {
    const Ref<Sprite> picture = Sprite::create(kLandscape);
    if (!picture) return false;
    picture->setAnchor({});
    view_ = place(*this, ScrollView::create(kTrayWindow.size()), {});
    view_->setBounce(false);
    picture_ = place(*view_.get(), picture, {});
    // `zoomTo` uses both `view_` and `picture_`, so they are set by now. It also gives the view
    // its content size, which the offset below has to fit.
    zoomTo(0.5f);
    view_->setOffset(view_->minOffset() / 2);
    setTouch(TouchMode::Multi);
    return true;
  }

  void onTouchesMoved(Touches fingers) override {
    if (fingers.size() < 2) return;
    // The scale follows the ratio of the finger distances: 100 before and 120 now turn 0.5 into
    // 0.6. Two fingers that were on one point give no ratio and are left out.
    const float before = fingers[0]->previous.distanceTo(fingers[1]->previous);
    if (before > 0)
      zoomTo(picture_->scaleX() * fingers[0]->location.distanceTo(fingers[1]->location) / before);
  }

 private:
  void zoomTo(float wanted) {
    // The smallest scale still fills the window's width: for a window of 250 and a picture of 1000
    // it is 0.25. The picture must not be narrower than the window, as `std::clamp` needs a lower
    // bound that is not above the upper one.
    const float scale = std::clamp(wanted, kTrayWindow.width / picture_->size().width, 1.0f);
    const Point middle = kTrayWindow.size().center();
    // Keeps the point in the middle of the window in place, so the old scale has to be read before
    // `setScale`. With the middle at 120 and the offset at -80, going from 0.5 to 1 gives 120 -
    // 200 * 2 = -280; both times the middle shows 400 of the picture.
    view_->setOffset(middle + (view_->offset() - middle) * (scale / picture_->scaleX()));
    picture_->setScale(scale);
    view_->setContentSize(picture_->size() * scale);
    view_->relocate(false);
  }

  Weak<ScrollView> view_;
  Weak<Sprite> picture_;
};

void showScrollView(Node& room) {
  addTray(room);
  place(room, make<Panorama>(), kTrayWindow.origin());
  place(room, Label::create("拖动；按住 Ctrl 拖动缩放", kWorldText), {kExhibit.width / 2, 30});
}

// A layout file over a shade that keeps all fingers from the page. The back key closes it too.
class LayoutDialog : public ColorLayer {
 public:
  bool init(Report report) {
    constexpr int kShade = 153, kBeforeThePage = -100;
    const Ref<Widget> layout = loadLayout("gallery/dialog.json");
    if (!layout || !ColorLayer::init(kInk, kShade)) return false;
    report_ = std::move(report);
    // The dialog goes ahead of the page by its priority, which the widget layer added below
    // inherits. A finger that no widget takes ends in `onTouchBegan` here.
    setTouchPriority(kBeforeThePage);
    setTouch(TouchMode::Single);
    setKeys(true);

    layout->setPosition(kDesignSize.center());
    add(WidgetLayer::create(layout));
    if (Widget* ok = layout->find("ok_button")) ok->onClick([this] { close("面板：确定"); });
    if (Widget* cancel = layout->find("cancel_button")) cancel->onClick([this] { keyBackClicked(); });
    return true;
  }

  bool onTouchBegan(Touch&) override { return true; }
  void keyBackClicked() override { close("面板：取消"); }

 private:
  // The news goes first, since `remove` may free the dialog and `report_` with it. A clicked
  // button outlives this, held by `Widget::hear`.
  void close(std::string_view news) {
    report_(news);
    remove();
  }

  Report report_;
};

void showLayout(Node& room, const Report& report) {
  TextStyle body = kBodyText;
  body.box = {kExhibit.width - 4, 0};
  place(room, Label::create("面板、勾选框、输入框和按钮都写在一个布局文件里。返回键也能关上它。", body),
        {2, 172})
      ->setAnchor({0, 1});
  // The dialog goes to the running scene and not into the card, so that its shade lies over the
  // whole page.
  place(room, kitButton("walnut", "打开面板", {180, 54}), {kExhibit.width / 2, 46})
      ->on(Button::Release, [report] { director().running()->add(make<LayoutDialog>(report)); });
}

}  // namespace

Ref<Node> createControlsPage(const Report& report) {
  const Ref<Node> page = Node::create();
  showButtons(addCard(*page, "按钮", "Button"), report);
  showMenu(addCard(*page, "菜单", "Menu"), report);
  showInputs(addCard(*page, "输入", "EditBox · TextField"), report);
  showTable(addCard(*page, "列表", "TableView"), report);
  showScrollView(addCard(*page, "卷轴", "ScrollView"));
  showLayout(addCard(*page, "面板", "WidgetLayer"), report);
  return page;
}

}  // namespace desktop::gallery

/*
 * Fills a panel from a layout file and fits its height to what it shows. The title, the stars and
 * the awards are filled in one after the other, and each reports how much taller or shorter than
 * designed the panel becomes by it. The sum is applied once by grow, which finds the widgets to
 * move or stretch by the endings of their names. Only then can the panel be centred, because
 * center reads the stretched background.
 */
#include "Classes/Scene/Fight/FightAwardLayer.h"

#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Items/ItemNode.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Util/Charset.h"
#include "DataContract.pb.h"
#include "engine/draw/GlyphLabel.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"
#include "engine/ui/Widgets.h"

namespace game {
namespace {

using namespace engine;

constexpr char kLayout[] = "ui/layers/FightResultLayer/fight_result_layer.json";
constexpr char kStar[] = "ui/layers/FightResultLayer/stars.png";
constexpr char kSeparator[] = "ui/layers/FightResultLayer/result_line.png";
constexpr char kNumberGround[] = "ui/layers/FightResultLayer/number_bk.png";
constexpr char kNumberFont[] = "Number/Number-20.fnt";

constexpr float kTitleHeight = 40, kStarsHeight = 30, kRowHeight = 40, kSeparatorMargin = 5;
constexpr float kIconX = 10, kNameX = 60, kCountX = 160, kNumberX = 10;
constexpr float kNameFontSize = 18;
constexpr Color kNameColor{85, 37, 29};

// The stars come from the upper left, from above and from the upper right, far outside the panel.
// A star beyond the third has no entry and starts at the panel's origin.
constexpr Point kStarStarts[] = {{-1000, 300}, {680, 1000}, {2260, 300}};
constexpr float kStarStartScale = 10;
constexpr double kFirstStarDelay = 0.5, kStarInterval = 0.3, kStarSeconds = 0.5;
constexpr int kStarSound = 69;

// In the order in which they are listed.
enum Group { kDrops, kSurprises, kPlain };

Group groupOf(const ItemPair& item) {
  // The surprise flag is asked first, so a surprise that also has an award type of 1 or more is
  // still listed as a surprise.
  if (item.bsurprisedrop()) return kSurprises;
  return item.awardtype() >= 1 ? kDrops : kPlain;
}

// These are known by their icons.
bool isNameless(int itemId) { return itemId == PDT_MONEY || itemId == PDT_GOLD || itemId == PDT_EXPERIENCE; }

Ref<Widget> createNote(std::string_view text, float width) {
  const Ref<Widget> row = Widget::create();
  // With a width of 0 the row's centre lies on its own x. The label is thus centred where the row
  // is put, whatever the row's anchor.
  row->setSize({0, kRowHeight});
  const auto label =
      Label::create(text, {.font = getDefaultFont(), .size = kNameFontSize, .color = kNameColor});
  shrinkToFit(*label, width);
  addAt(*row, label, row->size().center());
  return row;
}

}  // namespace

bool FightAwardLayer::init(const char* title, int stars, const AwardList& awards, int touchPriority,
                           std::string_view note) {
  Layer::init();
  layout_ = LayoutLayer::create(kLayout, touchPriority);
  add(layout_);
  layout_->onClick("ok_button", [this] { onOkClick(); });
  float growth = showTitle(title);
  growth += showStars(stars, title != nullptr);
  growth += showAwards(awards, note);
  grow(growth);
  center();
  // By now each row that shows a number has handed its label to addNumberLabel, so this has to
  // stay behind showAwards.
  startCounting();
  return true;
}

void FightAwardLayer::setTitleImage(std::string_view path) {
  layout_->widget<ImageWidget>("title_image_relativePosition").setPicture(path);
}

float FightAwardLayer::showTitle(const char* title) {
  auto& label = layout_->widget<LabelWidget>("title_label_relativePosition");
  if (!title) {
    label.remove();
    // The missing line makes the panel lower, by 40 here and by a further 30 if there are no
    // stars.
    return -kTitleHeight;
  }
  label.setText(GBK2Utf8(title));
  label.setOutline({});
  return 0;
}

float FightAwardLayer::showStars(int stars, bool titled) {
  Widget& panel = layout_->widget("stars_paneltitle_label_relativePosition");
  if (stars < 1) {
    panel.remove();
    return -kStarsHeight;
  }
  for (int i = 0; i < stars; ++i) {
    const auto star = ImageWidget::create();
    star->setPicture(kStar);
    // The stars stand side by side around the centre: three are shifted by -1, 0 and 1 widths, two
    // by -0.5 and 0.5. The divisor is 2.0 because a whole division would put two stars off the
    // centre.
    const Point target = panel.size().center() + Point((i - (stars - 1) / 2.0) * star->size().width, 0);
    addAt(panel, star, i < std::ssize(kStarStarts) ? kStarStarts[i] : Point());
    star->setScale(kStarStartScale);
    // While the panel is still small, even a far star would be in view.
    star->setVisible(false);
    // The stars follow each other at 0.3 seconds. The third waits 0.5 + 0.6 = 1.1 seconds, becomes
    // visible, lands at 1.6 and sounds then.
    star->run(act::seq{act::wait(kFirstStarDelay + kStarInterval * i), act::show(),
                       act::together{act::moveTo(kStarSeconds, target), act::scaleTo(kStarSeconds, 1)},
                       act::call([] { playSound(kStarSound); })});
  }
  // Without a title the stars take its place. The panel's y rises by 40 here, which offsets the 40
  // that grow later takes away for the missing title.
  if (!titled) panel.setY(panel.position().y + kTitleHeight);
  return 0;
}

float FightAwardLayer::showAwards(const AwardList& awards, std::string_view note) {
  Widget& container = layout_->widget("item_container");
  // The designed size is kept, as the container is resized below and the gain is measured against
  // it.
  const Size designed = container.size();
  float height = 0;
  const auto append = [&](const Ref<Widget>& row) {
    // Only x is set; the height is summed with the margins, so a separator counts its picture and
    // 10 more.
    row->setX(designed.width / 2);
    container.add(row);
    height += row->size().height + row->margin().above + row->margin().below;
  };
  if (!note.empty()) append(createNote(note, designed.width));
  // The list is gone through once for each group, which sorts the rows by group and keeps their
  // order within one.
  for (const Group group : {kDrops, kSurprises, kPlain}) {
    for (const ItemPair& item : awards.itemlist()) {
      if (groupOf(item) != group) continue;
      append(createItemWidget(item, designed.width));
      // Each drop and each surprise gets a line beneath it, while plain awards follow each other
      // without one.
      if (group == kPlain) continue;
      const auto separator = ImageWidget::create();
      separator->setPicture(kSeparator);
      separator->setMargin({kSeparatorMargin, kSeparatorMargin});
      append(separator);
    }
  }
  container.setSize({designed.width, height});
  // This is negative when the rows need less than the designed height, and the panel then shrinks.
  return height - designed.height;
}

Ref<Widget> FightAwardLayer::createItemWidget(const ItemPair& item, float width) {
  constexpr Point kLeft{0, 0.5};
  constexpr float kMiddle = kRowHeight / 2;
  const int itemId = static_cast<int>(item.type());
  const Ref<Widget> row = Widget::create();
  row->setSize({width, kRowHeight});

  const auto icon = ItemNode::create(itemId);
  stretchTo(*icon, {kRowHeight, kRowHeight});
  addAt(*row, icon, {kIconX, kMiddle}, kLeft);

  // An item that is not in the table keeps its icon and its number and merely lacks the name.
  if (const itemRecord* kind = isNameless(itemId) ? nullptr : GetTable().item.find(itemId)) {
    const auto name = Label::create(kind->name.utf8(),
                                    {.font = getDefaultFont(), .size = kNameFontSize, .color = kNameColor});
    // The name may take the 100 units between its own start at 60 and the number's at 160.
    shrinkToFit(*name, kCountX - kNameX);
    addAt(*row, name, {kNameX, kMiddle}, kLeft);
  }

  const auto ground = Sprite::create(kNumberGround);
  const auto number = GlyphLabel::create("+" + std::to_string(item.count()), kNumberFont);
  // If the picture or the font is missing, the row stays without a number, and no label is
  // registered for counting.
  if (!ground || !number) return row;
  addAt(*row, ground, {kCountX, kMiddle}, kLeft);
  shrinkToFit(*number, ground->size().width - kNumberX);
  addAt(*ground, number, {kNumberX, ground->size().height / 2}, kLeft);
  addNumberLabel(number, item.count());
  return row;
}

void FightAwardLayer::grow(float height) {
  if (!layout_->root()) return;
  for (Widget* widget : layout_->root()->widgets()) {
    // A widget on the upper part keeps its distance from the top edge by moving with it; one with
    // the other ending is stretched. A widget with neither stays where it is, and so a new one in
    // the layout needs the right ending.
    if (widget->name().ends_with("_relativePosition")) widget->setY(widget->position().y + height);
    if (widget->name().ends_with("_relativeContentSize"))
      widget->setSize({widget->size().width, widget->size().height + height});
  }
}

// A panel that is taller than the screen shrinks, so that its button can be reached.
void FightAwardLayer::center() {
  const Size screen = director().visibleSize();
  const Size panel = layout_->widget("background_relativeContentSize").size();
  // A panel 1200 high on a screen of 960 gets 0.8; one that fits is never enlarged.
  const float scale = panel.height > screen.height ? screen.height / panel.height : 1;
  panelRect_ = {screen.center() - (panel * scale).center(), panel * scale};
  Widget* root = layout_->root();
  if (!root || root->size().width <= 0 || root->size().height <= 0) return;
  // The anchor is a fraction of the root, but has to mark the panel's centre. In a root of 640 x
  // 960, a panel of 600 x 480 gives 0.469 and 0.25. That point then lands on the screen's centre,
  // and scaling leaves it there.
  root->setAnchor({panel.width / 2 / root->size().width, panel.height / 2 / root->size().height});
  root->setPosition(screen.center());
  root->setScale(scale);
}

}  // namespace game

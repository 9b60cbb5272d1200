#include "Classes/Layers/Common/Dialogs/AwardLayer.h"

#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Items/ItemNode.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "DataContract.pb.h"
#include "engine/base/Notices.h"
#include "engine/scene/Director.h"

namespace game {
namespace {

using namespace engine;

constexpr int kRowPanel = 5502;
constexpr int kMenuTag = 1, kPanelTag = 8888;
constexpr int kMenuPriority = touch_priority::kAward - 1;
constexpr int kTicks = 15;

constexpr char kOkPicture[] = "ui/layers/FightResultLayer/ok.png";
constexpr char kOkPressedPicture[] = "ui/layers/FightResultLayer/ok2.png";
constexpr char kNumberGround[] = "ui/layers/FightResultLayer/number_bk.png";
constexpr char kNumberFont[] = "Number/Number-20.fnt";

constexpr float kWidth = 300, kRowHeight = 50, kHeightWithoutRows = 120;
constexpr float kTopMargin = 20, kSideMargin = 30, kGap = 10;
constexpr float kIconSide = 40;
constexpr Point kOkPlace{150, 55};
constexpr float kNameFontSize = 20;
constexpr Color kNameColor{85, 37, 29};
// From here on a count needs the whole width of its ground.
constexpr int64_t kLongCount = 100'000;

const FillHooks fill([] {
  hook::showAward = [](const AwardList& awards, int blockPriority, int z) {
    AwardLayer::show(awards, z, blockPriority);
  };
});

std::string gainText(int64_t count) { return "+" + std::to_string(count); }

}  // namespace

Ref<AwardLayer> AwardLayer::show(const AwardList& awards, int z, int blockPriority) {
  // It lies over those that are open already, and takes fingers before them.
  if (const Scene* scene = director().running()) {
    for (const Ref<Node>& other : scene->children()) {
      const Node* menu = as<AwardLayer>(other.get()) ? other->child(kMenuTag) : nullptr;
      if (!menu) continue;
      z = std::max(z, other->z());
      blockPriority = std::min(blockPriority, menu->touchPriority() - 1);
    }
  }
  Ref<AwardLayer> layer = create(&awards);
  layer->setMenuTouchPriority(blockPriority - 1);
  addShade(*layer);
  showOnScene(layer, z);
  return layer;
}

bool AwardLayer::init(const AwardList* awards) {
  const auto& items = (awards ? *awards : AwardList::default_instance()).itemlist();
  setSize({kWidth, kRowHeight * items.size() + kHeightWithoutRows});
  place();
  Rows(this).add(kRowPanel, {.anchor = Point(), .tag = kPanelTag})->setSize(size());
  addAt(*addMenu(this, kMenuPriority, 0, kMenuTag),
        PictureItem::create(kOkPicture, kOkPressedPicture, [this] { onOkClick(); }), kOkPlace);

  float y = size().height - kTopMargin - kRowHeight / 2;
  for (const ItemPair& award : items) {
    addRow(award, y);
    y -= kRowHeight;
  }
  startCounting();
  return true;
}

// A list that is too tall stands on the lower edge, so that its button can be reached.
void AwardLayer::place() {
  centerOnScreen(*this);
  if (size().height <= director().visibleSize().height) return;
  setAnchor({0.5, 0});
  setPosition({kWidth / 2, 0});
}

void AwardLayer::addRow(const ItemPair& award, float y) {
  constexpr Point kLeft{0, 0.5}, kRight{1, 0.5};
  const int itemId = static_cast<int>(award.type());
  const auto icon = ItemNode::create(itemId);
  shrinkToFit(*icon, kIconSide);
  addAt(*this, icon, {kSideMargin, y}, kLeft);
  icons_.pushItem(itemId, icon);

  const auto ground = Sprite::create(kNumberGround);
  const auto number = GlyphLabel::create(gainText(award.count()), kNumberFont);
  if (!ground || !number) return;
  addAt(*this, ground, {kWidth - kSideMargin, y}, kRight);
  const Rect box = ground->boundingBox();
  const float indent = award.count() < kLongCount ? kGap : 0;
  shrinkToFit(*number, box.width - indent);
  addAt(*this, number, {box.x + indent, y}, kLeft);
  addNumberLabel(number, award.count());

  const auto name = Label::create(GetTable().item.row(itemId).name.utf8(),
                                  {.font = getDefaultFont(), .size = kNameFontSize, .color = kNameColor});
  const float nameX = kSideMargin + kIconSide + kGap;
  shrinkToFit(*name, box.x - nameX - kGap / 2);
  addAt(*this, name, {nameX, y}, kLeft);
}

void AwardLayer::setMenuTouchPriority(int priority) {
  if (Node* menu = child(kMenuTag)) menu->setTouchPriority(priority);
}

Node* AwardLayer::okButton() const {
  const Node* menu = child(kMenuTag);
  return menu ? menu->children().front().get() : nullptr;
}

void AwardLayer::addNumberLabel(GlyphLabel* label, int64_t count) {
  if (!label) return;
  label->setText(gainText(0));
  numbers_.push_back({label, count});
}

void AwardLayer::startCounting() {
  schedule("count", 0, [this] { addNumberTick(); }, {.repeat = kTicks - 1});
}

void AwardLayer::addNumberTick() {
  ticksDone_ = std::min(ticksDone_ + 1, kTicks);
  for (const Number& number : numbers_) number.label->setText(gainText(number.count * ticksDone_ / kTicks));
}

void AwardLayer::onOkClick() {
  icons_.calLocation(true);
  icons_.flyAllItem();
  notices().post(notice::kGuideClose);
  close();
}

void AwardLayer::close() {
  const Ref<AwardLayer> held = this;
  if (const auto run = std::exchange(onClose_, nullptr)) run();
  remove();
}

}  // namespace game

/*
 * Builds a confirm dialog whose text is replaced by a row of three pieces, price, gold icon and
 * goods, centred in the text panel and shrunk if it is too wide.
 */
#include "Classes/Layers/Arena/BuyDialog.h"

#include <algorithm>

#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"

namespace game {
namespace {

using namespace engine;

constexpr int kTextPrice = 1720;
constexpr Size kIconSize{40, 40};

Ref<Node> makeGoldIcon() {
  const auto icon = createIconSprite(GetTable().item.row(PDT_GOLD).icon);
  // An empty node stands in for a missing icon, so the row can be laid out without a null check.
  if (!icon) return Node::create();
  stretchTo(*icon, kIconSize);
  return icon;
}

}  // namespace

Ref<BuyDialog> BuyDialog::create(int cost, std::string_view text, int priority, std::function<void()> onOk) {
  Ref<BuyDialog> dialog = make<BuyDialog>(cost, text, priority);
  dialog->setOkCallback(std::move(onOk));
  return dialog;
}

bool BuyDialog::init(int cost, std::string_view text, int priority) {
  ConfirmDialog::init("", priority);
  const Ref<Node> price = Label::create(localText(kTextPrice, cost), textStyle());
  const Ref<Node> icon = makeGoldIcon();
  const Ref<Node> goods = Label::create(text, textStyle());

  const Ref<Node> row = Node::create();
  const float height = std::max(price->size().height, icon->boundingBox().height + goods->size().height);
  float width = 0;
  for (const Ref<Node>& piece : {price, icon, goods}) {
    addAt(*row, piece, {width, height / 2}, {0, 0.5});
    // The bounding box includes the icon's stretching. Pieces 60, 40 and 100 wide start at 0, 60
    // and 100, and the row becomes 200 wide.
    width += piece->boundingBox().width;
  }
  row->setSize({width, height});
  shrinkToFit(*row, textPanel().size().width);
  addAt(textPanel(), row, textPanel().size().center());
  return true;
}

}  // namespace game

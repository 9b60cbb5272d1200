/*
 * A popup that is filled by position: entry i of the award list goes to the cell and the marker
 * numbered i + 1, and init() draws it once with an empty list so that all four places hold an
 * empty cell until Update() brings the awards.
 */
#include "Classes/Layers/Bag/DecompositionResultLayer.h"

#include "Classes/Layers/Common/Items/BagItem.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "DataContract.pb.h"

namespace game {
namespace {

using namespace engine;

constexpr int kPriority = -100000, kLayoutPriority = kPriority - 100;
constexpr int kCells = 4;

}  // namespace

bool DecompositionResultLayer::init() {
  Layer::init();
  makeModal(*this, kPriority);
  setPositionByAnchor(true);
  layout_ = LayoutLayer::create("fenjie.json", kLayoutPriority);
  add(layout_, 0, 0);
  setSize(layout_->widget("bk").size());
  layout_->onClick("Button", [this] { OnClickOK(); });
  Update({});
  return true;
}

void DecompositionResultLayer::Update(const AwardList& items) {
  for (int i = 0; i < kCells; ++i) {
    const ItemPair* item = i < items.itemlist_size() ? &items.itemlist(i) : nullptr;
    const auto cell = BagItem::create();
    cell->setItemId(item ? static_cast<int>(item->type()) : BagItem::kEmpty);
    if (item) {
      cell->setBagId(BagItem::kCountOnly);
      cell->setCount(static_cast<int>(item->count()));
    }
    cell->updateInfo();

    const std::string number = std::to_string(i + 1);
    Widget& holder = layout_->widget("itemcell_" + number);
    // The cell's tag is its index, so a repeated Update() finds the cell of the last call here.
    // Without this the old cells would pile up under the new.
    holder.removeChild(i);
    addAt(holder, cell, holder.size().center(), {0.5, 0.5}, 0, i);
    layout_->widget("bao_" + number).setVisible(item && item->bsurprisedrop());
  }
}

}  // namespace game

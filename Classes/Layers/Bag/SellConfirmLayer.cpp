/*
 * Lets the player choose how many of a bag stack to sell and passes that count to the player
 * model. The two step buttons and the opening call all go through onNumberValueChanged, which
 * keeps the count and redraws it together with the money. The count starts at the whole stack. A
 * notice handler closes the layer once the item can no longer be found in the bag.
 */
#include "Classes/Layers/Bag/SellConfirmLayer.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

constexpr char kLayout[] = "ui/layers/BagSellLayer/bag_sell_layer.json";
constexpr double kRepeatSeconds = 0.1;

}  // namespace

bool ButtonRepeatAction::init(Widget& button, std::function<void()> step) {
  step_ = std::move(step);
  button.onTouch(guard(this, [this](Widget&, int event) { onTouchEvent(event); }));
  return true;
}

// Movement leaves the timer running, while every other event stops it, so a cancelled touch steps
// no further. A release steps only if the timer has not fired yet: a tap under 0.1 seconds counts
// once, and a longer hold gets no extra step at its end.
void ButtonRepeatAction::onTouchEvent(int event) {
  if (event == Widget::Moved) return;
  unschedule("repeat");
  if (event == Widget::Began) {
    fired_ = false;
    schedule("repeat", kRepeatSeconds, [this] { onTimeCount(); });
  } else if (event == Widget::Ended && !fired_) {
    step_();
  }
}

void ButtonRepeatAction::onTimeCount() {
  fired_ = true;
  step_();
}

bool SellConfirmLayer::init(const BagItem& cell, int priority) {
  Layer::init();
  cell_ = cell.copy();
  makeModal(*this, priority);
  layout_ = LayoutLayer::create(kLayout, priority);
  add(layout_);
  setSize(layout_->size());
  centerOnScreen(*this);

  const int stack = cell.getCount();
  Widget &more = layout_->widget("add_button"), &fewer = layout_->widget("reduce_button");
  // Both buttons wrap around: for a stack of 5, plus goes 4, 5, 1 and minus goes 2, 1, 5.
  add(ButtonRepeatAction::create(more,
                                 [this, stack] { onNumberValueChanged(count_ < stack ? count_ + 1 : 1); }));
  add(ButtonRepeatAction::create(fewer,
                                 [this, stack] { onNumberValueChanged(count_ > 1 ? count_ - 1 : stack); }));
  more.setVisible(stack > 1);
  fewer.setVisible(stack > 1);
  layout_->onClick("ok_button", [this] { onOkClick(); });
  layout_->onClick("cancel_button", [this] { onCancelClick(); });
  layout_->setText("name_label", itemName(cell_->getItemId()));
  layout_->widget("prompt_label").setVisible(isPrecious());
  onNumberValueChanged(stack);
  notices().observe(this, notice::kStateRead, [this] {
    if (!GetPlayer()->GetBagItem(cell_->getBagId(), cell_->getUuid())) remove();
  });
  return true;
}

// Decides whether the prompt shows. The threshold depends on the bag, and a hero whose feedExp is
// above zero never counts, whatever its quality.
bool SellConfirmLayer::isPrecious() const {
  const itemRecord& item = GetTable().item.row(cell_->getItemId());
  switch (cell_->getBagId()) {
    case CARRY:
    case EQUIP:
      return item.quality >= Blue;
    case HERO:
      return item.quality >= Blue && GetTable().hero.row(item.linkId).feedExp <= 0;
    case PIECE:
      return item.quality >= Purple;
    default:
      return false;
  }
}

// The product is formed in 64 bits, since count times price could overflow an int before saturate
// sees it.
int SellConfirmLayer::money() const { return saturate(int64_t{count_} * cell_->getSellPrice()); }

void SellConfirmLayer::onNumberValueChanged(int count) {
  count_ = count;
  layout_->setText("number_label", std::to_string(count_));
  layout_->setText("money_label", std::to_string(money()));
}

void SellConfirmLayer::onOkClick() {
  remove();
  if (GetPlayer()->sell(cell_->getBagId(), static_cast<uint64_t>(cell_->getUuid()), count_) && onSold_)
    onSold_();
}

}  // namespace game

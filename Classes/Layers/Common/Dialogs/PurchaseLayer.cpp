/*
 * Holds one purchase from the opening of a buy dialog until it is sent or dropped. `initFrame` has
 * to run first, because the buttons, the currency icon and the flying item all read the purchase
 * or the menu that it sets. After that either `Buy` or `Cancel` empties `purchase_` and removes
 * the layer.
 */
#include "Classes/Layers/Common/Dialogs/PurchaseLayer.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Items/FlyItemLayer.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Rules/Kinds.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

constexpr int kRowConfirmBagSlots = 190, kRowPanel = 191, kRowConfirm = 193, kRowCancel = 194;
constexpr int kPriority = -7811;
constexpr float kCurrencyScale = 0.5f;

}  // namespace

void PurchaseLayer::initFrame(const My_Buy& purchase) {
  purchase_ = purchase;
  // Drops what an earlier dialog left in the shared group, so that its items do not fly with this
  // purchase.
  FlyItemLayer::shareFly()->getGroup(My_Buy::kFlyingGroup).clearItem();
  makeModal(*this, kPriority);
  addShade(*this);
  setSize(rows_.add(kRowPanel)->size());
  centerOnScreen(*this);
  menu_ = addMenu(this);
}

void PurchaseLayer::addButtons() {
  const int confirm = purchase_->kind == kBuyBagSlots ? kRowConfirmBagSlots : kRowConfirm;
  rows_.add(confirm, menu_, {.onTap = [this] { Buy(); }});
  rows_.add(kRowCancel, menu_, {.onTap = [this] { Cancel(); }});
}

void PurchaseLayer::addCloseButton() {
  // Reuses the picture of the confirm button, centred, but a tap on it cancels.
  rows_.add(kRowConfirm, menu_, {.onTap = [this] { Cancel(); }})->setX(size().width / 2);
}

Ref<Sprite> PurchaseLayer::createCurrencyIcon() const {
  Ref<Sprite> icon = createIconSprite(GetTable().item.row(purchase_->currency).icon);
  if (icon) icon->setScale(kCurrencyScale);
  return icon;
}

void PurchaseLayer::flyFrom(Node* node) const {
  FlyItemLayer::shareFly()->getGroup(My_Buy::kFlyingGroup).pushItem(purchase_->target, node);
}

void PurchaseLayer::open() {
  // The dialogs share one scene tag, so the older one has to go before this one takes it.
  if (auto* other = sceneChild<PurchaseLayer>(scene_tag::kBuyDialog)) other->Cancel();
  showOnTop(this, scene_tag::kBuyDialog);
}

void PurchaseLayer::Buy() {
  // Keeps the layer alive to the end of the method, even if the notice or `remove` lets go of the
  // last other reference.
  const Ref<PurchaseLayer> held = this;
  // Taking the purchase out first means that a second tap finds nothing and sends nothing.
  const std::optional<My_Buy> purchase = std::exchange(purchase_, std::nullopt);
  if (!purchase) return;
  // Done before `remove`, while the node given to `flyFrom` is still part of the dialog.
  FlyItemLayer::shareFly()->getGroup(My_Buy::kFlyingGroup).calLocation(true);
  notices().post(notice::kGuideClose);
  purchase->Send_Buy();
  remove();
}

void PurchaseLayer::Cancel() {
  purchase_.reset();
  remove();
}

void PurchaseLayer::onEnter() {
  Layer::onEnter();
  playEnterAction(this);
}

}  // namespace game

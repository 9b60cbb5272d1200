/*
 * Lists the store table's rows of the hero shop side by side and sells from them. The list keeps
 * only row ids, and each article fetches its row through offer() whenever it needs it. A purchase
 * must pass the bag check and the price check before the player object takes it over.
 */
#include "Classes/Layers/Activity/ActiveStoreLayer.h"

#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Activity/ActivityParts.h"
#include "Classes/Layers/Common/Items/HeroCard.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Items/ItemNodeWithTouch.h"
#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/Payment.h"
#include "Classes/Rules/Kinds.h"

namespace game {
namespace {

using namespace engine;

constexpr int kArticleTag = 100;

}  // namespace

const storeRecord& ActiveStoreItemLayer::offer() const { return GetTable().store.row(key_); }

void ActiveStoreItemLayer::loadData(int key) {
  // Set before anything else, because offer() reads it; the initial -1 is no usable key.
  key_ = key;
  const auto layout = LayoutLayer::create("ui/active_store_item.json");
  add(layout);
  setSize(layout->widget("Panel").size());
  layout->onClick("buy", [this] { onBuy(); });
  layout->onClick("card", [this] { onHero(); });

  const Ref<Node> card = create_hero_card(kHeroCardRow, offer().itemId, 0, 1);
  addAt(layout->widget("card"), card, {}, {});
  // Registers the card under the row's key, the same key with which onBuy() calls flyGroup().
  readyToFly(offer().itemId, card, key);
  addAt(layout->widget("money"), createIconSprite(GetTable().item.row(offer().currency).icon), {}, {});
  layout->setText("cost", TableHelper::getBigNumString(offer().price));
}

void ActiveStoreItemLayer::onHero() { ItemNodeWithTouch::showInfo(offer().itemId, 1); }

void ActiveStoreItemLayer::onBuy() {
  GamePlayer& player = *GetPlayer();
  const storeRecord& sale = offer();
  // Checked ahead of the price, so a player with a full bag and too little money hears about the
  // bag.
  if (player.IsBagFull(HERO)) return toast(localText("bag_full"));
  // On a shortfall the helper has already shown its message, so nothing more is said here.
  if (!affordsOrToast(sale.currency, sale.price)) return;
  player.buyOffer(sale, [] { toastSuccess(localText("buy_ok")); });
  // The flight starts as soon as the purchase is handed over; only the success message belongs to
  // the callback.
  flyGroup(key_);
}

void ActiveStoreLayer::loadData() {
  const auto layout = LayoutLayer::create("ui/active_store.json", touchPriority());
  add(layout);
  for (const storeRecord& row : GetTable().store) {
    // Ids are appended, so a second loadData() on the same layer would list every hero twice.
    if (row.shop == kHeroShop) keys_.push_back(row.id);
  }
  const Widget& place = layout->widget("table");
  const auto list = ListView::create(
      {.size = place.size(),
       .entrySize = layout->widget("table_cell").size(),
       .priority = touchPriority(),
       .direction = Direction::Horizontal},
      [this] { return std::ssize(keys_); },
      [this](Node& entry, int index) {
        const auto article = ActiveStoreItemLayer::create();
        article->loadData(keys_[index]);
        entry.add(article, 0, kArticleTag);
      });
  addAt(*this, list, place.position(), {});
}

}  // namespace game

/*
 * Shows heroes in a scrolling grid and leaves to each subclass which heroes those are and what a
 * tap does. A subclass fills entries_ and then calls initUILayer, whose list reads entries_
 * through callbacks; after a later change the list must be refreshed. The player's own heroes are
 * kept by id and looked up again for each cell, while heroes out of the exchange table carry an id
 * of 0 and are drawn from their item id alone.
 */
#include "Classes/Layers/Activity/ActivityTableViewLayer.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Activity/ActivityLayer.h"
#include "Classes/Layers/Activity/ActivityRecruit.h"
#include "Classes/Layers/Common/Items/ItemNodeWithTouch.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Layers/Common/Toolkit/UIComponent.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

enum Row { kChoiceCellSize = 10051, kNobody = 62030 };
constexpr int kHeroTag = 1;
constexpr int kColumns = 6;
constexpr float kListWidening = 1.1f;
constexpr Size kPreviewCellSize{110, 150};

}  // namespace

int recruitKeyOf(int itemId) { return GetTable().item.row(itemId).linkId; }

void ActivityTableViewLayer::initUILayer(Size cellSize) {
  setTouchPriority(touchPriority() - 1);
  const auto layout = LayoutLayer::create("ui/Activity_NaXian_selhero.json");
  add(layout);
  layout->onClick("close", [this] { onClose(); });
  Widget& place = layout->widget("tableview");
  list_ = ListView::create(
      {.size = {place.size().width * kListWidening, place.size().height},
       .entrySize = cellSize,
       .priority = touchPriority(),
       .across = kColumns},
      [this] { return std::ssize(entries_); },
      [this](Node& cell, int index) { fillCell(cell, entries_[index]); });
  // A cell can be empty, so the tapped entry is searched for its hero by tag, and a tap on an
  // empty one does nothing.
  list_->onEntryTapped([this](int index) {
    if (auto* hero = list_->entry(index)->child<BagItem>(kHeroTag)) TouchCell(*hero);
  });
  place.add(list_);
  list_->setEmptyHint(Rows(this).add(kNobody));
}

void ActivityTableViewLayer::fillCell(Node& cell, const Entry& entry) {
  if (entry.id != 0) {
    // He may have left the bags since the list was made.
    if (const DBItem* hero = GetPlayer()->GetBagItemInAllHero(entry.id))
      addAt(cell, BagItem::createWithHeroItem(hero), {}, {}, 0, kHeroTag);
    return;
  }
  const auto hero = BagItem::create();
  hero->setItemId(entry.itemId);
  hero->updateInfo();
  addAt(cell, hero, {}, {}, 0, kHeroTag);
}

// Inside the activity centre the centre takes the page away; under any other parent the layer just
// removes itself.
void ActivityTableViewLayer::onClose() {
  if (auto* centre = as<ActivityLayer>(parent())) return centre->RemoveSecondLayer();
  remove();
}

bool ActivitySelHeroLayer::init() {
  Layer::init();
  readHeroes();
  initUILayer(UIComponent::GetUISize(kChoiceCellSize));
  notices().observe(this, notice::kStateRead, [this] {
    readHeroes();
    list_->refresh();
  });
  return true;
}

void ActivitySelHeroLayer::readHeroes() {
  entries_.clear();
  for (const int bag : {HEROUSED, HERO}) readHero(bag);
}

void ActivitySelHeroLayer::readHero(int bag) {
  for (const DBItem& hero : GetPlayer()->getBag(bag)->items()) {
    const int itemId = static_cast<int>(hero.tableid());
    const int key = recruitKeyOf(itemId);
    // The sign is tested before the lookup, since a negative key stands for no row. A hero without
    // a row is left out.
    if (key >= 0 && GetTable().heroExchange.find(key)) entries_.push_back({hero.id(), itemId});
  }
}

void ActivitySelHeroLayer::TouchCell(BagItem& cell) {
  if (!onSelect) return;
  // The handler gets the cell before onClose, which takes away the page that the cell belongs to.
  onSelect(cell);
  onClose();
}

bool ActivityCanGetHeroLayer::init(int key) {
  Layer::init();
  initData(key);
  initUILayer(kPreviewCellSize);
  return true;
}

void ActivityCanGetHeroLayer::initData(int key) {
  // The list stays empty unless the centre is there with the recruiting page as its expanded layer
  // and the key has a row.
  const ActivityLayer* centre = ActivityLayer::GetMySelf();
  const virtuousRecord* row = GetTable().heroExchange.find(key);
  if (!centre || !as<ActivityRecruit>(centre->expandLayer()) || !row) return;
  for (const int hero : row->heroes) {
    if (hero > 0) entries_.push_back({0, hero});
  }
}

void ActivityCanGetHeroLayer::TouchCell(BagItem& cell) { ItemNodeWithTouch::showInfo(cell.getItemId(), 1); }

}  // namespace game

/*
 * Shows a Collection as a scrolling grid in which a cell past the last owned entry gets a
 * placeholder. A subclass calls initBook, which adds the tabs and loads the collection; the grid
 * is built when the first load calls back, so until then a tab tap changes just the state. The
 * chosen tab decides how many cells there are and which item each one holds, and a tap on an owned
 * cell ends in the subclass's showEntry.
 */
#include "Classes/Layers/Bag/BookLayer.h"

#include "Classes/Core/Hooks/Bag.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Layers/Bag/PropDetailsLayer.h"
#include "Classes/Layers/Common/Items/BagItem.h"
#include "Classes/Layers/Hero/HeroSelectLayer.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

constexpr int kUnknownHero = -3, kUnknownEquipment = -4;
constexpr Size kRoomBesideGrid{140, 80};
constexpr Point kGridPlace{105, 40}, kCellPlace{0, -10};
constexpr float kCellHeight = 130;
// Of the details panel: how far it reaches into the cell, how much higher it stands, and its margin.
constexpr float kOverlap = 20, kRise = 25, kMargin = 10;

const FillHooks fill([] {
  hook::createHeroBook = [](int priority) { return Ref<Node>(HeroBookLayer::create(priority)); };
  hook::createEquipmentBook = [](int priority) { return Ref<Node>(EquipBookLayer::create(priority)); };
});

}  // namespace

void BookLayer::initBook(int priority, Collection& collection, int firstTabRow, int placeholderId) {
  MenuBaseLayer::init(priority);
  collection_ = &collection;
  placeholderId_ = placeholderId;
  // One past the last page stands for all pages together, so the book opens unfiltered.
  tab_ = collection.pageCount();
  for (int tab = 0; tab < collection.pageCount(); ++tab) {
    // Tab rows must be numbered in a run: four hero pages from 5040 take 5040 to 5043. The tag is
    // the page number, which onMenuClick compares with tab_.
    tabs_.push_back(rows_.add<ToggleItem>(firstTabRow + tab, menu_,
                                          {.z = -1, .tag = tab, .onTap = [this, tab] { onMenuClick(tab); }}));
  }
  fetch();
  notices().observe(this, notice::kSignedInAgain, [this] { fetch(); });
}

void BookLayer::fetch() {
  // A collection that is already loaded calls back at once, within initBook; otherwise this waits
  // for the server. The grid is kept when a new sign-in fetches again.
  collection_->load(guard(this, [this] {
    if (!grid_) addGrid();
    updateTableView();
  }));
}

void BookLayer::addGrid() {
  const Size window{size().width - kRoomBesideGrid.width, size().height - kRoomBesideGrid.height};
  grid_ = ListView::create(
      {.size = window,
       .entrySize = {window.width / COLS, kCellHeight},
       .priority = touchPriority(),
       .across = COLS},
      [this] { return cellCount_; }, [this](Node& entry, int index) { fillCell(entry, index); });
  grid_->onEntryTapped([this](int index) { onCellTapped(index); });
  addAt(*this, grid_, kGridPlace, {});
}

void BookLayer::updateTableView() {
  // The grid reads cellCount_ while it reloads, so the count comes first, and the remembered
  // offset goes on after the reload.
  cellCount_ = collection_->maxCount(tab_);
  grid_->reload();
  if (offsets_.contains(tab_)) grid_->setOffset(offsets_[tab_]);
}

void BookLayer::fillCell(Node& entry, int index) const {
  const int itemId = collection_->itemAt(tab_, index);
  const auto cell = BagItem::create();
  cell->setItemId(itemId >= 0 ? itemId : placeholderId_);
  cell->setIsChosen(index == selected_);
  cell->updateInfo();
  addAt(entry, cell, kCellPlace, {}, 0, 0);
}

void BookLayer::onCellTapped(int index) {
  PropDetailsLayer::clear();
  const int itemId = collection_->itemAt(tab_, index);
  // A tap on a placeholder clears the selection, and the refresh takes the mark off the old cell
  // before the early return.
  selected_ = itemId >= 0 ? index : -1;
  grid_->refresh();
  if (itemId < 0) return;
  playSound(sound_id::kTap);
  showEntry(itemId, index);
}

void BookLayer::onMenuClick(int tab) {
  PropDetailsLayer::clear();
  // The offset has to be stored before tab_ changes, or it would be filed under the new tab.
  if (grid_) offsets_[tab_] = grid_->offset();
  // With four pages, a tap on tab 2 sets 2, and a second tap sets 4, which matches no toggle's tag
  // and so turns them all off.
  tab_ = tab == tab_ ? collection_->pageCount() : tab;
  selected_ = -1;
  for (ToggleItem* toggle : tabs_) toggle->setIndex(toggle->tag() == tab_);
  if (grid_) updateTableView();
}

bool HeroBookLayer::init(int priority) {
  initBook(priority, *HeroCardData::GetInstance(), kRowWeiTab, kUnknownHero);
  return true;
}

void HeroBookLayer::showEntry(int itemId, int) {
  const DBItem hero = HeroSelectLayer::CreateDefaultItem(itemId, 1);
  create_heroselectWithitem(&hero, HeroSelectLayer::kPriority, false, false);
}

bool EquipBookLayer::init(int priority) {
  initBook(priority, *EquipData::getInstance(), kRowFirstEquipmentTab, kUnknownEquipment);
  return true;
}

void EquipBookLayer::showEntry(int itemId, int index) {
  const auto panel = PropDetailsLayer::create(itemId);
  const Node* entry = grid()->entry(index);
  if (!panel || !entry) return;
  // The panel opens towards the roomier side: index 8 is in column 2 of 6, below 3, so it goes to
  // the right.
  const bool toTheRight = index % COLS < COLS / 2;
  const Point beside{toTheRight ? entry->size().width - kOverlap : 0, kCellHeight / 2 + kRise - kGridPlace.y};
  PropDetailsLayer::placeAt(*panel, toLocal(entry->toWorld(beside)), toTheRight, size().height, kMargin);
  add(panel, 1);
}

}  // namespace game

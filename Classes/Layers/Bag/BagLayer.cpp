/*
 * Shows one of the player's bags as a grid with tabs, and lets him look at, sell or decompose what
 * is in it. reset notes the wanted bag and asks the player's data for its items; the answer lists
 * the places, refills the grid and sets the counter. wantedBag_ is the tab asked for last,
 * bagType_ the bag that the grid holds, and the two differ while an answer is awaited. The mode
 * decides what a tap on a cell does, and the chosen item is remembered for each bag.
 */
#include "Classes/Layers/Bag/BagLayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Bag.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Bag/DecompositionResultLayer.h"
#include "Classes/Layers/Bag/PropDetailMainLayer.h"
#include "Classes/Layers/Bag/SellConfirmLayer.h"
#include "Classes/Layers/Common/Dialogs/BuyLayer.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Hero/HeroSelectLayer.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Object/Player/My_Buy.h"
#include "Classes/Rules/Items.h"
#include "Classes/Rules/Kinds.h"
#include "Classes/Rules/Prices.h"
#include "engine/base/Notices.h"
#include "engine/draw/NineSlice.h"

namespace game {
namespace {

using namespace engine;

enum Tag { kTabsTag = 1, kButtonsTag, kGridTag, kSellTag, kDecomposeTag, kCounterTag, kCellTag };
constexpr int kTextNotForSale = 2119;

struct Tab {
  int row;
  PlayerBagType bag;
  // By this a mission's go-to button finds it.
  const char* mark;
};
constexpr Tab kTabs[] = {{BagLayer::kRowHeroTab, HERO, "武将"},
                         {BagLayer::kRowItemTab, CARRY, "道具"},
                         {BagLayer::kRowEquipmentTab, EQUIP, "装备"},
                         {BagLayer::kRowSoulTab, PIECE, "武魂"}};

constexpr int kOverSignInPriority = -7701, kTabsPriority = -7701, kButtonsPriority = -7702,
              kGridPriority = -7703;
constexpr int kEquipViewPriority = -10000, kEquipViewZ = 1000, kPanelZ = 10;

constexpr char kFrame[] = "ui/layers/CommonRes/frame.png";
constexpr char kCounterGround[] = "ui/layers/BagLayer/bag_item_count_bk.png";
constexpr char kCounterFont[] = "Number/Number-24.fnt";
constexpr float kScale = 1.1f, kRowHeight = 150;
constexpr Point kPlaceFromLeftMiddle{20, -30}, kFramePlace{51, -22}, kGridInset{5, 10};
constexpr Size kRoomBesideGrid{160, 70};
constexpr Point kFormulaOffset{-50, -50};
constexpr float kPanelMargin = 10;

// Marks the cells of open slots, with or without an item. browse takes a cell without it for a
// slot that is still for sale.
constexpr int kHeldStatus = 2;
constexpr int kLongestTapMoves = 5;

// Filled at program start, so other screens reach the bag without knowing this class. With no bag
// on the scene the hooks do nothing or answer false.
const FillHooks fill([] {
  hook::reloadBag = [] {
    if (BagLayer* bag = BagLayer::shown()) bag->reset();
  };
  hook::reloadBagPage = [](int bagType) {
    BagLayer* bag = BagLayer::shown();
    if (bag) bag->reset(bagType);
    return bag != nullptr;
  };
  hook::isSellingBag = [](const Object& object) {
    const auto* bag = as<BagLayer>(&object);
    return bag && bag->mode() == BagLayer::kSell;
  };
});

// Heroes and equipment alone have a level; other items give 0, and so does a negative stored
// value.
int shownLevelOf(const DBItem& item, int bag) {
  const bool hero = bag == HERO || bag == HEROUSED;
  if (!hero && bag != EQUIP) return 0;
  return std::max(saturate(PlayerBags::GetItemExData(&item, hero ? int{HEDT_LEVEL} : int{EEDT_ENHANCELEVEL})),
                  0);
}

// Whether each of the bag's open slots holds an item.
std::vector<bool> heldSlots(int bag) {
  constexpr int kMostSlots = 100'000;
  const GamePlayer& player = *GetPlayer();
  // A negative count would ask the vector for a huge size; the upper bound keeps a wrong count
  // from using up the memory.
  std::vector<bool> held(std::clamp(player.GetBagNowCount(bag), 0, kMostSlots));
  if (const DBBag* items = player.getBag(bag)) {
    for (const DBItem& item : items->items())
      if (item.bagindex() < held.size()) held[item.bagindex()] = true;
  }
  return held;
}

}  // namespace

Ref<BagLayer> BagLayer::create(int bagType, int) {
  global().SetFunBtnVisible(false);
  return make<BagLayer>(bagType);
}

BagLayer* BagLayer::shown() { return sceneChild<BagLayer>(scene_tag::kBag); }

bool BagLayer::init(int bagType) {
  Layer::init();
  makeModal(*this, sceneChild(scene_tag::kSignInAward) ? kOverSignInPriority : 0);
  setTouchClaim(Pass);
  setTouch(TouchMode::Single);

  // Taken before setSize, which replaces the height that the layer starts with by the
  // background's.
  const float middle = size().height / 2;
  setSize(rows_.add(kRowBackground)->boundingBox().size());
  setScale(kScale);
  setPositionByAnchor(true);
  setAnchor({0, 0.5});
  setPosition(kPlaceFromLeftMiddle + Point(0, middle));
  addTabs();
  addGrid();
  addButtons();
  addCounter();
  reset(bagType);
  notices().observe(this, notice::kStateRead, [this] { reset(); });
  return true;
}

void BagLayer::addTabs() {
  tabs_ = addMenu(this, kTabsPriority, 1, kTabsTag);
  for (const Tab& tab : kTabs) {
    const auto toggle = rows_.add<ToggleItem>(tab.row, tabs_);
    toggle->setValue(int{tab.bag});
    toggle->setAttribute("MissionMark", tab.mark);
    // A plain pointer, since a counted one would make the toggle's handler keep the toggle itself
    // alive.
    toggle->setHandler([this, tapped = toggle.get()] { onCategroyClick(*tapped); });
  }
}

void BagLayer::addGrid() {
  const Size window{size().width - kRoomBesideGrid.width, size().height - kRoomBesideGrid.height};
  const auto frame = NineSlice::create(kFrame);
  frame->setSize({window.width + 2 * kGridInset.x, window.height + 2 * kGridInset.y});
  addAt(*this, frame, kFramePlace, {});

  // As many whole cells as fit, and at least one to divide by. In a window 650 wide, cells of 120
  // would give five columns, each widened to 130.
  const int across = std::max(static_cast<int>(window.width / BagItem::kSize.width), 1);
  grid_ = ListView::create(
      {.size = window,
       .entrySize = {window.width / static_cast<float>(across), kRowHeight},
       .across = across},
      [this] { return cellCount(); }, [this](Node& entry, int position) { fillCell(entry, position); });
  grid_->setTouchPriority(kGridPriority);
  addAt(*this, grid_, kFramePlace + kGridInset, {}, 0, kGridTag);
}

void BagLayer::addButtons() {
  buttons_ = addMenu(this, kButtonsPriority, 1, kButtonsTag);
  decomposeToggle_ = rows_.add<ToggleItem>(
      kRowDecompose, buttons_, {.tag = kDecomposeTag, .onTap = [this] { onDecompositionClick(); }});
  sellToggle_ =
      rows_.add<ToggleItem>(kRowSell, buttons_, {.tag = kSellTag, .onTap = [this] { onSellClick(); }});
  rows_.add(kRowSort, buttons_, {.onTap = [this] { onSortClick(); }});
  rows_.add(kRowClose, buttons_, {.onTap = [this] { onCloseClick(); }});
}

void BagLayer::addCounter() {
  const auto ground = Sprite::create(kCounterGround);
  counter_ = GlyphLabel::create("", kCounterFont);
  if (!ground) return;
  addAt(*this, ground, {size().width - 40, -25}, {1, 0}, 2);
  addAt(*this, counter_, ground->boundingBox().center(), {0.5, 0.5}, 3, kCounterTag);
}

void BagLayer::showTab(int bagType) {
  for (Node* tab : tabs_->children()) as<ToggleItem>(tab)->setIndex(tab->value<int>() == bagType);
  decomposeToggle_->setVisible(bagType == HERO);
}

void BagLayer::reset() {
  if (wantedBag_ >= 0) reset(wantedBag_);
}

void BagLayer::reset(int bagType) {
  wantedBag_ = bagType;
  showTab(bagType);
  GetPlayer()->getBagItems(bagType, guard(this, [this, bagType] {
                             // The player may have turned to another tab meanwhile.
                             if (bagType != wantedBag_) return;
                             GetPlayer()->bagCategory = bagType;
                             reloadBag(bagType);
                           }));
}

// Puts the heroes of the lineup first, then the held slots, then the empty ones. With two lined up
// and slots 0 and 2 of three held, the list is the two heroes, then slots 0, 2 and 1. lineUpCount_
// has to be taken right after the first step, as the counter and the cells past the list reckon
// with it.
void BagLayer::listPlaces(int bagType) {
  places_.clear();
  const auto append = [this](int bag, const std::vector<bool>& held, bool withItem) {
    for (int slot = 0; slot < std::ssize(held); ++slot)
      if (held[slot] == withItem) places_.push_back({bag, slot});
  };
  if (bagType == HERO) append(HEROUSED, heldSlots(HEROUSED), true);
  lineUpCount_ = static_cast<int>(places_.size());
  const std::vector<bool> held = heldSlots(bagType);
  append(bagType, held, true);
  append(bagType, held, false);
}

void BagLayer::reloadBag(int bagType) {
  listPlaces(bagType);
  if (bagType == bagType_) {
    grid_->refresh();
  } else {
    // Files the scroll offset under the bag that is being left. bagType_ must change before the
    // reload, because cellCount and fillCell read it.
    offsets_[std::exchange(bagType_, bagType)] = grid_->offset();
    grid_->reload();
    if (offsets_.contains(bagType)) {
      grid_->setOffset(offsets_[bagType]);
      grid_->relocate(false);
    }
  }
  const GamePlayer& player = *GetPlayer();
  if (counter_) {
    // The lineup counts on both sides: 7 heroes in 20 slots with 5 lined up show as 12/25.
    counter_->setText(formatText("%d/%d", player.GetBagItemsCount(bagType) + lineUpCount_,
                                 int64_t{player.GetBagNowCount(bagType)} + lineUpCount_));
  }
}

int BagLayer::cellCount() const {
  constexpr int kMostCells = 100'000;
  // Counts up to the largest size of the bag, not to the slots now open, so that those for sale
  // have cells as well.
  return std::clamp(GetPlayer()->GetBagMaxCount(bagType_), 0, kMostCells) + lineUpCount_;
}

void BagLayer::fillCell(Node& entry, int position) {
  const bool open = position < std::ssize(places_);
  // Past the list lie the slots for sale. With 5 lined up and 20 open slots, position 25 is slot
  // 20, the first closed one.
  const Place place = open ? places_[position] : Place{bagType_, position - lineUpCount_};
  const auto cell = BagItem::create(grid_->window(), touchPriority());
  cell->setTarget(this, [this](BagItem& tapped) { onBagItemClick(tapped); });
  cell->setBagId(place.bag);
  cell->setIndex(place.slot);
  if (open) {
    cell->setStatus(kHeldStatus);
    cell->setItemId(BagItem::kEmpty);
  }
  if (const DBItem* item = open ? GetPlayer()->GetBagItemByBagIndex(place.bag, place.slot) : nullptr) {
    cell->setItem(place.bag, *item);
    cell->setLevel(shownLevelOf(*item, place.bag));
    cell->setIsChosen(chosen_.contains(bagType_) && chosen_[bagType_] == cell->getUuid());
    cell->setSellPrice(_getSellPrice(cell->getItemId(), cell->getLevel(), 1));
  }
  cell->updateInfo();
  addAt(entry, cell, entry.size().center(), {0.5, 0.5}, 0, kCellTag);
}

BagItem* BagLayer::cellAt(int position) const {
  const Node* entry = grid_->entry(position);
  return entry ? entry->child<BagItem>(kCellTag) : nullptr;
}

void BagLayer::onBagItemClick(const BagItem& cell) {
  notices().post(notice::kGuideClose);
  PropDetailsLayer::clear();
  if (mode_ == kBrowse) return browse(cell);
  // Selling and decomposing need an item; browse has its own use for a cell without one.
  if (cell.getItemId() < 0) return;
  if (mode_ == kSell)
    sell(cell);
  else
    askToDecompose(cell);
}

void BagLayer::choose(const BagItem& cell) {
  chosen_[bagType_] = cell.getUuid();
  reset();
}

void BagLayer::browse(const BagItem& cell) {
  if (cell.getStatus() != kHeldStatus) return offerSpace(cell.getBagId(), cell.getIndex());
  if (cell.getItemId() < 0) return;
  if (const itemRecord* item = GetTable().item[cell.getItemId()]) showDetails(cell, item->type);
  // Comes last, as the reset in choose can rebuild the cells, this one among them.
  choose(cell);
}

void BagLayer::showDetails(const BagItem& cell, int itemType) {
  if (itemType == HEROITEM) {
    // Waits for the equipment bag to be read, and carries the uuid because the cell may be gone by
    // then.
    return GetPlayer()->getBagItems(EQUIP, [uuid = static_cast<uint64_t>(cell.getUuid())] {
      create_heroselectWithitem(GetPlayer()->GetBagItemInAllHero(uuid), 0, true, true);
    });
  }
  const Ref<PropDetailsLayer> panel = itemType <= ITEMPIECE ? PropDetailsLayer::create(&cell) : nullptr;
  if (!panel) return;
  if (isEquipment(itemType)) {
    addAt(*this, PropDetailMainLayer::createPropDetailMainLayer(panel, kEquipViewPriority), size().center(),
          {0.5, 0.5}, kEquipViewZ);
  } else if (itemType == FORMULA) {
    addAt(*this, panel, size().center() + kFormulaOffset, {0.5, 0.5}, kPanelZ);
  } else {
    placeBeside(*panel, cell.getTouchPoint());
    add(panel, kPanelZ);
  }
}

// On the side of the tapped column that has more room.
void BagLayer::placeBeside(Node& panel, Point touch) const {
  // In a grid 900 wide with cells 130 wide, a column takes 150 and the gap at each side of a cell
  // is 10. A tap at 400 falls into column 3, left of the middle, so the panel goes to 440, the
  // right edge of that cell. A tap at 500 falls into column 4, and the panel goes to 460, that
  // cell's left edge.
  constexpr int kColumns = 6;
  const Point at = grid_->toLocal(touch);
  const float columnWidth = grid_->size().width / kColumns;
  const float column = std::ceil(at.x / columnWidth), gap = (columnWidth - BagItem::kSize.width) / 2;
  const bool rightOfIt = at.x < grid_->size().width / 2;
  const float x = rightOfIt ? column * columnWidth - gap : (column - 1) * columnWidth + gap;
  PropDetailsLayer::placeAt(panel, {grid_->position().x + x, at.y}, rightOfIt, size().height, kPanelMargin);
}

void BagLayer::offerSpace(int bagType, int lastSlot) const {
  const int open = GetPlayer()->GetBagNowCount(bagType);
  // The offer covers the slots from the first closed one up to the tapped one. Slots count from 0,
  // so with 20 open a tap on slot 24 offers 24 - 20 + 1 = 5.
  const int64_t price = bagSlotsPrice(bagType, open, lastSlot);
  create_buy(My_Buy(kBuyBagSlots, PDT_GOLD, saturate(price), bagType, lastSlot, -1),
             formatText(localText("buy_baoguo"), price, lastSlot - open + 1));
}

void BagLayer::sell(const BagItem& cell) {
  if (cell.isSellConfirmLayer()) return;
  if (cell.getSellPrice() < 0) return toast(kTextNotForSale);
  const auto dialog = SellConfirmLayer::create(cell, touchPriority() - 100);
  dialog->setSellCallbackTarget(this, [this] { reset(); });
  showOnScene(dialog, z() + 1);
  choose(cell);
}

void BagLayer::askToDecompose(const BagItem& cell) {
  const heroRecord* hero = GetTable().hero.find(cell.getItemId());
  if (!hero || hero->decomposable != 1) return toast(localText("ERR_HERO_CAN_NOT_DECOMPOSITION"));
  // Keeps the uuid, not the cell, which a reset can rebuild while the dialog is open.
  const auto dialog = ConfirmDialog::create(
      formatText(localText("confirm_to_decomposition_hero"), itemName(cell.getItemId())), touchPriority() - 1,
      [this, uuid = cell.getUuid()] { DoDecomposition(uuid); });
  // The dialog's place is converted because the bag that it is added to is itself shifted and
  // scaled.
  dialog->setPosition(toLocal(dialog->position()));
  add(dialog, kPanelZ);
}

void BagLayer::DoDecomposition(int64_t heroUuid) {
  GetPlayer()->decompose(static_cast<uint64_t>(heroUuid),
                         guard(this, [this](const HeroDecompositionMsg& reply) {
                           // Redraws on a refusal as well; the list of gains appears on success
                           // alone.
                           reset();
                           if (reply.error() != ERR_OK) return;
                           const auto result = DecompositionResultLayer::create();
                           result->Update(reply.items());
                           addAt(*this, result, size().center(), {0.5, 0.5}, kPanelZ);
                         }));
}

void BagLayer::setMode(Mode mode) {
  mode_ = mode;
  // Both toggles follow the mode, so selling and decomposing can't be lit together.
  sellToggle_->setIndex(mode == kSell);
  decomposeToggle_->setIndex(mode == kDecompose);
}

void BagLayer::onCategroyClick(ToggleItem& tab) {
  notices().post(notice::kGuideClose);
  const int bagType = tab.value<int>();
  // The tap has flipped the toggle, so showTab lights it again. The test is against wantedBag_, so
  // a second tap while the items are on their way doesn't ask again.
  if (bagType == wantedBag_) return showTab(bagType);
  PropDetailsLayer::clear();
  setMode(kBrowse);
  GetPlayer()->bagCategory = bagType;
  reset(bagType);
}

void BagLayer::onSellClick() {
  // The toggle has already changed when its handler runs: 1 means that the player has just
  // switched it on.
  setMode(sellToggle_->index() == 1 ? kSell : kBrowse);
  reset();
}

void BagLayer::onDecompositionClick() {
  const bool showedPrices = mode_ == kSell;
  setMode(decomposeToggle_->index() == 1 ? kDecompose : kBrowse);
  if (showedPrices) reset();
}

void BagLayer::onSortClick() {
  // An open panel stands beside a cell, which is about to hold something else.
  PropDetailsLayer::clear();
  GetPlayer()->SortBag(bagType_);
}

void BagLayer::onCloseClick() {
  if (onClose_) onClose_();
  hook::closeMainPage(scene_tag::kBag);
  // The main screen closes only the page that it knows to be open.
  if (parent()) {
    remove();
    global().SetFunBtnVisible(true);
  }
  notices().post(notice::kGuideClose);
}

bool BagLayer::onTouchBegan(Touch& touch) {
  // -1 marks a touch that began outside the grid; its moves aren't counted, so it ends as a tap
  // however far it went.
  moves_ = grid_->window().contains(touch.location) ? 0 : -1;
  // Claimed just while selling or decomposing, so that the end of a touch can bring the player
  // back to browsing.
  return mode_ != kBrowse;
}

void BagLayer::onTouchMoved(Touch&) {
  if (moves_ >= 0) ++moves_;
}

void BagLayer::onTouchEnded(Touch& touch) {
  // More than five moves were a scroll. Otherwise a tap on nothing, an empty cell included, ends
  // the mode.
  if (moves_ > kLongestTapMoves || isOnItemOrButton(touch.location)) return;
  setMode(kBrowse);
  reset();
}

bool BagLayer::isOnItemOrButton(Point point) const {
  // Slots for sale are left out, and cellAt gives null for cells that the grid doesn't hold at the
  // moment.
  for (int position = 0; position < std::ssize(places_); ++position) {
    const BagItem* cell = cellAt(position);
    if (cell && cell->getItemId() >= 0 && cell->isHitAt(point)) return true;
  }
  const auto isHit = [point](const Node* item) { return item->isHitAt(point); };
  return std::ranges::any_of(tabs_->children(), isHit) || std::ranges::any_of(buttons_->children(), isHit);
}

}  // namespace game

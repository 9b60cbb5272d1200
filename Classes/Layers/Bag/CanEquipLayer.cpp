/*
 * Lists the heroes who can wear one piece of equipment, two to a window, and puts the piece on the
 * one whose worn-item half is tapped. The list of hero ids is made once in init, while each cell
 * looks its hero up afresh, so a state notice redraws the contents without changing the order. A
 * tap needs two steps: the layer notes where the finger landed, then the list reports which entry
 * was tapped.
 */
#include "Classes/Layers/Bag/CanEquipLayer.h"

#include "Classes/Core/Hooks/Bag.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Items/BagItem.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/FixedIds.h"
#include "engine/base/Notices.h"
#include "engine/draw/NineSlice.h"

namespace game {
namespace {

using namespace engine;

constexpr int kTextEquipped = 2161, kTextCannotEquip = 2163, kTextWornAlready = 2164;
constexpr char kBackground[] = "ui/layers/FightResultLayer/addfriendbk.png";
constexpr char kCellGround[] = "ui/layers/GroupLayer/hero_bk1.png";
constexpr float kMargin = 20;

int _getEquipExdataType(int itemType) {
  // Whatever is neither ASSIST nor ARMOR counts as a weapon, so this relies on init having turned
  // away what is no equipment.
  return itemType == ASSIST ? HEDT_EQUIP_ASSIST : itemType == ARMOR ? HEDT_EQUIP_ARMOR : HEDT_EQUIP_WEAPON;
}

const DBItem* getHeroEquip(const DBItem& hero, int heroSlot) {
  // The hero's extra value holds the uuid of the worn piece; the piece itself is looked up in the
  // EQUIP bag.
  return GetPlayer()->GetBagItem(EQUIP, PlayerBags::GetItemExData(&hero, heroSlot));
}

bool _isHeroCanEquip(const DBItem& hero, const PropDetails& piece) {
  return GetPlayer()->IsCanEquip(static_cast<int>(hero.tableid()), piece.itemType, piece.itemId);
}

Ref<BagItem> wornCell(const DBItem* piece) {
  const auto cell = BagItem::create();
  cell->setItemId(BagItem::kEmpty);
  if (piece) cell->setItem(EQUIP, *piece);
  cell->updateInfo();
  if (!piece)
    addAt(*cell, Label::create("点击装备", {.font = getDefaultFont(), .size = 20}), cell->size().center());
  return cell;
}

}  // namespace

bool CanEquipLayer::init(const PropDetails* details, int priority, Size size) {
  if (!details || !details->isEquipment()) return false;
  Layer::init();
  details_ = *details;
  // The slot must be known before initData, whose sort looks into it.
  heroSlot_ = _getEquipExdataType(details_.itemType);
  setTouchPriority(priority);
  setTouch(TouchMode::Single);
  initData();

  const auto background = NineSlice::create(kBackground);
  if (size != Size()) background->setSize(size);
  setSize(background->size());
  addAt(*this, background, {}, {});
  // Exactly two cells fill the list: in a layer of 400 by 300 a cell is 360 by 130 and the list
  // 360 by 260, which leaves a margin of 20 on each side.
  const Size cell{this->size().width - 2 * kMargin, this->size().height / 2 - kMargin};
  list_ = ListView::create(
      {.size = {cell.width, 2 * cell.height}, .entrySize = cell, .priority = priority},
      [this] { return static_cast<int>(heroes_.size()); },
      [this](Node& entry, int index) { fillCell(entry, index); });
  list_->onEntryTapped([this](int index) { onCellTapped(index); });
  addAt(*this, list_, this->size().center());
  notices().observe(this, notice::kStateRead, [this] { list_->refresh(); });
  return true;
}

void CanEquipLayer::initData() {
  std::vector<const DBItem*> heroes;
  for (const int bag : {HEROUSED, HERO}) {
    for (const DBItem& hero : GetPlayer()->getBag(bag)->items())
      if (hero.tableid() >= kFirstHeroCard && _isHeroCanEquip(hero, details_)) heroes.push_back(&hero);
  }
  // Descending by wearer, then quality, then level: whoever wears this very piece leads, even
  // before a hero of higher quality. The sort is stable, so among equals those of HEROUSED stay
  // before those of HERO.
  std::ranges::stable_sort(heroes, std::greater(), [this](const DBItem* hero) {
    return std::tuple(PlayerBags::GetItemExData(hero, heroSlot_) == details_.uuid,
                      GetTable().item.row(static_cast<int>(hero->tableid())).quality,
                      PlayerBags::GetItemExData(hero, HEDT_LEVEL));
  });
  // Ids are kept rather than the pointers into the bags, and fillCell leaves a cell blank when its
  // hero is no longer found.
  for (const DBItem* hero : heroes) heroes_.push_back(hero->id());
}

void CanEquipLayer::fillCell(Node& cell, int index) const {
  const DBItem* hero = GetPlayer()->GetBagItemInAllHero(heroes_[index]);
  if (!hero) return;
  const auto [width, height] = cell.size();
  // A cell 360 wide gives two halves of 170 with a gap of 20, their middles at 85 and 275.
  const Size half{(width - kMargin) / 2, height};
  const auto addHalf = [&](float x, BagItem* item, int tag) {
    const Point middle = half.center() + Point(x, 0);
    if (const auto ground = Sprite::create(kCellGround)) {
      stretchTo(*ground, half);
      addAt(cell, ground, middle);
    }
    item->setScale(std::min(half.height / (BagItem::kSize.height + kMargin / 2), 1.0f));
    addAt(cell, item, middle, {0.5, 0.5}, 0, tag);
  };
  addHalf(0, BagItem::createWithHeroItem(hero), kNoTag);
  addHalf(half.width + kMargin, wornCell(getHeroEquip(*hero, heroSlot_)), kWornTag);
}

bool CanEquipLayer::onTouchBegan(Touch& touch) {
  touchStart_ = touch.location;
  // The touch is not claimed here. Its point is kept because the list's tap callback passes just
  // an index, which cannot tell the two halves apart.
  return false;
}

void CanEquipLayer::onCellTapped(int index) {
  // The tagged child is missing when fillCell found no hero, and a tap on the hero's own half does
  // nothing.
  const Node* worn = list_->entry(index)->child(kWornTag);
  if (worn && worn->isHitAt(touchStart_)) toast(_equiping(heroes_[index]));
}

int CanEquipLayer::_equiping(uint64_t heroId) {
  const auto piece = static_cast<uint64_t>(details_.uuid);
  const DBItem* hero = GetPlayer()->GetBagItemInAllHero(heroId);
  if (PlayerBags::GetItemExData(hero, heroSlot_) == details_.uuid) return kTextWornAlready;
  // The owner is copied into the callback, so the answer does not depend on this layer still being
  // there. The bag is reloaded after an error too.
  const auto onAnswer = [owner = owner_](int error) {
    if (error != ERR_OK) toast(formatText("Server Error:%d", error));
    hook::reloadBag();
    if (owner) owner(error);
  };
  // This text reflects what putOn returned; an error in the answer gets a toast of its own.
  return GetPlayer()->putOn(heroId, piece, onAnswer) ? kTextEquipped : kTextCannotEquip;
}

}  // namespace game

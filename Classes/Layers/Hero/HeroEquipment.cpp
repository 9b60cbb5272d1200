// The equipment on a hero's detail card: the three slots, the page of a piece, putting on and taking off.
#include "Classes/Core/NoticeNames.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/Items/ItemNodeWithTouch.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Layers/Hero/HeroItems.h"
#include "Classes/Layers/Hero/HeroSelectLayer.h"
#include "Classes/Layers/Hero/HeroStrips.h"
#include "Classes/Object/Player/HeroValues.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

enum Row {
  kFirstSlotFrame = 8030,
  kEquipmentPage = 2005,
  kWearer = 302,
  kTitle = 229,
  kText = 230,
  kBack = 231,
};
constexpr int kTextWornBy = 1529;

// The lower left corners of the slots on the card's frame.
constexpr Point kSlotCorners[] = {{240, 320}, {240, 240}, {240, 160}};
// Applies to the piece's tile, not to the slot's frame.
constexpr float kTileScale = 0.75f;
// Behind the card, which takes every finger on it.
constexpr int kTilePriority = 10000;
constexpr float kTextShare = 0.75f;

const Handlers<HeroSelectLayer> handlers{
    {"HeroSelectLayer::Equip1MenuCallback", &HeroSelectLayer::Equip1MenuCallback},
    {"HeroSelectLayer::Equip2MenuCallback", &HeroSelectLayer::Equip2MenuCallback},
    {"HeroSelectLayer::Equip3MenuCallback", &HeroSelectLayer::Equip3MenuCallback},
    {"Equip::EquipOn", &HeroSelectLayer::EquipOn},
    {"Equip::EquipDown", &HeroSelectLayer::EquipDown}};

// The index is the distance from WEAPON, so the equipment kinds must follow each other in the same
// order as kEquipmentSlots, and kind must not lie before WEAPON.
int heroValueFor(int kind) { return kEquipmentSlots[kind - WEAPON]; }

}  // namespace

void HeroSelectLayer::InitEquip(Node& frame) const {
  // A hero who is in none of the player's bags and has no other owner, such as one made from the
  // tables, gets no slots.
  if (bagType_ == kNone && !owner_) return;
  for (int slot = 0; slot < std::ssize(kEquipmentSlots); ++slot) {
    const auto slotFrame = rows_.add(kFirstSlotFrame + slot, &frame);
    rows_.add(kWeaponSlot + slot, slotFrame);

    const int64_t uuid = itemExData(hero_, kEquipmentSlots[slot]);
    if (uuid == kNone) continue;
    // A friend's pieces come from his own data; the player's bag would not hold them. If the piece
    // can't be found, the slot stays visibly empty.
    const DBItem* piece =
        owner_ ? wornByFriend(*owner_, kEquipmentSlots[slot]) : GetPlayer()->GetBagItem(EQUIP, uuid);
    if (!piece) continue;
    const auto tile = ItemNodeWithTouch::create(tableIdOf(*piece), kTilePriority);
    tile->setScale(kTileScale);
    // Corner plus half the frame's size puts the tile in the middle of its slot.
    addAt(frame, tile, kSlotCorners[slot] + slotFrame->size().center());
  }
}

// The caller must allow it, and the hero must stand in one of the player's bags other than CARRY.
bool HeroSelectLayer::mayChangeEquipment() const {
  return equipmentMayChange_ && bagType_ != kNone && bagType_ != CARRY;
}

void HeroSelectLayer::openSlot(ItemType kind) {
  // The hero is read afresh from the player, as hero_ is only a copy. If he is gone or his
  // equipment is fixed, the tap does nothing.
  const DBItem* hero = mayChangeEquipment() ? GetPlayer()->GetBagItemInAllHero(hero_.id()) : nullptr;
  if (!hero) return;
  const int64_t worn = itemExData(*hero, heroValueFor(kind));
  // EquipDown and update use this later to know which slot is meant, so it is set before the
  // picker is shown.
  openSlot_ = kind;
  const auto picker = Equip::create(*this, kind);
  showStrip(picker, kPickerTag);

  // A worn piece has its page opened at once. Otherwise the picker's first cell is touched, and if
  // no piece is free the attributes take the page over again.
  if (GetPlayer()->GetBagItem(EQUIP, worn)) return look_equip(worn, true);
  if (!picker->isEmpty()) picker->touchCell(0);
  if (!picker->hasFreePiece()) look_data();
}

void HeroSelectLayer::look_equip(int64_t uuid, bool asWorn) {
  const DBItem* piece = GetPlayer()->GetBagItem(EQUIP, uuid);
  if (!piece) return look_data();
  // EquipOn puts on whatever piece is remembered here, so it must match the page being shown.
  equipuuid = uuid;
  // The page keeps the id and not the pointer, since it may be rebuilt after the bag has changed.
  // It also checks again who wears the piece: once taken off, it comes back as a page that offers
  // putting on.
  Node& page = create_desc([this, uuid, asWorn] {
    const DBItem* again = GetPlayer()->GetBagItem(EQUIP, uuid);
    look_equip(uuid, asWorn && GamePlayer::GetItemExData(again, EEDT_HERO) == uuidOf(hero_));
  });
  rows_.add(kEquipmentPage, &page);

  const int64_t wearerId = itemExData(*piece, EEDT_HERO);
  const auto button = rows_.add(asWorn ? kTakeOff : kPutOn, &page);
  // Hides the button for putting on when the hero already wears this very piece.
  button->setVisible(asWorn || wearerId != uuidOf(hero_));
  if (const DBItem* wearer = GetPlayer()->GetBagItemInAllHero(static_cast<uint64_t>(wearerId))) {
    rows_.add(kWearer, &page, {.text = localText(kTextWornBy, heroRowOf(*wearer).name.utf8())});
  }

  const itemRecord& item = itemRowOf(*piece);
  const int level = itemExNumber(*piece, EEDT_ENHANCELEVEL);
  rows_.add(kTitle, &page,
            {.text = localText("zhuangbeimingcheng") + item.name.utf8() + localText("lvaaa") +
                     std::to_string(level)});
  const std::string text = item.description.empty()
                               ? localText("zanwumiaoshu")
                               : item.description.utf8() + '\n' + GetEquipAttrUTF8(item.id, level, true);
  rows_.add(kText, &page, {.text = text, .box = Size(kTextShare * page.size().width, 0)});
  rows_.add(kBack, &page);
}

void HeroSelectLayer::EquipOn() {
  // If the piece was not put on, the card and the guide stay as they are. On success update reads
  // the hero again, so that values and slots show the change.
  if (!GetPlayer()->putOn(hero_.id(), static_cast<uint64_t>(equipuuid))) return;
  update();
  notices().post(notice::kGuideClose);
}

void HeroSelectLayer::EquipDown() {
  // The worn piece is asked of the player's own hero and not of hero_, which may be older. It need
  // not be the one in equipuuid, because the picker can show another piece's page.
  const int64_t worn = GamePlayer::GetItemExData(ownHero(uuidOf(hero_)), heroValueFor(openSlot_));
  if (GetPlayer()->takeOff(hero_.id(), static_cast<uint64_t>(worn))) update();
}

}  // namespace game

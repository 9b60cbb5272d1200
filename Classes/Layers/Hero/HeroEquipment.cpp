// The equipment on a hero's detail card: the three slots, the page of a piece, putting on and taking off.
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Layers/Common/Handlers.h"
#include "Classes/Layers/Common/ItemNodeWithTouch.h"
#include "Classes/Layers/Hero/HeroItems.h"
#include "Classes/Layers/Hero/HeroSelectLayer.h"
#include "Classes/Layers/Hero/HeroStrips.h"
#include "Classes/Object/Player/EquipmentKinds.h"
#include "Classes/Object/Player/HeroValues.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "analytics/Analytics.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

enum Row {
  kFirstSlotFrame = 8030,
  kFirstSlotButton = 8063,
  kEquipmentPage = 2005,
  kPutOn = 281,
  kTakeOff = 282,
  kWearer = 302,
  kTitle = 229,
  kText = 230,
  kBack = 231,
};
constexpr int kTextCannotWear = 1423, kTextWornBy = 1529;

// The lower left corners of the slots on the card's frame.
constexpr Point kSlotCorners[] = {{240, 320}, {240, 240}, {240, 160}};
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

int heroValueFor(int kind) { return kEquipmentSlots[kind - WEAPON]; }

void refreshOpenCard() {
  if (auto* card = sceneChild<HeroSelectLayer>(scene_tag::kHeroCard)) card->update();
}

void fetchHeroesAndEquipment() {
  GetPlayer()->RequestBagInfo(HEROUSED);
  GetPlayer()->RequestBagInfo(HERO);
  GetPlayer()->RequestBagInfo(EQUIP, refreshOpenCard);
}

// The links between heroes and pieces that one request changes, with what they were before.
class LinkChanges {
 public:
  void setOnHero(int64_t heroId, int index, int64_t value) { set({true, heroId, index, value}); }
  void setWearer(int64_t pieceId, int64_t heroId) { set({false, pieceId, EEDT_HERO, heroId}); }

  void undo() const {
    for (auto link = before_.rbegin(); link != before_.rend(); ++link) write(*link);
  }

 private:
  struct Link {
    bool onHero;
    int64_t itemId;
    int index;
    int64_t value;
  };

  // The item is looked for anew each time: a hero may have entered or left the line-up since.
  static std::optional<Link> write(Link link) {
    const auto id = static_cast<uint64_t>(link.itemId);
    DBItem* item = link.onHero ? GetPlayer()->GetBagItemInAllHero(id) : GetPlayer()->GetBagItem(EQUIP, id);
    if (!item || link.index >= item->exdata().values_size()) return std::nullopt;
    std::swap(*item->mutable_exdata()->mutable_values()->Mutable(link.index), link.value);
    return link;
  }

  void set(const Link& link) {
    if (const auto old = write(link)) before_.push_back(*old);
  }

  std::vector<Link> before_;
};

void sendEquipAction(int action, int bag, int64_t heroId, int64_t pieceId, const LinkChanges& changes) {
  static int requestsSent = 0;
  const auto onResult = [action, changes, number = ++requestsSent](const HeroEquipResult& reply) {
    if (reply.error() != ERR_OK) {
      changes.undo();
      refreshOpenCard();
      // A later request has built on the change that is gone now.
      if (number != requestsSent) fetchHeroesAndEquipment();
    }
    analytics::AnalyticsSdk::onEvent(action == EQUIPGETON ? "hero-equip-on" : "hero-equip-off",
                                     {{"result", std::to_string(reply.error())}});
  };
  server().HeroEquipAction(action, bag, heroId, pieceId, onResult, [] {
    fetchHeroesAndEquipment();
    return true;
  });
}

}  // namespace

void HeroSelectLayer::InitEquip(Node& frame) const {
  if (bagType_ == kNone && !owner_) return;
  for (int slot = 0; slot < std::ssize(kEquipmentSlots); ++slot) {
    const auto slotFrame = rows_.add(kFirstSlotFrame + slot, &frame);
    rows_.add(kFirstSlotButton + slot, slotFrame);

    const int64_t uuid = itemExData(hero_, kEquipmentSlots[slot]);
    if (uuid == kNone) continue;
    const DBItem* piece =
        owner_ ? wornByFriend(*owner_, kEquipmentSlots[slot]) : GetPlayer()->GetBagItem(EQUIP, uuid);
    if (!piece) continue;
    const auto tile = ItemNodeWithTouch::create(tableIdOf(*piece), kTilePriority);
    tile->setScale(kTileScale);
    addAt(frame, tile, kSlotCorners[slot] + slotFrame->size().center());
  }
}

bool HeroSelectLayer::mayChangeEquipment() const {
  return equipmentMayChange_ && bagType_ != kNone && bagType_ != CARRY;
}

void HeroSelectLayer::openSlot(ItemType kind) {
  const DBItem* hero = mayChangeEquipment() ? GetPlayer()->GetBagItemInAllHero(hero_.id()) : nullptr;
  if (!hero) return;
  const int64_t worn = itemExData(*hero, heroValueFor(kind));
  openSlot_ = kind;
  const auto picker = Equip::create(*this, kind);
  showStrip(picker, kPickerTag);

  if (GetPlayer()->GetBagItem(EQUIP, worn)) return look_equip(worn, true);
  if (!picker->isEmpty()) picker->touchCell(0);
  if (!picker->hasFreePiece()) look_data();
}

void HeroSelectLayer::look_equip(int64_t uuid, bool asWorn) {
  const DBItem* piece = GetPlayer()->GetBagItem(EQUIP, uuid);
  if (!piece) return;
  equipuuid = uuid;
  Node& page = create_desc();
  rows_.add(kEquipmentPage, &page);

  const int64_t wearerId = itemExData(*piece, EEDT_HERO);
  const auto button = rows_.add(asWorn ? kTakeOff : kPutOn, &page);
  button->setVisible(asWorn || wearerId != uuidOf(hero_));
  if (const DBItem* wearer = GetPlayer()->GetBagItemInAllHero(static_cast<uint64_t>(wearerId))) {
    rows_.add(kWearer, &page,
              {.text = TableHelper::GetLocalDictUtf8Content(kTextWornBy, heroRowOf(*wearer).name.utf8())});
  }

  const itemRecord& item = itemRowOf(*piece);
  const int level = itemExNumber(*piece, EEDT_ENHANCELEVEL);
  rows_.add(kTitle, &page,
            {.text = TableHelper::GetLocalString("zhuangbeimingcheng") + item.name.utf8() +
                     TableHelper::GetLocalString("lvaaa") + std::to_string(level)});
  const std::string text = item.description.empty()
                               ? TableHelper::GetLocalString("zanwumiaoshu")
                               : item.description.utf8() + '\n' + GetEquipAttrUTF8(item.id, level, true);
  rows_.add(kText, &page, {.text = text, .box = Size(kTextShare * page.size().width, 0)});
  rows_.add(kBack, &page);
}

void HeroSelectLayer::EquipOn() {
  const DBItem* hero = GetPlayer()->GetBagItemInAllHero(hero_.id());
  const DBItem* piece = GetPlayer()->GetBagItem(EQUIP, equipuuid);
  if (!hero || !piece || !isEquipment(itemRowOf(*piece).type)) return;
  const int kind = itemRowOf(*piece).type, slot = heroValueFor(kind);
  if (!GetPlayer()->IsCanEquip(heroRow().id, kind, tableIdOf(*piece))) return toastText(kTextCannotWear);

  LinkChanges changes;
  changes.setOnHero(itemExData(*piece, EEDT_HERO), slot, kNone);
  changes.setWearer(itemExData(*hero, slot), kNone);
  changes.setOnHero(uuidOf(*hero), slot, equipuuid);
  changes.setWearer(equipuuid, uuidOf(*hero));
  sendEquipAction(EQUIPGETON, bagType_, uuidOf(*hero), equipuuid, changes);
  update();
  notices().post(notice::kGuideClose);
}

void HeroSelectLayer::EquipDown() {
  const DBItem* hero = GetPlayer()->GetBagItemInAllHero(hero_.id());
  const int slot = heroValueFor(openSlot_);
  const int64_t worn = GamePlayer::GetItemExData(hero, slot);
  if (!GetPlayer()->GetBagItem(EQUIP, worn)) return;

  LinkChanges changes;
  changes.setWearer(worn, kNone);
  changes.setOnHero(uuidOf(*hero), slot, kNone);
  sendEquipAction(EQUIPGETOFF, bagType_, uuidOf(*hero), worn, changes);
  update();
}

}  // namespace game

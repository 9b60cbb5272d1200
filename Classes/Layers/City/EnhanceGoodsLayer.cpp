/*
 * Lists the player's equipment of one type at a time and reports the piece that he taps. A tab or
 * a state notice leads to showEnhanceGoods, which collects the matching ids into pieceIds_; the
 * list view then calls back into fillEntry for its entries. Only ids are kept between calls, and
 * each use looks the piece up in the bag again, because it may have changed or left. The small
 * functions at the top build the tile, the wearer's text and the level.
 */
#include "Classes/Layers/City/EnhanceGoodsLayer.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/City/HomeLayerHelper.h"
#include "Classes/Layers/City/ServiceHelpers.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/HeroValues.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

enum Text { kTextPiece = 1528, kTextWearer = 1529 };
constexpr int kEntryGroundIcon = 2428;
// In the order of the tab rows, which count up from kWeaponTab.
constexpr int kTypes[] = {WEAPON, ARMOR, ASSIST};

constexpr int kTabPriority = 4000, kListPriority = 4001, kTabZ = 10000;
// Two entries across take 364 + 340 = 704 of the list's 706; the pitch leaves gaps of 24 and 16
// around an entry.
constexpr Size kLayerSize{850, 410}, kListSize{706, 378}, kEntryPitch{364, 126}, kEntrySize{340, 110};

}  // namespace

Ref<BagItem> createPieceCell(int itemId) {
  Ref<BagItem> cell = BagItem::create();
  cell->setItemId(itemId);
  cell->setIsShowName(false);
  cell->updateInfo();
  return cell;
}

std::string wearerText(const DBItem& piece) {
  // A negative id means that nobody wears the piece. A hero who cannot be found gives the same
  // empty text.
  const int64_t heroId = PlayerBags::GetItemExData(&piece, EEDT_HERO);
  const DBItem* hero = heroId < 0 ? nullptr : GetPlayer()->GetBagItemInAllHero(heroId);
  return hero ? localText(kTextWearer, itemName(static_cast<int>(hero->tableid()))) : std::string();
}

int enhanceLevelOf(const DBItem& piece) {
  return saturate(PlayerBags::GetItemExData(&piece, EEDT_ENHANCELEVEL));
}

bool EnhanceGoodsLayer::init(int type, Picked onPicked) {
  Layer::init();
  setSize(kLayerSize);
  // Called later without a test, so the caller must pass a real function.
  onPicked_ = std::move(onPicked);
  const auto menu = addMenu(this, kTabPriority, kTabZ);
  for (int row = kWeaponTab; const int tabType : kTypes) {
    // The tag carries the item type, by which showEnhanceGoods finds the tab to mark.
    tabs_.push_back(rows_.add<ToggleItem>(
        row++, menu, {.tag = tabType, .onTap = [this, tabType] { showEnhanceGoods(tabType); }}));
  }
  const auto ground = rows_.add(kGround);
  emptyNote_ = rows_.add(kEmptyNote, ground);
  list_ = ListView::create(
      {.size = kListSize, .entrySize = kEntryPitch, .priority = kListPriority, .across = 2},
      [this] { return static_cast<int>(pieceIds_.size()); },
      [this](Node& entry, int index) { fillEntry(entry, pieceIds_[index]); });
  addAt(*this, list_, ground->position());
  // Needs the tabs, the note and the list, so it comes after all of them. The notice is observed
  // last and repeats the type shown at that time.
  showEnhanceGoods(type);
  notices().observe(this, notice::kStateRead, [this] { showEnhanceGoods(type_); });
  return true;
}

void EnhanceGoodsLayer::showEnhanceGoods(int type) {
  type_ = type;
  for (const auto& tab : tabs_) tab->setIndex(tab->tag() == type);
  std::vector<uint64_t> ids;
  for (const DBItem& piece : GetPlayer()->getBag(EQUIP)->items()) {
    if (GetTable().item.row(static_cast<int>(piece.tableid())).type == type) ids.push_back(piece.id());
  }
  emptyNote_->setVisible(ids.empty());
  // With the same ids in the same order, only what the entries show can have changed, such as a
  // level or a wearer, so a refresh will do. Any other result replaces the ids before the reload,
  // since the list's callbacks read them.
  if (ids == pieceIds_) return list_->refresh();
  pieceIds_ = std::move(ids);
  list_->reload();
}

void EnhanceGoodsLayer::fillEntry(Node& entry, uint64_t pieceId) {
  const DBItem* piece = GetPlayer()->GetBagItem(EQUIP, pieceId);
  // The id can outlive its piece until the next notice; the entry then stays empty.
  if (!piece) return;
  const int itemId = static_cast<int>(piece->tableid()), level = enhanceLevelOf(*piece);
  const auto node = Node::create();
  node->setSize(kEntrySize);
  addAt(entry, node, {0, kEntryPitch.height / 2}, {0, 0.5});
  addAt(*node, createIconSprite(kEntryGroundIcon), {0, kEntrySize.height / 2}, {0, 0.5});
  addAtRow(kCellPlace, node, createPieceCell(itemId));
  rows_.add(kValues, node,
            {.text = localText(kTextPiece, itemName(itemId), level, GetEquipAttrUTF8(itemId, level, false))});
  if (const std::string wearer = wearerText(*piece); !wearer.empty())
    rows_.add(kWearer, node, {.text = wearer});
  // Captures the id and not the pointer, which may no longer hold by the time of the tap.
  rows_.add(kPick, node, {.onTap = [this, pieceId] { clickEnhanceButton(pieceId); }});
}

void EnhanceGoodsLayer::clickEnhanceButton(uint64_t pieceId) {
  if (const DBItem* piece = GetPlayer()->GetBagItem(EQUIP, pieceId)) onPicked_(*piece);
}

}  // namespace game

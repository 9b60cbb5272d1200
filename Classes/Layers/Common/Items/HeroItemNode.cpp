/*
 * Shows a hero as a bag cell and lays marks over it that switch on and off independently. `init`
 * copies the item and draws the cell once, so later changes to the item do not reach the node. The
 * mark setters share `showMark`, which tells the marks apart by child tags that must differ from
 * each other and from `kCellTag`.
 */
#include "Classes/Layers/Common/Items/HeroItemNode.h"

#include "Classes/Layers/Common/Items/BagItem.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/PlayerBags.h"

namespace game {
namespace {

struct Mark {
  int row, tag;
};
constexpr Mark kInBattle{HeroItemNode::kInBattleMark, 4}, kLeading{HeroItemNode::kLeadingMark, 5},
    kStrongest{HeroItemNode::kStrongestMark, 6}, kSelected{HeroItemNode::kSelectedMark, 7},
    kGuarding{HeroItemNode::kGuardingMark, 8};

void showMark(engine::Node& hero, Mark mark, bool on) {
  // Removing first keeps a repeated switch-on from stacking a second mark, and is all that
  // switching off needs.
  hero.removeChild(mark.tag);
  if (on) Rows(&hero).add(mark.row, {.tag = mark.tag});
}

}  // namespace

bool HeroItemNode::init(const DBItem* item) {
  if (!item) return false;
  item_ = *item;
  const auto cell = BagItem::create();
  cell->setItemId(static_cast<int>(item->tableid()));
  cell->setBagId(HERO);
  cell->setLevel(saturate(PlayerBags::GetItemExData(item, HEDT_LEVEL)));
  cell->updateInfo();
  add(cell, 0, kCellTag);
  setSize(cell->size());
  return true;
}

void HeroItemNode::setBattleTag(bool on) { showMark(*this, kInBattle, on); }
void HeroItemNode::setDefTag(bool on) { showMark(*this, kLeading, on); }
void HeroItemNode::setStrongTag(bool on) { showMark(*this, kStrongest, on); }
void HeroItemNode::setSelTag(bool on) { showMark(*this, kSelected, on); }
void HeroItemNode::setGuardTag(bool on) { showMark(*this, kGuarding, on); }

}  // namespace game

/*
 * Adds tap handling to the item tile. `onTouchBegan` claims a touch that hits the tile, and
 * `onTouchEnded` decides whether it was a tap, then calls the handler or, without one, `showInfo`.
 * Leaving the scene also closes the item details.
 */
#include "Classes/Layers/Common/Items/ItemNodeWithTouch.h"

#include "Classes/Core/Hooks/Bag.h"
#include "Classes/Core/Hooks/Hero.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "engine/ui/TableView.h"

namespace game {
namespace {

using namespace engine;

constexpr float kFarthestSlip = 5;
constexpr int kItemDetailsPriority = -300;
constexpr Point kItemDetailsPlace{480, 300};

}  // namespace

bool ItemNodeWithTouch::init(int itemId, int touchPriority, int count, int heroLevel, bool inCell) {
  heroLevel_ = heroLevel;
  inCell_ = inCell;
  setTouchPriority(touchPriority);
  setTouch(TouchMode::Single);
  return ItemNode::init(itemId, count);
}

Ref<Node> ItemNodeWithTouch::showInfo(int itemId, int heroLevel) {
  const itemRecord* item = GetTable().item[itemId];
  // An unknown id and an item of negative type open nothing.
  if (!item || item->type < 0) return nullptr;
  if (item->type == HEROITEM) {
    hook::showHeroDetails(itemId, heroLevel);
    hook::closeItemDetails();
    return nullptr;
  }
  Ref<Node> details = hook::createItemDetails(itemId, kItemDetailsPriority);
  if (!details) return nullptr;
  details->setAnchor({0.5, 0.5});
  details->setPosition(kItemDetailsPlace);
  showOnScene(details, scene_z::kItemDetails, scene_tag::kItemDetails);
  return details;
}

void ItemNodeWithTouch::setTarget(const Object* target, Handler handler) {
  // A null target or an empty handler clears the old one, so that taps open the details again.
  handler_ = target && handler ? Handler(guard(target, std::move(handler))) : nullptr;
}

void ItemNodeWithTouch::onExit() {
  hook::closeItemDetails();
  ItemNode::onExit();
}

bool ItemNodeWithTouch::onTouchBegan(Touch& touch) {
  if (!isHitAt(touch.location)) return false;
  tap_.begin();
  return true;
}

void ItemNodeWithTouch::onTouchEnded(Touch& touch) {
  // `tap_.end()` stands first so that it runs on each release, even one that is then rejected for
  // its place. The finger must lift over the tile and at most 5 units from where it went down, so
  // a drag is no tap.
  if (!tap_.end() || !isHitAt(touch.location) || touch.location.distanceTo(touch.start) > kFarthestSlip)
    return;
  // The row is stored before the handler runs, which can therefore already read it.
  if (inCell_) chooseFightFriend();
  if (handler_)
    handler_(*this);
  else
    showInfo(getItemId(), heroLevel_);
}

void ItemNodeWithTouch::chooseFightFriend() const {
  // The tile may lie at any depth in its cell, so the search climbs to the nearest one. Without a
  // cell the choice stays as it was.
  for (const Node* above = parent(); above; above = above->parent()) {
    if (const auto* cell = as<TableCell>(above)) {
      GetPlayer()->selectedFightFriend = cell->row();
      return;
    }
  }
}

}  // namespace game

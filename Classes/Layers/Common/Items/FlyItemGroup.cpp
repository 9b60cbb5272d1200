/*
 * Sends copies of pushed icons along a curve to the place on the screen where their kind of item
 * is kept. Each entry refers weakly to its source node; `calLocation` turns that into a start
 * point, scale and anchor, and `flyItem` puts a new node there on the shared layer, so the source
 * itself never moves. The capture has to come before the flight, because `flyItem` reads only
 * captured values. Entries stay in the group after flying, until they are cleared.
 */
#include "Classes/Layers/Common/Items/FlyItemGroup.h"

#include <algorithm>

#include "Classes/Core/SoundSystem.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Items/FlyItemLayer.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Items/ItemNode.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "DataContract.pb.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

constexpr double kFlightSeconds = 1;
constexpr float kShrinking = 0.5f;

// Where a kind of item flies to, and how.
struct Flight {
  int itemId;
  int targetRow;
  // The icon alone, without a tile.
  bool bare = false;
  int sound = SoundSystem::kNoSound;
};
constexpr Flight kToBag{ItemNode::kNone, 10083};
constexpr Flight kFlights[] = {{PDT_MONEY, 10085, true, 185}, {PDT_GOLD, 10089, true, 186},
                               {PDT_PHYSICAL, 10084},         {PDT_EXPERIENCE, 10088},
                               {PDT_TOTALRECHARGE, 10127},    {PDT_WOOD, 10086, true, 183},
                               {PDT_STONE, 10087, true, 184}, {PDT_BUILDERPHYSICAL, 10128, true}};

// An id that is not in the table gets `kToBag`: the bag's target row, a full tile and no sound.
const Flight& flightOf(int itemId) {
  const Flight* flight = std::ranges::find(kFlights, itemId, &Flight::itemId);
  return flight == std::end(kFlights) ? kToBag : *flight;
}

// Both control points share the middle x, so the path leaves and arrives horizontally. From (100,
// 600) to (500, 200) they are (300, 600) and (300, 200).
Action flightFrom(Point start, Point end) {
  const float middle = (start.x + end.x) / 2;
  return act::together{act::curveTo(kFlightSeconds, {middle, start.y}, {middle, end.y}, end),
                       act::scaleBy(kFlightSeconds, kShrinking)};
}

}  // namespace

void FlyItemGroup::pushItem(int itemId, Node* source, int tag) {
  items_.push_back({.tag = tag, .itemId = itemId, .source = source});
}

void FlyItemGroup::pushItemByAward(int awardId, Node* source) {
  for (const int itemId : GetTable().award.row(awardId).awardItem) {
    // The id doubles as the tag, so if a row names an item twice, a search by tag reaches only the
    // first entry.
    if (itemId >= 0) pushItem(itemId, source, itemId);
  }
}

FlyItemGroup::ItemInfo* FlyItemGroup::findItemByTag(int tag) {
  const auto item = std::ranges::find(items_, tag, &ItemInfo::tag);
  return item == items_.end() ? nullptr : &*item;
}

void FlyItemGroup::setItemLoction(int tag, Node* source) {
  if (ItemInfo* item = findItemByTag(tag)) item->source = source;
}

void FlyItemGroup::setItemId(int tag, int itemId) {
  if (ItemInfo* item = findItemByTag(tag)) item->itemId = itemId;
}

void FlyItemGroup::calLocation(bool useScale) {
  for (ItemInfo& item : items_) {
    const Node* source = item.source.get();
    // A position is relative to the parent, so a source without one cannot be converted to the
    // screen.
    if (!source || !source->parent()) continue;
    item.start = source->parent()->toWorld(source->position());
    item.scale = useScale ? source->scaleX() : 1;
    item.anchor = source->anchor();
  }
}

void FlyItemGroup::flyAllItem() const {
  for (const ItemInfo& item : items_) flyItem(item);
}

void FlyItemGroup::flyItemByTag(int tag) {
  if (const ItemInfo* item = findItemByTag(tag)) flyItem(*item);
}

void FlyItemGroup::flyItem(const ItemInfo& item) {
  const itemRecord* row = GetTable().item[item.itemId];
  // An id without a table row, such as a negative one, ends here.
  if (!row) return;
  const Flight& flight = flightOf(item.itemId);
  const Ref<Node> copy =
      flight.bare ? Ref<Node>(createIconSprite(row->icon)) : Ref<Node>(ItemNode::create(row->id));
  if (!copy) return;
  copy->setScale(item.scale);
  addAt(*FlyItemLayer::shareFly(), copy, item.start, item.anchor);
  // The closing call removes the copy from the layer once the flight is over.
  copy->run(act::seq{flightFrom(item.start, UIComponent::GetUIPoint(flight.targetRow)),
                     act::call(&FlyItemLayer::onItemFlyEnd)});
  playSound(flight.sound);
}

}  // namespace game

/*
 * Builds a tile from stacked child nodes: ground, quality frame, icon and, from a count of 2 on, a
 * label. `init` looks the item up and hands its quality and icon to `drawTile`, while a hero's
 * tile starts as an empty node and is drawn afterwards. `setEnabled` finds the icon again by its
 * tag.
 */
#include "Classes/Layers/Common/Items/ItemNode.h"

#include "Classes/Core/RenderHelpers.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"

namespace game {
namespace {

using namespace engine;

constexpr Size kTileSize{92, 92};
constexpr Color kDisabledTint{166, 166, 166};
constexpr int kIconZ = 1, kCountZ = 2;
constexpr int kLeastCountShown = 2;
constexpr float kCountFontSize = 25;
// From the lower right corner.
constexpr Point kCountMargin{7, 2};

// Counts below 100,000 are passed on whole; from there on they are cut to units of 10,000, so
// 259,999 gives 25. At 1,000,000 only the text pattern changes: 1,234,567 gives 123.
std::string countText(int count) {
  constexpr int kTenThousand = 10'000, kLargeCount = 100'000, kHugeCount = 1'000'000;
  if (count < kLargeCount) return formatText(localText("wan3"), count);
  return formatText(localText(count < kHugeCount ? "wan2" : "wan1"), count / kTenThousand);
}

}  // namespace

Ref<ItemNode> ItemNode::createWithHeroId(int heroId) {
  Ref<ItemNode> tile = create(kNone);
  if (const heroRecord* hero = GetTable().hero[heroId])
    tile->drawTile(hero->grade + 1, createFittedIcon(hero->itemIcon));
  return tile;
}

bool ItemNode::init(int itemId, int count) {
  itemId_ = itemId;
  count_ = count;
  const itemRecord* item = GetTable().item[itemId];
  if (!item) return true;
  drawTile(item->quality, createItemIcon(itemId));
  if (count >= kLeastCountShown) drawCount();
  return true;
}

void ItemNode::setEnabled(bool enabled) {
  enabled_ = enabled;
  // The flag is kept even when there is no icon to tint, as in a tile with an unknown id.
  if (auto* icon = child<Sprite>(kIconTag)) icon->setColor(enabled ? Color() : kDisabledTint);
}

void ItemNode::drawTile(int quality, Node* icon) {
  const ItemFrames frames;
  setSize(kTileSize);
  addAt(*this, frames.sprite(ItemFrames::kGround), {}, {});
  addAt(*this, frames.qualityFrame(quality), kTileSize.center());
  addAt(*this, icon, kTileSize.center(), {0.5, 0.5}, kIconZ, kIconTag);
}

void ItemNode::drawCount() {
  const auto label = Label::create(
      countText(count_), {.font = getDefaultFont(), .size = kCountFontSize, .outline = kInkOutline});
  // The margin is kept on both sides, which leaves 92 - 2 * 7 = 78 for the text.
  shrinkToFit(*label, kTileSize.width - 2 * kCountMargin.x);
  addAt(*this, label, {kTileSize.width - kCountMargin.x, kCountMargin.y}, {1, 0}, kCountZ);
}

}  // namespace game

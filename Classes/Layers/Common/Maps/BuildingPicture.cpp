/*
 * Turns rows of the building table into pictures, looping animations and effect sprites. A
 * building row names a row of the look table by its `resId`, and that row holds the picture, the
 * animation strip and the groups of effects. `createBuildingSprite` makes a new sprite and
 * `showBuildingOn` changes an existing one, both through `addBuildingEffects`; `standOnFootprint`
 * then fits a sprite to its cells.
 */
#include "Classes/Layers/Common/Maps/BuildingPicture.h"

#include <algorithm>

#include "Classes/Core/Global.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "DataContract.pb.h"
#include "engine/draw/DrawActions.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

constexpr int kEffectZ = 1000;
constexpr float kScaleUnit = 10000;

const buildingresRecord& lookOf(int tableId) {
  return GetTable().buildingLook.row(GetTable().building.row(tableId).resId);
}

void addEffect(Sprite& sprite, const buildingresRecord& look, int group) {
  const std::string_view strip = look.effectImage[group];
  if (strip.empty()) return;
  const int frames = look.effectFrames[group], columns = look.effectColumns[group];
  const Ref<Sprite> effect = global().getFirstLittleImage(strip, frames, columns, look.effectScale[group]);
  if (!effect) return;
  const Ref<Animation> animation = stripAnimation(strip, frames, columns, look.effectDelay[group], false);
  if (!animation) return;
  // The group number serves as the tag, by which `addBuildingEffects` finds and removes the effect
  // later. The offsets place the effect's upper left corner.
  addAt(sprite, effect, {look.effectX[group], look.effectY[group]}, {0, 1}, kEffectZ, group);
  effect->run(act::forever(act::play(animation)));
}

}  // namespace

Ref<Picture> buildingPicture(int tableId) { return pictures().get(lookOf(tableId).picture); }

void addBuildingEffects(Sprite* sprite, int resId) {
  if (!sprite) return;
  const buildingresRecord& look = GetTable().buildingLook.row(resId);
  if (const std::string_view strip = look.animation; !strip.empty()) {
    if (const auto animation = stripAnimation(strip, look.animFrames, look.animColumns, look.animDelay, true))
      sprite->run(act::forever(act::play(animation)));
  }
  for (int group = 0; group < std::ssize(look.effectImage); ++group) {
    // The old effect goes even when the new look has none in this group; otherwise smoke of the
    // former building would stay.
    sprite->removeChild(group);
    addEffect(*sprite, look, group);
  }
}

void showBuildingOn(Sprite& sprite, int tableId) {
  sprite.setPicture(buildingPicture(tableId));
  // The former building's animation loops forever and would go on changing the picture, so it is
  // stopped before the new one starts.
  sprite.stopActions();
  addBuildingEffects(&sprite, GetTable().building.row(tableId).resId);
}

Ref<Sprite> createBuildingSprite(int tableId) {
  Ref<Sprite> sprite = Sprite::create(buildingPicture(tableId));
  addBuildingEffects(sprite, GetTable().building.row(tableId).resId);
  return sprite;
}

int footprintCells(int tableId) {
  return std::clamp<int>(GetTable().building.row(tableId).size, 1, MaxCityRow);
}

void standOnFootprint(Sprite& sprite, int tableId) {
  const float side = kCityCell * footprintCells(tableId);
  // The width decides the scale, and the look's own scale is in ten-thousandths. With 3 cells the
  // side is 144; a picture 200 wide with a scale of 12000 gets 144 / 200 * 1.2 = 0.864.
  if (sprite.size().width > 0)
    sprite.setScale(side / sprite.size().width * (lookOf(tableId).scale / kScaleUnit));
  // A `BT_ITEM` stands with the middle of its lower edge on the middle of the footprint's; the
  // others put their lower right corner on the footprint's.
  const float across = GetTable().building.row(tableId).buildType == BT_ITEM ? 0.5f : 1;
  sprite.setAnchor({across, 0});
  sprite.setPosition({side * across, 0});
}

Ref<Animation> stripAnimation(std::string_view path, int frameCount, int columns, float delay, bool cache) {
  // A cached animation wins, and the frame count, columns and delay passed in are then ignored.
  const Ref<Animation> cached = animations().get(path);
  return cached ? cached : global().createAnimateByImage(path, frameCount, columns, delay, cache);
}

}  // namespace game

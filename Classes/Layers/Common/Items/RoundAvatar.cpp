#include "Classes/Layers/Common/Items/RoundAvatar.h"

#include "Classes/Core/RenderHelpers.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"

namespace game {

engine::Ref<engine::Sprite> createRoundPortrait(int iconId, float scale) {
  constexpr int kIconMask = 2471;
  const engine::Ref<engine::Sprite> mask = createIconSprite(kIconMask), face = createIconSprite(iconId);
  if (!mask || !face) return nullptr;
  // It is cut at the size in which it is shown, so that it stays sharp.
  mask->setScale(scale);
  stretchTo(*face, mask->size() * scale);
  return maskedSpriteWithSprite(face, mask);
}

engine::Ref<engine::Sprite> createRoundAvatar(int itemId) {
  const itemRecord* card = GetTable().item.find(itemId);
  return card && card->bag >= 0 ? createRoundPortrait(card->icon) : nullptr;
}

}  // namespace game

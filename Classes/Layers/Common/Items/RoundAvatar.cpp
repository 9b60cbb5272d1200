#include "Classes/Layers/Common/Items/RoundAvatar.h"

#include "Classes/Core/RenderHelpers.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"

namespace game {

engine::Ref<engine::Sprite> createRoundAvatar(int itemId) {
  constexpr int kIconMask = 2471;
  const itemRecord* card = GetTable().item.find(itemId);
  if (!card || card->bag < 0) return nullptr;
  const engine::Ref<engine::Sprite> mask = createIconSprite(kIconMask), face = createIconSprite(card->icon);
  if (!mask || !face) return nullptr;
  stretchTo(*face, mask->size());
  return maskedSpriteWithSprite(face, mask);
}

}  // namespace game

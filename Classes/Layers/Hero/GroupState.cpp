/*
 * Keeps one program-wide record of what is chosen on the hero screen, and weeds out cards that are
 * gone or no longer usable.
 */
#include "Classes/Layers/Hero/GroupState.h"

#include <algorithm>

#include "Classes/Layers/Hero/HeroItems.h"

namespace game {

GroupState& groupState() {
  static GroupState state;
  return state;
}

bool GroupState::isMaterial(int64_t id) const {
  return std::ranges::find(L_qianghua, id) != L_qianghua.end();
}

int GroupState::offeredExperience() const {
  // Summed in 64 bits, so that the total doesn't wrap before saturate limits it.
  int64_t sum = 0;
  for (const int64_t id : L_qianghua) sum += GetProvideExp(ownHero(id));
  return saturate(sum);
}

void GroupState::clearTarget() {
  qianghua_hero = kNone;
  shownProgress.reset();
}

void GroupState::clearStrengthening() {
  clearTarget();
  L_qianghua.clear();
}

void GroupState::dropVanished() {
  const auto isUsable = [](int64_t id) {
    const DBItem* card = GetPlayer()->GetBagItem(HERO, id);
    return card && mayBeUsedUp(*card);
  };
  if (!ownHero(qianghua_hero)) clearTarget();
  // Materials are looked up in the HERO bag alone. A card that has become the target also stops
  // being a material.
  std::erase_if(L_qianghua, [&](int64_t id) { return id == qianghua_hero || !isUsable(id); });
  if (!ownHero(jinjie_hero)) clearEvolution();
  if (!isUsable(jinjie_hero_stuff)) jinjie_hero_stuff = kNone;
}

}  // namespace game

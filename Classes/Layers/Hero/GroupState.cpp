#include "Classes/Layers/Hero/GroupState.h"

#include <algorithm>

#include "Classes/Layers/Hero/HeroItems.h"

namespace game {

GroupState& groupState() {
  static GroupState state;
  return state;
}

bool GroupState::isMaterial(int slot) const {
  return std::ranges::find(L_qianghua, slot) != L_qianghua.end();
}

int GroupState::offeredExperience() const {
  int64_t sum = 0;
  for (const int slot : L_qianghua) sum += GetProvideExp(HeroPlace{HERO, slot}.item());
  return saturate(sum);
}

void GroupState::clearTarget() {
  qianghua_hero = {};
  shownProgress.reset();
}

void GroupState::clearStrengthening() {
  clearTarget();
  L_qianghua.clear();
}

void GroupState::dropVanished() {
  if (!qianghua_hero.item()) clearTarget();
  std::erase_if(L_qianghua, [](int slot) { return !HeroPlace{HERO, slot}.item(); });
  if (!jinjie_hero.item()) clearEvolution();
  if (!jinjie_hero_stuff.item()) jinjie_hero_stuff = {};
}

}  // namespace game

// What the hero screen remembers. The screen itself is built anew after every change.
#pragma once

#include <optional>
#include <vector>

#include "Classes/Layers/Hero/GroupData.h"
#include "Classes/Object/Player/HeroValues.h"

namespace game {

struct GroupState {
  // The list. Order and filter last until the next sign-in.
  int now_sorttype = kUnsorted;
  int now_filter = kUnfiltered;
  GroupData now_GroupData;
  // The scroll offset that the next list starts with.
  std::optional<int> now_look_point;

  // Strengthening.
  HeroPlace qianghua_hero;
  // Slots of the hero bag, in the order in which they were chosen.
  std::vector<int> L_qianghua;
  // The icons of the materials just fed, until their show begins.
  std::vector<int> Old_L_qianghua;
  // What the target's card showed last; nothing for a new target.
  std::optional<HeroProgress> shownProgress;
  int last_uphero_count = 0;

  // Evolution.
  HeroPlace jinjie_hero, jinjie_hero_stuff;

  bool isMaterial(int slot) const;
  // The experience that all materials give together.
  int offeredExperience() const;
  void clearTarget();
  void clearStrengthening();
  void clearEvolution() { jinjie_hero = jinjie_hero_stuff = {}; }
  // Forgets the choices whose slots have been emptied.
  void dropVanished();
};

GroupState& groupState();

}  // namespace game

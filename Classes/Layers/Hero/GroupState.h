// What the hero screen remembers, also while it is closed. Heroes are chosen by id: slots change with every
// sorting.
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
  int64_t qianghua_hero = -1;
  // Cards of the hero bag, in the order in which they were chosen.
  std::vector<int64_t> L_qianghua;
  // The icons of the materials just fed, until their show begins.
  std::vector<int> Old_L_qianghua;
  // What the target's card showed last; nothing for a new target.
  std::optional<HeroProgress> shownProgress;
  int last_uphero_count = 0;

  // Evolution.
  int64_t jinjie_hero = -1, jinjie_hero_stuff = -1;

  bool isMaterial(int64_t id) const;
  // The experience that all materials give together.
  int offeredExperience() const;
  void clearTarget();
  void clearStrengthening();
  void clearEvolution() { jinjie_hero = jinjie_hero_stuff = -1; }
  // Forgets who is gone, and who can't be used up any more.
  void dropVanished();
};

GroupState& groupState();

}  // namespace game

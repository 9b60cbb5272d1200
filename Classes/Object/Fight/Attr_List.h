#pragma once

#include <vector>

#include "Classes/Object/Fight/FightMemory.h"

namespace game {

// The lasting bonuses that a unit has from its skills, relations and equipment.
class Attr_List {
 public:
  explicit Attr_List(FightMemory& memory) : bonuses_(&memory.lists) {}

  void add(const refattrRecord& modifier, int level) { bonuses_.push_back({&modifier, level}); }

  // What the bonuses add to one value; their shares are multiplied into `factor`.
  int Calculate(HeroDataType type, float& factor) const;

 private:
  struct Bonus {
    const refattrRecord* modifier;
    int level;
  };
  std::pmr::vector<Bonus> bonuses_;
};

}  // namespace game

#pragma once

#include <map>
#include <string>

#include "tools/fightrun/FightSeries.h"

namespace game::test {

// Tables and line-ups made up from a number: rough ground, big units, and any effect on any event, but no
// buff that breeds. The pinned digests depend on every draw made here.
struct RandomWorld {
  enum Richness { kPlain, kSkills, kSkillsAndPassives };
  static constexpr int kFight = 1;
  static constexpr int kStage = 1;

  RandomWorld(uint32_t number, Richness richness);

  void load() const;
  // The table files, with the line-up as heroes.pb, equipment.pb and friend.pb in text format.
  void writeTo(const std::string& folder) const;
  // With a star mode the friend joins.
  FightSeries series(int starMode = 0) const;

  // In the form of loadNamed, by table.
  std::map<TableBase*, std::string> rows;
  Lineup lineup;
  FriendInfo guest;
};

}  // namespace game::test

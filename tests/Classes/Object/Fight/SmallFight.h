#pragma once

// Fights small enough to work out by hand, and their records as a line of text.

#include <string>
#include <vector>

#include "Classes/Object/Fight/Fight_Base.h"

namespace game::test {

// Every hero has 800 hit points, DAMAGE and SPIRITS 100, EXPLOSIVE 10 and 3 moves, at any level.
enum TestHero {
  kSoldier = 1,  // troop 101, class 1, strikes its four neighbours
  kRider = 2,    // troop 102, class 3, likewise; of group 1
  kSage = 3,     // troop 105, class 9, likewise, with magic
  kArcher = 4,   // troop 104, class 5, strikes two cells away in a straight line
  kGiant = 5,    // a soldier of 2 by 2 cells
  kBandit = 6,   // a soldier whom stages place as an enemy
};
constexpr int kIdle = 0;  // an aiMode
constexpr int kNormalBuff = 99;
// Areas: the four neighbours and the centre; the whole field.
constexpr int kCross = 1;
constexpr int kEverywhere = 9;

struct Effect {
  int kind;
  int mask = kNone;
  std::vector<int> p;
};

constexpr int on(eBUFFEVENTTYPE event) { return 1 << event; }

// A row for loadNamed. It is permanent unless `columns` says otherwise.
std::string buffRow(int id, const std::vector<Effect>& effects, const std::string& columns = "duration=-1");

// Rows to add to the standard ones.
struct MoreRows {
  // Rows of signs with blanks between them: "." costs 1 move, "f" 2, "#" cannot be entered.
  std::string field = "..... ..... .....";
  // Further columns of fight 1.
  std::string fight = "maxRounds=5";
  std::string heroes, skills, buffs;
};
void loadSmallTables(const MoreRows& rows = {});

// Fight 1 with nobody on it yet. With seed 1 the first three hits have 98, 103 and 101 percent of their
// strength, and none is critical, doubled or missed.
class SmallFight : public Fight_Base {
 public:
  explicit SmallFight(uint32_t seed = 1) : Fight_Base((MyRandom::getInstance(seed), 1)) {}

  HeroFight& add(int heroId, GridPos pos, OwnerType owner, int aiMode = kAdvanceAndAttack);
  // From wherever the fight stands to the end of the player's next turns.
  void playPlayersTurns();
  void playRounds(int count);
  // How many draws have been made since seed 1.
  int draws() const;
};

// "1 hit 98 (1 die), 0 +7": whom, what, and in brackets what it caused.
std::string told(const BuffResults& list);
// The same for a turn, with "cast 5" and "to 1,2", and for all that a record holds.
std::string told(const HeroAction& action);
std::string told(const FightResult& record);

DBItem card(int tableId, const std::vector<int64_t>& exData, uint64_t id = 0);

}  // namespace game::test

#pragma once

#include <list>
#include <memory>
#include <optional>
#include <vector>

#include "Classes/Object/Fight/CascadeLimit.h"
#include "Classes/Object/Fight/Fight_Count.h"
#include "Classes/Object/Fight/HeroFight.h"
#include "Classes/Object/Fight/MyRandom.h"
#include "Classes/Object/Fight/Planner.h"
#include "Classes/Object/Fight/Terrain.h"

namespace game {

enum eFightState {
  kFightOpening = 0,
  kBetweenRounds = 1,
  kPlayerActs = 2,
  kEnemyActs = 3,
  kFriendsAct = 4,
  kRoundEnds = 5,
  kFightFinished = 6
};

// Which of a fight row's two origins a formation stands at.
enum AreaMode { kAlternativeArea = 0, kPlayerArea = 1 };

// A hero that is sent in between two rounds.
struct Reinforcement {
  int heroId;
  int level;
  GridPos pos;
  // Its card, for the skills that it has learned and what it wears; may be null.
  const DBItem* item = nullptr;
};

// The round-based simulation: a battlefield and its units, and the record of all that happens to them.
//
// A fight is a function of the tables, the line-ups and the seed that MyRandom::getInstance(seed) was given
// on this thread before the fight was made. Fight_PVE, Fight_Self and Fight_Star set one up; for any other
// kind, place the units, call begin() and step it with do_state().
class Fight_Base {
  // Declared first, because everything else lives in them.
  std::shared_ptr<FightMemory> memory_;
  RecordSpace recordSpace_;

 public:
  // An empty battlefield with the terrain and round limit of a row of the fight table.
  explicit Fight_Base(int fightId);
  Fight_Base(const Fight_Base&) = delete;
  virtual ~Fight_Base() = default;

  // Places the units of the fight's row.
  void Scene_Hero_Init(int levelBonus);
  // Places the first `maxCount` heroes of a formation.
  void Player_Hero_Init(const Lineup& lineup, OwnerType owner, AreaMode areaMode,
                        int maxCount = std::numeric_limits<int>::max());
  // Places a friend's hero; its position is a cell key, counted from the origin.
  void FriendsHeroInit(const FriendInfo& fightFriend, AreaMode areaMode, int friendPosition);
  // Null, and no unit, when the cell is taken or outside or the hero unknown.
  HeroFight* Add_Hero(int heroId, int level, GridPos pos, OwnerType owner, int aiMode = kAdvanceAndAttack);
  // The same for a row of the caller's own, which must outlast the fight.
  HeroFight* Add_Hero(const heroRecord& hero, int level, GridPos pos, OwnerType owner, int aiMode);
  // Gives the units of `owner` the bonuses of their relations.
  void InitRelation(OwnerType owner);
  // Ends the set-up: the player's relations, everybody's skills, and the record's list of units.
  void begin();

  // One step, or with `runToEnd` all that are left. Returns the new state.
  eFightState do_state(bool runToEnd);
  // A finished fight stays finished.
  void change_state(eFightState next);
  eFightState state() const { return state_; }
  bool finished() const { return state_ == kFightFinished; }
  bool won() const { return record.resulttype() == kFightWon; }
  // The number of the round being played.
  int roundCounter() const { return roundCounter_; }
  // It ended because the last round was over.
  bool timedOut() const { return timedOut_; }

  // A copy of the record with every required field, fit to be sent or stored.
  FightResult completeRecord() const;

  // Where reinforcements may be placed: free cells in the three columns at a side's own edge, row by row.
  std::vector<GridPos> GetFreeList() const;
  std::vector<GridPos> GetEnemyFreeList() const;
  // The living Player units.
  int GetSelfHeroCount() const;

  // Takes a unit off the battlefield, and ends the fight if that decides it.
  void die(HeroFight& unit, BuffResults& list);
  HeroFight* firstDeadAllyOf(const HeroFight& unit) const;

  FightMemory& memory() const { return *memory_; }

  // The units listed at the start lack HPMax and DeathFlag, and an undecided fight its ResultType.
  FightResult& record;
  MyRandom& random;
  Terrain terrain;
  // All units, the dead too, in the order in which they act.
  HeroList heroes;
  Fight_Count fightCount;
  CascadeLimit cascade;

 protected:
  // Steps on to the next pause between rounds, or to the end.
  eFightState playToNextStop();
  // Adds a unit between rounds, complete with skills and equipment, and lists it in the coming round.
  HeroFight* join(const Reinforcement& hero, OwnerType owner, const Lineup& lineup);
  // Ends the fight if the death of `fallen` decides it.
  virtual void decide(const HeroFight& fallen);
  void declareVictory();
  void declareDefeat();

  // Null before the first round.
  Round* currentRound = nullptr;

 private:
  void placeBosses(int levelBonus);
  void placeSlot(const IntList& candidates, const IntLists& positions, int levelBonus);
  void placeStageUnit(int heroId, int64_t level, const IntList& position);
  std::optional<GridPos> formationCell(AreaMode areaMode, int64_t position) const;
  std::vector<GridPos> freeCellsFrom(int firstColumn) const;

  void step();
  void open();
  void openRound();
  void do_action_by_ai(OwnerType owner, BuffResults& roundBegin,
                       google::protobuf::RepeatedPtrField<HeroAction>& actions);
  void endRound();

  const fightRecord& row_;
  std::pmr::list<HeroFight> units_;
  Planner planner_;
  eFightState state_ = kFightOpening;
  int roundCounter_ = 1;
  bool timedOut_ = false;
};

}  // namespace game

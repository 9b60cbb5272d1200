/*
 * Sets up a fight, plays it round by round and writes its record. The first units are placed
 * before begin(), which applies relations and skills and lists them. Then step() walks through the
 * states: the opening, and in each round a pause, the friends, the player, the enemies and the
 * round's end. Events and turns write into the current round of the record. Deaths come in through
 * die(), which decides the fight once a side has nobody left; after that the state can't change.
 * `heroes` keeps the units in joining order, the dead included.
 */
#include "Classes/Object/Fight/Fight_Base.h"

#include "Classes/Object/Fight/BuffEvents.h"
#include "Classes/Object/Fight/Buff_Operation.h"
#include "Classes/Object/Fight/HeroFormulas.h"
#include "Classes/Object/Fight/Turn.h"

namespace game {
namespace {
constexpr int kPlacementColumns = 3;
// The row of the movement table that says on which terrain a reinforcement may be placed.
constexpr int kPlacementClass = 0;
constexpr int kNoDeathFlag = -1;
constexpr int kDeathBuffId = 0;
constexpr int kPercent = 100;

// The record's `heroid` is the unit's index in this fight; the id from the hero table goes into
// `dataid`.
void describe(HeroFight& unit, HeroInfo& info) {
  info.set_heroid(unit.heroIndex);
  info.set_dataid(unit.heroId());
  info.set_row(unit.pos.row);
  info.set_col(unit.pos.col);
  info.set_hp(unit.GetDataValue(HP));
  info.set_owner(unit.owner);
  info.set_level(unit.GetDataValue(LEVEL));
}

// A list of one number stands for "no position".
bool isPosition(const IntList& numbers) { return numbers.size() >= 2; }

// The list must not be empty; the callers test that before they draw.
template <class List>
const auto& drawFrom(const List& list, MyRandom& random) {
  return list[random.below(std::ssize(list))];
}
}  // namespace

// The record lies in the space of recordSpace_, which borrows from memory_, so these three must be
// initialized in this order.
Fight_Base::Fight_Base(int fightId)
    : memory_(FightMemory::ofThisThread()),
      recordSpace_(*memory_),
      record(recordSpace_.newRecord()),
      random(MyRandom::getInstance()),
      terrain(*memory_),
      heroes(&memory_->lists),
      row_(GetTable().fight.row(fightId)),
      units_(&memory_->lists),
      planner_(terrain, *memory_) {
  record.set_fightid(fightId);
  terrain.build(row_.terrain);
}

// ---- Set-up

HeroFight* Fight_Base::Add_Hero(int heroId, int level, GridPos pos, OwnerType owner, int aiMode) {
  const heroRecord* hero = terrain.isFree(pos) ? GetTable().hero[heroId] : nullptr;
  return hero ? Add_Hero(*hero, level, pos, owner, aiMode) : nullptr;
}

// The index given here is the unit's place in `heroes` and its id in the record, so units must not
// be removed or reordered. `heroes` stores addresses of elements of units_, which must therefore
// stay put as that container grows.
HeroFight* Fight_Base::Add_Hero(const heroRecord& hero, int level, GridPos pos, OwnerType owner, int aiMode) {
  if (!terrain.isFree(pos)) return nullptr;
  const int heroIndex = static_cast<int>(heroes.size());
  HeroFight& unit = units_.emplace_back(*this, hero, level, heroIndex, pos, owner, aiMode);
  heroes.push_back(&unit);
  terrain.occupy(unit);
  fightCount.countJoining(unit);
  return &unit;
}

void Fight_Base::Scene_Hero_Init(int levelBonus) {
  placeBosses(levelBonus);
  for (size_t slot = 0; slot < row_.slotHeroes.size(); ++slot) {
    placeSlot(row_.slotHeroes[slot], row_.slotPositions[slot], levelBonus);
  }
}

// Draws the first boss's position, then one level for both bosses, then the second boss's
// position. A drawn level of 11 with a bonus of 5 places both at 16. Without a first boss the
// second is not tried either.
void Fight_Base::placeBosses(int levelBonus) {
  if (row_.boss1 == kNone || row_.boss1Positions.empty()) return;
  const IntList& position = drawFrom(row_.boss1Positions, random);
  const int64_t level = random.between(row_.bossLevelMin, row_.bossLevelMax) + levelBonus;
  placeStageUnit(row_.boss1, level, position);
  if (row_.boss2 == kNone || row_.boss2Positions.empty()) return;
  placeStageUnit(row_.boss2, level, drawFrom(row_.boss2Positions, random));
}

// The draws are hero, position, level, in that order. A drawn kNone leaves the slot empty and uses
// no further draws.
void Fight_Base::placeSlot(const IntList& candidates, const IntLists& positions, int levelBonus) {
  const int heroId = candidates.empty() ? kNone : drawFrom(candidates, random);
  if (heroId == kNone || positions.empty()) return;
  const IntList& position = drawFrom(positions, random);
  if (!isPosition(position)) return;
  placeStageUnit(heroId, random.between(row_.slotLevelMin, row_.slotLevelMax) + levelBonus, position);
}

void Fight_Base::placeStageUnit(int heroId, int64_t level, const IntList& position) {
  if (!isPosition(position)) return;
  Add_Hero(heroId, saturate(level), {position[0], position[1]}, ownerOnStage(GetTable().hero.row(heroId)));
}

// The stored position is an offset from the area's origin: 10002 means row 1, column 2, so with an
// origin of {2, 5} the unit stands at {3, 7}. The sums are made in 64 bits and saturated, so a
// wild position can't overflow.
std::optional<GridPos> Fight_Base::formationCell(AreaMode areaMode, int64_t position) const {
  const IntList& origin = areaMode == kPlayerArea ? row_.playerOrigin : row_.altOrigin;
  if (!isPosition(origin)) return std::nullopt;
  const GridPos offset = cellOfKey(position);
  return GridPos{saturate(int64_t{origin[0]} + offset.row), saturate(int64_t{origin[1]} + offset.col)};
}

// `maxCount` limits the cards looked at, not the units placed: a card whose cell is taken still
// uses up one of them.
void Fight_Base::Player_Hero_Init(const Lineup& lineup, OwnerType owner, AreaMode areaMode, int maxCount) {
  for (int i = 0; i < std::min(lineup.heroes.items_size(), maxCount); ++i) {
    const DBItem& card = lineup.heroes.items(i);
    const std::optional<GridPos> pos = formationCell(areaMode, itemExData(card, HEDT_POSITION));
    const int level = levelOf(card);
    HeroFight* unit = pos ? Add_Hero(linkedId(tableIdOf(card)), level, *pos, owner) : nullptr;
    if (!unit) continue;
    unit->Modify_Skill(card, level);
    unit->InitEquipByHero(lineup, card, kNone);
  }
}

void Fight_Base::FriendsHeroInit(const FriendInfo& fightFriend, AreaMode areaMode, int friendPosition) {
  const DBItem& card = fightFriend.hero();
  const std::optional<GridPos> pos = formationCell(areaMode, friendPosition);
  const int level = levelOf(card);
  HeroFight* unit = pos ? Add_Hero(tableIdOf(card), level, *pos, Friend) : nullptr;
  if (!unit) return;
  unit->Modify_Skill(card, level);
  for (int slot : kEquipmentSlots) {
    if (const DBItem* piece = wornByFriend(fightFriend, slot)) {
      unit->InitEquipByEquip(tableIdOf(*piece), itemExNumber(*piece, EEDT_ENHANCELEVEL));
    }
  }
}

void Fight_Base::InitRelation(OwnerType owner) {
  for (HeroFight* unit : heroes) {
    if (unit->owner == owner) unit->InitRelation(owner);
  }
}

// The units are described last, so that the opening list holds their values as they are after
// relations and skills.
void Fight_Base::begin() {
  InitRelation(Player);
  for (HeroFight* unit : heroes) unit->InitSkill();
  for (HeroFight* unit : heroes) describe(*unit, *record.add_herolist());
}

// ---- Reinforcements

HeroFight* Fight_Base::join(const Reinforcement& hero, OwnerType owner, const Lineup& lineup) {
  // Joining is possible only in the pause between rounds. By then currentRound is already the
  // round about to be played, and the newcomer is listed there instead of in the opening list.
  HeroFight* unit = state_ == kBetweenRounds ? Add_Hero(hero.heroId, hero.level, hero.pos, owner) : nullptr;
  if (!unit) return nullptr;
  if (hero.item) {
    unit->Modify_Skill(*hero.item, hero.level);
    unit->InitEquipByHero(lineup, *hero.item, hero.level);
  }
  unit->InitSkill();
  unit->InitRelation(owner);
  HeroInfo& info = *currentRound->add_herolist();
  describe(*unit, info);
  info.set_hpmax(unit->GetDataValue(MAXHP));
  info.set_deathflag(kNoDeathFlag);
  return unit;
}

// Looks at three columns from `firstColumn` and leaves out the top and bottom rows. A cell
// qualifies when it is free and the placement row of the movement table has a cost other than
// kNone for its terrain.
std::vector<GridPos> Fight_Base::freeCellsFrom(int firstColumn) const {
  const auto& costs = GetTable().movement.row(kPlacementClass).moveCost;
  std::vector<GridPos> cells;
  for (int row = 1; row < terrain.rows() - 1; ++row) {
    for (int col = firstColumn; col < firstColumn + kPlacementColumns; ++col) {
      // As size_t a negative type becomes huge and fails the size test below, so it is never used
      // as an index.
      const auto type = static_cast<size_t>(terrain.terrainTypeAt({row, col}));
      if (terrain.isFree({row, col}) && type < costs.size() && costs[type] != kNone)
        cells.push_back({row, col});
    }
  }
  return cells;
}

// The last three columns: on a field of 12 columns these are 9 to 11.
std::vector<GridPos> Fight_Base::GetFreeList() const {
  return freeCellsFrom(terrain.columns() - kPlacementColumns);
}

std::vector<GridPos> Fight_Base::GetEnemyFreeList() const { return freeCellsFrom(0); }

int Fight_Base::GetSelfHeroCount() const {
  return static_cast<int>(std::ranges::count_if(
      heroes, [](const HeroFight* unit) { return unit->owner == Player && !unit->dead; }));
}

// ---- Rounds

eFightState Fight_Base::do_state(bool runToEnd) {
  do {
    step();
  } while (runToEnd && !finished());
  return state_;
}

// The step comes before the test, so a call made in the pause plays one whole round up to the next
// pause. The first call only opens the fight.
eFightState Fight_Base::playToNextStop() {
  do {
    step();
  } while (state_ != kBetweenRounds && !finished());
  return state_;
}

// A finished fight stays finished. Thus step() can ask for the next state after each action
// without checking whether that action has ended the fight.
void Fight_Base::change_state(eFightState next) {
  if (!finished()) state_ = next;
}

void Fight_Base::step() {
  switch (state_) {
    case kFightOpening:
      open();
      return change_state(kBetweenRounds);
    case kBetweenRounds:
      return change_state(kFriendsAct);
    case kFriendsAct:
      do_action_by_ai(Friend, *currentRound->mutable_roundbegin1(), *currentRound->mutable_actionlist1());
      return change_state(kPlayerActs);
    case kPlayerActs:
      do_action_by_ai(Player, *currentRound->mutable_roundbegin2(), *currentRound->mutable_actionlist2());
      return change_state(kEnemyActs);
    case kEnemyActs:
      do_action_by_ai(Enemy, *currentRound->mutable_roundbegin3(), *currentRound->mutable_actionlist3());
      return change_state(kRoundEnds);
    case kRoundEnds:
      return endRound();
    case kFightFinished:
      return;
  }
}

// All units get their opening event before the first aura is laid, so auras meet units whose
// opening buffs have already reacted.
void Fight_Base::open() {
  BuffResults& list = *record.mutable_fightstartlist();
  for (HeroFight* unit : heroes) Fight_Begin(list, *unit);
  for (HeroFight* unit : heroes) Buff_Operation::layAuras(list, *unit);
  openRound();
}

void Fight_Base::openRound() {
  cascade.newRound();
  currentRound = record.add_roundlist();
  currentRound->set_currentround(roundCounter_);
}

void Fight_Base::do_action_by_ai(OwnerType owner, BuffResults& roundBegin,
                                 google::protobuf::RepeatedPtrField<HeroAction>& actions) {
  // The whole side gets its round-begin events before its first unit acts.
  for (HeroFight* unit : heroes) {
    if (unit->owner == owner && !unit->dead) Round_Begin(roundBegin, *unit);
  }
  for (HeroFight* unit : heroes) {
    // A round-begin event or an earlier turn may have decided the fight or killed a unit of this
    // side, so both are checked anew before each turn.
    if (finished()) return;
    if (unit->owner != owner || unit->dead || unit->acted) continue;
    takeTurn(*unit, planner_, *actions.Add());
  }
}

void Fight_Base::endRound() {
  // Runs over both sides in joining order; a unit killed by an earlier unit's round-end event gets
  // none of its own.
  for (HeroFight* unit : heroes) {
    if (!unit->dead) Round_End(*currentRound->mutable_roundend(), *unit);
  }
  for (HeroFight* unit : heroes) unit->acted = false;
  change_state(kBetweenRounds);
  // Compares the old counter and then raises it: with a maximum of 20, the end of round 19 opens
  // round 20, and the end of round 20 runs out of time, which counts as a defeat.
  if (roundCounter_++ < row_.maxRounds) {
    openRound();
  } else if (!finished()) {
    timedOut_ = true;
    declareDefeat();
  }
}

// ---- Deaths and the decision

void Fight_Base::die(HeroFight& unit, BuffResults& list) {
  // The dead flag must be set before decide(), which counts the living by it. The entry is written
  // first too, so the death is on record before the outcome.
  unit.deathPos = unit.pos;
  unit.dead = true;
  terrain.vacate(unit);
  fightCount.countDeath(unit);
  addEntry(list, unit.heroIndex, kDeathBuffId, HT_DIE);
  decide(unit);
}

void Fight_Base::decide(const HeroFight&) {
  bool playerSideLives = false;
  bool enemyLives = false;
  for (const HeroFight* unit : heroes) {
    if (!unit->dead) (onPlayerSide(unit->owner) ? playerSideLives : enemyLives) = true;
  }
  // If nobody is left on either side, the fight finishes here without a result, and
  // completeRecord() reports it as lost.
  if (playerSideLives && enemyLives) return;
  change_state(kFightFinished);
  if (playerSideLives) declareVictory();
  if (enemyLives) declareDefeat();
}

void Fight_Base::declareVictory() {
  change_state(kFightFinished);
  record.set_resulttype(kFightWon);
  fightCount.values[Fight_Count::kVictoryRound] = roundCounter_;
  // The lowest share of hit points is noted only while the kFallen count is 0. It covers Player
  // units and not Friend ones: shares of 80 and 45 percent give 45.
  if (fightCount.values[Fight_Count::kFallen] != 0) return;
  int lowest = kPercent;
  for (HeroFight* unit : heroes) {
    if (unit->owner == Player) lowest = std::min(lowest, unit->hpShare(kPercent));
  }
  fightCount.values[Fight_Count::kLowestHpPercent] = lowest;
}

void Fight_Base::declareDefeat() {
  change_state(kFightFinished);
  record.set_resulttype(kFightLost);
}

// The first in joining order, not the one who died first.
HeroFight* Fight_Base::firstDeadAllyOf(const HeroFight& unit) const {
  const auto found = std::ranges::find_if(
      heroes, [&](const HeroFight* other) { return other->dead && other->isAllyOf(unit); });
  return found == heroes.end() ? nullptr : *found;
}

// Works on a copy, so the record of a running fight stays untouched and the result can outlive the
// fight's memory. A fight without a result is reported as lost. Units of the opening list get
// their opening hit points as the maximum where none was set.
FightResult Fight_Base::completeRecord() const {
  FightResult complete = record;
  if (!complete.has_resulttype()) complete.set_resulttype(kFightLost);
  for (HeroInfo& info : *complete.mutable_herolist()) {
    if (!info.has_hpmax()) info.set_hpmax(info.hp());
    info.set_deathflag(kNoDeathFlag);
  }
  return complete;
}

}  // namespace game

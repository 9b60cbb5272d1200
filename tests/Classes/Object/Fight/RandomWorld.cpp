/*
 * Makes a random but repeatable set of game tables, a lineup and a guest from one number. The
 * constructor lets Maker fill the cards and rows, which holds a text of named cells for each table
 * under the table's address; the global tables stay as they are. load then puts the rows into this
 * process's tables, and writeTo writes the same rows as files, so a program that reads them sees
 * the same world. series describes the fights to play in it. References between rows are drawn
 * from the id ranges in the constants below, which have to fit together.
 */
#include "tests/Classes/Object/Fight/RandomWorld.h"

#include <fstream>
#include <random>

#include "tests/Classes/Object/Fight/SmallFight.h"

namespace game::test {
namespace {
using std::to_string;

constexpr int kHeroes = 24;
constexpr int kSkillCount = 30;
constexpr int kBuffs = 80;
constexpr int kModifiers = 8;
// Pieces and heroes both get rows in the item table under their own ids, so this has to stay above
// kHeroes.
constexpr int kFirstPiece = 101;
constexpr int kPieces = 4;
constexpr int kAreas = 5;
// Row 2, column 3 from the player's origin, just beside the lineup, which fills rows and columns 0
// to 2.
constexpr int kGuestPosition = 20003;

// Draws are only made in separate statements and in braced lists, whose order the language fixes.
class Maker {
 public:
  Maker(uint32_t number, RandomWorld::Richness richness, RandomWorld& world)
      : random_(number), richness_(richness), world_(world) {}

  // All parts draw from one generator, so the order of these calls and of the draws in them
  // belongs to the world: one more draw changes what is made after it.
  void makeAll() {
    makeTroops();
    for (int id = 1; id <= kBuffs; ++id) makeBuff(id);
    for (int id = 1; id <= kSkillCount; ++id) makeSkill(id);
    makeBonuses();
    for (int id = 1; id <= kHeroes; ++id) makeHero(id);
    makeBattlefield();
    makeLineups();
  }

 private:
  struct Cell {
    // Neither constructor is explicit, so rows can be written as nested braces. A bool such as
    // chance(30) goes to the int one and is written as 0 or 1.
    Cell(std::string name, std::string value) : text(name + "=" + value) {}
    Cell(std::string name, int value) : Cell(std::move(name), to_string(value)) {}
    std::string text;
  };

  static std::string cells(std::initializer_list<Cell> list) {
    std::string text;
    for (const Cell& cell : list) text += cell.text + " ";
    return text;
  }

  void add(TableBase& table, std::initializer_list<Cell> list, const std::string& more = "") {
    world_.rows[&table] += cells(list) + more + "\n";
  }

  // Both ends are included: from(5, 10) is 5 plus a remainder of 0 to 5. least must not be above
  // most. The plain remainder gives the same worlds with any standard library, as the numbers of
  // std::mt19937 are fixed by the standard and the results of its distributions are not.
  int from(int least, int most) { return least + static_cast<int>(random_() % (most - least + 1)); }
  bool chance(int percent) { return from(0, 99) < percent; }
  int oneOf(std::initializer_list<int> values) {
    return values.begin()[from(0, static_cast<int>(values.size()) - 1)];
  }
  // The chance is drawn even at 0 percent, the value only on success. An empty range gives kNone
  // and never reaches from, where it could divide by zero.
  int maybe(int percent, int least, int most) {
    return chance(percent) && least <= most ? from(least, most) : kNone;
  }
  int mask() { return chance(50) ? kNone : from(0, 8191); }
  int value() {
    return oneOf({FORCE, INTELLIGENCE, AGILITY, MAXHP, DAMAGE, kCountersLeft, SPIRITS, EXPLOSIVE});
  }

  int events() {
    int events = chance(40) ? on(kBuffPutOn) : 0;
    // An event drawn twice sets the same bit, so this adds one to three events. Bit 0 does not
    // come from this loop.
    for (int i = from(1, 3); i > 0; --i) events |= 1 << from(1, kDamageNoDie);
    return events;
  }

  void makeTroops() {
    const char* ranges[] = {"1,10000", "1,10000,10001", "2,10001,20000", "1,10000,2,10001,20000,3,30000"};
    const int classes[] = {1, 3, 4, 5, 8, 9, 12};
    for (int i = 0; i < 7; ++i) {
      add(tables_.troop, {{"id", 101 + i},
                          {"damageFactor", from(8, 20)},
                          {"spiritsFactor", from(8, 20)},
                          {"explosiveFactor", from(5, 20)},
                          {"hpFactor", from(3, 9)},
                          {"moves", from(2, 7)},
                          {"troopClass", classes[i]},
                          {"attackRange", ranges[from(0, 3)]},
                          {"normalSkill", 99}});
      add(tables_.movement, {{"id", classes[i]},
                             {"moveCost1", from(1, 3)},
                             {"moveCost2", oneOf({-1, 0, 2, 4})},
                             {"moveCost3", kNone}});
    }
    add(tables_.movement, {{"id", 0}, {"moveCost3", kNone}});
    for (int grade = 3; grade <= 8; ++grade) {
      std::string points;
      // The random part stays below the step of 700, so the curve rises from point to point: point
      // 0 is at most 4699, point 1 at least 4700.
      for (int k = 0; k < 14; ++k)
        points += cells({{"ratePoint" + to_string(k), 4000 + 700 * k + from(0, 699)}});
      add(tables_.growth, {{"id", grade}}, points);
    }
    // There must be kAreas texts here. A skill's range and splash can draw the last one, -1, but
    // an aura cannot, as it stops at kAreas - 2.
    const char* areas[] = {"0", "0,1,10000", "10001,1,10000,2,20000",
                           "0,1,10000,10001,2,20000,10002,20001,3,30000", "-1"};
    for (int id = 0; id < kAreas; ++id) add(tables_.area, {{"id", id}, {"cells", areas[id]}});
    add(tables_.skill, {{"id", 99}, {"targetBuff0", kNormalBuff}});
    add(tables_.buff, {{"id", kNormalBuff}});
  }

  // A buff only ever puts on buffs with lower ids.
  Effect makeEffect(int buffId) {
    // For buff 1 the range is empty and this gives kNone; from buff 27 on the upper limit stays at
    // 26. As ids only go down, a chain of buffs that put on others comes to an end.
    const auto lower = [&] { return maybe(85, 1, std::min(buffId - 1, kBuffs / 3)); };
    const int onAndOff = on(kBuffPutOn) | on(kBuffRemoved);
    switch (const int kind = oneOf({0,  1,  2,  2,  4,  6,  7,  10, 11, 12, 12, 12, 15, 16, 17, 18, 19,
                                    21, 22, 23, 24, 25, 26, 28, 31, 33, 35, 36, 37, 38, 39, 40, 41, 99})) {
      case kModifyByTroop:
      case kModifyByTerrain:
        return {kind, onAndOff | on(kMoveEnd), {mask(), value(), from(-5, 30), from(-2000, 3000)}};
      case kModifyByValue:
        if (chance(25)) return {kind, onAndOff, {MOVES, from(-2, 2), kNone}};
        return {kind, onAndOff, {value(), from(-5, 40), chance(50) ? kNone : AGILITY, from(0, 3000)}};
      case kSpreadBuffs:
        return {kind, events(), {from(0, 9999), lower(), lower(), from(0, 16)}};
      case kHealRandom:
      case kHealShare:
        return {kind, events(), {20, oneOf({20, 200})}};
      case kHealByValue:
        return {kind, events(), {value(), from(100, 3000)}};
      case kDamageRandom:
      case kDamageShare:
        return {kind, events(), {from(0, 2), 50, oneOf({50, 300})}};
      case kDamageByValue:
        return {kind, events(), {from(0, 1), oneOf({DAMAGE, SPIRITS}), from(1000, 9000)}};
      case kHealFromDamage:
        return {kind,
                1 << oneOf({kPhyDamage, kGivePhyDamage, kGiveMagDamage, kCritical}),
                {from(100, 3000), from(0, 7)}};
      case kDrain:
        return {kind, events(), {from(0, 40), from(0, 300)}};
      case kAura:
        return {
            kind, on(kMoveBegin) | on(kMoveEnd) | on(kWillDie), {lower(), from(0, kAreas - 2), from(0, 1)}};
      case kUnderdog:
        return {kind, events(), {lower()}};
      case kRevive:
        return {kind, 1 << oneOf({kBuffPutOn, kRealDie, kGiveDie}), {oneOf({0, 2000}), from(1, 50)}};
      case kClearBuffs:
        // The removal event is masked out, so an effect that takes buffs off is not itself set off
        // by a buff coming off.
        return {kind, events() & ~on(kBuffRemoved), {from(1, 15)}};
      case kDisable:
      case kDamageImmunity:
      case kBuffImmunity:
        return {kind, kNone, {1 << from(0, 3)}};
      case kCounterFactor:
        return {kind, kNone, {from(-3000, 9000)}};
      case 99:
        return {kind, on(kHpChange), {from(0, 1), from(2000, 9000), lower()}};
      default:
        return {kind, kNone, {mask(), mask(), mask(), from(-3000, 4000)}};
    }
  }

  void makeBuff(int id) {
    std::vector<Effect> effects;
    for (int slots = oneOf({1, 1, 1, 2, 2, 5}); slots > 0; --slots) {
      effects.push_back(makeEffect(id));
      // A threshold is read from any effect that reacts to the event, whatever its numbers mean otherwise.
      if (effects.back().kind != 99 && effects.back().mask != kNone) effects.back().mask &= ~on(kHpChange);
    }
    // A duration of -1 always comes with an exclusionGroup, the others in about 60 of 100 cases.
    const int duration = oneOf({0, 0, 1, 2, 3, -1});
    world_.rows[&tables_.buff] += buffRow(id, effects,
                                          cells({{"duration", duration},
                                                 {"exclusionGroup", maybe(duration < 0 ? 100 : 60, 0, 20)},
                                                 {"exclusiveAnyCaster", from(0, 1)},
                                                 {"maxStacks", from(1, 3)},
                                                 {"category", from(0, 5)}}));
  }

  void makeSkill(int id) {
    const int passives = richness_ == RandomWorld::kSkillsAndPassives ? 60 : 0;
    add(tables_.skill, {{"id", id},
                        {"passive", chance(30)},
                        {"category", from(0, 4)},
                        {"targetSide", oneOf({0, 1, 2, 2, 2, 2, 3, 4, 5})},
                        {"coolDown", from(0, 4)},
                        {"range", from(1, kAreas - 1)},
                        {"targetCount", from(1, 3)},
                        {"priority", from(0, 10)},
                        {"splash", from(0, kAreas - 1)},
                        {"splashCount", from(0, 2)},
                        {"targetBuff0", from(1, kBuffs)},
                        {"targetBuff1", maybe(30, 1, kBuffs)},
                        {"splashBuff0", maybe(50, 1, kBuffs)},
                        {"splashBuff1", maybe(10, 1, kBuffs)},
                        {"casterBuffBefore", maybe(15, 1, kBuffs)},
                        {"casterBuffAfter", maybe(15, 1, kBuffs)},
                        {"passiveBuff", maybe(passives, 1, kBuffs)},
                        {"attrBonus", maybe(30, 1, kModifiers)}});
  }

  void makeBonuses() {
    for (int id = 1; id <= kModifiers; ++id) {
      // With mode0 = 1 value0 is a share in ten-thousandths, so at most 30 %. value1 is a plain
      // amount that grows by perLevel1 with each level.
      add(tables_.modifier, {{"id", id},
                             {"fightCondition", maybe(15, 0, 1)},
                             {"attr0", value()},
                             {"mode0", 1},
                             {"value0", from(1, 3000)},
                             {"attr1", value()},
                             {"value1", from(0, 9)},
                             {"perLevel1", from(0, 2)}});
      // Drawn from the player's half, so a class names a hero that a lineup can have.
      add(tables_.heroClass, {{"id", id}, {"heroes0", from(1, kHeroes / 2)}});
      add(tables_.relation, {{"id", id},
                             {"requiredClass1", from(1, kModifiers)},
                             {"requiredEquip", maybe(30, kFirstPiece, kFirstPiece + 1)},
                             {"bonus", from(1, kModifiers)}});
    }
    for (int id = kFirstPiece; id < kFirstPiece + kPieces; ++id) {
      add(tables_.item, {{"id", id}, {"linkId", id}});
      add(tables_.equipment,
          {{"id", id},
           {"bonus0", from(1, kModifiers)},
           {"bonus3", maybe(50, 1, kModifiers)},
           {"buff", maybe(richness_ == RandomWorld::kSkillsAndPassives ? 50 : 0, 1, kBuffs)}});
    }
  }

  // The first half are the player's.
  void makeHero(int id) {
    std::string skills;
    // A plain world skips these draws altogether, so its later rows differ from those of a richer
    // world with the same number.
    for (int slot = 0; slot < 3 && richness_ != RandomWorld::kPlain; ++slot) {
      skills += cells({{"defaultSkill" + to_string(slot), maybe(70, 1, kSkillCount)},
                       {"skillUnlockLevel" + to_string(slot), from(0, 16)}});
    }
    add(tables_.item, {{"id", id}, {"linkId", id}});
    // troopType and growthGrade have to stay within the rows of makeTroops, 101 to 107 and 3 to 8.
    add(tables_.hero,
        {{"id", id},
         {"side", id > kHeroes / 2},
         {"grade", from(0, 3)},
         {"group", from(0, 3)},
         {"force", from(30, 135)},
         {"intelligence", from(30, 135)},
         {"agility", from(10, 135)},
         {"hpBase", from(20, 70)},
         {"troopType", from(101, 107)},
         {"growthGrade", from(3, 8)},
         {"footprint", chance(8) ? 2 : 1},
         {"relation0", maybe(70, 1, kModifiers)},
         {"relation4", maybe(70, 1, kModifiers)}},
        skills);
  }

  std::string twoPositions(int rows) {
    // The numbers go into an array first, because the calls joined by + below could run in any
    // order. The second position may lie one row below the field: with 5 rows, row 5.
    const int numbers[] = {from(0, rows - 1), from(0, 4), from(0, rows), from(0, 5)};
    return to_string(numbers[0]) + "," + to_string(numbers[1]) + ";" + to_string(numbers[2]) + "," +
           to_string(numbers[3]);
  }

  void makeBattlefield() {
    const int rows = from(5, 10);
    // Bosses and slots are placed in columns 0 to 5. The player's origin is at columns - 4, so at
    // 6 or more, and the guest, three columns further, still gets the last column.
    const int columns = from(10, 15);
    const int rocks = from(0, 25);
    std::string terrain;
    for (int i = 0; i < rows * columns; ++i) {
      terrain += i == 0 ? "" : i % columns == 0 ? ";" : ",";
      terrain += to_string(chance(rocks) ? 4 : oneOf({1, 1, 1, 1, 1, 2, 3}));
    }
    std::string slots;
    for (int slot = 0; slot < 10; ++slot) {
      // Drawn ahead of the list, since the + that joins it to the first candidate would leave the
      // order of the two draws open.
      const std::string second = to_string(maybe(70, 1, kHeroes));
      slots +=
          cells({{"slotHeroes" + to_string(slot), to_string(from(kHeroes / 2 + 1, kHeroes)) + "," + second},
                 {"slotPositions" + to_string(slot), twoPositions(rows)}});
    }
    add(tables_.fight,
        {{"id", RandomWorld::kFight},
         {"terrain", terrain},
         {"playerOrigin", "1," + to_string(columns - 4)},
         {"boss1", kHeroes},
         {"boss1Positions", twoPositions(rows)},
         {"boss2", maybe(50, 1, kHeroes)},
         {"boss2Positions", twoPositions(rows)},
         {"bossLevelMin", 12},
         {"bossLevelMax", from(12, 20)},
         {"slotLevelMin", 8},
         {"slotLevelMax", from(8, 16)},
         {"maxRounds", from(6, 14)}},
        slots);
    add(tables_.star, {{"id", 1}, {"counterIndex", Fight_Count::kFallen}, {"compare", 1}, {"value", 3}});
    add(tables_.stage, {{"id", RandomWorld::kStage},
                        {"fightId", RandomWorld::kFight},
                        {"starCondition1", 1},
                        {"starCondition2", 1}});
  }

  DBItem heroCard(int position) {
    // Two cards may name the same hero or the same piece. The piece numbers 1 to 4 match those
    // that makeLineups gives to the equipment.
    const int hero = from(1, kHeroes / 2);
    return card(hero, {from(8, 24), 0, position, maybe(50, 1, kPieces), maybe(30, 1, kPieces), kNone,
                       maybe(30, 1, kSkillCount)});
  }

  void makeLineups() {
    for (int i = 0; i < kPieces; ++i)
      *world_.lineup.equipment.add_items() = card(kFirstPiece + i, {0, from(0, 30)}, i + 1);
    // i runs down the rows first: 5 gives row 2, column 1. The nine cards fill a block of 3 by 3.
    for (int i = 0; i < 9; ++i) *world_.lineup.heroes.add_items() = heroCard(cellKey({i % 3, i / 3}));
    *world_.guest.mutable_hero() = heroCard(0);
    *world_.guest.mutable_armor() = world_.lineup.equipment.items(0);
  }

  std::mt19937 random_;
  RandomWorld::Richness richness_;
  RandomWorld& world_;
  Table& tables_ = GetTable();
};
}  // namespace

RandomWorld::RandomWorld(uint32_t number, Richness richness) { Maker(number, richness, *this).makeAll(); }

void RandomWorld::load() const {
  for (const auto& [table, named] : rows) table->loadNamed(named);
}

void RandomWorld::writeTo(const std::string& folder) const {
  // Each stream is a temporary that is flushed and closed at the end of its statement, so a
  // program started after this call finds the whole text.
  for (const auto& [table, named] : rows)
    std::ofstream(folder + "/" + table->layout().file) << table->fileFromNamed(named);
  std::ofstream(folder + "/heroes.pb") << lineup.heroes.DebugString();
  std::ofstream(folder + "/equipment.pb") << lineup.equipment.DebugString();
  std::ofstream(folder + "/friend.pb") << guest.DebugString();
}

// A starMode of 0 plays the fight by its own id, any other goes through the stage, which leads to
// the same fight row. Lineup and guest are copied, so later changes to the world's cards do not
// reach the series.
FightSeries RandomWorld::series(int starMode) const {
  return {.id = starMode ? kStage : kFight,
          .starMode = starMode,
          .lineup = std::make_shared<Lineup>(lineup),
          .fightFriend = std::make_shared<FriendInfo>(guest),
          .friendPosition = kGuestPosition};
}

}  // namespace game::test

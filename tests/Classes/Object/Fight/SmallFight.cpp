/*
 * Builds small tables and fights for tests and turns their records into one line of text. A test
 * calls loadSmallTables first, with extra rows made by buffRow where needed, then places units
 * with add and advances the fight by turns or rounds. The told functions walk the record in the
 * order in which it was played and join the pieces through append, so an expectation can be
 * written as a plain string.
 */
#include "tests/Classes/Object/Fight/SmallFight.h"

namespace game::test {
namespace {
using std::to_string;

// Each sign adds a number and a comma, and a blank turns the last comma into a semicolon: ".. f#"
// becomes "1,1;2,3". The text must not be empty or start with a blank, because back() and
// pop_back() need a character to work on.
std::string terrainOf(const std::string& field) {
  std::string cell;
  for (char sign : field) {
    if (sign == ' ') {
      cell.back() = ';';
    } else {
      cell += sign == '.' ? "1," : sign == 'f' ? "2," : "3,";
    }
  }
  cell.pop_back();
  return cell;
}

// Empty pieces are skipped, so lists without entries leave no stray commas.
void append(std::string& text, const std::string& more) {
  if (!more.empty()) text += (text.empty() ? "" : ", ") + more;
}

// Damage from the normal strike's buff reads "hit", the same kind from any other buff "hurt",
// which lets a test tell a blow from an effect.
std::string what(const BuffResult& entry) {
  const std::string amount = to_string(entry.damage());
  const std::string buff = to_string(entry.buffid());
  switch (entry.hittype()) {
    case HT_NORMAL:
      return (entry.buffid() == kNormalBuff ? "hit " : "hurt ") + amount;
    case HT_CRITICAL:
      return "critical " + amount;
    case HT_MISS:
      return "miss";
    case HT_ADDBUFF:
      return "+" + buff;
    case HT_DIE:
      return "die";
    case HT_HEALTH:
      return "heal " + amount;
    case HT_NEWBUFF:
      return "spread";
    case HT_DELBUFF:
      return "-" + buff;
    case HT_RELIVE:
      return "rise " + amount + " at " + to_string(entry.param());
    case HT_EFFECT:
      return "*" + buff;
    default:
      return "immune";
  }
}

void appendSide(std::string& text, const BuffResults& begin,
                const google::protobuf::RepeatedPtrField<HeroAction>& actions) {
  append(text, told(begin));
  for (const HeroAction& action : actions) append(text, told(action));
}
}  // namespace

// The slot is part of each column name: one effect with p = {0, 99} gives effectParam0_0=0 and
// effectParam0_1=99. The closing newline lets rows be joined with a plain +.
std::string buffRow(int id, const std::vector<Effect>& effects, const std::string& columns) {
  std::string row = "id=" + to_string(id) + " " + columns;
  for (size_t slot = 0; slot < effects.size(); ++slot) {
    const std::string index = to_string(slot);
    row += " effectKind" + index + "=" + to_string(effects[slot].kind);
    row += " eventMask" + index + "=" + to_string(effects[slot].mask);
    for (size_t i = 0; i < effects[slot].p.size(); ++i) {
      row += " effectParam" + index + "_" + to_string(i) + "=" + to_string(effects[slot].p[i]);
    }
  }
  return row + "\n";
}

// The tables are global, so a test that needs other rows must load again before it creates its
// fight. Added rows follow the standard ones, and each standard text they are joined to ends in a
// newline for that reason.
void loadSmallTables(const MoreRows& rows) {
  Table& tables = GetTable();
  tables.growth.loadNamed("id=8");
  std::string troops, movement, heroes, cards;
  for (const char* troop :
       {"id=101 troopClass=1 attackRange=1,10000", "id=102 troopClass=3 attackRange=1,10000",
        "id=105 troopClass=9 attackRange=1,10000", "id=104 troopClass=5 attackRange=2,20000"}) {
    troops += troop + std::string(" moves=3 normalSkill=99\n");
  }
  for (int troopClass : {0, 1, 3, 5, 9})
    movement += "id=" + to_string(troopClass) + " moveCost1=2 moveCost2=-1\n";
  for (const std::string hero :
       {"id=1 troopType=101", "id=2 troopType=102 group=1", "id=3 troopType=105", "id=4 troopType=104",
        "id=5 troopType=101 footprint=2", "id=6 troopType=101 side=1"}) {
    heroes += hero + " force=50 intelligence=50 agility=5 hpBase=50 growthGrade=8\n";
  }
  // The cards run to 20, well past the six standard heroes, so a hero added by a test, such as 11,
  // has its card as well.
  for (int id = 1; id <= 20; ++id) cards += "id=" + to_string(id) + " linkId=" + to_string(id) + "\n";
  tables.troop.loadNamed(troops);
  tables.movement.loadNamed(movement);
  tables.hero.loadNamed(heroes + rows.heroes);
  tables.item.loadNamed(cards);
  tables.area.loadNamed("id=1 cells=0,1,10000\nid=9 cells=-1");
  tables.skill.loadNamed("id=99 targetBuff0=99\n" + rows.skills);
  tables.buff.loadNamed("id=99\n" + rows.buffs);
  tables.fight.loadNamed("id=1 terrain=" + terrainOf(rows.field) + " " + rows.fight);
}

HeroFight& SmallFight::add(int heroId, GridPos pos, OwnerType owner, int aiMode) {
  HeroFight* unit = Add_Hero(heroId, 1, pos, owner, aiMode);
  // Throwing ends the test at the bad placement, where a null unit would crash it later.
  if (!unit) throw std::logic_error("the unit was refused");
  return *unit;
}

void SmallFight::playPlayersTurns() {
  if (record.herolist().empty()) begin();
  // One step is taken before the state is looked at; otherwise a fight already standing at the
  // enemy's turn would not move at all.
  do {
    do_state(false);
  } while (state() != kEnemyActs && !finished());
}

void SmallFight::playRounds(int count) {
  if (record.herolist().empty()) begin();
  // The target is fixed once, before the counter moves: from round 2 a count of 3 plays until 5,
  // or until the fight ends.
  for (const int end = roundCounter() + count; roundCounter() < end && !finished();) do_state(false);
}

// Runs a second generator from seed 1 until it reaches the fight's state and counts the steps, so
// the answer has meaning only for a fight seeded with 1.
int SmallFight::draws() const {
  int count = 0;
  for (MyRandom replay(1); replay.state() != random.state(); replay.next()) ++count;
  return count;
}

std::string told(const BuffResults& list) {
  std::string text;
  for (const BuffResult& entry : list) {
    append(text, to_string(entry.heroindex()) + " " + what(entry));
    // What an entry caused is told by the same function, so brackets nest as deep as the record
    // does.
    if (!entry.newbuff().empty()) text += " (" + told(entry.newbuff()) + ")";
  }
  return text;
}

std::string told(const HeroAction& action) {
  std::string text;
  for (const HeroSkill& cast : action.skilllist()) {
    append(text, "cast " + to_string(cast.skillid()));
    append(text, told(cast.bufflist()));
  }
  append(text, told(action.movebeginlist()));
  for (const TerrainCell& step : action.movelist()) {
    append(text, "to " + to_string(step.row()) + "," + to_string(step.col()));
  }
  append(text, told(action.moveendlist()));
  append(text, told(action.attackbeginlist()));
  for (const HeroSkill& strike : action.attacklist()) append(text, told(strike.bufflist()));
  append(text, told(action.attackendlist()));
  return text;
}

std::string told(const FightResult& record) {
  std::string text = told(record.fightstartlist());
  for (const Round& round : record.roundlist()) {
    appendSide(text, round.roundbegin1(), round.actionlist1());
    appendSide(text, round.roundbegin2(), round.actionlist2());
    appendSide(text, round.roundbegin3(), round.actionlist3());
    append(text, told(round.roundend()));
  }
  return text;
}

DBItem card(int tableId, const std::vector<int64_t>& exData, uint64_t id) {
  DBItem item;
  item.set_id(id);
  item.set_tableid(tableId);
  item.mutable_exdata()->mutable_values()->Add(exData.begin(), exData.end());
  return item;
}

}  // namespace game::test

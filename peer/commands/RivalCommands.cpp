// The commands that give a player somebody to fight: rivals, the ladder, practice camps and the world boss.
#include "Classes/Rules/Raids.h"
#include "peer/PlayerLink.h"
#include "peer/Server.h"
#include "peer/commands/Command.h"
#include "peer/rules/Fights.h"
#include "peer/rules/Rivals.h"

namespace peer {
namespace {

// Bounds both levels that a list of lords begins with.
constexpr int kHighestLevel = 1000;
// Below the ids of all players.
constexpr uint64_t kFirstCampId = 1;

// A null leader means that the line named no card.
struct Lord {
  std::string name;
  int level;
  const game::heroRecord* leader = nullptr;
};

// "NAME" or "NAME:CARD".
Lord readLord(Words& words, int level) {
  const std::string word = words.word();
  const size_t colon = word.find(':');
  if (colon == std::string::npos) return {word, level};
  // The card is read by a Words of its own, so it may be a number or an enumerator's name, as
  // elsewhere. "NAME:51" splits at the first colon into NAME and card 51.
  const game::heroRecord* leader = GetTable().hero.find(Words(word.substr(colon + 1)).number());
  // The card needs a row in the hero table and one in the item table.
  if (!leader || !GetTable().item.find(leader->id)) throw CommandError("there is no such card: " + word);
  return {word.substr(0, colon), level, leader};
}

// "FIRST LAST NAME...": each name with its level, in even steps from the first to the last.
std::vector<Lord> readLords(Words& words) {
  // LAST may be lower than FIRST; the levels then fall.
  const int first = words.number(1, kHighestLevel);
  const int last = words.number(1, kHighestLevel);
  std::vector<Lord> lords;
  // Reads before it tests, so a line without a name throws instead of giving an empty list.
  do {
    lords.push_back(readLord(words, first));
  } while (!words.done());
  const int steps = static_cast<int>(lords.size()) - 1;
  // Whole-number steps: five names from 10 to 20 get 10, 12, 15, 17 and 20. Multiplying before
  // dividing makes the last one hit LAST exactly. A single name has 0 steps, so the loop and its
  // division are skipped and it keeps FIRST.
  for (int step = 1; step <= steps; ++step) lords[step].level += (last - first) * step / steps;
  return lords;
}

// Named by his id or his name.
PlayerState& fighter(World& world, Words& words) {
  // The name is tried first, so a player whose name is a number is found by it before that number
  // counts as an id.
  const std::string word = words.word();
  PlayerState* named = world.findPlayer(word);
  if (!named) named = world.findPlayer(std::strtoull(word.c_str(), nullptr, 10));
  if (!named || !hasLineup(*named)) throw CommandError("there is no player " + word + " with a line-up");
  return *named;
}

// Reads to the end of the line, so callers needn't call end(). The order matters to them: the
// first is the challenger or attacker. Comparing addresses catches one player named once by name
// and once by id.
std::pair<PlayerState&, PlayerState&> twoFighters(World& world, Words& words) {
  PlayerState& first = fighter(world, words);
  PlayerState& second = fighter(world, words);
  words.end();
  if (&first == &second) throw CommandError("name two players");
  return {first, second};
}

// Takes the first free ids from kFirstRivalId upwards, so the command can be repeated and adds
// further rivals.
void addRivals(CommandTarget& target, Words& words) {
  World& world = target.server.world();
  uint64_t id = kFirstRivalId;
  for (const auto& [name, level, leader] : readLords(words)) {
    while (world.findPlayer(id)) ++id;
    // The name must be new, and the id must still lie in the range that isRival accepts.
    if (world.findPlayer(name) || !isRival(id)) throw CommandError("there is no room for a rival " + name);
    furnish(world.addPlayer(id, name), level, leader);
  }
}

// Replaces the earlier camps instead of adding to them; the number of names is checked before the
// old ones are cleared.
void setCamps(CommandTarget& target, Words& words) {
  const auto lords = readLords(words);
  if (std::ssize(lords) > game::kRaidCamps) throw CommandError("a tent knows no more than five camps");
  std::vector<PlayerState>& camps = target.server.world().raids.camps;
  camps.clear();
  for (const auto& [name, level, leader] : lords) {
    // This reference holds until the next emplace_back, which may move the elements, so each camp
    // is finished within its own round.
    PlayerState& camp = camps.emplace_back();
    // The size already counts the new camp: the first gets id 1, the fifth gets 5.
    camp.record.set_id(kFirstCampId + camps.size() - 1);
    camp.record.set_name(name);
    furnish(camp, level, leader);
  }
}

void completeTown(CommandTarget& target, Words& words) {
  words.end();
  completeCity(*target.subject);
}

void fillLadder(CommandTarget& target, Words& words) {
  words.end();
  target.server.world().ladder.enrolAll(target.server.world());
}

// These two have dice of their own, so that the world's lots don't depend on them.
void duel(CommandTarget& target, Words& words) {
  World& world = target.server.world();
  const auto [challenger, defender] = twoFighters(world, words);
  // A challenge needs both on the ladder. The defender is enrolled first, ahead of the challenger
  // if neither was there.
  world.ladder.enrol(world, defender);
  world.ladder.enrol(world, challenger);
  Dice dice;
  world.ladder.challenge(world, challenger, defender, dice);
}

// Fights the raid out to get a believable record, then files it with the points of both sides and
// counts one defence for the defender.
void recordRaid(CommandTarget& target, Words& words) {
  World& world = target.server.world();
  const auto [attacker, defender] = twoFighters(world, words);
  Dice dice;
  // Only the record is wanted: the defender keeps his stock and his ammunition.
  PlayerState garrison = defender;
  // The fight is given the copy, while the loot is worked out from the real defender.
  CityFightRecord raid =
      fightRaid(attacker, usualPlacement(attacker), garrison, lootOf(defender), world.now(), dice);
  raid.set_nowattackpoint(attacker.exData(HomeFightPoint));
  raid.set_nowdefencepoint(defender.exData(HomeFightPoint));
  world.raids.keep(raid);
  Ledger(world, defender, target.server.linkOf(defender), Ledger::kPushed).count(CityDefenseCount);
}

// Braces keep the reading order ROW, HEALTH, SECONDS. Health and seconds must be at least 1.
void scheduleBoss(CommandTarget& target, Words& words) {
  const Boss::Timetable timetable{
      .row = words.number(0), .health = words.number(1), .seconds = words.number(1)};
  if (!GetTable().worldBoss.find(timetable.row)) throw CommandError("there is no such boss");
  // Pays for the present boss before the new timetable is set.
  target.server.payBossAttackers();
  target.server.world().boss.schedule(timetable, target.server.world());
}

// "rivals" and "camps" share the reading of their lords; "duel" and "raided" share the reading of
// two players.
constexpr Command kCommands[] = {
    {"rivals", "LEVEL LEVEL NAME[:CARD]...",
     "adds lords with cities and line-ups led by these cards, from the one level to the other", addRivals},
    {"camps", "LEVEL LEVEL NAME[:CARD]...", "the same for the five cities that a tent of level 1 raids",
     setCamps},
    {"town", "", "adds the buildings and guards of a rival's city around the player's hall", completeTown},
    {"ladder", "", "all who have a line-up and no rank join the ladder, the strongest first", fillLadder},
    {"duel", "CHALLENGER DEFENDER", "a ladder fight of two players, by name or id", duel},
    {"raided", "ATTACKER DEFENDER", "the record of an earlier raid, which can be avenged", recordRaid},
    {"bosses", "ROW HEALTH SECONDS", "a world boss appears now, and from now on at his hours of the day",
     scheduleBoss},
};

}  // namespace

// The span refers to a constant array and stays valid while the program runs.
std::span<const Command> rivalCommands() { return kCommands; }

}  // namespace peer

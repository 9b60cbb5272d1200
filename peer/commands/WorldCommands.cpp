// The commands that set up the directory, the accounts and the players.
#include "peer/Server.h"
#include "peer/commands/Command.h"

namespace peer {
namespace {

// About 31 years, in either direction.
constexpr int kLargestClockOffset = 1'000'000'000;

// Sets both versions each time: a line without GAME also replaces a game version that was set
// earlier.
void setVersion(CommandTarget& target, Words& words) {
  const std::string resources = words.word();
  const std::string game = words.done() ? "" : words.word();
  words.end();
  target.server.world().resourceVersion = resources;
  target.server.world().gameVersion = game;
}

// Without a state the entry is SS_FINE. A state must be typed by its name, since numbers aren't
// parsed here, and the entry is added after the whole line has been accepted.
void listServer(CommandTarget& target, Words& words) {
  const std::string name = words.word();
  ServerStatus state = SS_FINE;
  if (!words.done() && !ServerStatus_Parse(words.word(), &state))
    throw CommandError("there is no such state");
  words.end();
  ServerList::ServerInfo& entry = *target.server.world().servers.add_servers();
  entry.set_name(name);
  entry.set_state(state);
}

// Takes the raw rest of the line, so the text needs no quotes, and a "#" in it begins no remark.
void announce(CommandTarget& target, Words& words) { target.server.http().addAnnouncement(words.rest()); }

// The notice is filled in locally, and the world gets it after end() has passed. The link is left
// unset if none is typed.
void addNotice(CommandTarget& target, Words& words) {
  constexpr int kOpensNoScreen = -1;
  ActivityInfo notice;
  notice.set_imagepath(words.word());
  notice.set_activityresposeui(kOpensNoScreen);
  if (!words.done()) notice.set_hyperlinkweb(words.word());
  words.end();
  *target.server.world().notices.add_activityinfos() = notice;
}

// At least one pair of item and count is needed, as the loop reads before it tests.
void addGiftCode(CommandTarget& target, Words& words) {
  const std::string code = words.word();
  AwardList gift;
  do {
    // Read on its own, so that the item surely comes before its count.
    const int itemId = words.number(0);
    addAward(gift, itemId, words.number(1));
  } while (!words.done());
  // A code that exists already gets the new gift in place of the old one.
  target.server.world().activities.giftCodes[code] = gift;
}

// Zero seconds are allowed here, unlike in the timetable of "bosses". The row is checked before
// anything changes.
void summonBoss(CommandTarget& target, Words& words) {
  const int row = words.number(0);
  const int health = words.number(1);
  const int seconds = words.number(0);
  words.end();
  if (!GetTable().worldBoss.find(row)) throw CommandError("there is no such boss");
  World& world = target.server.world();
  // Must come before summon, so that those who fought the present boss are paid before he is
  // replaced.
  target.server.payBossAttackers();
  world.boss.summon(row, health, world.now(), seconds);
}

// The same seed gives the same lots again, which makes a scenario repeatable.
void seedDice(CommandTarget& target, Words& words) {
  const int seed = words.number(0);
  words.end();
  target.server.world().dice.seed(seed);
}

// The offset is absolute: 60 and then 10 leaves the clock 10 seconds ahead, not 70. A negative
// number sets it back.
void offsetClock(CommandTarget& target, Words& words) {
  const int offset = words.number(-kLargestClockOffset, kLargestClockOffset);
  words.end();
  target.server.world().clockOffset = offset;
}

// Makes the new player the subject, so the commands that follow act on him until another line
// changes it. Both id and name must be free, since players are looked up by either.
void describePlayer(CommandTarget& target, Words& words) {
  const uint64_t id = words.wideNumber(1);
  const std::string name = words.word();
  words.end();
  World& world = target.server.world();
  if (world.findPlayer(id) || world.findPlayer(name)) throw CommandError("that id or name is in use");
  target.subject = &world.addPlayer(id, name);
}

// The starter is a state of its own in the world and not a player in it, but the same commands can
// describe it.
void describeStarter(CommandTarget& target, Words& words) {
  words.end();
  target.subject = &target.server.world().starter;
}

// Needs the subject set by an earlier line, so the player has to be described before his account.
void addAccount(CommandTarget& target, Words& words) {
  const std::string name = words.word();
  const std::string digest = words.word();
  words.end();
  World& world = target.server.world();
  const Accounts::Found added = world.accounts.addUser(name, digest);
  // Must be tested before the account is used; any value but 0 is turned into the name of the
  // error.
  if (added.error) throw CommandError(ErrorCodes_Name(added.error));
  // While the starter is being described there is no player to attach, so the account is left
  // without one.
  if (target.subject != &world.starter) added.account->player = target.subject;
}

// Takes no arguments; the world itself holds the scenario's player back.
void expectNewcomer(CommandTarget& target, Words& words) {
  words.end();
  target.server.world().withholdScenarioPlayer();
}

// The order of rows has no bearing on the handlers, but scenario lines do depend on each other:
// "player" or "starter" chooses whom the next ones describe.
constexpr Command kCommands[] = {
    {"version", "RESOURCES [GAME]", "the version told; without GAME, the client's own", setVersion},
    {"server", "NAME [SS_STATE]", "adds an entry to the server list", listServer},
    {"announce", "TEXT...", "adds a paragraph to the announcement page", announce},
    {"notice", "PICTURE [LINK]", "adds a notice to the activity screen", addNotice},
    {"giftcode", "CODE ITEM COUNT [ITEM COUNT...]", "adds a code that each player may redeem once",
     addGiftCode},
    {"boss", "ROW HEALTH SECONDS", "a world boss appears for that long; 0 seconds sends him away",
     summonBoss},
    {"seed", "NUMBER", "starts the lots anew", seedDice},
    {"clock", "SECONDS", "how far the server's clock is ahead", offsetClock},
    {"player", "ID NAME", "adds a player, whom the scenario's next lines describe", describePlayer},
    {"starter", "", "the next lines describe what a new character begins with", describeStarter},
    {"account", "NAME DIGEST", "a user name and password digest for that player", addAccount},
    {"newcomer", "", "the first to sign in is new too, and must create a character", expectNewcomer},
};

}  // namespace

// Gives the table without copying it; the array is constant and lasts as long as the program.
std::span<const Command> worldCommands() { return kCommands; }

}  // namespace peer

// The commands that describe a player. One who is signed in hears of the change, where a push exists for it.
#include "Protocol/DefaultReply.h"
#include "peer/PlayerLink.h"
#include "peer/Server.h"
#include "peer/commands/Command.h"
#include "peer/rules/City.h"
#include "peer/rules/Clocks.h"
#include "peer/rules/Missions.h"

namespace peer {
namespace {

// The highest row or column that a command takes, counted from 0.
constexpr int kLastCell = 9999;
// Bounds the size of a bag as well as the slot number of a building.
constexpr int kMostSlots = 1000;

// Null while the player is signed out, so the result must be checked before use. The subject
// itself must be set.
PlayerLink* linkOf(CommandTarget& target) { return target.server.linkOf(*target.subject); }

// Calls the given member function on the player's link, or does nothing if he is signed out.
// Change the state first: it is kept either way, and several pushes get no more than an index to
// it.
template <typename Push, typename... Arguments>
void tell(CommandTarget& target, Push push, const Arguments&... arguments) {
  if (PlayerLink* link = linkOf(target)) (link->*push)(arguments...);
}

// Throws for an unknown id, so callers can use the reference without a check.
PlayerState& otherPlayer(CommandTarget& target, Words& words) {
  PlayerState* other = target.server.world().findPlayer(words.wideNumber(1));
  if (!other) throw CommandError("there is no such player");
  return *other;
}

// Reads ROW and then COL, and gives a reference to the building itself, so that callers change the
// player's state directly.
DBBuild& building(CommandTarget& target, Words& words) {
  const int row = words.number(0, kLastCell);
  DBBuild* found = target.subject->buildingAt(cellKey(row, words.number(0, kLastCell)));
  if (!found) throw CommandError("no building stands there");
  return *found;
}

// The range makes the cast yield one of the bag types below BAGTYPECOUNT.
PlayerBagType bagType(Words& words) { return static_cast<PlayerBagType>(words.number(0, BAGTYPECOUNT - 1)); }

// Takes the result of an add call as it is: null means that nothing was added, and becomes an
// error for whoever typed the command.
void tellNewItem(CommandTarget& target, PlayerBagType bag, const DBItem* item) {
  if (!item) throw CommandError("the bag " + PlayerBagType_Name(bag) + " is full");
  tell(target, &PlayerLink::pushItem, bag, *item);
}

// The push is given just the type, so the new value must be stored before it. What follows from
// the attribute is worked out last, after the player has heard of the value.
void setAttribute(CommandTarget& target, Words& words) {
  const auto type = static_cast<PlayerDataType>(words.number(0, PDT_COUNT - 1));
  const int value = words.number();
  words.end();
  target.subject->setAttribute(type, value);
  tell(target, &PlayerLink::pushAttribute, type);
  target.subject->followAttribute(type);
}

void setExData(CommandTarget& target, Words& words) {
  const int slot = words.number(0, MaxExDataCount - 1);
  const int value = words.number();
  words.end();
  target.subject->setExData(slot, value);
  tell(target, &PlayerLink::pushExData, slot);
}

// "flag 7" and "flag 7 1" set the flag, "flag 7 0" clears it.
void setFlag(CommandTarget& target, Words& words) {
  const int number = words.number(0, MaxExFlagCount - 1);
  const bool on = words.done() || words.number(0, 1) == 1;
  words.end();
  target.subject->setFlag(number, on);
  tell(target, &PlayerLink::pushFlag, number);
}

// FIRST is the lower bound for LAST, so a run holds at least one flag: "flags 3 5" sets 3, 4 and
// 5. A backward run throws before anything is set.
void setFlags(CommandTarget& target, Words& words) {
  const int first = words.number(0, MaxExFlagCount - 1);
  const int last = words.number(first, MaxExFlagCount - 1);
  words.end();
  // One ledger serves the whole run. Its link is null if the player is signed out.
  Ledger ledger(target.server.world(), *target.subject, linkOf(target), Ledger::kPushed);
  for (int number = first; number <= last; ++number) ledger.setFlag(number);
}

// MOST can't be less than OPEN. The items in the bag are left as they are, and no push is sent.
void sizeBag(CommandTarget& target, Words& words) {
  DBBag& bag = target.subject->bag(bagType(words));
  const int open = words.number(0, kMostSlots);
  const int most = words.number(open, kMostSlots);
  words.end();
  bag.set_count(open);
  bag.set_maxcount(most);
}

// Everything is read and end() has passed before the item is added, so a mistyped line leaves the
// bag alone.
void addItem(CommandTarget& target, Words& words) {
  const PlayerBagType bag = bagType(words);
  const int tableId = words.number(0);
  const int count = words.number(1);
  words.end();
  tellNewItem(target, bag, target.subject->addItem(bag, tableId, count));
}

// With a slot, the piece goes onto a hero of the line-up. Whether he can wear it is settled before
// the piece is made, so a refusal leaves no loose piece in the bag.
void addEquipment(CommandTarget& target, Words& words) {
  const int tableId = words.number(0);
  const int level = words.number(0);
  DBItem* wearer = nullptr;
  if (!words.done()) {
    wearer = target.subject->itemAt(HEROUSED, words.number(0));
    if (!wearer) throw CommandError("no hero has that slot of the line-up");
  }
  words.end();
  const int type = rowOf(GetTable().item, tableId).type;
  // Turns the type of the piece into the hero's slot for it: WEAPON gives HEDT_EQUIP_WEAPON, the
  // type two further on gives the slot two further on. Both enumerations must therefore keep the
  // same order.
  const int position = HEDT_EQUIP_WEAPON + (type - WEAPON);
  // The type is checked first, because for other types the position would point at some unrelated
  // extra value. A slot that doesn't hold kNone is already taken.
  if (wearer && (type < WEAPON || type > ASSIST || extra(*wearer, position) != PlayerState::kNone)) {
    throw CommandError("he can't put that on");
  }
  DBItem* piece = target.subject->addEquipment(tableId, level);
  // The link goes both ways: the piece holds the hero's id and the hero holds the piece's. If the
  // bag was full there is no piece, the hero stays unchanged, and the last call throws.
  if (piece && wearer) {
    setExtra(*piece, EEDT_HERO, wearer->id());
    setExtra(*wearer, position, piece->id());
    tellNewItem(target, HEROUSED, wearer);
  }
  tellNewItem(target, EQUIP, piece);
}

// Without a place the position stays kNone and the hero is reported in the bag HERO, otherwise in
// HEROUSED. ROW without COL throws.
void addHero(CommandTarget& target, Words& words) {
  const int tableId = words.number(0);
  const int level = words.number(1);
  int position = PlayerState::kNone;
  if (!words.done()) {
    // ROW is read in a statement of its own, so that it surely comes before COL.
    const int row = words.number(0, kLastCell);
    position = cellKey(row, words.number(0, kLastCell));
  }
  words.end();
  tellNewItem(target, position == PlayerState::kNone ? HERO : HEROUSED,
              target.subject->addHero(tableId, level, position));
}

// The extra values run to the end of the line, so the reading loop takes the place of end(). They
// are collected first, and a bad number throws before a building stands.
void addBuilding(CommandTarget& target, Words& words) {
  const int tableId = words.number(0);
  const int row = words.number(0, kLastCell);
  const int col = words.number(0, kLastCell);
  std::vector<int64_t> exData;
  while (!words.done()) exData.push_back(words.wideNumber());
  // A cell holds one building; buildingAt finds buildings by this key.
  if (target.subject->buildingAt(cellKey(row, col))) throw CommandError("a building stands there");
  const int64_t now = target.server.world().now();
  // An id that the table knows is built through erect. An unknown one is still added, as a bare
  // building without a table row.
  const game::buildingRecord* kind = GetTable().building.find(tableId);
  DBBuild& added = kind ? erect(*target.subject, *kind, row, col, now)
                        : target.subject->addBuilding(tableId, row, col, now);
  // Comes after the building is made, so typed values replace what is there: "7 8" puts 7 in slot
  // 0 and 8 in slot 1. Slots beyond the typed values keep theirs.
  for (size_t slot = 0; slot < exData.size(); ++slot) setSlot(added, slot, exData[slot]);
}

// Changes the building in place and sends no push.
void setBuildingSlot(CommandTarget& target, Words& words) {
  DBBuild& changed = building(target, words);
  const int slot = words.number(0, kMostSlots);
  const int64_t value = words.number();
  words.end();
  setSlot(changed, slot, value);
}

// The number may be negative, which puts the time in the past: at 1000, -60 gives 940.
void setBuildingTime(CommandTarget& target, Words& words) {
  DBBuild& changed = building(target, words);
  const int seconds = words.number();
  words.end();
  changed.set_lasttime(target.server.world().now() + seconds);
}

// Heroes keep a mark of the tower they guard apart from the buildings, so clearing the buildings
// alone would leave marks for towers that are gone.
void razeCity(CommandTarget& target, Words& words) {
  words.end();
  target.subject->buildings().Clear();
  // Whoever guarded a tower is free again.
  for (const PlayerBagType bag : {HERO, HEROUSED}) {
    // Goes through the mutable list, so that the heroes in the bag are changed and not copies of
    // them.
    for (DBItem& hero : *target.subject->bag(bag).mutable_items())
      setExtra(hero, HEDT_DEFENCE, PlayerState::kNone);
  }
}

// The mission is put together in a local message, and the player gets it after the whole line has
// been accepted.
void addMission(CommandTarget& target, Words& words) {
  MissionInfo mission;
  mission.set_missionid(words.number(0));
  mission.set_missiondata(words.number(0));
  mission.set_needvalue(words.number(0));
  // Derived rather than typed: 3 of 5 is open, 5 of 5 is completed, and a mission that needs 0 is
  // completed from the start.
  mission.set_iscompleted(mission.missiondata() >= mission.needvalue());
  words.end();
  target.subject->holdMission(mission);
  tell(target, &PlayerLink::pushMission, MissionAccept, mission);
}

void skipMissions(CommandTarget& target, Words& words) {
  words.end();
  Missions(target.server.world(), *target.subject, linkOf(target)).skipFulfilled();
}

// The link may be null here, as in the other commands that hand it on.
void beginDay(CommandTarget& target, Words& words) {
  words.end();
  startDay(target.server.world(), *target.subject, linkOf(target));
}

// Items come in pairs up to the end of the line, and an item without a count throws. The mail is
// added after all pairs have been read.
void addMail(CommandTarget& target, Words& words) {
  const std::string sender = words.word();
  const std::string title = words.word();
  const std::string text = words.word();
  MailAttachment attachment;
  while (!words.done()) {
    // A separate statement, because the order in which arguments of a call are evaluated is not
    // fixed, and the id has to be read before the count.
    const int itemId = words.number(0);
    attach(attachment, itemId, words.number(1));
  }
  Email& mail = target.subject->addMail(sender, title, text, target.server.world().now());
  // Without items the field stays unset, so the mail has no attachments at all instead of an empty
  // list.
  if (attachment.objects_size() > 0) *mail.mutable_attachments() = attachment;
  tell(target, &PlayerLink::pushChange, MailChanged);
}

// The subject is the writer, and the mail lands with the other player. The text is the raw rest of
// the line, so quotes and "#" stay in it.
void writeLetter(CommandTarget& target, Words& words) {
  PlayerState& addressee = otherPlayer(target, words);
  const PlayerState& writer = *target.subject;
  addressee.addMail(writer.name(), "", words.rest(), target.server.world().now()).set_senderid(writer.id());
  // Goes through the server, because tell would reach the writer and not the addressee.
  target.server.pushChange(addressee, MailChanged);
}

using PlayerIds = google::protobuf::RepeatedField<uint64_t>;

// The other player may come later in the scenario.
template <PlayerIds* (DBPlayer::*kList)(), DataChangedType kChange>
void addToList(CommandTarget& target, Words& words) {
  // The id must be at least 1, but isn't looked up.
  const uint64_t id = words.wideNumber(1);
  words.end();
  // The template argument is the accessor of one list in DBPlayer, so one body serves friends,
  // requests and gifts.
  PlayerIds& list = *(target.subject->record.*kList)();
  // An id that is already listed isn't added twice; the push goes out all the same.
  if (!findBy(list, id)) list.Add(id);
  tell(target, &PlayerLink::pushChange, kChange);
}

// Words gives whole numbers, hence the small unit: 525200 becomes 52.52 degrees. The divisor is a
// float, so the fraction isn't cut off.
void locate(CommandTarget& target, Words& words) {
  constexpr float kUnitsPerDegree = 10000;
  const int latitude = words.number();
  const int longitude = words.number();
  words.end();
  target.subject->latitude = latitude / kUnitsPerDegree;
  target.subject->longitude = longitude / kUnitsPerDegree;
}

// The name is checked before the player leaves his old league, so a name in use costs him nothing.
void foundLeague(CommandTarget& target, Words& words) {
  const std::string name = words.word();
  const std::string declaration = words.word();
  words.end();
  Leagues& leagues = target.server.world().leagues;
  if (leagues.find(name)) throw CommandError("that name is in use");
  // Must come before found, so that he isn't in two leagues.
  leagues.dismiss(*target.subject);
  tell(target, &PlayerLink::pushValue, LeagueChanged, 0,
       leagues.found(*target.subject, name, declaration).id());
}

// Finds a league through one of its members. The player himself is refused, since joining means
// leaving his own league first.
DBLeague& leagueOfOther(CommandTarget& target, Words& words) {
  const PlayerState& member = otherPlayer(target, words);
  DBLeague* league = target.server.world().leagues.of(member);
  if (!league || &member == target.subject) throw CommandError("name another player who is in a league");
  return *league;
}

// Without POST he becomes a plain member; a typed one must lie from LeagueDeputyChief to
// LeagueMember. The old league is left before the new one admits him.
void joinLeague(CommandTarget& target, Words& words) {
  DBLeague& league = leagueOfOther(target, words);
  const int post = words.done() ? LeagueMember : words.number(LeagueDeputyChief, LeagueMember);
  words.end();
  target.server.world().leagues.dismiss(*target.subject);
  target.server.world().leagues.admit(league, *target.subject, post);
  tell(target, &PlayerLink::pushValue, LeagueChanged, 0, league.id());
}

// Just enters the id among the applicants: he stays in his present league, and nobody is told.
void applyToLeague(CommandTarget& target, Words& words) {
  DBLeague& league = leagueOfOther(target, words);
  words.end();
  league.mutable_applicants()->add_ids(target.subject->id());
}

// The level must be an index of the league table, from 0 to its size less one. All numbers are
// read before the league changes.
void setLeagueStanding(CommandTarget& target, Words& words) {
  DBLeague* league = target.server.world().leagues.of(*target.subject);
  if (!league) throw CommandError("the player is in no league");
  const int level = words.number(0, std::ssize(GetTable().league) - 1);
  const int experience = words.number(0);
  const int shopLevel = words.number(0);
  words.end();
  league->set_level(level);
  league->set_exp(experience);
  LeagueScience* shop = scienceOf(*league, LS_LEAGUE_SHOP);
  // Climbs one level at a time, as each level of the shop has an id of its own. From level 1 with
  // SHOP 3 it takes 2 and 3 and stops at 4. It also stops when there is no next level or no shop,
  // and it doesn't lower a shop that is higher already.
  while (const game::leaguetecRecord* next = shop ? nextLevelOf(*league, *shop) : nullptr) {
    if (next->level > shopLevel) break;
    shop->set_id(next->id);
  }
}

void makeWelcoming(CommandTarget& target, Words& words) {
  words.end();
  target.subject->isWelcoming = true;
}

// Parses into a message of its own, so bad text or a forbidden field throws before the player is
// touched.
void mergeRecord(CommandTarget& target, Words& words) {
  DBPlayer changes;
  words.record(changes);
  // Merging would lengthen lists whose length is fixed, and the saved world would then count as damaged.
  if (changes.has_id() || changes.has_attributes() || changes.bags_size() > 0 || changes.has_exdata() ||
      changes.has_exdataflag()) {
    throw CommandError("id, attributes, bags, extra data and flags have commands of their own");
  }
  // Fields that are set replace the old ones, while entries of repeated fields are appended to
  // those already there.
  target.subject->record.MergeFrom(changes);
  // Merged submessages may lack required fields, because the parser lets them be missing.
  net::fillRequiredFields(target.subject->record);
}

// The three rows with addToList differ in the list and in the kind of change that is pushed.
constexpr Command kCommands[] = {
    {"attribute", "PDT_TYPE VALUE", "sets an attribute", setAttribute},
    {"exdata", "SLOT VALUE", "sets a slot of the extra data", setExData},
    {"flag", "NUMBER [0|1]", "sets or clears a flag", setFlag},
    {"flags", "FIRST LAST", "sets a run of flags", setFlags},
    {"bag", "BAG OPEN MOST", "a bag's open slots, and how many it can have", sizeBag},
    {"item", "BAG ID COUNT", "adds a stack of items", addItem},
    {"equipment", "ID LEVEL [SLOT]", "adds a piece of equipment; with a slot of the line-up, on that hero",
     addEquipment},
    {"hero", "ID LEVEL [ROW COL]", "adds a hero; with a place, to the line-up", addHero},
    {"building", "ID ROW COL [EXDATA...]", "adds a building", addBuilding},
    {"slot", "ROW COL SLOT VALUE", "sets extra data of a building", setBuildingSlot},
    {"timer", "ROW COL SECONDS", "sets a building's time, counted from now", setBuildingTime},
    {"raze", "", "removes every building", razeCity},
    {"mission", "ID REACHED NEEDED", "adds a mission", addMission},
    {"veteran", "", "the missions that are fulfilled by now count as long done", skipMissions},
    {"newday", "", "renews the daily allowances and missions, as midnight does", beginDay},
    {"mail", "SENDER TITLE TEXT [ITEM COUNT...]", "adds a mail", addMail},
    {"letter", "PLAYER_ID TEXT...", "writes to that player", writeLetter},
    {"friend", "PLAYER_ID", "adds a friend", addToList<&DBPlayer::mutable_friends, FriendChanged>},
    {"request", "PLAYER_ID", "adds his request for friendship",
     addToList<&DBPlayer::mutable_friendreqlist, FriendRequest>},
    {"gift", "PLAYER_ID", "adds a stamina gift of that friend",
     addToList<&DBPlayer::mutable_receivegiftidlist, FriendChanged>},
    {"location", "LATITUDE LONGITUDE", "where the player is, in ten-thousandths of a degree", locate},
    {"league", "NAME DECLARATION", "founds a league", foundLeague},
    {"join", "PLAYER_ID [POST]", "joins that player's league", joinLeague},
    {"apply", "PLAYER_ID", "applies to that player's league", applyToLeague},
    {"standing", "LEVEL EXP SHOP", "his league's level and experience, and the level of its shop",
     setLeagueStanding},
    {"welcoming", "", "as a chief he accepts every applicant at once", makeWelcoming},
    {"set", "RECORD", "merges other fields of DBPlayer", mergeRecord},
};

}  // namespace

// Shows the table outside this file, while the handlers stay private to it.
std::span<const Command> playerCommands() { return kCommands; }

}  // namespace peer

// The commands that describe a player. One who is signed in hears of the change, where a push exists for it.
#include "peer/PlayerLink.h"
#include "peer/Server.h"
#include "peer/commands/Command.h"

namespace peer {
namespace {

constexpr int kLastCell = 9999;
constexpr int kMostSlots = 1000;

template <typename Push, typename... Arguments>
void tell(CommandTarget& target, Push push, const Arguments&... arguments) {
  for (PlayerLink* link : target.server.links()) {
    if (link->account()->player == target.subject) (link->*push)(arguments...);
  }
}

PlayerBagType bagType(Words& words) { return static_cast<PlayerBagType>(words.number(0, BAGTYPECOUNT - 1)); }

void tellNewItem(CommandTarget& target, PlayerBagType bag, const DBItem* item) {
  if (!item) throw CommandError("the bag " + PlayerBagType_Name(bag) + " is full");
  tell(target, &PlayerLink::pushItem, bag, *item);
}

void setAttribute(CommandTarget& target, Words& words) {
  const auto type = static_cast<PlayerDataType>(words.number(0, PDT_COUNT - 1));
  const int value = words.number();
  words.end();
  target.subject->setAttribute(type, value);
  tell(target, &PlayerLink::pushAttribute, type);
}

void setExData(CommandTarget& target, Words& words) {
  const int slot = words.number(0, MaxExDataCount - 1);
  const int value = words.number();
  words.end();
  target.subject->setExData(slot, value);
  tell(target, &PlayerLink::pushExData, slot);
}

void setFlag(CommandTarget& target, Words& words) {
  const int number = words.number(0, MaxExFlagCount - 1);
  const bool on = words.done() || words.number(0, 1) == 1;
  words.end();
  target.subject->setFlag(number, on);
  tell(target, &PlayerLink::pushFlag, number);
}

void setCapacity(CommandTarget& target, Words& words) {
  const int wood = words.number(0);
  const int stone = words.number(0);
  words.end();
  target.subject->maxWood = wood;
  target.subject->maxStone = stone;
}

void sizeBag(CommandTarget& target, Words& words) {
  DBBag& bag = target.subject->bag(bagType(words));
  const int open = words.number(0, kMostSlots);
  const int most = words.number(open, kMostSlots);
  words.end();
  bag.set_count(open);
  bag.set_maxcount(most);
}

void addItem(CommandTarget& target, Words& words) {
  const PlayerBagType bag = bagType(words);
  const int tableId = words.number(0);
  const int count = words.number(1);
  words.end();
  tellNewItem(target, bag, target.subject->addItem(bag, tableId, count));
}

void addEquipment(CommandTarget& target, Words& words) {
  const int tableId = words.number(0);
  const int level = words.number(0);
  words.end();
  tellNewItem(target, EQUIP, target.subject->addEquipment(tableId, level));
}

void addHero(CommandTarget& target, Words& words) {
  const int tableId = words.number(0);
  const int level = words.number(1);
  int position = PlayerState::kNone;
  if (!words.done()) {
    const int row = words.number(0, kLastCell);
    position = cellKey(row, words.number(0, kLastCell));
  }
  words.end();
  tellNewItem(target, position == PlayerState::kNone ? HERO : HEROUSED,
              target.subject->addHero(tableId, level, position));
}

void addBuilding(CommandTarget& target, Words& words) {
  const int tableId = words.number(0);
  const int row = words.number(0, kLastCell);
  const int col = words.number(0, kLastCell);
  std::vector<int64_t> exData;
  while (!words.done()) exData.push_back(words.wideNumber());
  if (target.subject->buildingAt(cellKey(row, col))) throw CommandError("a building stands there");
  target.subject->addBuilding(tableId, row, col, target.server.world().now(), exData);
}

void addMission(CommandTarget& target, Words& words) {
  MissionInfo mission;
  mission.set_missionid(words.number(0));
  mission.set_missiondata(words.number(0));
  mission.set_needvalue(words.number(0));
  mission.set_iscompleted(mission.missiondata() >= mission.needvalue());
  words.end();
  *target.subject->missions.add_missions() = mission;
  tell(target, &PlayerLink::pushChange, MissionAccept);
}

void addMail(CommandTarget& target, Words& words) {
  const std::string sender = words.word();
  const std::string title = words.word();
  const std::string text = words.word();
  MailAttachment attachment;
  while (!words.done()) {
    KeyCountPair& stack = *attachment.add_objects();
    stack.set_objectid(words.number(0));
    stack.set_count(words.number(1));
    stack.set_level(0);
  }
  Email& mail = target.subject->addMail(sender, title, text, target.server.world().now());
  if (attachment.objects_size() > 0) *mail.mutable_attachments() = attachment;
  tell(target, &PlayerLink::pushChange, MailChanged);
}

void addFriend(CommandTarget& target, Words& words) {
  const uint64_t id = words.wideNumber(1);
  words.end();
  target.subject->record.add_friends(id);
  tell(target, &PlayerLink::pushChange, FriendChanged);
}

void mergeRecord(CommandTarget& target, Words& words) {
  DBPlayer changes;
  words.record(changes);
  target.subject->record.MergeFrom(changes);
}

constexpr Command kCommands[] = {
    {"attribute", "PDT_TYPE VALUE", "sets an attribute", setAttribute},
    {"exdata", "SLOT VALUE", "sets a slot of the extra data", setExData},
    {"flag", "NUMBER [0|1]", "sets or clears a flag", setFlag},
    {"capacity", "WOOD STONE", "how much the city can store", setCapacity},
    {"bag", "BAG OPEN MOST", "a bag's open slots, and how many it can have", sizeBag},
    {"item", "BAG ID COUNT", "adds a stack of items", addItem},
    {"equipment", "ID LEVEL", "adds a piece of equipment", addEquipment},
    {"hero", "ID LEVEL [ROW COL]", "adds a hero; with a place, to the line-up", addHero},
    {"building", "ID ROW COL [EXDATA...]", "adds a building", addBuilding},
    {"mission", "ID REACHED NEEDED", "adds a mission", addMission},
    {"mail", "SENDER TITLE TEXT [ITEM COUNT...]", "adds a mail", addMail},
    {"friend", "PLAYER_ID", "adds a friend", addFriend},
    {"set", "RECORD", "merges any fields of DBPlayer", mergeRecord},
};

}  // namespace

std::span<const Command> playerCommands() { return kCommands; }

}  // namespace peer

#pragma once

#include <cstdint>
#include <map>
#include <span>

#include "Classes/Object/Fight/FightRules.h"
#include "DataContract.pb.h"
#include "peer/Lists.h"

namespace peer {

namespace saved {
class Player;
}

// The key by which calls name a building, and by which a hero card holds its place in the line-up.
constexpr int cellKey(int row, int col) { return game::cellKey({row, col}); }

void attach(MailAttachment& attachment, int itemId, int count, int level = 0);

// Everything that the server knows of one player. It refuses nothing and tells nobody of a change: the calls
// check, and a Ledger pushes. What is written must have a valid index or bag type; check a client's first.
class PlayerState {
 public:
  static constexpr int kNone = -1;

  // A nameless player of level 1 with empty bags and an empty city.
  PlayerState();
  explicit PlayerState(const saved::Player& saved);
  void save(saved::Player& saved) const;

  uint64_t id() const { return record.id(); }
  const std::string& name() const { return record.name(); }

  int attribute(PlayerDataType type) const { return record.attributes().values(type); }
  void setAttribute(PlayerDataType type, int value) { record.mutable_attributes()->set_values(type, value); }
  // What a new value brings about: level-ups, places in the line-up, the stock in the stores.
  void followAttribute(PlayerDataType type);
  // A slot or flag that does not exist reads as 0.
  int exData(int slot) const;
  int riseToday(int slot) const;
  void setExData(int slot, int value) { record.mutable_exdata()->set_values(slot, value); }
  bool flag(int number) const;
  void setFlag(int number, bool on);

  DBBag& bag(PlayerBagType type) { return *record.mutable_bags(type); }
  // Null when there is none.
  DBItem* itemAt(PlayerBagType type, uint32_t slot);
  DBItem* itemById(PlayerBagType type, uint64_t itemId);
  // In either bag.
  DBItem* heroById(uint64_t itemId);
  int freeSlots(PlayerBagType type) const;
  // kNone when the open slots are full.
  int firstFreeSlot(PlayerBagType type) const;
  // Each takes the lowest free slot and a new item id; null when the open slots are full.
  DBItem* addItem(PlayerBagType type, uint32_t tableId, uint32_t count, std::span<const int64_t> exData = {});
  DBItem* addEquipment(uint32_t tableId, int level);
  // A hero with a position joins the line-up, and the first of those becomes the default hero.
  DBItem* addHero(uint32_t tableId, int level, int position = kNone);
  void setDefaultHero(const DBItem& hero);
  // A hero that goes leaves his equipment behind, and equipment that goes is taken off.
  void removeItem(PlayerBagType type, uint64_t itemId);
  // Removes the stack with its last item.
  void takeItems(PlayerBagType type, DBItem& stack, uint32_t count);
  // The hero wears nothing at that HEDT_EQUIP position afterwards.
  void takeOff(DBItem& hero, int position);

  auto& buildings() { return *record.mutable_city()->mutable_buildings(); }
  const auto& buildings() const { return record.city().buildings(); }
  DBBuild* buildingAt(int key);
  DBBuild& addBuilding(int tableId, int row, int col, int64_t lastTime, std::span<const int64_t> exData = {});

  // Adds it, or replaces the mission of that id.
  void holdMission(const MissionInfo& mission);
  // In a full box the oldest mail without items makes room.
  Email& addMail(const std::string& sender, const std::string& title, const std::string& text, int64_t now);

  // The player as he and others are shown him.
  int fightPower() const;
  UserInfo userInfo() const;
  FriendInfo friendInfo() const;

  // Name, attributes, bags, city, extra data, flags, friends and league.
  DBPlayer record;
  MissionMsg missions;
  MailBox mailbox;
  int ladderRank = kNone;
  std::string leagueName;
  // Until when each guest rests, by the id of the player who lent him.
  std::map<uint64_t, int64_t> guestsRestUntil;
  int64_t dayStarted = 0;
  Int32Array exDataAtDayStart;
  // Both 0 until the client has told where it is.
  float latitude = 0;
  float longitude = 0;
  // Nobody plays him, and he says yes at once to whoever would be his friend or join his league.
  bool isWelcoming = false;

 private:
  uint64_t lastItemId_ = 0;
  uint64_t lastMailId_ = 0;
};

// An extra value of a hero or a piece of equipment; kNone when it has none there.
int64_t extra(const DBItem& item, int position);
void setExtra(DBItem& item, int position, int64_t value);

}  // namespace peer

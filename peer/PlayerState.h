#pragma once

#include <cstdint>
#include <span>

#include "DataContract.pb.h"

namespace peer {

// The key by which calls name a building, and by which a hero card holds its place in the line-up.
constexpr int cellKey(int row, int col) { return row * 10000 + col; }

// Everything that the server knows of one player. It applies no rule and tells nobody of a change: the calls
// check and push. Indexes and bag types must be valid; check those that come from a client first.
class PlayerState {
 public:
  static constexpr int kNone = -1;

  // A nameless player of level 1 with empty bags and an empty city.
  PlayerState();

  uint64_t id() const { return record.id(); }
  const std::string& name() const { return record.name(); }

  int attribute(PlayerDataType type) const { return record.attributes().values(type); }
  void setAttribute(PlayerDataType type, int value) { record.mutable_attributes()->set_values(type, value); }
  int exData(int slot) const { return record.exdata().values(slot); }
  void setExData(int slot, int value) { record.mutable_exdata()->set_values(slot, value); }
  bool flag(int number) const;
  void setFlag(int number, bool on);

  DBBag& bag(PlayerBagType type) { return *record.mutable_bags(type); }
  // Null when there is none.
  DBItem* itemAt(PlayerBagType type, uint32_t slot);
  DBItem* itemById(PlayerBagType type, uint64_t itemId);
  // Each takes the lowest free slot and a new item id; null when the open slots are full.
  DBItem* addItem(PlayerBagType type, uint32_t tableId, uint32_t count, std::span<const int64_t> exData = {});
  DBItem* addEquipment(uint32_t tableId, int level);
  // A hero with a position joins the line-up, and the first of those becomes the default hero.
  DBItem* addHero(uint32_t tableId, int level, int position = kNone);
  void removeItem(PlayerBagType type, uint64_t itemId);

  DBBuild* buildingAt(int key);
  DBBuild& addBuilding(int tableId, int row, int col, int64_t lastTime, std::span<const int64_t> exData = {});

  Email& addMail(const std::string& sender, const std::string& title, const std::string& text, int64_t now);

  // The player as he and others are shown him.
  UserInfo userInfo() const;
  FriendInfo friendInfo() const;

  // Name, attributes, bags, city, extra data, flags, friends and league.
  DBPlayer record;
  MissionMsg missions;
  MailBox mailbox;
  int maxWood = 0;
  int maxStone = 0;
  int leadership = 0;
  int ladderRank = kNone;

 private:
  uint64_t lastItemId_ = 0;
  int lastBuildingId_ = 0;
  uint64_t lastMailId_ = 0;
};

}  // namespace peer

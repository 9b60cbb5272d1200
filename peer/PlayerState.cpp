#include "peer/PlayerState.h"

#include "Protocol/DefaultReply.h"

namespace peer {
namespace {

constexpr int kFlagsPerWord = 32;
constexpr uint32_t kOpenSlots = 20;
constexpr uint32_t kMostSlots = 60;
constexpr int kCityId = 1;
constexpr int64_t kMailLifeSeconds = 30 * 24 * 3600;

uint32_t flagBit(int number) { return 1u << (number % kFlagsPerWord); }

template <typename Record, typename Test>
Record* findIn(google::protobuf::RepeatedPtrField<Record>& records, Test test) {
  const auto found = std::find_if(records.begin(), records.end(), test);
  return found == records.end() ? nullptr : &*found;
}

}  // namespace

PlayerState::PlayerState() {
  net::fillRequiredFields(record);
  net::fillRequiredFields(missions);
  net::fillRequiredFields(mailbox);
  record.mutable_attributes()->mutable_values()->Resize(PDT_COUNT, 0);
  record.mutable_exdata()->mutable_values()->Resize(MaxExDataCount, 0);
  record.mutable_exdataflag()->mutable_values()->Resize(MaxExFlagCount / kFlagsPerWord, 0);
  record.mutable_city()->set_id(kCityId);
  for (int type = 0; type < BAGTYPECOUNT; ++type) {
    DBBag& added = *record.add_bags();
    added.set_type(static_cast<PlayerBagType>(type));
    added.set_count(kOpenSlots);
    added.set_maxcount(kMostSlots);
  }
  setAttribute(PDT_LEVEL, 1);
}

bool PlayerState::flag(int number) const {
  return (record.exdataflag().values(number / kFlagsPerWord) & flagBit(number)) != 0;
}

void PlayerState::setFlag(int number, bool on) {
  int32_t& word = record.mutable_exdataflag()->mutable_values()->at(number / kFlagsPerWord);
  word = static_cast<int32_t>(on ? word | flagBit(number) : word & ~flagBit(number));
}

DBItem* PlayerState::itemAt(PlayerBagType type, uint32_t slot) {
  return findIn(*bag(type).mutable_items(), [&](const DBItem& item) { return item.bagindex() == slot; });
}

DBItem* PlayerState::itemById(PlayerBagType type, uint64_t itemId) {
  return findIn(*bag(type).mutable_items(), [&](const DBItem& item) { return item.id() == itemId; });
}

DBItem* PlayerState::addItem(PlayerBagType type, uint32_t tableId, uint32_t count,
                             std::span<const int64_t> exData) {
  uint32_t slot = 0;
  while (itemAt(type, slot)) ++slot;
  if (slot >= bag(type).count()) return nullptr;
  DBItem* item = bag(type).add_items();
  item->set_id(++lastItemId_);
  item->set_tableid(tableId);
  item->set_count(count);
  item->set_bagindex(slot);
  item->mutable_exdata()->mutable_values()->Add(exData.begin(), exData.end());
  return item;
}

DBItem* PlayerState::addEquipment(uint32_t tableId, int level) {
  std::array<int64_t, EquipExDataType_ARRAYSIZE> exData{};
  exData[EEDT_HERO] = kNone;
  exData[EEDT_ENHANCELEVEL] = level;
  return addItem(EQUIP, tableId, 1, exData);
}

DBItem* PlayerState::addHero(uint32_t tableId, int level, int position) {
  std::array<int64_t, HeroExDataType_ARRAYSIZE> exData;
  exData.fill(kNone);
  exData[HEDT_LEVEL] = level;
  exData[HEDT_EXPERIENCE] = 0;
  exData[HEDT_POSITION] = position;
  DBItem* hero = addItem(position == kNone ? HERO : HEROUSED, tableId, 1, exData);
  if (hero && position != kNone && record.defaultheroid() == 0) {
    record.set_defaultheroid(hero->id());
    record.set_avatarid(tableId);
  }
  return hero;
}

void PlayerState::removeItem(PlayerBagType type, uint64_t itemId) {
  auto& items = *bag(type).mutable_items();
  const auto found = std::ranges::find(items, itemId, &DBItem::id);
  if (found != items.end()) items.erase(found);
}

DBBuild* PlayerState::buildingAt(int key) {
  return findIn(*record.mutable_city()->mutable_buildings(),
                [&](const DBBuild& building) { return cellKey(building.row(), building.col()) == key; });
}

DBBuild& PlayerState::addBuilding(int tableId, int row, int col, int64_t lastTime,
                                  std::span<const int64_t> exData) {
  DBBuild& building = *record.mutable_city()->add_buildings();
  building.set_id(tableId);
  building.set_row(row);
  building.set_col(col);
  building.set_createid(++lastBuildingId_);
  building.set_state(BST_IDLE);
  building.set_lasttime(lastTime);
  building.mutable_exdata()->Add(exData.begin(), exData.end());
  return building;
}

Email& PlayerState::addMail(const std::string& sender, const std::string& title, const std::string& text,
                            int64_t now) {
  Email& mail = *mailbox.add_mails();
  mail.set_id(++lastMailId_);
  mail.set_sendername(sender);
  mail.set_recieverid(id());
  mail.set_title(title);
  mail.set_content(text);
  mail.set_sendtime(now);
  mail.set_expiretime(now + kMailLifeSeconds);
  return mail;
}

UserInfo PlayerState::userInfo() const {
  auto info = net::leastRecord<UserInfo>();
  info.set_id(id());
  info.set_name(name());
  info.set_avatarid(record.avatarid());
  info.set_defaultherouid(record.defaultheroid());
  *info.mutable_attributes() = record.attributes();
  info.set_maxwoodcount(maxWood);
  info.set_maxstonecount(maxStone);
  info.set_lastlogintime(record.lastlogintime());
  info.set_leagueid(record.leagueid());
  info.set_ladderrank(ladderRank);
  info.set_gender(record.gender());
  return info;
}

FriendInfo PlayerState::friendInfo() const {
  auto info = net::leastRecord<FriendInfo>();
  *info.mutable_info() = userInfo();
  for (const DBItem& hero : record.bags(HEROUSED).items()) {
    if (hero.id() == record.defaultheroid()) *info.mutable_hero() = hero;
  }
  return info;
}

}  // namespace peer

/*
 * Holds one character's record, missions and mailbox, and keeps their parts consistent. The
 * record's bags are found by type as index, and heroes and equipment refer to each other by item
 * id, so items should be added and removed through the methods here. After an attribute changes,
 * followAttribute() updates what hangs on it. userInfo() and friendInfo() make copies for the
 * client, while save() and the second constructor carry the state to a saved message and back.
 */
#include "peer/PlayerState.h"

#include "Classes/Object/Fight/HeroFormulas.h"
#include "Protocol/DefaultReply.h"
#include "Saved.pb.h"
#include "peer/rules/City.h"

namespace peer {
namespace {

constexpr int kFlagsPerWord = 32;
constexpr uint32_t kOpenSlots = 20;
constexpr uint32_t kMostSlots = 60;
constexpr int kCityId = 1;

// Flag 37 is bit 5 of word 1.
uint32_t flagBit(int number) { return 1u << (number % kFlagsPerWord); }

// An index outside the array reads as 0, so a short array needs no special care.
int valueAt(const Int32Array& array, int index) {
  return index >= 0 && index < array.values_size() ? array.values(index) : 0;
}

}  // namespace

void attach(MailAttachment& attachment, int itemId, int count, int level) {
  KeyCountPair& stack = *attachment.add_objects();
  stack.set_objectid(itemId);
  stack.set_count(count);
  stack.set_level(level);
}

// An entry that the item lacks reads as kNone. The position must not be negative.
int64_t extra(const DBItem& item, int position) {
  return position < item.exdata().values_size() ? item.exdata().values(position) : PlayerState::kNone;
}

// Does not lengthen the array: a value for an entry that the item lacks is dropped.
void setExtra(DBItem& item, int position, int64_t value) {
  if (position < item.exdata().values_size()) item.mutable_exdata()->set_values(position, value);
}

PlayerState::PlayerState() {
  net::fillRequiredFields(record);
  net::fillRequiredFields(missions);
  net::fillRequiredFields(mailbox);
  // The arrays get their full length at once, since they are indexed by type, slot or flag number.
  record.mutable_attributes()->mutable_values()->Resize(PDT_COUNT, 0);
  record.mutable_exdata()->mutable_values()->Resize(MaxExDataCount, 0);
  record.mutable_exdataflag()->mutable_values()->Resize(MaxExFlagCount / kFlagsPerWord, 0);
  record.mutable_city()->set_id(kCityId);
  // Bags are added in the order of their types, because freeSlots() and others use the type as an
  // index into them.
  for (int type = 0; type < BAGTYPECOUNT; ++type) {
    DBBag& added = *record.add_bags();
    added.set_type(static_cast<PlayerBagType>(type));
    added.set_count(kOpenSlots);
    added.set_maxcount(kMostSlots);
  }
  setAttribute(PDT_LEVEL, 1);
  // Gives the bag of fielded heroes the number of slots that level 1 allows, in place of
  // kOpenSlots.
  followAttribute(PDT_LEVEL);
}

// The last ids come back too, so that new items and mails go on counting and never repeat an id
// still in use. A new saved field needs a line here and one in save().
PlayerState::PlayerState(const saved::Player& saved)
    : record(saved.record()),
      missions(saved.missions()),
      mailbox(saved.mailbox()),
      ladderRank(saved.ladder_rank()),
      leagueName(saved.league_name()),
      guestsRestUntil(saved.guests_rest_until().begin(), saved.guests_rest_until().end()),
      dayStarted(saved.day_started()),
      exDataAtDayStart(saved.ex_data_at_day_start()),
      latitude(saved.latitude()),
      longitude(saved.longitude()),
      isWelcoming(saved.is_welcoming()),
      lastItemId_(saved.last_item_id()),
      lastMailId_(saved.last_mail_id()) {}

void PlayerState::save(saved::Player& saved) const {
  *saved.mutable_record() = record;
  *saved.mutable_missions() = missions;
  *saved.mutable_mailbox() = mailbox;
  saved.set_ladder_rank(ladderRank);
  saved.set_is_welcoming(isWelcoming);
  saved.set_league_name(leagueName);
  // insert() adds to what the message already holds, so it should start empty.
  saved.mutable_guests_rest_until()->insert(guestsRestUntil.begin(), guestsRestUntil.end());
  saved.set_day_started(dayStarted);
  *saved.mutable_ex_data_at_day_start() = exDataAtDayStart;
  saved.set_latitude(latitude);
  saved.set_longitude(longitude);
  saved.set_last_item_id(lastItemId_);
  saved.set_last_mail_id(lastMailId_);
}

// Wood and stone are shared out over the stores, a level sets the slots for fielded heroes, and
// experience turns into levels. If level 1 needs 100 and level 2 needs 150, 270 experience at
// level 1 leaves 170 at level 2, then 20 at level 3.
void PlayerState::followAttribute(PlayerDataType type) {
  if (type == PDT_WOOD || type == PDT_STONE)
    return game::spreadOverStores(buildings(), type, attribute(type));
  const game::levelRecord* level = GetTable().level.find(attribute(PDT_LEVEL));
  if (!level) return;
  if (type == PDT_LEVEL) bag(HEROUSED).set_count(level->formationSlots);
  if (type != PDT_EXPERIENCE || level->expToNext <= 0 || attribute(type) < level->expToNext) return;
  // At the last level of the table, experience stops at its full mark.
  if (!GetTable().level.find(level->id + 1)) return setAttribute(type, level->expToNext);
  setAttribute(type, attribute(type) - level->expToNext);
  setAttribute(PDT_LEVEL, level->id + 1);
  followAttribute(PDT_LEVEL);
  // What is left may be enough for a further level; the call ends when it falls short.
  followAttribute(type);
}

int PlayerState::exData(int slot) const { return valueAt(record.exdata(), slot); }

// With 5 at the start of the day and 8 now, this is 3. It is negative if the value fell.
int PlayerState::riseToday(int slot) const { return exData(slot) - valueAt(exDataAtDayStart, slot); }

bool PlayerState::flag(int number) const {
  // The sign is tested first, since -1 / 32 is 0 and would pick the first word.
  return number >= 0 && (valueAt(record.exdataflag(), number / kFlagsPerWord) & flagBit(number)) != 0;
}

void PlayerState::setFlag(int number, bool on) {
  // The number must lie within the array here, while flag() answers false for one outside it.
  int32_t& word = record.mutable_exdataflag()->mutable_values()->at(number / kFlagsPerWord);
  word = static_cast<int32_t>(on ? word | flagBit(number) : word & ~flagBit(number));
}

// Null if the slot is empty. The pointer leads into the bag: after a removal it may show another
// item.
DBItem* PlayerState::itemAt(PlayerBagType type, uint32_t slot) {
  return findBy(*bag(type).mutable_items(), slot, &DBItem::bagindex);
}

DBItem* PlayerState::itemById(PlayerBagType type, uint64_t itemId) {
  return findBy(*bag(type).mutable_items(), itemId, &DBItem::id);
}

// A hero is either fielded or in reserve, so both bags are searched.
DBItem* PlayerState::heroById(uint64_t itemId) {
  DBItem* fielded = itemById(HEROUSED, itemId);
  return fielded ? fielded : itemById(HERO, itemId);
}

int PlayerState::freeSlots(PlayerBagType type) const {
  return static_cast<int>(record.bags(type).count()) - record.bags(type).items_size();
}

// With 4 slots, of which 0 and 2 are taken, this is 1. Items beyond the open slots are passed
// over, as they block none of them.
int PlayerState::firstFreeSlot(PlayerBagType type) const {
  std::vector<bool> taken(record.bags(type).count());
  for (const DBItem& item : record.bags(type).items()) {
    if (item.bagindex() < taken.size()) taken[item.bagindex()] = true;
  }
  const auto free = std::find(taken.begin(), taken.end(), false);
  return free == taken.end() ? kNone : static_cast<int>(free - taken.begin());
}

// Takes a fresh slot even if the bag has a stack of the same kind. Null means that the bag is
// full, and then nothing has changed, not even the last id.
DBItem* PlayerState::addItem(PlayerBagType type, uint32_t tableId, uint32_t count,
                             std::span<const int64_t> exData) {
  const int slot = firstFreeSlot(type);
  if (slot == kNone) return nullptr;
  if (type == EQUIP || type == HERO || type == HEROUSED) {
    auto& owned = *(type == EQUIP ? record.mutable_hadequipid() : record.mutable_hadheroid());
    // Each kind is noted once, and the note stays when the item goes.
    if (!findBy(owned, tableId)) owned.Add(tableId);
  }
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
  // Worn by nobody. The zeros of the array would otherwise stand as a hero's id.
  exData[EEDT_HERO] = kNone;
  exData[EEDT_ENHANCELEVEL] = level;
  return addItem(EQUIP, tableId, 1, exData);
}

// A position of kNone puts the hero in reserve, another one among the fielded heroes. Null if that
// bag is full.
DBItem* PlayerState::addHero(uint32_t tableId, int level, int position) {
  std::array<int64_t, HeroExDataType_ARRAYSIZE> exData;
  // Starts with every entry empty, equipment included, so that level, experience, position and
  // skills must be set one by one.
  exData.fill(kNone);
  exData[HEDT_LEVEL] = level;
  exData[HEDT_EXPERIENCE] = 0;
  exData[HEDT_POSITION] = position;
  const game::heroRecord& kind = rowOf(GetTable().hero, rowOf(GetTable().item, tableId).linkId);
  // The kind's default skills fill consecutive entries from HEDT_SKILL on.
  std::ranges::copy(kind.defaultSkill, &exData[HEDT_SKILL]);
  DBItem* hero = addItem(position == kNone ? HERO : HEROUSED, tableId, 1, exData);
  // The first hero to be fielded becomes the default one, which an id of 0 shows to be missing.
  if (hero && position != kNone && record.defaultheroid() == 0) setDefaultHero(*hero);
  return hero;
}

void PlayerState::setDefaultHero(const DBItem& hero) {
  record.set_defaultheroid(hero.id());
  record.set_avatarid(hero.tableid());
}

// Undoes the links before the item goes. A hero that leaves drops all its equipment, and a piece
// of equipment is taken off the hero that wears it. Otherwise the other side would keep an id that
// leads nowhere.
void PlayerState::removeItem(PlayerBagType type, uint64_t itemId) {
  DBItem* item = itemById(type, itemId);
  if (!item) return;
  const bool isHero = type == HERO || type == HEROUSED;
  DBItem* hero = isHero ? item : type == EQUIP ? heroById(extra(*item, EEDT_HERO)) : nullptr;
  for (const int position : game::kEquipmentSlots) {
    // For a hero each position is cleared; for equipment, just the one that holds this item.
    if (hero && (isHero || extra(*hero, position) == static_cast<int64_t>(itemId))) takeOff(*hero, position);
  }
  eraseBy(*bag(type).mutable_items(), itemId, &DBItem::id);
}

// Taking 3 of 5 leaves 2, and taking 5 or more removes the stack. The reference must not be used
// after that.
void PlayerState::takeItems(PlayerBagType type, DBItem& stack, uint32_t count) {
  if (count >= stack.count()) return removeItem(type, stack.id());
  stack.set_count(stack.count() - count);
}

// Clears both ends: the item forgets its hero, and the hero its item.
void PlayerState::takeOff(DBItem& hero, int position) {
  if (DBItem* worn = itemById(EQUIP, extra(hero, position))) setExtra(*worn, EEDT_HERO, kNone);
  setExtra(hero, position, kNone);
}

// The key is that of cellKey(), made from row and column.
DBBuild* PlayerState::buildingAt(int key) {
  return findBy(*record.mutable_city()->mutable_buildings(), key,
                [](const DBBuild& building) { return cellKey(building.row(), building.col()); });
}

DBBuild& PlayerState::addBuilding(int tableId, int row, int col, int64_t lastTime,
                                  std::span<const int64_t> exData) {
  // The client numbers a new building in the same way, without waiting for the reply.
  int highestId = 0;
  // Ids 1, 2 and 5 give 6. The number of buildings would not do, since 4 could collide with a
  // later id.
  for (const DBBuild& other : record.city().buildings()) highestId = std::max(highestId, other.createid());
  DBBuild& building = *record.mutable_city()->add_buildings();
  building.set_id(tableId);
  building.set_row(row);
  building.set_col(col);
  building.set_createid(highestId + 1);
  building.set_state(BST_IDLE);
  building.set_lasttime(lastTime);
  building.mutable_exdata()->Add(exData.begin(), exData.end());
  return building;
}

// Replaces the mission with the same id or appends it, so that each id is held once.
void PlayerState::holdMission(const MissionInfo& mission) {
  MissionInfo* held = findBy(*missions.mutable_missions(), mission.missionid(), &MissionInfo::missionid);
  *(held ? held : missions.add_missions()) = mission;
}

// A full mailbox gives up its oldest mail without attachments. If each mail has some, none is lost
// and the box grows past the limit.
Email& PlayerState::addMail(const std::string& sender, const std::string& title, const std::string& text,
                            int64_t now) {
  if (mailbox.mails_size() >= MaxMailCount) {
    const auto itemCount = [](const Email& mail) { return mail.attachments().objects_size(); };
    // New mails are appended, so the first match is the oldest.
    const Email* oldest = findBy(mailbox.mails(), 0, itemCount);
    // eraseBy() takes the id by value, which matters because the removal overwrites the mail it
    // came from.
    if (oldest) eraseBy(*mailbox.mutable_mails(), oldest->id(), &Email::id);
  }
  Email& mail = *mailbox.add_mails();
  mail.set_id(++lastMailId_);
  mail.set_sendername(sender);
  mail.set_recieverid(id());
  mail.set_title(title);
  mail.set_content(text);
  mail.set_sendtime(now);
  // Widened before the multiplication, so that the product is not computed as an int.
  mail.set_expiretime(now + int64_t{constant(kMailLifeDays)} * game::kSecondsInDay);
  return mail;
}

// Adds four values of each fielded hero; those in reserve do not count. An item that links to no
// hero adds nothing.
int PlayerState::fightPower() const {
  const game::Lineup lineup{record.bags(HEROUSED), record.bags(EQUIP)};
  int power = 0;
  for (const DBItem& hero : lineup.heroes.items()) {
    const int heroId = rowOf(GetTable().item, hero.tableid()).linkId;
    for (const HeroDataType value : {DAMAGE, DEFENSE, SPIRITS, EXPLOSIVE}) {
      if (heroId >= 0) power += game::GetHeroData(lineup, heroId, extra(hero, HEDT_LEVEL), value, &hero);
    }
  }
  return power;
}

UserInfo PlayerState::userInfo() const {
  auto info = net::leastRecord<UserInfo>();
  info.set_id(id());
  info.set_name(name());
  info.set_avatarid(record.avatarid());
  info.set_defaultherouid(record.defaultheroid());
  *info.mutable_attributes() = record.attributes();
  info.set_maxwoodcount(storageLimit(*this, PDT_WOOD));
  info.set_maxstonecount(storageLimit(*this, PDT_STONE));
  info.set_lastlogintime(record.lastlogintime());
  info.set_leagueid(record.leagueid());
  info.set_leaguename(leagueName);
  info.set_whoinviteme(record.friendsinvite().playerid());
  info.set_ladderrank(ladderRank);
  info.set_gender(record.gender());
  return info;
}

// Shows the default hero, fielded or in reserve, with what it wears. Where a hero or a piece is
// not found, the blank from leastRecord() stays.
FriendInfo PlayerState::friendInfo() const {
  auto info = net::leastRecord<FriendInfo>();
  *info.mutable_info() = userInfo();
  for (const PlayerBagType type : {HEROUSED, HERO}) {
    const DBItem* hero = findBy(record.bags(type).items(), record.defaultheroid(), &DBItem::id);
    if (hero) *info.mutable_hero() = *hero;
  }
  // Reads the hero copied into info, so it must be called after the loop above.
  const auto worn = [&](int position) {
    return findBy(record.bags(EQUIP).items(), static_cast<uint64_t>(extra(info.hero(), position)),
                  &DBItem::id);
  };
  if (const DBItem* weapon = worn(HEDT_EQUIP_WEAPON)) *info.mutable_weapon() = *weapon;
  if (const DBItem* armor = worn(HEDT_EQUIP_ARMOR)) *info.mutable_armor() = *armor;
  if (const DBItem* assist = worn(HEDT_EQUIP_ASSIST)) *info.mutable_assist() = *assist;
  return info;
}

}  // namespace peer

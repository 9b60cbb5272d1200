/*
 * Answers a player's calls about friends, gifts, visits and invitations by reading and changing
 * his record and, where a friendship or gift has two sides, the other lord's too. Searches go
 * through othersWho, which picks fitting ids, and then listOf, which turns ids into a reply; the
 * stored lists go to listOf directly. Calls that need a friend begin with findFriend and stop on
 * null. Limits are tested before the records are written, and the other lord learns of a change
 * through server().pushChange.
 */
#include "peer/calls/FriendCalls.h"

#include "peer/Server.h"
#include "peer/rules/City.h"
#include "peer/rules/Guests.h"

namespace peer {
namespace {

// Caps the searches in othersWho; the friend and request lists are not cut by it.
constexpr size_t kLongestList = MaxFightFriendCount;
// Any lord may lend a hero who helps out, but only a friend one who wins the fight alone.
constexpr int kLevelsAheadOfStranger = 3;

// The cap comes from the table row of the player's level, so it may change as he rises. A list
// already over its cap counts as full too.
bool hasAllFriends(const PlayerState& player) {
  return player.record.friends_size() >= rowOf(GetTable().level, player.attribute(PDT_LEVEL)).friendCap;
}

// Clears one side only, so DeleteFriend calls it once for each lord. The sendgiftidlist stays, so
// SendFriendPhysical still finds a lord there who is deleted and then befriended again.
void part(PlayerState& player, uint64_t formerFriend) {
  eraseBy(*player.record.mutable_friends(), formerFriend);
  eraseBy(*player.record.mutable_receivegiftidlist(), formerFriend);
}

}  // namespace

FriendListMsg FriendCalls::listOf(std::span<const uint64_t> playerIds) {
  auto reply = replyWith<FriendListMsg>();
  for (const uint64_t id : playerIds) {
    // An id without a player is skipped, so the reply can be shorter than the list of ids.
    if (const PlayerState* other = world().findPlayer(id)) *reply.add_info() = other->friendInfo();
  }
  return reply;
}

FriendListMsg FriendCalls::othersWho(const std::function<bool(const PlayerState&)>& fits) {
  std::vector<uint64_t> ids;
  for (const auto& [id, other] : world().players) {
    // Every list shows a player by his hero.
    if (&other != &player() && other.record.defaultheroid() != 0 && fits(other)) ids.push_back(id);
  }
  if (ids.size() > kLongestList) {
    // Shuffling before the cut makes a long result a random sample; one that fits keeps the order
    // of the world's players.
    std::ranges::shuffle(ids, world().dice);
    ids.resize(kLongestList);
  }
  return listOf(ids);
}

FriendListMsg FriendCalls::GetFriendList(const unsigned&) {
  const DBPlayer& record = player().record;
  FriendListMsg reply = listOf({record.friends().data(), static_cast<size_t>(record.friends_size())});
  *reply.mutable_sendgiftidlist() = record.sendgiftidlist();
  *reply.mutable_receivegiftidlist() = record.receivegiftidlist();
  *reply.mutable_friendcollectidlist() = record.friendcollectidlist();
  return reply;
}

FriendListMsg FriendCalls::GetFriendRequestList(const unsigned&) {
  const auto& ids = player().record.friendreqlist();
  return listOf({ids.data(), static_cast<size_t>(ids.size())});
}

FriendListMsg FriendCalls::GetFightFriendList(const unsigned&) {
  return othersWho([&](const PlayerState& other) {
    if (isGuestResting(player(), other.id(), world().now())) return false;
    // Positive when the other lord is the stronger. A friend has only the upper bound
    // LevelDiffLimit, a stranger also a lower one: for a player of level 20, a stranger of level
    // 23 gives 3 and fits, while one of level 24 gives 4 and does not.
    const int levelsAhead = other.attribute(PDT_LEVEL) - player().attribute(PDT_LEVEL);
    return findFriend(other.id()) ? levelsAhead <= LevelDiffLimit
                                  : levelsAhead <= kLevelsAheadOfStranger && -levelsAhead <= LevelDiffLimit;
  });
}

FriendListMsg FriendCalls::GetRandomFriendList(Int) {
  return othersWho([&](const PlayerState& other) { return !findFriend(other.id()); });
}

FriendListMsg FriendCalls::FindFriendInfo(Text name) {
  // Matches a part of the name, with case, so an empty text fits every name.
  return othersWho([&](const PlayerState& other) { return other.name().find(name) != std::string::npos; });
}

PlayerState* FriendCalls::findFriend(uint64_t id) {
  // Being on the list is not enough: an id there for which the world has no player gives null as
  // well.
  return findBy(player().record.friends(), id) ? world().findPlayer(id) : nullptr;
}

ErrorCodes FriendCalls::request(PlayerState* other) {
  if (!other) return ERR_CHAR_NOT_EXIST;
  if (other == &player()) return ERR_FRIEND_CAN_NOT_ADD_SELF;
  if (findFriend(other->id())) return ERR_FRIEND_EXIST;
  if (hasAllFriends(player())) return ERR_FRIEND_NUMBER_EXCEED;
  // Keeps a player at most once in the other lord's request list.
  if (findBy(other->record.friendreqlist(), player().id())) return ERR_FRIEND_HAS_REQUEST;
  // A lord whom nobody plays will never answer a request, so he agrees at once.
  if (!world().accounts.isPlayed(*other) && !hasAllFriends(*other)) {
    // Both friend lists are written because a friendship is stored on each side. The entry in
    // receivegiftidlist makes a first gift from the new friend wait at once. An unplayed lord
    // whose list is full gets an ordinary request instead.
    player().record.add_friends(other->id());
    player().record.add_receivegiftidlist(other->id());
    other->record.add_friends(player().id());
    pushChange(FriendChanged);
    return ERR_OK;
  }
  other->record.add_friendreqlist(player().id());
  server().pushChange(*other, FriendRequest);
  return ERR_OK;
}

ErrorCodes FriendCalls::AcceptFriendRequest(PlayerId id, const unsigned& accept) {
  PlayerState* other = world().findPlayer(id);
  if (!other || !findBy(player().record.friendreqlist(), id)) return ERR_FRIEND_NOT_EXIST;
  // A request can outlast its purpose, as when the two became friends through a request the other
  // way. It is then only removed, and the caller hears ERR_FRIEND_EXIST.
  const bool known = findFriend(id) != nullptr;
  if (accept && !known) {
    // Both caps are tested before the request is erased, so it stays and can be accepted once
    // there is room.
    if (hasAllFriends(player())) return ERR_FRIEND_NUMBER_EXCEED;
    if (hasAllFriends(*other)) return ERR_TARGET_FRIEND_FULL;
    player().record.add_friends(id);
    if (!findBy(other->record.friends(), player().id())) other->record.add_friends(player().id());
    server().pushChange(*other, FriendChanged);
  }
  // Refusing comes straight here and changes nothing but the request list.
  eraseBy(*player().record.mutable_friendreqlist(), id);
  return known ? ERR_FRIEND_EXIST : ERR_OK;
}

ErrorCodes FriendCalls::DeleteFriend(PlayerId id) {
  PlayerState* other = findFriend(id);
  if (!other) return ERR_FRIEND_NOT_EXIST;
  part(player(), id);
  part(*other, player().id());
  server().pushChange(*other, FriendChanged);
  return ERR_OK;
}

ErrorCodes FriendCalls::SendFriendPhysical(PlayerId id) {
  PlayerState* other = findFriend(id);
  if (!other) return ERR_FRIEND_NOT_EXIST;
  if (findBy(player().record.sendgiftidlist(), id)) return ERR_FRIEND_GIFT_HAS_SENDED;
  if (player().exData(DaySendPhysical) >= MaxDaySendCount) return ERR_FRIEND_SENDPHYSICAL_FULL;
  player().record.add_sendgiftidlist(id);
  booked().count(DaySendPhysical);
  pushed().count(AllGivePhysical);
  // If an earlier gift from this player still waits, no second entry is added, yet the sending
  // counts towards his day.
  if (!findBy(other->record.receivegiftidlist(), player().id()))
    other->record.add_receivegiftidlist(player().id());
  server().pushChange(*other, FriendChanged);
  return ERR_OK;
}

ErrorCodes FriendCalls::receiveGift(uint64_t id, Ledger ledger) {
  // The day's limit comes before the erase, so a gift refused for it keeps waiting. The erase
  // itself tells whether there was a gift from that lord.
  if (player().exData(DayReceivePhysical) >= MaxDayReceiveCount) return ERR_FRIEND_RECEIVEPHYSICAL_FULL;
  if (!eraseBy(*player().record.mutable_receivegiftidlist(), id)) return ERR_FRIEND_NOT_EXIST;
  ledger.gain(PDT_PHYSICAL, game::kStaminaPerGift, Ledger::kBeyondLimits);
  ledger.count(DayReceivePhysical);
  return ERR_OK;
}

ErrorCodes FriendCalls::HandleAllFriendPhysical(Int) {
  const auto& waiting = player().record.receivegiftidlist();
  // Gifts for which there is no room keep waiting.
  while (!waiting.empty() && player().attribute(PDT_PHYSICAL) < game::kMostStamina) {
    // The reference shows the live list, from which receiveGift erases the entry, so index 0 is
    // the next gift each time. Once the day's limit is reached the error ends the loop, which
    // would otherwise never finish.
    if (receiveGift(waiting[0], pushed()) != ERR_OK) break;
  }
  return ERR_OK;
}

ErrorCodes FriendCalls::visit(uint64_t id, int key) {
  PlayerState* host = findFriend(id);
  if (!host) return ERR_FRIEND_NOT_EXIST;
  const DBBuild* producer = buildingAt(*host, key, {BT_MINES, BT_LUMBERYARD});
  if (!producer) return ERR_BUILDING_NO_SERVICE;
  auto& visits = *player().record.mutable_friendcollectidlist();
  FriendCollectItem* visit = findBy(visits, id, &FriendCollectItem::friendid);
  if (visit && findBy(visit->idlist(), producer->createid())) return ERR_COLLECT_ONLY_ONCE_BUILDING;
  int today = 0;
  // The limit spans all friends: two buildings visited at one and one at another make 3.
  for (const FriendCollectItem& each : visits) today += each.idlist_size();
  if (today >= constant(kVisitsPerDay)) return ERR_COLLECT_MAX;
  const PlayerDataType resource = game::resourceOf(*producer);
  if (player().attribute(resource) >= storageLimit(player(), resource)) return ERR_COLLECT_RESORCE_FULL;

  // A friend has one entry that collects the buildings visited, so a new one is added only on the
  // first visit to him.
  if (!visit) visit = visits.Add();
  visit->set_friendid(id);
  visit->add_idlist(producer->createid());
  booked().gain(resource, game::visitorsShare(*producer));
  return ERR_OK;
}

ErrorCodes FriendCalls::SetInviteCode(PlayerId inviterId) {
  if (player().flag(SetFriendInviteCode)) return ERR_INVITECODE_HAS_SETTED;
  if (inviterId == player().id()) return ERR_INVITECODE_NOT_SELF;
  // The flag is set only after the inviter is found, so a mistyped id does not use up the single
  // chance.
  PlayerState* inviter = world().findPlayer(inviterId);
  if (!inviter) return ERR_INVITECODE_NOT_EXIST;
  player().record.mutable_friendsinvite()->set_playerid(inviterId);
  booked().setFlag(SetFriendInviteCode);
  // The count belongs to the inviter, so it needs a ledger on his state and link rather than the
  // caller's own.
  Ledger(world(), *inviter, server().linkOf(*inviter), Ledger::kPushed).count(InviteFriendCount);
  return ERR_OK;
}

ErrorCodes FriendCalls::ReceiveShareToFriendAward(Int) {
  const int claimed = player().exData(ShareToFriend);
  if (claimed >= game::kShareAwardsPerDay) return ERR_EXCEED_THE_UP_LIMIT;
  // The number already claimed picks the award: 0 gives kFirstShareAward, 2 gives kFirstShareAward
  // + 2.
  booked().grant(awardsOf(game::kFirstShareAward + claimed), Ledger::kBeyondLimits);
  // The client finds its award by the old count, so the new one follows the reply.
  pushed().count(ShareToFriend);
  return ERR_OK;
}

}  // namespace peer

/*
 * Keeps three lists in playerData(): friends, requests, and those who lend a hero for a fight; the
 * day's gifts and collections are stored inside the first. Each Init method replaces its list
 * whole and clears its update flag, which friendRequest sets again for the requests. Lookups hand
 * out pointers into the lists, so do not keep one across a change to its list.
 */
#include "Classes/Object/Player/PlayerFriends.h"

#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/Toast.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/RecordLists.h"
#include "Classes/Object/Player/SocialDeeds.h"
#include "Classes/Rules/Constants.h"
#include "Classes/Util/InviteCode.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

FriendListMsg& friends() { return playerData().friends; }

auto& entriesOf(FriendListMsg& list) { return *list.mutable_info(); }

auto withId(uint64_t id) {
  return [id](const FriendInfo& entry) { return entry.info().id() == id; };
}

FriendCollectItem* collectionsAt(uint64_t friendId) {
  return firstWhere(*friends().mutable_friendcollectidlist(),
                    [=](const FriendCollectItem& item) { return item.friendid() == friendId; });
}

// The buffer starts as zeros and itob24 is told of 15 of its 16 bytes, so the last zero stays to
// end the text.
std::string inviteCodeOf(uint64_t id) {
  char code[16] = {};
  return itob24(id, code, sizeof code - 1);
}

}  // namespace

void PlayerFriends::InitFriends(const FriendListMsg& list) {
  friends() = list;
  // The list and its flag are settled before the notice goes out, so a listener finds both up to
  // date.
  GetPlayer()->SetUpdate(kUpdateFriends, false);
  engine::notices().post(notice::kFriends);
}

FriendInfo* PlayerFriends::GetFriend(int position) const { return entryAt(entriesOf(friends()), position); }

FriendInfo* PlayerFriends::GetFriend(uint64_t id) const {
  return firstWhere(entriesOf(friends()), withId(id));
}

FriendInfo* PlayerFriends::GetFriendbyName(std::string_view name) const {
  return firstWhere(entriesOf(friends()),
                    [=](const FriendInfo& entry) { return entry.info().name() == name; });
}

void PlayerFriends::AddFriend(const FriendInfo* entry) {
  // The entry is copied into the list. Null, or an id that is already there, changes nothing.
  if (entry && !GetFriend(entry->info().id())) *friends().add_info() = *entry;
}

void PlayerFriends::DeleteFriend(uint64_t id) { eraseFirst(entriesOf(friends()), withId(id)); }

bool PlayerFriends::CheckHasSendPhysical(uint64_t id) const {
  return contains(friends().sendgiftidlist(), id);
}

void PlayerFriends::AddFriendSendPhysical(uint64_t id) {
  // GetFriendSendPhysicalCount is the length of this list, so a second entry for the same friend
  // would count as another gift.
  if (!CheckHasSendPhysical(id)) friends().add_sendgiftidlist(id);
}

bool PlayerFriends::CheckHasReceivePhysical(uint64_t id) const {
  return contains(friends().receivegiftidlist(), id);
}

void PlayerFriends::DeleteFriendReceivePhysical(uint64_t id) {
  eraseFirst(*friends().mutable_receivegiftidlist(), [id](uint64_t giver) { return giver == id; });
}

void PlayerFriends::InitFriendRequest(const FriendListMsg& list) {
  playerData().friendRequests = list;
  GetPlayer()->SetUpdate(kUpdateFriendRequests, false);
  engine::notices().post(notice::kFriendRequest);
}

FriendInfo* PlayerFriends::GetRequestFriend(int position) const {
  return entryAt(entriesOf(playerData().friendRequests), position);
}

FriendInfo* PlayerFriends::GetRequestFriend(uint64_t id) const {
  return firstWhere(entriesOf(playerData().friendRequests), withId(id));
}

void PlayerFriends::DeleteRequestFriend(uint64_t id) {
  eraseFirst(entriesOf(playerData().friendRequests), withId(id));
}

// Marks the list as out of date without fetching it. InitFriendRequest posts the same notice, and
// the flag tells the two cases apart.
void PlayerFriends::friendRequest() {
  GetPlayer()->SetUpdate(kUpdateFriendRequests, true);
  engine::notices().post(notice::kFriendRequest);
}

void PlayerFriends::InitFightFriends(const FriendListMsg& list) {
  playerData().fightFriends = list;
  // The order depends on who is in the friends list now, so a later change there needs another
  // sort.
  SortFightFrineds();
  GetPlayer()->SetUpdate(kUpdateFightFriends, false);
}

FriendInfo* PlayerFriends::GetFightFriend(int position) const {
  return entryAt(entriesOf(playerData().fightFriends), position);
}

void PlayerFriends::DeleteFightFriend(int position) {
  // The lookup is the range check that DeleteSubrange needs. Entries behind the deleted one move
  // down by one position.
  if (GetFightFriend(position)) entriesOf(playerData().fightFriends).DeleteSubrange(position, 1);
}

void PlayerFriends::SortFightFrineds() {
  const auto rank = [this](const FriendInfo* entry) {
    const auto heroLevel = levelOf(entry->hero());
    // Pairs compare their first part first, and true is greater than false: a friend with a level
    // 10 hero, (true, 10), comes before a stranger with (false, 60).
    return std::pair(GetFriend(entry->info().id()) != nullptr, heroLevel);
  };
  auto& entries = entriesOf(playerData().fightFriends);
  // These iterators let the sort move pointers instead of whole messages. It is stable, so equals
  // keep the order they had.
  std::stable_sort(entries.pointer_begin(), entries.pointer_end(),
                   [&](const FriendInfo* a, const FriendInfo* b) { return rank(a) > rank(b); });
}

void PlayerFriends::freshFriendCollectListMsg(uint64_t friendId, int createId) {
  FriendCollectItem* collected = collectionsAt(friendId);
  if (!collected) {
    collected = friends().add_friendcollectidlist();
    collected->set_friendid(friendId);
  }
  // A building counts once per friend, so the same createId again brings a toast and leaves the
  // list alone.
  if (contains(collected->idlist(), createId)) return toast("Collect Count Is Limited ");
  collected->add_idlist(createId);
}

int PlayerFriends::GetCollectFriendCount() const {
  int count = 0;
  // Buildings are counted, not friends: two at one friend and three at another make 5.
  for (const FriendCollectItem& collected : friends().friendcollectidlist()) count += collected.idlist_size();
  return count;
}

int PlayerFriends::GetCanCollectFriendCount() const {
  return saturate(int64_t{constant(kVisitsPerDay)} - GetCollectFriendCount());
}

bool PlayerFriends::CheckBuildingHasCollected(uint64_t friendId, int createId) const {
  if (createId == kNone || !GetFriend(friendId)) return true;
  const FriendCollectItem* collected = collectionsAt(friendId);
  // A friend without an entry has had nothing collected, so null gives false.
  return collected && contains(collected->idlist(), createId);
}

std::string PlayerFriends::GetInviteCode() const { return inviteCodeOf(playerData().userInfo.info().id()); }

std::string PlayerFriends::GetWhoInviteMe() const {
  const uint64_t inviter = playerData().userInfo.info().whoinviteme();
  // An id of 0 stands for nobody and must not be turned into a code.
  return inviter ? inviteCodeOf(inviter) : "";
}

}  // namespace game

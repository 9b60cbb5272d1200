/*
 * Ties a client to an account and tells it of changes. signIn() ends an earlier link of the same
 * account, and on a later sign-in catchUp() repeats what the client may have missed. The push
 * methods send the value that the player's state holds at that moment, so change the state first
 * and push afterwards.
 */
#include "peer/PlayerLink.h"

#include "Classes/Util/ClientTime.h"
#include "peer/Server.h"
#include "peer/rules/Clocks.h"

namespace peer {

World& PlayerLink::world() { return server().world(); }

void PlayerLink::signIn(Account& account) {
  for (PlayerLink* other : server().links()) {
    if (other != this && other->account_ == &account) other->kick(ERR_OTHER_ONE_LOGIN);
  }
  account_ = &account;
  // Read before world().signIn(), so that catchUp() measures from the previous sign-in.
  const int64_t lastSignIn = hasCharacter() ? player().record.lastlogintime() : 0;
  world().signIn(account);
  // The exchange marks the account even when it has no character, and the very first sign-in skips
  // the catching up.
  if (std::exchange(account.hasSignedIn, true) && hasCharacter()) catchUp(lastSignIn);
}

// A client that returns from the background has missed the pushes of that time, and fetches nothing.
void PlayerLink::catchUp(int64_t lastSignIn) {
  // Within a minute of the last sign-in nothing is repeated. The day's reset and the daily
  // missions follow only if the day has changed too.
  if (world().now() - lastSignIn < kSecondsInMinute) return;
  pushAttribute(PDT_BUILDERPHYSICAL);
  server().tellOfBoss(*this);
  if (game::isInSameDay(lastSignIn, world().now())) return;
  for (const DataChangedType change : {DayResetEvent, FriendChanged}) pushChange(change);
  for (const MissionInfo& mission : player().missions.missions()) {
    if (std::ranges::count(player().missions.daymissionidlist(), mission.missionid()) > 0)
      pushMission(MissionData, mission);
  }
}

void PlayerLink::kick(unsigned reason) {
  // The notice goes out while the link still has its account.
  NotifyKickOff(reason);
  signOut();
}

void PlayerLink::keepTime() {
  if (!hasCharacter()) return;
  // The qualifier reaches the free function; the plain name would find this method.
  peer::keepTime(world(), player(), this);
}

void PlayerLink::pushAttribute(PlayerDataType type) {
  pushValue(::PlayerData, type, player().attribute(type));
}

void PlayerLink::pushExData(int slot) { pushValue(PlayerExData, slot, player().exData(slot)); }

void PlayerLink::pushFlag(int number) { pushValue(PlayerExFlag, number, player().flag(number)); }

void PlayerLink::pushItem(PlayerBagType bag, const DBItem& item) {
  ItemsChangedMsg message;
  ChangedItem& changed = *message.add_changeditems();
  changed.set_bagtype(bag);
  changed.set_bagindex(static_cast<int>(item.bagindex()));
  changed.set_itemid(item.tableid());
  changed.set_itemguid(item.id());
  changed.set_itemcount(static_cast<int>(item.count()));
  *changed.mutable_exdata() = item.exdata();
  ItemsChanged(message);
}

void PlayerLink::pushMission(DataChangedType event, const MissionInfo& mission) {
  DataChangedMsg message;
  message.set_type(event);
  *message.mutable_mission() = mission;
  DataChanged(message);
}

void PlayerLink::pushChange(DataChangedType type) {
  DataChangedMsg message;
  message.set_type(type);
  DataChanged(message);
}

void PlayerLink::pushValue(DataChangedType type, int key, int value) {
  DataChangedMsg message;
  message.set_type(type);
  message.mutable_data()->set_type(key);
  message.mutable_data()->set_value(value);
  DataChanged(message);
}

void PlayerLink::pushSystemLine(const std::string& text) {
  Broadcast(world().nextChatTime(), "", CHANNEL_SYSTEM, 0, 0, text);
}

}  // namespace peer

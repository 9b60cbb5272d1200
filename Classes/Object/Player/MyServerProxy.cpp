/*
 * Turns the server's pushes into changes of the player model. A hook holds the maker of the link,
 * and the link keeps no state, so each handler gets the player afresh. Chat lines are filtered by
 * time, league and receiver before they are added. Data changes branch on their type: missions,
 * mail, friends and the day's reset have their own handling, and whatever is left is read as a key
 * and a value. Where a push may cross a fetch of the same group, the state reader is told before
 * the model changes.
 */
#include "Classes/Object/Player/MyServerProxy.h"

#include <iostream>

#include "Classes/Core/Account.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Model.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Object/Player/ChatLines.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/SocialDeeds.h"
#include "Classes/Rules/Kinds.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

// Dictionary texts.
constexpr int kTextKickedOff = 1527;

// Puts the maker into a hook, so that whoever opens a connection can create this link without
// knowing the class.
const FillHooks fill([] {
  hook::createServerProxy = [](net::Connection* connection) {
    return std::make_unique<MyServerProxy>(connection);
  };
});

// The changes that come as a key and a value. A pair that lacks the one it needs would write a 0.
void applyPair(int type, const DataPair& pair) {
  if (!pair.has_value()) return;
  GamePlayer& player = *GetPlayer();
  const auto key = static_cast<int>(pair.type());
  const auto value = static_cast<int>(pair.value());
  // The two league changes carry their whole meaning in the value, so they are handled before a
  // missing key ends the function.
  if (type == LeagueChanged) return player.leagueChanged(value);
  if (type == LeagueScienceLevelup) return player.leagueScienceLevelup(value);
  if (!pair.has_type()) return;
  // The reader hears of the change before it is stored, under the group that the value belongs to.
  // Of these tests at most one type matches, so a push touches one group.
  if (type == ::PlayerData) player.stateReader.doubtIfCrossed(kFetchAttributes);
  if (type == PlayerExData) player.stateReader.doubtIfCrossed(kFetchExData);
  if (type == PlayerExFlag) player.stateReader.doubtIfCrossed(kFetchExFlags);
  if (type == ::PlayerData) player.PlayerDataChanged(pair);
  if (type == PlayerExData) player.SetExData(key, value);
  // Only a value of exactly 1 raises the flag; 0 and 2 both lower it.
  if (type == PlayerExFlag) player.SetExFlag(key, pair.value() == 1);
}

PlayerAreaData senderOf(const Area_Message_One& message) {
  return {.name = message.fromplayername(),
          .id = static_cast<int64_t>(message.fromplayerid()),
          .lat = message.lat(),
          .lng = message.lng(),
          .fight = message.fight(),
          .level = message.level(),
          .face = message.face(),
          .time = message.time(),
          .gameName = message.gamename(),
          .serverName = message.servername(),
          .sex = message.sex()};
}

}  // namespace

void MyServerProxy::OnDisconnected() {
  std::cout << " ******************* Server Lost *************** " << std::endl;
}

void MyServerProxy::Broadcast(const long long& time, const std::string& from, const int& channelId,
                              const int& leagueId, const int& vipLevel, const std::string& text) {
  GamePlayer& player = *GetPlayer();
  // A line must be newer than the last one kept: after a line of time 100, another of time 100 is
  // dropped and one of 101 is taken. With no lines yet, every time is new enough.
  const bool isOld = !player.commonChatData.empty() && player.commonChatData.back().time >= time;
  // The league id matters on the guild channel alone; lines on other channels pass whatever league
  // they name.
  const bool isForeign = channelId == CHANNEL_GUILD && leagueId != player.GetLeagueId();
  if (isOld || isForeign || text.empty()) return;
  player.addChatLine(broadcastLine(channelId, time, {from, vipLevel}, text));
}

void MyServerProxy::SpeakFrom(const long long& time, const std::string& from, const std::string& to,
                              const int& channelId, const int& fromVIPLevel, const int& toVIPLevel,
                              const std::string& text) {
  GamePlayer& player = *GetPlayer();
  // The player's own lines come back through here too, so he may be either end of the talk. A line
  // that names him at neither end is dropped.
  const bool isOwn = from == player.GetName();
  if (text.empty() || (!isOwn && to != player.GetName())) return;
  player.addChatLine(spokenLine(channelId, time, {from, fromVIPLevel}, {to, toVIPLevel}, isOwn, text));
}

void MyServerProxy::WorldBossType(const int& type, const int&) {
  // Other types leave the flag as it was.
  if (type == kBossCame || type == kBossGone) GetPlayer()->worldBossOpen = type == kBossCame;
}

void MyServerProxy::DataChanged(const ::DataChangedMsg& message) {
  // An unset type would read as the enum's default, and the message would be handled as that kind.
  if (!message.has_type()) return;
  GamePlayer& player = *GetPlayer();
  switch (message.type()) {
    case MissionAccept:
    case MissionData:
    case MissionCompleted:
      if (message.has_mission()) player.missionChanged(message.mission(), message.type());
      break;
    case MailChanged:
      player.mailChanged();
      break;
    case FriendChanged:
      player.SortFightFrineds();
      player.SetUpdate(kUpdateFriends, true);
      // Posted last, so that a listener finds the list already sorted and marked.
      engine::notices().post(notice::kFriends);
      break;
    case FriendRequest:
      player.friendRequest();
      break;
    case DayResetEvent:
      // The attributes too: until the new allowances are here, the model books prices by yesterday's.
      for (const auto renewed : {kFetchExData, kFetchExFlags, kFetchLadderAward, kFetchAttributes})
        player.stateReader.doubt(renewed);
      break;
    default:
      applyPair(message.type(), message.data());
  }
}

void MyServerProxy::ItemsChanged(const ::ItemsChangedMsg& message) { GetPlayer()->UpdateBagItems(message); }

void MyServerProxy::SendNearData(const ::NearPlayerList& players) { GetPlayer()->setNearPlayers(players); }

void MyServerProxy::NotifyKickOff(const unsigned int& code) {
  global().showFarewell(code == ERR_ACCOUNT_FREEZED ? signInErrorText(code) : localText(kTextKickedOff));
}

void MyServerProxy::PushMessage2ClientByAreaPlayer(const ::Area_Message_One& message) {
  // An unset id would read as 0, and the message would be filed under a sender who does not exist.
  if (!message.has_fromplayerid()) return;
  Add_Message(AreaMessage::kReceived, message.content(), message.time(), senderOf(message));
}

void MyServerProxy::SendAreaMessageList(const ::Area_Message_List& messages) {
  // Each message takes the same way as a single push, so one without a sender is left out and the
  // others still arrive.
  for (const Area_Message_One& message : messages.areamessagelist()) PushMessage2ClientByAreaPlayer(message);
}

}  // namespace game

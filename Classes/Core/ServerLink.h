#pragma once

#include "ChatKwServiceRequester.h"
#include "GameKwServiceRequester.h"
#include "LoginKwServiceRequester.h"
#include "net/ProxyBase.h"

namespace game {

// The client's end of the "Login&Game" connection: every login, game and chat call. It ignores the server's
// pushes; the model's MyServerProxy derives from it and handles them.
class ServerLink : public net::ProxyBase,
                   public net::LoginKwServiceRequester,
                   public net::GameKwServiceRequester,
                   public net::ChatKwServiceRequester {
 public:
  explicit ServerLink(net::Connection* connection);

  void OnDisconnected() override {}

  void Broadcast(const long long& time, const std::string& from, const int& channelId, const int& leagueId,
                 const int& vipLevel, const std::string& text) override {}
  void SpeakFrom(const long long& time, const std::string& from, const std::string& to, const int& channelId,
                 const int& fromVIPLevel, const int& toVIPLevel, const std::string& text) override {}
  void WorldBossType(const int& type, const int& index) override {}

  void MissionChangedMsg(const ::MissionChangedInfo& info) override {}
  void DataChanged(const ::DataChangedMsg& message) override {}
  void ItemsChanged(const ::ItemsChangedMsg& message) override {}
  void SendNearData(const ::NearPlayerList& players) override {}
  void NotifyKickOff(const unsigned int& code) override {}
  void PushMessage2ClientByAreaPlayer(const ::Area_Message_One& message) override {}
  void SendAreaMessageList(const ::Area_Message_List& messages) override {}
};

// The way to send a request: `server().CityCollect(key, onResult)`. While there is no connection the request
// is dropped and none of its handlers runs. Don't keep the reference: every reconnection makes a new link.
ServerLink& server();

}  // namespace game

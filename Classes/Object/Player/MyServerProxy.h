#pragma once

#include "Classes/Core/ServerLink.h"

namespace game {

// The link to the game server that hands every push to the player model. It has no state of its own: the
// global state makes a new one for each connection.
class MyServerProxy : public ServerLink {
 public:
  using ServerLink::ServerLink;

  void OnDisconnected() override;

  // A line for everybody on a channel.
  void Broadcast(const long long& time, const std::string& from, const int& channelId, const int& leagueId,
                 const int& vipLevel, const std::string& text) override;
  // A line between two players.
  void SpeakFrom(const long long& time, const std::string& from, const std::string& to, const int& channelId,
                 const int& fromVIPLevel, const int& toVIPLevel, const std::string& text) override;
  void WorldBossType(const int& type, const int& index) override;

  // Also carries the changes of missions, so that `MissionChangedMsg` has nothing to do.
  void DataChanged(const ::DataChangedMsg& message) override;
  void ItemsChanged(const ::ItemsChangedMsg& message) override;
  void SendNearData(const ::NearPlayerList& players) override;
  void NotifyKickOff(const unsigned int& code) override;
  void PushMessage2ClientByAreaPlayer(const ::Area_Message_One& message) override;
  void SendAreaMessageList(const ::Area_Message_List& messages) override;
};

}  // namespace game

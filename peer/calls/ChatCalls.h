#pragma once

#include "peer/PlayerLink.h"

namespace peer {

// What is typed into the chat: lines for a channel or a player, and "!!" commands for the server.
class ChatCalls : public virtual PlayerLink {
 public:
  void Speak(const std::string& text, const int& channel, const int& leagueId) override;
  void SendByUserName(const std::string& name, const int& channel, const std::string& text) override;
  void SendByUUID(const unsigned long long& playerId, const int& channel, const std::string& text) override;
  void DoCommand(const std::string& line) override;

 private:
  void whisper(const PlayerState* addressee, const std::string& name, const std::string& text);
};

}  // namespace peer

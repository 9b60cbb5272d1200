#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <map>
#include <string>
#include <vector>

#include "DataContract.pb.h"

namespace game {

// One line of the chat, as a chat cell shows it.
struct ChatLine {
  static constexpr int kNoVipMark = -1;

  // A ChatChannelType.
  int channel;
  int64_t time;
  // Whom a tap on the line addresses.
  std::string name;
  int vipLevel;
  std::string text;
  // A private line's text holds a speaker before the first ": ". Those of other channels always do.
  bool hasSpeaker;
  // The text again for a line between two players, else empty.
  std::string secondText;
};

// A nearby player, as he is kept with his messages.
struct PlayerAreaData {
  std::string name;
  int64_t id = 0;
  float lat = 0;
  float lng = 0;
  int fight = 0;
  int level = 0;
  int face = 0;
  int64_t time = 0;
  std::string gameName;
  std::string serverName;
  int sex = 0;
};

struct AreaMessage {
  enum Kind { kSent = 0, kReceived = 1 };

  Kind kind;
  int64_t time;
  std::string text;
  // The other player's.
  int face;
};

// The messages exchanged with one nearby player, oldest first.
struct AreaMessageList {
  PlayerAreaData data;
  std::vector<AreaMessage> messages;
  bool unread = false;
};

// What was said during this login: the chat's lines, and the players nearby with their messages.
class PlayerChat {
 public:
  static constexpr int64_t kNoPartner = -1;

  // Drops the oldest line when there are too many, and refreshes the chat that is showing.
  void addChatLine(ChatLine line);
  void clear_CommonChatData();
  void clearAllChatData();

  // Takes the server's list, without the player himself and with everybody he has talked to. The first list
  // of a login brings back the messages stored on the device.
  void setNearPlayers(const NearPlayerList& list);
  // One entry of `nearPlayers` with its names looked up.
  PlayerAreaData areaDataOf(const NearPlayer& entry) const;
  bool AreaIsHaveNewMessage() const;
  // Null when no message was exchanged.
  AreaMessageList* GetAreaMessageListById(int64_t id);

  // Oldest first.
  std::deque<ChatLine> commonChatData;
  // The lines of each ChatChannelType.
  std::array<int, ChatChannelType_ARRAYSIZE> channelCounts{};
  NearPlayerList nearPlayers;
  std::map<int64_t, AreaMessageList> areaMessageLists;
  // Whose messages are on the screen, and so never unread.
  int64_t areaChatPartner = kNoPartner;
  bool areaLogsLoaded = false;

 private:
  void countLine(int channel, int change);
  void listEveryPartner();
  void replayLogs();
};

// Files a message under the other player and stores it on the device.
void Add_Message(AreaMessage::Kind kind, const std::string& text, int64_t time, const PlayerAreaData& other);
// Only files it, for messages that come back from the device.
void Add_Message2(AreaMessage::Kind kind, const std::string& text, int64_t time, const PlayerAreaData& other);

}  // namespace game

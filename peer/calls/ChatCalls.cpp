/*
 * Delivers chat lines to the connected links and passes typed commands to the server. Public lines
 * go out by channel, while both private calls find the addressee and meet in whisper. Each line
 * takes one time from the world, the same for all who receive it.
 */
#include "peer/calls/ChatCalls.h"

#include "Classes/Rules/Kinds.h"
#include "peer/Server.h"

namespace peer {

void ChatCalls::Speak(const std::string& text, const int& channel, const int&) {
  if (channel != CHANNEL_WORLD && channel != CHANNEL_GUILD) return;
  const int leagueId = player().record.leagueid();
  const int64_t time = world().nextChatTime();
  for (PlayerLink* link : server().links()) {
    // Must come first, as a link without a character has no player whose league could be compared.
    if (!link->hasCharacter()) continue;
    if (channel == CHANNEL_GUILD && link->player().record.leagueid() != leagueId) continue;
    link->Broadcast(time, player().name(), channel, leagueId, player().attribute(PDT_VIPLEVEL), text);
  }
}

void ChatCalls::SendByUserName(const std::string& name, const int&, const std::string& text) {
  whisper(world().findPlayer(name), name, text);
}

void ChatCalls::SendByUUID(const unsigned long long& playerId, const int&, const std::string& text) {
  const PlayerState* addressee = world().findPlayer(playerId);
  whisper(addressee, addressee ? addressee->name() : "", text);
}

void ChatCalls::whisper(const PlayerState* addressee, const std::string& name, const std::string& text) {
  const int64_t time = world().nextChatTime();
  for (PlayerLink* link : server().links()) {
    // The speaker gets a copy of his own line. Without an addressee he is the only one reached,
    // and reads kNotOnline instead of his text.
    if (link != this && !(link->hasCharacter() && &link->player() == addressee)) continue;
    link->SpeakFrom(time, player().name(), name, CHANNEL_PRIVATE, player().attribute(PDT_VIPLEVEL),
                    addressee ? addressee->attribute(PDT_VIPLEVEL) : 0, addressee ? text : game::kNotOnline);
  }
}

void ChatCalls::DoCommand(const std::string& line) {
  try {
    // Before a character exists, commands act on the starter.
    server().command(line, hasCharacter() ? player() : world().starter);
  } catch (const CommandError& error) {
    pushSystemLine(error.what());
  }
}

}  // namespace peer

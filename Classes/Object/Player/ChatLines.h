// How the chat's pushes read on the screen: channel, speaker and text joined into one line.
#pragma once

#include <string_view>

#include "Classes/Object/Player/PlayerChat.h"

namespace game {

struct Speaker {
  std::string name;
  int vipLevel;
};

ChatLine broadcastLine(int channel, int64_t time, const Speaker& from, std::string_view text);

// `isOwn`: it is the player who speaks.
ChatLine spokenLine(int channel, int64_t time, const Speaker& from, const Speaker& to, bool isOwn,
                    std::string_view text);

}  // namespace game

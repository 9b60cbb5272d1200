#include "Classes/Object/Player/PlayerChat.h"

namespace game {

void PlayerChat::clear_CommonChatData() {
  commonChatData.clear();
  channelCounts = {};
}

void PlayerChat::clearAllChatData() {
  clear_CommonChatData();
  areaMessageLists.clear();
}

}  // namespace game

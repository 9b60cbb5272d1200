#pragma once

#include <string>

namespace game {

// Hands a text and a picture to the host, which posts them on a social network.
class ShareToFriend {
 public:
  enum EPlatform { kSina = 0, kTencent = 1, kWeChat = 2 };
  // What the host reports. Any other number means that the player gave up.
  enum Result { kShared = 0, kFailed = 1 };

  ShareToFriend() = delete;

  // `file` lies in the writable folder; it is empty for a text without a picture.
  static void Share(EPlatform platform, const std::string& text, const std::string& file);
  // The networks forget who has signed in to them.
  static void CancelAuth();
  static void onShareCallback(int result);
};

}  // namespace game

/*
 * Forwards a film's path to the bridge, with the flag always false.
 */
#include "Classes/Bridge/VideoPlayerForAndroid.h"

#include "Classes/Bridge/AndroidInterface.h"

namespace game {

void VideoPlayerForAndroid::playFile(const std::string& path) {
  AndroidInterface::getInstane()->playVideo(path, false);
}

}  // namespace game

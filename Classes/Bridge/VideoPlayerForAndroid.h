#pragma once

#include "Classes/Core/VideoPlayerLayerImpl.h"

namespace game {

// Lets the host play a film over the whole screen. Its end comes back to `Global::playingVideo`.
class VideoPlayerForAndroid : public VideoPlayerLayerImpl {
 public:
  void playFile(const std::string& path) override;
};

}  // namespace game

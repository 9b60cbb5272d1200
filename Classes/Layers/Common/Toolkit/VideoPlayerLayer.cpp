/*
 * Pauses the music, hands a film to the platform's player and, on the host's word that it has
 * ended, resumes the music and runs the callback.
 */
#include "Classes/Layers/Common/Toolkit/VideoPlayerLayer.h"

#include "Classes/Bridge/VideoPlayerForAndroid.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/SoundSystem.h"

namespace game {

bool VideoPlayerLayer::init() {
  player_ = std::make_unique<VideoPlayerForAndroid>();
  return Layer::init();
}

void VideoPlayerLayer::playFile(const std::string& path) {
  global().sound().pauseMusic();
  global().playingVideo = {this, this};
  player_->setDelegate(this);
  player_->playFile(path);
}

void VideoPlayerLayer::moviePlaybackFinished() {
  // The callback may remove this layer, so this reference keeps it alive until the function
  // returns.
  const engine::Ref<VideoPlayerLayer> heldUntilTheEnd = this;
  global().sound().resumeMusic();
  if (onOver_) onOver_();
}

}  // namespace game

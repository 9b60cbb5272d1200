#pragma once

#include <string>

namespace game {

// Hears how a video ended.
class VideoPlayerLayerDelegate {
 public:
  virtual void moviePlaybackFinished() = 0;
  virtual void movieSkiped() = 0;

 protected:
  ~VideoPlayerLayerDelegate() = default;
};

// A platform's video player. This one, for a platform without video, ends every film at once.
class VideoPlayerLayerImpl {
 public:
  virtual ~VideoPlayerLayerImpl() = default;

  virtual void playFile(const std::string& path) {
    if (delegate_) delegate_->moviePlaybackFinished();
  }
  // The delegate owns the player.
  void setDelegate(VideoPlayerLayerDelegate* delegate) { delegate_ = delegate; }

 private:
  VideoPlayerLayerDelegate* delegate_ = nullptr;
};

}  // namespace game

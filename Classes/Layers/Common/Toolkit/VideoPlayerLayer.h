#pragma once

#include <functional>
#include <memory>

#include "Classes/Core/VideoPlayerLayerImpl.h"
#include "engine/scene/Layer.h"

namespace game {

// Has the host play a film over the whole screen, while the music waits.
class VideoPlayerLayer : public engine::Layer, public VideoPlayerLayerDelegate {
 public:
  static engine::Ref<VideoPlayerLayer> create() { return engine::make<VideoPlayerLayer>(); }
  bool init() override;

  // Also makes this the layer that hears of the film's end from the host.
  void playFile(const std::string& path);
  void setOverCallBack(std::function<void()> onOver) { onOver_ = std::move(onOver); }

  void moviePlaybackFinished() override;
  void movieSkiped() override {}

 private:
  std::unique_ptr<VideoPlayerLayerImpl> player_;
  std::function<void()> onOver_;
};

}  // namespace game

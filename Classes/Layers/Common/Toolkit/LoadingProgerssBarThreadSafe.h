#pragma once

#include <atomic>

#include "Classes/Layers/Common/Toolkit/LoadingProgerssBar.h"

namespace game {

// A loading bar that workers may set: it shows their latest value in its next frame.
class LoadingProgerssBarThreadSafe : public LoadingProgerssBar {
 public:
  static engine::Ref<LoadingProgerssBarThreadSafe> create() {
    return engine::make<LoadingProgerssBarThreadSafe>();
  }
  bool init() override;

  // Any thread.
  void updatePercent(float percent) override { pending_ = percent; }
  void update(float seconds) override;

 private:
  std::atomic<float> pending_ = 0;
};

}  // namespace game

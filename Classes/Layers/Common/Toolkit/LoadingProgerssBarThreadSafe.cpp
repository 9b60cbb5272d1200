#include "Classes/Layers/Common/Toolkit/LoadingProgerssBarThreadSafe.h"

namespace game {
namespace {

constexpr float kSteps = 10000;

// As the bar would show it: what is not below 1 fills it.
int stepOf(float percent) { return percent < 1 ? static_cast<int>(std::max(percent, 0.f) * kSteps) : kSteps; }

}  // namespace

bool LoadingProgerssBarThreadSafe::init() {
  everyFrame();
  return LoadingProgerssBar::init();
}

// Setting the same value again would restart the glide in every frame.
void LoadingProgerssBarThreadSafe::update(float) {
  const float pending = pending_;
  if (stepOf(pending) != stepOf(getPercent())) LoadingProgerssBar::updatePercent(pending);
}

}  // namespace game

/*
 * Gives wall and steady time from the system, or from a held pair once set or advance has frozen
 * them.
 */
#include "engine/base/Clock.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

template <class SystemClock>
Clock::Duration read() {
  return std::chrono::duration_cast<Clock::Duration>(SystemClock::now().time_since_epoch());
}

}  // namespace

Clock::Duration Clock::now() const { return held_ ? held_->wall : read<std::chrono::system_clock>(); }

Clock::Duration Clock::steady() const {
  return held_ ? held_->steady : read<std::chrono::steady_clock>() + steadyLead_;
}

void Clock::set(Duration wallTime) { held_ = Held{wallTime, steady()}; }

void Clock::advance(double seconds) {
  const Duration passed(std::llround(seconds * 1e6));
  // Only the wall time can go back: advance(-2) takes two seconds off it and leaves the steady
  // time alone.
  held_ = Held{now() + passed, steady() + std::max(passed, Duration())};
}

void Clock::release() {
  // Keeps the lead, so steady time goes on from its held value.
  if (held_) steadyLead_ = held_->steady - read<std::chrono::steady_clock>();
  held_.reset();
}

Clock& clock() {
  static Clock instance;
  return instance;
}

}  // namespace engine

#pragma once

#include <chrono>
#include <cstdint>
#include <optional>

namespace engine {

// The time of day that all game time is built on, and a steady time for deadlines. Tests hold both still and
// move them by hand.
class Clock {
 public:
  using Duration = std::chrono::microseconds;

  // Wall time since the epoch.
  Duration now() const;
  int64_t seconds() const { return std::chrono::duration_cast<std::chrono::seconds>(now()).count(); }
  // Time since some moment; never jumps back, whatever happens to the wall time.
  Duration steady() const;

  // Holds the clock still at a wall time.
  void set(Duration wallTime);
  // Holds the clock still and moves both times on.
  void advance(double seconds);
  // Lets the clock follow the system's again.
  void release();

 private:
  struct Held {
    Duration wall, steady;
  };
  std::optional<Held> held_;
  Duration steadyLead_{};
};

// Call it as `engine::clock()`: the C library has a function of that name too.
Clock& clock();

}  // namespace engine

// Timing a piece of work, and printing a figure beside its goal.
#pragma once

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <optional>
#include <string_view>
#include <vector>

namespace bench {

// Of all threads, unless another clock is named.
inline double cpuMilliseconds(clockid_t clock = CLOCK_PROCESS_CPUTIME_ID) {
  timespec time;
  clock_gettime(clock, &time);
  return time.tv_sec * 1e3 + time.tv_nsec / 1e6;
}

template <class Work>
double medianTime(int runs, Work work) {
  std::vector<double> times(runs);
  for (double& time : times) {
    const double start = cpuMilliseconds();
    work();
    time = cpuMilliseconds() - start;
  }
  std::sort(times.begin(), times.end());
  return times[runs / 2];
}

inline void print(const char* what, double value, const char* unit, std::optional<double> goal = {}) {
  std::printf("  %-58s %8.*f %-3s", what, unit == std::string_view("ms") ? 3 : 0, value, unit);
  if (goal) std::printf("  goal %g%s", *goal, value <= *goal ? "" : "  MISSED");
  std::printf("\n");
}

}  // namespace bench

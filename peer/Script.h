#pragma once

#include <algorithm>
#include <optional>
#include <vector>

namespace peer {

// It stands in for a number of times.
constexpr int kAlways = -1;

// Things that are to happen to coming requests, each a given number of times, the oldest first.
template <typename Step>
class Script {
 public:
  void add(Step step, int times) { entries_.push_back({std::move(step), times}); }
  void clear() { entries_.clear(); }

  // Uses the first step that `applies` accepts once.
  template <typename Test>
  std::optional<Step> take(Test applies) {
    const auto found = std::ranges::find_if(entries_, applies, &Entry::step);
    if (found == entries_.end()) return std::nullopt;
    Step step = found->step;
    if (found->times != kAlways && --found->times == 0) entries_.erase(found);
    return step;
  }

 private:
  struct Entry {
    Step step;
    int times;
  };
  std::vector<Entry> entries_;
};

}  // namespace peer

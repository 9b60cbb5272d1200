#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>

namespace engine {

// The worker that reads pictures and skeletons ahead of their use. It runs jobs in order on one thread, which
// is joined when the process ends.
class Decoder {
 public:
  ~Decoder();

  void add(std::function<void()> job);
  void waitUntilIdle();

 private:
  void work();

  std::mutex mutex_;
  std::condition_variable changed_;
  std::deque<std::function<void()>> jobs_;  // the running one stays at the front
  bool ending_ = false;
  std::thread thread_;
};

Decoder& decoder();

}  // namespace engine

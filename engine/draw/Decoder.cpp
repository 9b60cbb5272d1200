/*
 * Runs jobs in order on one thread, which the first `add` starts. A mutex guards the queue and the
 * ending flag; at the end, jobs still waiting are dropped and the running one is finished.
 */
#include "engine/draw/Decoder.h"

namespace engine {

Decoder& decoder() {
  static Decoder instance;
  return instance;
}

Decoder::~Decoder() {
  {
    std::lock_guard lock(mutex_);
    ending_ = true;
  }
  changed_.notify_all();
  if (thread_.joinable()) thread_.join();
}

void Decoder::add(std::function<void()> job) {
  std::lock_guard lock(mutex_);
  jobs_.push_back(std::move(job));
  if (!thread_.joinable()) thread_ = std::thread([this] { work(); });
  changed_.notify_all();
}

void Decoder::waitUntilIdle() {
  std::unique_lock lock(mutex_);
  changed_.wait(lock, [this] { return jobs_.empty(); });
}

void Decoder::work() {
  std::unique_lock lock(mutex_);
  while (true) {
    changed_.wait(lock, [this] { return ending_ || !jobs_.empty(); });
    if (ending_) return;
    const auto job = std::move(jobs_.front());
    lock.unlock();
    // Runs without the lock, so a job may itself call `add`. Its emptied entry leaves the queue
    // only afterwards, which keeps `waitUntilIdle` waiting until the work is done.
    job();
    lock.lock();
    jobs_.pop_front();
    changed_.notify_all();
  }
}

}  // namespace engine

/*
 * Passes functions from other threads to the engine thread through one locked queue, first in,
 * first out.
 */
#include "engine/base/EngineThread.h"

#include <algorithm>
#include <mutex>
#include <utility>
#include <vector>

namespace engine {
namespace {

struct Queue {
  std::mutex mutex;
  std::vector<std::function<void()>> functions;
};

Queue& queue() {
  // Never destroyed, so a worker still running at exit finds a valid mutex.
  static auto* const instance = new Queue;
  return *instance;
}

std::vector<std::function<void()>> takeOldest(size_t count) {
  const std::lock_guard lock(queue().mutex);
  auto& waiting = queue().functions;
  const auto end = waiting.begin() + std::min(count, waiting.size());
  std::vector<std::function<void()>> oldest(std::make_move_iterator(waiting.begin()),
                                            std::make_move_iterator(end));
  waiting.erase(waiting.begin(), end);
  return oldest;
}

}  // namespace

void runOnEngineThread(std::function<void()> function) {
  const std::lock_guard lock(queue().mutex);
  queue().functions.push_back(std::move(function));
}

size_t queuedFunctionCount() {
  const std::lock_guard lock(queue().mutex);
  return queue().functions.size();
}

void runQueuedFunctions(size_t count) {
  // The functions have left the queue and the lock is free before the first one runs, so a
  // function may queue another without a deadlock; that one waits for a later call.
  for (const auto& function : takeOldest(count)) function();
}

void dropQueuedFunctions() { takeOldest(queuedFunctionCount()); }

}  // namespace engine

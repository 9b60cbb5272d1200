#include "engine/base/EngineThread.h"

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
  static auto* const instance = new Queue;
  return *instance;
}

std::vector<std::function<void()>> takeQueued() {
  const std::lock_guard lock(queue().mutex);
  return std::exchange(queue().functions, {});
}

}  // namespace

void runOnEngineThread(std::function<void()> function) {
  const std::lock_guard lock(queue().mutex);
  queue().functions.push_back(std::move(function));
}

void runQueuedFunctions() {
  for (const auto& function : takeQueued()) function();
}

void dropQueuedFunctions() { takeQueued(); }

}  // namespace engine

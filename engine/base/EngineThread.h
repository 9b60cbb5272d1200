// The way from a worker back to the engine thread.
#pragma once

#include <cstddef>
#include <functional>

namespace engine {

// Runs `function` early in the next step. It carries a `Weak` or plain data, never a pointer to a screen.
void runOnEngineThread(std::function<void()> function);

// The director's side: each step runs as many of the oldest as were waiting when it began.
size_t queuedFunctionCount();
void runQueuedFunctions(size_t count);
void dropQueuedFunctions();

}  // namespace engine

// The way from a worker back to the engine thread.
#pragma once

#include <functional>

namespace engine {

// Runs `function` early in the next step. It carries a `Weak` or plain data, never a pointer to a screen.
void runOnEngineThread(std::function<void()> function);

// Runs what was queued before this call. The director does so once a step.
void runQueuedFunctions();
void dropQueuedFunctions();

}  // namespace engine

#pragma once

#include "engine/base/Clock.h"

namespace engine {

// When all events of the host had last been taken, on the steady clock. What an event tells now may have
// happened at any time since.
Clock::Duration eventsTakenAt();

}  // namespace engine

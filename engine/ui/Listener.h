#pragma once

#include "engine/base/Callback.h"

namespace engine {

// What a control calls when the player has done something with it.
template <class... Args>
using Listener = Callback<Args...>;

}  // namespace engine

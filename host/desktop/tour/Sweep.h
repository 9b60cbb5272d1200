#pragma once

#include "host/desktop/tour/Tour.h"

namespace desktop {

// Walks each leg again, once for every kind of request that it sends in the game and each way in which the
// server can let it down: refusal, loss, damage, and a reply that comes when the screen has gone. Afterwards
// nothing may have crashed or leaked, the main screen can be reached, and a new sign-in agrees with the
// server.
bool sweep(const std::vector<Leg>& legs, const std::string& folder);

}  // namespace desktop

#pragma once

#include "host/desktop/tour/Tour.h"

namespace desktop {

// Walks each leg again, once for every request that it sends and each way in which the server can let it
// down: refusal, loss, damage, a reply that comes when the screen has gone, a server that has forgotten the
// player, a game that leaves for the background meanwhile, and a link that stands still. Afterwards nothing
// may have crashed or leaked, no blocker is left up, the main screen can be reached by touch, and the model
// agrees with the server, without a new sign-in. SWEEP_ONLY, a regular expression, chooses among the runs by
// their names.
bool sweep(const std::vector<Leg>& legs, const std::string& folder);

}  // namespace desktop

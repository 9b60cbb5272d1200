#pragma once

#include <string>

namespace peer {
class Server;
}

namespace game {

// How the player model differs from what the server holds of the player in play, one line each; empty when
// they agree. Groups that the model knows to be stale are left out, and moments may be a second apart, as a
// request takes its time.
std::string modelDifferences(peer::Server& server);

}  // namespace game

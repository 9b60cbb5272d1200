#pragma once

namespace peer {

class PlayerState;
class Server;

// Counts again how many of those whom a player's inviter has invited have reached the levels that earn him
// awards.
void recountInvitedLevels(Server& server, const PlayerState& invited);

}  // namespace peer

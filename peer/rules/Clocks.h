#pragma once

// What time alone does to a player. `link` hears of what its client does not work out itself; it may be null.

namespace peer {

class PlayerLink;
class PlayerState;
class World;

// Brings the player up to the present: stamina, builder strength, research, old mail, midnight.
void keepTime(World& world, PlayerState& player, PlayerLink* link);

// Renews the daily allowances, gifts and missions.
void startDay(World& world, PlayerState& player, PlayerLink* link);

}  // namespace peer

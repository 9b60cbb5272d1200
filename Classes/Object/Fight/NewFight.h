#pragma once

// The three fights that the device computes, each with a fresh seed, ready to be handed to a fight scene.

#include "Classes/Object/Fight/Fight_Self.h"
#include "Classes/Object/Fight/Fight_Star.h"

namespace game {

// A whole fight, in the form of a server's reply with all three stars.
FubenResult client_fight(int fightId, const Lineup& lineup);

std::unique_ptr<Fight_Self> self_fight(int fightId, Lineup lineup);

// Tries for the third star when the player has the second, else for the second. `fightFriend` may be null.
std::unique_ptr<Fight_Star> star_fight(int stageId, const FriendInfo* fightFriend, int friendPosition,
                                       Lineup lineup, std::shared_ptr<StarFightHost> host);

// A finished fight as a reply that can be sent or stored.
FubenResult fightReply(const Fight_Base& fight, int starValue);

// StarValues of a stage fight: any victory has the first star.
constexpr int kFirstStar = 1, kAllStars = 7;

}  // namespace game

#pragma once

#include <functional>
#include <memory>

class FriendInfo;
class FubenResult;

// The ways onto the battlefield. Each copies the records that it is given; `fightFriend` may be null.
namespace game {

class Fight_Self;
class Fight_Star;

// A stage or the world boss, in place of the running scene, with all that follows: stories, result, friend
// offer, the way back, level-up and guides. Call it before anything of this fight is booked: it tells a first
// clear and a new level by the difference. The stars that the result shows are read later. The running
// scene's attributes "missionId" and "missionTimes" lead back to a mission's stage.
void EnterFight(int stageId, const FubenResult* result, const FriendInfo* fightFriend, bool bossFight);
void EnterSelfFight(int stageId, std::unique_ptr<Fight_Self> fight);
void EnterStarFight(int stageId, std::unique_ptr<Fight_Star> fight);

// These three lie over the running scene. The first two return to it by themselves.
void PkEnterFight(const FubenResult* result);
void WatchEnterFight(const FubenResult* result, bool ownDefence = false);
// `onEnd` runs while the fight's scene is still the running one, and has to pop it.
void ActiveEnterFight(const FubenResult* result, std::function<void()> onEnd);

// A new player's scripted fights and their stories, up to the naming of his character.
void FirstLoginEnterFight();

// These compute a fight of the player's own line-up on the device, and enter it. `friendPosition` is a cell
// key.
void star_fight(int stageId, const FriendInfo* fightFriend, int friendPosition);
void self_fight(int fightId);
void client_fight(int fightId);

}  // namespace game

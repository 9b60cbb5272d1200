#pragma once

#include <functional>

// The chain of scenes and pop-ups around a fight. Each step opens its screen and calls `next` when the player
// has done with it, at once or later. A screen that goes without calling it ends the chain.
//
//   clearPendingFightCallbacks();
//   addPendingFightCallback([id](const NextFightStep& next) { create_story(id, next); });
//   runPendingFightCallbacks();
namespace game {

// It works once, and only while its own chain is the pending one.
using NextFightStep = std::function<void()>;
using FightStep = std::function<void(const NextFightStep& next)>;

// Drops what is left of the pending chain.
void clearPendingFightCallbacks();
void addPendingFightCallback(FightStep step);
void runPendingFightCallbacks();

}  // namespace game

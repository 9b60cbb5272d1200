// The hooks that are filled by the activity centre.
#pragma once

#include <vector>

#include "Classes/Core/Hook.h"
#include "engine/scene/Scene.h"

namespace game::hook {

inline Hook<engine::Ref<engine::Node>()> createActivityCentre;
// The daily hub on the tab to which a mission leads, for the caller to add.
inline Hook<engine::Ref<engine::Node>()> createDailyHub;
// Acts as a tap on the centre's button for that type of activity, if it has one.
inline Hook<void(engine::Node& centre, int activityType)> expandActivity;
// Whether there is a button for that ActivityType and the player's level opens it.
inline Hook<bool(int kind)> canExpandActivity;
inline Hook<void()> rereadActivityStates;
// Redraws a button of the activity centre, if that is open.
inline Hook<void(int kind)> redrawActivityButton;
// The open astrology screen plays the draws of a reply, with its two lists.
inline Hook<void(const std::vector<int>& values1, const std::vector<int>& values2)> animateAstrology;
// Each opens its little game on the running scene, with the first value of the server's deal and the others.
inline Hook<void(int first, const std::vector<int>& rest)> startHeroDouble;
inline Hook<void(int first, const std::vector<int>& rest)> startHeroBird;

}  // namespace game::hook

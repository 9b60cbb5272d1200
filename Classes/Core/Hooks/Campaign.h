// The hooks that are filled by the campaign screens.
#pragma once

#include "Classes/Core/Hook.h"

namespace game::hook {

// The open pre-battle screen gives up its assisting friend, and the list of them is marked stale.
inline Hook<void()> dropAssistingFriend;
// The campaign forgets which stage and chapter the player last looked at.
inline Hook<void()> forgetCampaignPosition;
// Replaces the running scene by the chapter map, opened on that stage.
inline Hook<void(int stageId)> jumpToStage;
// Each redraws the campaign screen if that is open.
inline Hook<void()> refreshCampaignStamina;
inline Hook<void()> redrawCampaignMap;

}  // namespace game::hook

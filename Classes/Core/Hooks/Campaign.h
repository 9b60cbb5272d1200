// The hooks that are filled by the campaign screens.
#pragma once

#include "Classes/Core/Hook.h"
#include "engine/scene/Scene.h"

namespace game::hook {

// Where a fight returns to: the campaign map, or the panel of the stage that a mission leads to.
inline Hook<engine::Ref<engine::Scene>()> createCampaignScene;
inline Hook<engine::Ref<engine::Scene>(int stageId)> createStageScene;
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

// The hooks that are filled by the head-up display of the main scene.
#pragma once

#include "Classes/Core/Hook.h"
#include "engine/scene/Scene.h"

namespace game::hook {

inline Hook<engine::Ref<engine::Scene>()> createMainScene;
// Asks the main screen whether the full page with this tag may open, and notes it as the open one.
inline Hook<bool(int tag)> claimMainPage;
// Closes that page and restores the main screen; false without a main screen.
inline Hook<bool(int tag)> closeMainPage;
// The main screen, if it runs, opens its panel for buying that resource.
inline Hook<void()> openBuyWoodsLayer;
inline Hook<void()> openBuyStoneLayer;
// Opens the bag of that PlayerBagType, if the main screen runs and does not show a bag already.
inline Hook<void(int bagType)> openBag;
// Each redraws its screen if that is open.
inline Hook<void()> refreshStrength;
inline Hook<void()> refreshVipButton;
// Redraws the number on the main screen's activity button, in the running scene or the one below it.
inline Hook<void()> refreshActivityCount;

}  // namespace game::hook

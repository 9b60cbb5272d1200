// The hooks that are filled by the head-up display of the main scene.
#pragma once

#include <string>

#include "Classes/Core/Hook.h"
#include "engine/scene/Scene.h"

namespace game::hook {

inline Hook<engine::Ref<engine::Scene>()> createMainScene;
// Asks the main screen whether the full page with this tag may open, and notes it as the open one.
inline Hook<bool(int tag)> claimMainPage;
// Closes that page and restores the main screen; false without a main screen.
inline Hook<bool(int tag)> closeMainPage;
// The tag of the open page, or -1.
inline Hook<int()> openMainPageTag;
// Closes whatever page is open over the main screen.
inline Hook<void()> closeMainLayerFrame;

// Each acts as its button does, so a page that is open already is closed instead.
inline Hook<void(int bagType)> showBag;
inline Hook<void()> showGroup;
// The main screen, if it runs, opens the private chat with that player.
inline Hook<void(const std::string& name)> chatFriend;
// The main screen, if it runs, opens its panel for buying that resource.
inline Hook<void()> openBuyWoodsLayer;
inline Hook<void()> openBuyStoneLayer;
// Opens the bag of that PlayerBagType, if the main screen runs and does not show a bag already.
inline Hook<void(int bagType)> openBag;

// Each redraws its screen if that is open.
inline Hook<void()> refreshStrength;
inline Hook<void()> refreshVipButton;
inline Hook<void()> updateBuildBtnNum;
// The avatar shows the hero of this item.
inline Hook<void(int itemId)> resetDefualtHero;
// Redraws the number on the main screen's activity button, in the running scene or the one below it.
inline Hook<void()> refreshActivityCount;

}  // namespace game::hook

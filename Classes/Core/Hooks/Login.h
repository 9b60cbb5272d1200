// The hooks that are filled by the sign-in screens.
#pragma once

#include "Classes/Core/Hook.h"
#include "engine/scene/Scene.h"

namespace game::hook {

// The window whose closing lets the boot go on.
inline Hook<engine::Ref<engine::Node>()> createAnnouncement;
// Replaces the running scene by the start screen or the account screen.
inline Hook<void(bool byAccount)> openLogin;
// The page on which a new player names his character, for the caller to add.
inline Hook<engine::Ref<engine::Node>()> createNameLayer;

}  // namespace game::hook

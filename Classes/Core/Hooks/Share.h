// The hooks that are filled by the sharing screens.
#pragma once

#include "Classes/Core/Hook.h"

namespace game::hook {

inline Hook<void()> showShareLayer;
inline Hook<void()> cancelShareAuthorization;
// Puts a ShareOKNode on the running scene, which claims the award for the host's result code.
inline Hook<void(int code)> claimShareAward;
// The player gained this item; one of the top quality is offered for sharing.
inline Hook<void(int itemId)> offerShare;

}  // namespace game::hook

// The hooks that are filled by the story and the guide.
#pragma once

#include "Classes/Core/Hook.h"

namespace game::hook {

inline Hook<void(int storyId)> showStory;
inline Hook<void(int guideId, int priority)> showGuide;

}  // namespace game::hook

// The one hook through which all menu items and buttons sound their click.
#pragma once

#include <functional>

namespace engine {

inline constexpr int kNoSound = -1;

// The hook gets the control's sound id, also `kNoSound`.
void setClickSoundHook(std::function<void(int soundId)> hook);
void playClickSound(int soundId);

}  // namespace engine

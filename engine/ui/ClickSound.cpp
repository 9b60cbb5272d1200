/*
 * Holds one callback for the whole program, which is never destroyed, and drops clicks while none
 * is set.
 */
#include "engine/ui/ClickSound.h"

namespace engine {
namespace {

std::function<void(int)>& hook() {
  static auto* const instance = new std::function<void(int)>;
  return *instance;
}

}  // namespace

void setClickSoundHook(std::function<void(int)> newHook) { hook() = std::move(newHook); }

void playClickSound(int soundId) {
  if (hook()) hook()(soundId);
}

}  // namespace engine

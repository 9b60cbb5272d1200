#pragma once

namespace game {

// The moments that an advertising platform would want to hear of. This channel has none.
struct AdPlatformManager {
  static void AdInit();
  static void ActivatedApp();
  static void AdTriggerRegisterEvent() {}
  static void AdTriggerLoginEvent() {}
};

}  // namespace game

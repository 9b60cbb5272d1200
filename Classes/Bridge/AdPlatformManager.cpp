/*
 * Passes start-up and activation straight on to the JNI functions.
 */
#include "Classes/Bridge/AdPlatformManager.h"

#include "Classes/Bridge/AndroidInterfaceJni.h"

namespace game {

void AdPlatformManager::AdInit() { initFB_jni(); }
void AdPlatformManager::ActivatedApp() { activatedAppFB_jni(); }

}  // namespace game

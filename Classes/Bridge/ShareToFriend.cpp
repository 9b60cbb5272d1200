/*
 * Passes shares to the current host and its results to the award.
 */
#include "Classes/Bridge/ShareToFriend.h"

#include "Classes/Bridge/AndroidInterfaceJni.h"
#include "Classes/Bridge/HostCalls.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Share.h"
#include "engine/base/Files.h"

namespace game {

void ShareToFriend::Share(EPlatform platform, const std::string& text, const std::string& file) {
  // An empty name must stay empty, not become the folder's path.
  HostCalls::current().share(platform, text, file.empty() ? file : engine::files().writableFolder() + file);
}

void ShareToFriend::CancelAuth() { cancelAuth_jni(); }

void ShareToFriend::onShareCallback(int result) {
  // A late result must not create the global state anew.
  if (Global::exists()) hook::claimShareAward(result);
}

}  // namespace game

/*
 * Loads the stored account into the global state and finds the texts for sign-in errors.
 */
#include "Classes/Core/Account.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/SettingKeys.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/TableHelper.h"
#include "DataContract.pb.h"
#include "engine/base/Settings.h"

namespace game {
namespace {

constexpr int kTextAccountFrozen = 2153;

}  // namespace

void useStoredAccount(Global& global) {
  global.userName = engine::settings().text(setting::kUserName);
  global.password = engine::settings().secret(setting::kPassword);
}

std::string signInErrorText(int error) {
  // The frozen account has its own dictionary text and skips the error table.
  if (error == ERR_ACCOUNT_FREEZED) return localText(kTextAccountFrozen);
  const char* text = TableHelper::GetErrorString(error);
  // On an empty result LoginUCByUserNamePwd falls back to toastError.
  return text ? text : "";
}

}  // namespace game

/*
 * Holds what the sign-in screens share: the button for choosing a server, the check that the
 * server is open, and the way from a finished sign-in into the game. requestUserInfo asks for the
 * player's data, its reply is stored and noted in the global state, and updateAfterUserInfo acts
 * on that state. The way ends in the introduction at a first login and otherwise in the fetch of
 * the player's state, and both switch the frame updates off.
 */
#include "Classes/Layers/Login/SignInLayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/App.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/SettingKeys.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/Toolkit/Reply.h"
#include "Classes/Layers/Login/AccountForm.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "engine/base/Settings.h"

namespace game {
namespace {

using namespace engine;
using enum SceneState::EnumSceneState;

enum Tag { kServerItemTag = 1, kServerMenuTag = 2, kServerNameTag = 22 };
constexpr float kServerFontSize = 30;
constexpr Outline kServerOutline{{0, 46, 17}, 3};
// On both sides together, for the button's rim and arrow.
constexpr float kServerNameMargins = 76;
// Gives the player time to read the message before the game boots again.
constexpr double kReadingSeconds = 2;

// Records of whoever played before would show wherever the new player's can't be fetched, and pop-ups of his
// missions over the new player's city.
void forgetFormerPlayer(uint64_t newId) {
  // The former id has to be read before the release drops the data that holds it. The data goes
  // even if the same player returns; the queued pop-ups and the mission flag go only for another
  // one.
  const bool isAnother = playerData().userInfo.info().id() != newId;
  PlayerData::release();
  if (!isAnother) return;
  global().popUpQueue.clear();
  settings().setFlag(setting::kMissionStatus, false);
}

}  // namespace

bool SignInLayer::init(int priority) {
  Layer::init();
  setTouchPriority(priority);
  everyFrame();
  return true;
}

void SignInLayer::onEnter() {
  Layer::onEnter();
  global().setState(ESS_START);
}

void SignInLayer::createMenuSelectServer(MenuItem* item, float nameRise) {
  const auto menu = Menu::create();
  add(menu, 0, kServerMenuTag);
  item->setHandler([this] { onClickDownServerList(); });
  menu->add(item, 0, kServerItemTag);

  const auto name = Label::create(global().serverName, {.font = getDefaultFont(),
                                                        .size = kServerFontSize,
                                                        .outline = kServerOutline,
                                                        .hAlign = HAlign::Center});
  name->setPosition(item->size().center() + Point(0, nameRise));
  // Leaves the name the button's width less both margins: 300 - 76 = 224 on a button 300 wide.
  shrinkToFit(*name, item->size().width - kServerNameMargins);
  item->add(name, 0, kServerNameTag);
}

bool SignInLayer::requireOpenServer() {
  if (!hasChosenServer()) {
    askForServer();
  } else if (isServerInMaintenance()) {
    showFailure(localText("server_in_maintenance"));
  } else {
    return true;
  }
  return false;
}

void SignInLayer::askForServer() {
  showFailure(localText("please_select_server"));
  // There is none to choose, and only a boot asks the directory again.
  if (global().serverList.servers().empty())
    once("boot again", kReadingSeconds, [] { global().reloginAtEndOfTick(); });
}

void SignInLayer::requestUserInfo(Platform platform) {
  GetPlayer()->cityZoom = GamePlayer::kFirstCityZoom;
  global().saveLastLoginServer();
  // Set before the request, so that it can't overwrite the state which the reply sets.
  global().setState(ESS_WAIT_USER_INFO);
  server().GetUserInfo(platform, onReply(this, &SignInLayer::onGetUserInfoResult));
}

void SignInLayer::onGetUserInfoResult(const UserInfoMsg& reply) {
  // ERR_NAME_IN_USE is let through: its reply is used for the player just as one with ERR_OK.
  if (reply.error() != ERR_OK && reply.error() != ERR_NAME_IN_USE) {
    showFailure(localText("fail_get_user_info"));
    return global().setState(ESS_USER_INFO_FAILED);
  }
  // Compares the new id with the one stored so far, so it has to run before the reply is loaded
  // into the player.
  forgetFormerPlayer(reply.info().id());
  GetPlayer()->InitUserInfo(reply);
  global().setState(ESS_USER_INFO_RECEIVED);
}

// Handles one state for each call. A failure goes back to the start, so that the player can try
// again; a first login passes through here twice, as enterGame only sets ESS_INTRODUCTION and the
// next call enters it.
void SignInLayer::updateAfterUserInfo() {
  switch (global().state()) {
    case ESS_USER_INFO_FAILED:
      return global().setState(ESS_START);
    case ESS_USER_INFO_RECEIVED:
      return enterGame();
    case ESS_INTRODUCTION:
      return enterIntroduction();
    default:
      return;
  }
}

void SignInLayer::enterGame() {
  global().floatButtonHidden = false;
  // Returns while the frame updates are still on, because one more is needed to act on
  // ESS_INTRODUCTION.
  if (GetPlayer()->firstLogin) return global().setState(ESS_INTRODUCTION);
  // The state stays at ESS_USER_INFO_RECEIVED, so a further update would start the fetch a second
  // time.
  everyFrame(false);
  hook::enterPlayerFetch();
}

void SignInLayer::enterIntroduction() {
  everyFrame(false);
  settings().flush();
  hook::enterIntroduction();
}

}  // namespace game

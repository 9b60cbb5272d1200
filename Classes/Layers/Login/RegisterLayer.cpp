/*
 * Registers a new account in the login scene, step by step through the global state that update
 * reads each frame. The button checks the form, the server and the consent, notes the request in
 * registration_ and reaches for the game server. Once connected, one update moves to ESS_REGISTER
 * and a later one sends the account. The reply shows a short message, whose closing leads to the
 * account screen.
 */
#include "Classes/Layers/Login/RegisterLayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/Dialogs/MessageBoxLayer.h"
#include "Classes/Layers/Login/AgreementLayer.h"
#include "Classes/Layers/Login/LogonBaseLayer.h"
#include "DataContract.pb.h"

namespace game {
namespace {

using namespace engine;
using enum SceneState::EnumSceneState;

enum Row {
  kAgreementButton = 34,
  kAgreeItemPlace = 35,
  kRegisterButton = 396,
  kBackButton = 397,
  kUserNameMark = 10414,
  kPasswordMark = 10415,
};

// These are positions in the toggle's list of items, so they and the list in addAgreeItem have to
// change together.
enum AgreeItemIndex { kUnticked = 0, kTicked = 1 };
constexpr char kUntickedPicture[] = "ui/layers/HomeLayer/HouseFavClose.png";
constexpr char kTickedPicture[] = "ui/layers/HomeLayer/HouseFavOpen.png";
constexpr float kSuccessSeconds = 0.5f;

const Handlers<RegisterLayer> handlers{
    {"RegisterLayer::ControlButtonCallBackRegister", &RegisterLayer::ControlButtonCallBackRegister},
    {"RegisterLayer::ControlButtonCallBackGoBack", &RegisterLayer::ControlButtonCallBackGoBack},
    {"RegisterLayer::ControlButtonCallBackAgreement", &RegisterLayer::showAgreementLayer}};

}  // namespace

bool RegisterLayer::init(int priority) {
  // Calls Layer's init and not that of RegisterInGameLayer, which would make the page modal, move
  // it to fit the binding page and add that page's own buttons.
  Layer::init();
  setTouchPriority(priority);
  const auto panel = addForm(LogonBaseLayer::kControlPriority);
  for (const int button : {kRegisterButton, kBackButton})
    rows_.add(button, panel, {.priority = LogonBaseLayer::kControlPriority});
  rows_.addAll({kUserNameMark, kPasswordMark}, panel);
  addAgreeItem();
  rows_.add(kAgreementButton);
  everyFrame();
  // Update acts on whatever state it finds, so one left by an earlier screen is replaced first.
  global().setState(ESS_START);
  return true;
}

void RegisterLayer::addAgreeItem() {
  agreeItem_ = ToggleItem::create({PictureItem::create(kUntickedPicture, kTickedPicture),
                                   PictureItem::create(kTickedPicture, kUntickedPicture)});
  // The box starts ticked, so a player who leaves it alone registers without being shown the
  // agreement.
  setAgreeItem(true);
  const auto menu = Menu::create({agreeItem_});
  menu->setTouchPriority(LogonBaseLayer::kControlPriority);
  addAtRow(kAgreeItemPlace, this, menu);
}

bool RegisterLayer::isAgreed() const { return agreeItem_->index() == kTicked; }

void RegisterLayer::setAgreeItem(bool agreed) { agreeItem_->setIndex(agreed ? kTicked : kUnticked); }

void RegisterLayer::showAgreementLayer() {
  const auto agreement = AgreementLayer::create();
  agreement->setPosition(size().center());
  add(agreement);
}

void RegisterLayer::ControlButtonCallBackGoBack() { LogonBaseLayer::showAccountLayer(); }

void RegisterLayer::ControlButtonCallBackRegister() {
  if (!form_.typed().isComplete()) {
    ShowErrMsgBox(incompleteFormText(), this, LogonBaseLayer::kBoxPriority);
    return;
  }
  if (!requireServer()) return;
  if (isServerInMaintenance()) return toast(localText("server_in_maintenance"));
  // The press ends here without consent: account_ and registration_ stay as they were, and no
  // connection is asked for.
  if (!isAgreed()) return showAgreementLayer();
  account_ = form_.typed();
  // Has to be set before the connection is asked for. With None, onConnected would take it for one
  // that nobody wanted and go back to ESS_START.
  registration_ = Registration::AskedFor;
  reachGameServer();
}

void RegisterLayer::onConnected() {
  if (registration_ == Registration::AskedFor) return global().setState(ESS_REGISTER);
  if (registration_ == Registration::None) return global().setState(ESS_START);
  // The answer is lost. Whether the account exists is seen when the player signs in with it.
  useAccount(account_);
  LogonBaseLayer::showAccountLayer();
}

void RegisterLayer::update(float) {
  switch (global().state()) {
    case ESS_GAME_CONNECTED:
      return onConnected();
    case ESS_REGISTER:
      // The state moves on before the request goes out. Otherwise the next frame would send it
      // again, and a reply that came at once would have its ESS_REGISTERED overwritten.
      global().setState(ESS_REGISTER_SENT);
      registration_ = Registration::Sent;
      return enterRegister();
    // Moves back to ESS_REGISTER_SENT, for which update has no case, so the account is stored once
    // and not in every frame while the success message is open.
    case ESS_REGISTERED:
      global().saveLastLoginStyle(kLoginByAccount);
      rememberAccount();
      return global().setState(ESS_REGISTER_SENT);
    case ESS_STOPPED:
      // A connection that comes up after a stop then finds no request and registers nothing until
      // the button is pressed again.
      registration_ = Registration::None;
      return;
    case ESS_SHOW_REGISTER:
      return LogonBaseLayer::showRegisterLayer();
    default:
      return;
  }
}

void RegisterLayer::onRegisterResult(ErrorCodes error) {
  // The request is answered either way, so a later reconnection must not take its answer for lost.
  // After an error the screen stays and the player can press again.
  registration_ = Registration::None;
  if (error != ERR_OK) return toastError(error);
  // At once, so that what is stored next is never a name or a password that was only tried.
  useAccount(account_);
  const auto box =
      ShowOKMsgBox(localText("congratulation_register_success"), this, LogonBaseLayer::kBoxPriority);
  box->lifeSeconds = kSuccessSeconds;
  box->closeCallback = guard(this, [this] { ControlButtonCallBackRegisterSuccess(); });
  global().setState(ESS_REGISTERED);
}

void RegisterLayer::ControlButtonCallBackRegisterSuccess() {
  global().saveLastLoginAccountAndpwd();
  LogonBaseLayer::showAccountLayer();
}

}  // namespace game

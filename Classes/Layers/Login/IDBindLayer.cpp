/*
 * Has two states, a form for binding an account and a view of one that is bound. The init method
 * picks the state by whether a global user name is set. The onBind method sends the form, and a
 * good reply in onBindResult stores the account and switches the page through
 * RefreshButtonStateForBindSuccess, the same step that init uses for a bound account. Nothing here
 * switches back to the form.
 */
#include "Classes/Layers/Login/IDBindLayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Reply.h"
#include "Classes/Layers/Login/RegisterInGameLayer.h"
#include "Classes/Util/MD5.h"
#include "DataContract.pb.h"

namespace game {
namespace {

using namespace engine;

enum Row {
  kBackground = 5031,
  kPlaque = 5032,
  kNotBoundNotice = 5033,
  kMessage = 5034,
  kUserNameBox = 5035,
  kPasswordBox = 5036,
  kRegisterButton = 5037,
  kBindButton = 5038,
  kCancelButton = 5039,
  kTitle = 5055,
  kBoundMark = 5059,
  kCloseButton = 5069,
};
enum Tag { kUserNameTag = 0, kPasswordTag = 1, kMessageTag = 2 };
constexpr char kHiddenPassword[] = "••••••••";
constexpr Color kBoundColor{44, 122, 38};

}  // namespace

bool IDBindLayer::init(int priority) {
  MenuBaseLayer::init(priority);
  placeInSystemMenu();
  addShade(*this);
  closeItem_->setVisible(false);
  menu_->setZ(z() + 1);
  rows_.add(kTitle, rows_.add(kPlaque));
  notBoundNotice_ = rows_.add(kNotBoundNotice);
  message_ = rows_.add<Label>(kMessage, {.tag = kMessageTag});
  form_ = AccountForm(rows_, kUserNameBox, kPasswordBox, this, priority - 1);
  form_.userName->setTag(kUserNameTag);
  form_.password->setTag(kPasswordTag);
  // Editing either box hides the last message, which was about the earlier input.
  for (const auto& box : {form_.userName, form_.password})
    box->onChanged([this] { message_->setVisible(false); });
  addButtons();

  // No user name means that nothing is bound yet. The close button is hidden because the cancel
  // button does the same thing in this state.
  if (global().userName.empty()) {
    message_->setVisible(false);
    closeButton_->setVisible(false);
    return true;
  }
  // A player signed in through a channel sees a general text in place of the account's name.
  form_.userName->setText(global().isSignedInByChannel() ? localText("channel_account") : global().userName);
  RefreshButtonStateForBindSuccess();
  return true;
}

Ref<Node> IDBindLayer::initBK() { return rows_.add(kBackground); }

void IDBindLayer::addButtons() {
  registerButton_ = rows_.add(kRegisterButton, menu_, {.onTap = [this] { onRegister(); }});
  bindButton_ = rows_.add(kBindButton, menu_, {.onTap = [this] { onBind(); }});
  cancelButton_ = rows_.add(kCancelButton, menu_, {.onTap = [this] { onCancel(); }});
  closeButton_ = rows_.add(kCloseButton, menu_, {.onTap = [this] { onCancel(); }});
}

// One above the z that init gives the menu: with a layer z of 5 the menu has 6 and the
// registration page 7.
void IDBindLayer::onRegister() { add(RegisterInGameLayer::create(touchPriority() - 1), z() + 2); }

// The credentials are copied into the reply handler, so what gets stored on success is what was
// sent, even if the boxes have changed meanwhile. The server receives the digest of the password,
// while the handler keeps the typed one for useAccount.
void IDBindLayer::onBind() {
  const Credentials account = form_.typed();
  if (!account.isComplete()) return showMessage(incompleteFormText().c_str());
  server().BindingUser(global().uniqueNumber, account.userName, "", md5Pwd(account.password),
                       onReply(this, std::bind_front(&IDBindLayer::onBindResult, this, account)));
}

// A refusal changes only the message, so the form can be sent again. On success useAccount comes
// before rememberAccount, which saves from the globals.
void IDBindLayer::onBindResult(const Credentials& account, ErrorCodes error) {
  if (error != ERR_OK) return showMessage(TableHelper::GetErrorString(error));
  useAccount(account);
  rememberAccount();
  showMessage(localText("bind_ok").c_str());
  rows_.add(kBoundMark, form_.userName);
  RefreshButtonStateForBindSuccess();
}

// A null text is shown as an empty one.
void IDBindLayer::showMessage(const char* text) {
  message_->setText(text ? text : "");
  message_->setVisible(true);
}

void IDBindLayer::RefreshButtonStateForBindSuccess() {
  for (const auto& node : {notBoundNotice_, registerButton_, bindButton_, cancelButton_})
    node->setVisible(false);
  closeButton_->setVisible(true);
  // The style is copied and only its colour changed, so the rest of the layout's style stays.
  TextStyle goodNews = message_->style();
  goodNews.color = kBoundColor;
  message_->setStyle(goodNews);
  form_.userName->setEnabled(false);
  form_.password->setEnabled(false);
  // A placeholder shows while the box is empty, as it is when the page opens on a bound account.
  // The dots then stand for a password that is not filled in.
  form_.password->setPlaceholder(kHiddenPassword);
}

}  // namespace game

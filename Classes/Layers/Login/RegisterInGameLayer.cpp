/*
 * Registers an account from a form laid over the binding page. A complete form is copied into
 * account_, sent to the server and, after success, handed to the binding page, with the binding
 * itself started if the player agrees. RegisterLayer derives from this class and reuses the form,
 * the server check and the sending, but has its own init and its own handling of the result.
 */
#include "Classes/Layers/Login/RegisterInGameLayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Reply.h"
#include "Classes/Layers/Login/IDBindLayer.h"
#include "Classes/Util/MD5.h"
#include "DataContract.pb.h"

namespace game {
namespace {

using namespace engine;

enum Row { kPanel = 391, kTitle = 392, kUserNameBox = 393, kPasswordBox = 394, kOk = 5023, kCancel = 5024 };
// Dictionary texts.
constexpr int kTextNoServer = 1221;
constexpr int kTextBindNow = 2150;

// The panel's row counts from the screen's corner, this page from that of the binding page.
constexpr Point kBindingPageCorner{248, 180};
constexpr float kBoxDrop = 20;

}  // namespace

bool RegisterInGameLayer::init(int priority) {
  Layer::init();
  makeModal(*this, priority);
  const auto panel = addForm(priority - 1);
  // Done here and not in addForm, because RegisterLayer builds its form with addForm too and would
  // get the shift as well.
  for (Node* box : {form_.userName.get(), form_.password.get()}) box->setY(box->position().y - kBoxDrop);

  // The page takes over the panel's anchor, size and place, and the panel then moves to the page's
  // origin; the values must be read before they are reset. A panel at (448, 280) puts the page at
  // (200, 100) on the binding page.
  setPositionByAnchor(true);
  setAnchor(panel->anchor());
  setSize(panel->size());
  setPosition(panel->position() - kBindingPageCorner);
  panel->setAnchor({});
  panel->setPosition({});

  const auto menu = addMenu(this, priority - 1);
  rows_.add(kOk, menu, {.onTap = [this] { onRegister(); }});
  rows_.add(kCancel, menu, {.onTap = [this] { onClose(); }});
  return true;
}

Ref<Node> RegisterInGameLayer::addForm(int controlPriority) {
  const auto panel = rows_.add(kPanel);
  rows_.add(kTitle, panel);
  form_ = AccountForm(rows_, kUserNameBox, kPasswordBox, panel, controlPriority);
  return panel;
}

bool RegisterInGameLayer::requireServer() {
  if (!global().getServerAddr().empty()) return true;
  toast(kTextNoServer);
  return false;
}

void RegisterInGameLayer::onRegister() {
  if (!form_.typed().isComplete())
    return showOnScene(ConfirmDialog::create(incompleteFormText(), touchPriority()), scene_z::kQuestion);
  // The later steps read this copy and not the form, so typing on while the server answers doesn't
  // change which account is handed over.
  account_ = form_.typed();
  if (requireServer()) enterRegister();
}

void RegisterInGameLayer::enterRegister() {
  // The password is sent as md5Pwd gives it, while account_ keeps what was typed, for the binding
  // page's form.
  server().NewUserByUserNamePwd(account_.userName, md5Pwd(account_.password),
                                onReply(this, &RegisterInGameLayer::onRegisterResult));
}

void RegisterInGameLayer::onRegisterResult(ErrorCodes error) {
  if (error != ERR_OK) return toastError(error);
  const auto question = ConfirmDialog::create(localText(kTextBindNow), touchPriority() - 1,
                                              guard(this, [this] { handToBindingPage(true); }));
  // Declining still fills in the binding page's form; it only leaves the binding to the player.
  question->setCancelCallback(guard(this, [this] { handToBindingPage(false); }));
  showOnScene(question, z() + 1);
}

void RegisterInGameLayer::handToBindingPage(bool bindAtOnce) {
  if (auto* binding = as<IDBindLayer>(parent())) {
    // onBind takes no account, so the form has to be filled before it is called. Under any other
    // parent the page just closes.
    binding->fill(account_);
    if (bindAtOnce) binding->onBind();
  }
  remove();
}

}  // namespace game

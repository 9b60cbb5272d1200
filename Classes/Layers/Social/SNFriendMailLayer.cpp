/*
 * Shows a modal pop-up for a letter to one friend and sends what was typed. init keeps the
 * addressee's id alone, so the FriendInfo need not outlive the call. send checks and filters the
 * text and locks its button; the reply then either closes the pop-up or unlocks the button for
 * another try.
 */
#include "Classes/Layers/Social/SNFriendMailLayer.h"

#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Texts/TypedText.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Reply.h"
#include "analytics/Analytics.h"

namespace game {
namespace {

using namespace engine;

enum Row {
  kPanel = 1069,
  kClose = 1070,
  kSend = 1071,
  kCancel = 1072,
  kAddressee = 1073,
  kTextGround = 1233,
  kPlace = 1291,
  kTextSize = 1292,
};
enum TextId { kTextPlaceholder = 1744, kTextEmpty = 1755 };
constexpr int kPriority = -1000;

}  // namespace

void SNFriendMailLayer::openIn(Node& page, const FriendInfo& addressee) {
  addAtRow(kPlace, &page, create(addressee));
}

bool SNFriendMailLayer::init(const FriendInfo& addressee) {
  addressee_ = addressee.info().id();
  setSize(UIComponent::GetUISize(kPlace));
  makeModal(*this, kPriority);
  addShade(*this);
  const Rows rows(this);
  rows.add(kPanel);
  const auto ground = rows.add(kTextGround);
  rows.add(kClose, addMenu(this), {.onTap = [this] { remove(); }});
  rows.add(kCancel, {.onTap = [this] { remove(); }});
  sendButton_ = rows.add<Button>(kSend, {.onTap = [this] { send(); }});
  addWithinBox(kAddressee, this, localText("friend_mail_receiver") + addressee.info().name());

  text_ = TextFieldCtrl::create();
  text_->setSize(UIComponent::GetUISize(kTextSize));
  text_->setTouchPriority(kPriority);
  text_->setPlaceHolder(localText(kTextPlaceholder));
  text_->setPosition(ground->position());
  add(text_);
  return true;
}

void SNFriendMailLayer::send() {
  const std::string typed = text_->getText();
  // Leaves before the button is disabled, so the player can type something and send at once.
  if (typed.empty()) return toast(kTextEmpty);
  std::string filtered;
  // The filtered text is taken only if strFilter returns true; otherwise the letter goes out as
  // typed.
  const bool isFiltered = TableHelper::strFilter(typed, filtered, TableHelper::kFilterMail);
  // No waiting overlay keeps a second tap from sending the letter again.
  sendButton_->setEnabled(false);
  // Captures nothing and so does not depend on the pop-up, unlike the next callback, which uses
  // its members.
  const auto book = [](const ErrorCodes& error) {
    if (acceptedOrToast(error)) analytics::AnalyticsSdk::onEvent("mail-send");
  };
  const auto show = [this](const ErrorCodes& error) {
    error == ERR_OK ? remove() : sendButton_->setEnabled(true);
  };
  server().SendMailByUUID(addressee_, "", isFiltered ? filtered : typed, onReply(this, book, show),
                          [button = sendButton_.get(), layer = Weak<Node>(this)] {
                            // The button is a plain pointer that the layer's own reference keeps
                            // alive, so the weak reference to the layer must be tested before the
                            // button is touched.
                            if (layer) button->setEnabled(true);
                            return true;
                          });
}

}  // namespace game

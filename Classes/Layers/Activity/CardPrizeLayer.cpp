/*
 * Puts up a modal dialog over a dark shade, keeps the typed code short and sends it to be
 * redeemed. The box and the buttons are registered one priority below the dialog's own. A
 * confirmed code goes to the player object, and the answer shows the gift and then closes the
 * dialog.
 */
#include "Classes/Layers/Activity/CardPrizeLayer.h"

#include "Classes/Core/SceneTags.h"
#include "Classes/Core/Toast.h"
#include "Classes/Layers/Common/Dialogs/AwardLayer.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Util/Charset.h"
#include "engine/draw/ColorLayer.h"

namespace game {
namespace {

using namespace engine;

enum Text { kTextNoCode = 2166, kTextRedeemed = 2167 };
constexpr int kLongestCode = 10;
constexpr int kShadeOpacity = 150;
constexpr Size kShadeSize{1920, 1280};

const Handlers<CardPrizeLayer> handlers{{"CardPrizeLayer::onConfirmClick", &CardPrizeLayer::onConfirmClick},
                                        {"CardPrizeLayer::onCloseClick", &CardPrizeLayer::onCloseClick}};

// The player learns of his gift also when he has closed the dialog meanwhile.
void showGift(const AwardList& gift) {
  AwardLayer::show(gift, scene_z::kAward);
  toastSuccess(kTextRedeemed);
}

}  // namespace

bool CardPrizeLayer::init(int priority) {
  Layer::init();
  makeModal(*this, priority);
  addAt(*this, ColorLayer::create({0, 0, 0}, kShadeOpacity, kShadeSize), size().center());
  const Rows rows(this);
  rows.addAll({kPanel, kPrompt}, this);
  codeBox_ = rows.add<EditBox>(kCodeBox, {.priority = priority - 1});
  codeBox_->setInputMode(InputMode::SingleLine);
  codeBox_->onChanged([this] { editBoxTextChanged(); });
  rows.addAll({kConfirm, kClose}, this, {.priority = priority - 1});
  return true;
}

void CardPrizeLayer::editBoxTextChanged() {
  // The limit is applied on each change and not at the tap, so an eleventh letter is cut as it is
  // typed.
  if (std::ssize(codeBox_->text()) > kLongestCode)
    codeBox_->setText(utf8_substr_by_charlength(codeBox_->text(), kLongestCode));
}

void CardPrizeLayer::onConfirmClick() {
  if (codeBox_->text().empty()) return toast(kTextNoCode);
  // The answer may come after the dialog was closed. showGift doesn't need the dialog, and the
  // weak reference is tested before the removal.
  GetPlayer()->redeemGiftCode(codeBox_->text(), [dialog = Weak<CardPrizeLayer>(this)](const AwardList& gift) {
    showGift(gift);
    if (dialog) dialog->remove();
  });
}

}  // namespace game

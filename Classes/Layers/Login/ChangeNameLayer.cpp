/*
 * Checks a typed name on the device, asks the server for the change and shows a refusal on the
 * page. The onOk method does the checks and sends the request, and the reply goes to
 * onSetCharacterNameResult, which either closes the page or calls showError. The error label and
 * the hint share one place, so both are switched through setErrorShown.
 */
#include "Classes/Layers/Login/ChangeNameLayer.h"

#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Login/MenuLayer.h"
#include "Classes/Layers/Login/NameLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/Payment.h"
#include "Classes/Object/Player/SocialDeeds.h"
#include "Classes/Rules/Prices.h"
#include "Classes/Util/Strings.h"

namespace game {
namespace {

using namespace engine;

enum Row {
  kBackground = 5022,
  kOk = 5023,
  kCancel = 5024,
  kNameBox = 5025,
  kHint = 5026,
  kPriceGround = 5027,
  kPrice = 5028,
  kGoldSign = 5029,
  kError = 5030,
};
enum Tag { kNameBoxTag = 0, kErrorTag = 1, kHintTag = 2 };
constexpr int kTextNameInUse = 1815;

}  // namespace

bool ChangeNameLayer::init(int priority) {
  MenuBaseLayer::init(priority);
  addShade(*this);
  hint_ = rows_.add(kHint, {.tag = kHintTag});
  error_ = rows_.add<Label>(kError, {.tag = kErrorTag});
  setErrorShown(false);
  // Taken from the layout's label now, because showError later overwrites that text.
  plainError_ = error_->text();
  nameBox_ = rows_.add<EditBox>(kNameBox, {.tag = kNameBoxTag, .priority = priority - 1});
  nameBox_->onChanged([this] { setErrorShown(false); });
  const auto goldSign = rows_.add(kGoldSign, rows_.add(kPriceGround));
  // The price shown is the same constant that onOk compares with the player's gold.
  rows_.add(kPrice, goldSign, {.text = std::to_string(kRenamingGold)});
  rows_.add(kOk, menu_, {.onTap = [this] { onOk(); }});
  rows_.add(kCancel, menu_, {.onTap = [this] { onCancel(); }});
  return true;
}

Ref<Node> ChangeNameLayer::initBK() { return rows_.add(kBackground); }

// Each check ends the attempt, so the request goes out only when all have passed. A balance equal
// to the price is enough; one gold less shows the error on the page.
void ChangeNameLayer::onOk() {
  const std::string& name = nameBox_->text();
  if (!NameLayer::IsValidName(name)) return;
  if (name == GetPlayer()->GetName()) return toast(localText("cannot_same_to_old"));
  if (!mayPay()) return;
  if (GetPlayer()->GetAttribute(PDT_GOLD) < kRenamingGold) return showError(ERR_NOT_ENOUGH_GOLD);
  SetCharacterName(name, guard(this, [this](int error) { onSetCharacterNameResult(error); }));
}

// A refusal leaves the page open with the typed name, so the player can correct it. On success the
// parent is read before remove, while the page still has one.
void ChangeNameLayer::onSetCharacterNameResult(int error) {
  if (error != ERR_OK) return showError(error);
  if (auto* menu = as<MenuLayer>(parent())) menu->settingsPanel().UpdateName();
  remove();
}

// A name in use gets its own wording instead of the table's. For other errors the table's text is
// used, or plainError_ if that is empty.
void ChangeNameLayer::showError(int error) {
  const char* text = TableHelper::GetErrorString(error);
  if (error == ERR_NAME_IN_USE)
    error_->setText(localText(kTextNameInUse));
  else
    error_->setText(IsEmptyString(text) ? plainError_ : text);
  setErrorShown(true);
}

void ChangeNameLayer::setErrorShown(bool shown) {
  error_->setVisible(shown);
  hint_->setVisible(!shown);
}

}  // namespace game

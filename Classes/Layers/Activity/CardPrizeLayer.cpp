#include "Classes/Layers/Activity/CardPrizeLayer.h"

#include "Classes/Core/ServerLink.h"
#include "Classes/Layers/Common/AwardLayer.h"
#include "Classes/Layers/Common/Handlers.h"
#include "Classes/Layers/Common/PopUps.h"
#include "Classes/Layers/Common/Reply.h"
#include "Classes/Layers/Common/Rows.h"
#include "Classes/Layers/Common/ValueLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Util/Charset.h"
#include "engine/draw/ColorLayer.h"

namespace game {
namespace {

using namespace engine;

enum Row { kPanel = 21200, kPrompt = 21201, kCodeBox = 21202, kConfirm = 21203, kClose = 21204 };
enum Text { kTextNoCode = 2166, kTextRedeemed = 2167 };
constexpr int kLongestCode = 10;
constexpr int kAwardZ = 7710;
constexpr int kShadeOpacity = 150;
constexpr Size kShadeSize{1920, 1280};

const Handlers<CardPrizeLayer> handlers{{"CardPrizeLayer::onConfirmClick", &CardPrizeLayer::onConfirmClick},
                                        {"CardPrizeLayer::onCloseClick", &CardPrizeLayer::onCloseClick}};

// The player learns of his gift also when he has closed the dialog meanwhile.
void receiveGift(const GotGiftMsg& reply) {
  if (!acceptedOrToast(reply.error())) return;
  AwardLayer::show(reply.items(), kAwardZ);
  toastText(kTextRedeemed);
  for (const ItemPair& item : reply.items().itemlist()) {
    GetPlayer()->AddAttributeItem(static_cast<int>(item.type()),
                                  static_cast<int>(std::min<int64_t>(item.count(), INT_MAX)),
                                  item.type() != PDT_PHYSICAL);
  }
  ValueLayer::refresh();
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
  if (std::ssize(codeBox_->text()) > kLongestCode)
    codeBox_->setText(utf8_substr_by_charlength(codeBox_->text(), kLongestCode));
}

void CardPrizeLayer::onConfirmClick() {
  if (codeBox_->text().empty()) return toastText(kTextNoCode);
  server().ExchangeGift(codeBox_->text(), onReply(this, receiveGift, [this](const GotGiftMsg& reply) {
                          if (reply.error() == ERR_OK) remove();
                        }));
}

}  // namespace game

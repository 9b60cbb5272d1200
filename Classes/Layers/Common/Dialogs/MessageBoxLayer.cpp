#include "Classes/Layers/Common/Dialogs/MessageBoxLayer.h"

#include "Classes/Core/Hooks/Common.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"

namespace game {
namespace {

using namespace engine;

enum Row { kText = 320, kSuccessSign = 10416, kFailureSign = 10417, kSignPanel = 10418 };
constexpr int kBackgroundIcon = 2473;
constexpr Size kBoxSize{460, 200};
constexpr float kTextMargins = 30;
constexpr float kDropBelowSign = 50;
constexpr Color kFailureColor{252, 52, 34};

const FillHooks fill([] {
  hook::createMessageBox = [](std::string_view text, int priority, std::function<void()> onClose) {
    const auto box = MessageBoxLayer::create(text, priority);
    box->closeCallback = std::move(onClose);
    return Ref<Node>(box);
  };
});

Ref<Node> addText(const Rows& rows, Node* panel, std::string_view text) {
  return rows.add(kText, panel, {.text = text, .box = Size(panel->size().width - kTextMargins, 0)});
}

// Gives the label.
Ref<Node> refurnish(MessageBoxLayer* box, Row sign, std::string_view text, Object* target) {
  const Rows rows(target);
  box->removeAll();
  addShade(*box);
  const Ref<Node> panel = rows.add(kSignPanel, box);
  rows.add(sign, box);
  Ref<Node> label = addText(rows, panel, text);
  label->setY(label->position().y - kDropBelowSign);
  return label;
}

}  // namespace

Ref<MessageBoxLayer> MessageBoxLayer::create(std::string_view text, int priority) {
  return make<MessageBoxLayer>(text, priority);
}

bool MessageBoxLayer::init(std::string_view text, int priority) {
  setSize(kBoxSize);
  centerOnScreen(*this);
  addShade(*this);

  const auto background = NineSlice::create(TableHelper::IconPath(kBackgroundIcon));
  background->setSize(kBoxSize);
  background->setAnchor({});
  add(background);
  addText(Rows(this), background, text);

  makeModal(*this, priority);
  setTouch(TouchMode::Single);
  everyFrame();
  return true;
}

void MessageBoxLayer::update(float seconds) {
  elapsed_ += seconds;
  if (elapsed_ > lifeSeconds) close();
}

void MessageBoxLayer::close() {
  remove();
  if (const auto closed = std::exchange(closeCallback, nullptr)) closed();
}

Ref<MessageBoxLayer> ShowMsgBox(std::string_view text, int priority) {
  Ref<MessageBoxLayer> box = MessageBoxLayer::create(text, priority);
  showOnScene(box);
  return box;
}

Ref<MessageBoxLayer> ShowErrMsgBox(std::string_view text, Object* target, int priority) {
  Ref<MessageBoxLayer> box = ShowMsgBox("", priority);
  refurnish(box, kFailureSign, text, target)->setColor(kFailureColor);
  return box;
}

Ref<MessageBoxLayer> ShowOKMsgBox(std::string_view text, Object* target, int priority) {
  Ref<MessageBoxLayer> box = ShowMsgBox("", priority);
  refurnish(box, kSuccessSign, text, target);
  return box;
}

}  // namespace game

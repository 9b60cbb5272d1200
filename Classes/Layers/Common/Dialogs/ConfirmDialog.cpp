#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"

#include <algorithm>
#include <limits>

#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Layers/Common/Toolkit/LayoutLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"

namespace game {
namespace {

using namespace engine;

constexpr char kLayout[] = "ui/layers/CommonRes/confirm_dialog.json";
// The buttons are one ahead of the dialog, and that number must exist too.
constexpr int kEarliestPriority = std::numeric_limits<int>::min() + 1;
constexpr float kFontSize = 24;
constexpr Color kTextColor{85, 37, 29};

const FillHooks fill([] {
  hook::createConfirmDialog = [](std::string_view text, int priority, std::function<void()> onOk) {
    return Ref<Node>(ConfirmDialog::create(text, priority, std::move(onOk)));
  };
});

}  // namespace

Ref<ConfirmDialog> ConfirmDialog::create(std::string_view text, int priority, std::function<void()> onOk) {
  Ref<ConfirmDialog> dialog = make<ConfirmDialog>(text, priority);
  dialog->setOkCallback(std::move(onOk));
  return dialog;
}

bool ConfirmDialog::init(std::string_view text, int priority) {
  makeModal(*this, std::clamp(priority, kEarliestPriority, kLatestPriority));

  const auto layout = LayoutLayer::create(kLayout, touchPriority() - 1);
  layout->onClick("ok_button", [this] { onOkClick(); });
  layout->onClick("cancel_button", [this] { onCancelClick(); });
  textPanel_ = &layout->widget("text_panel");
  add(layout);
  setSize(layout->size());
  centerOnScreen(*this);
  if (text.empty()) return true;

  const auto label = Label::create(text, textStyle());
  label->setBox(textPanel_->size());
  label->setAlignment(HAlign::Center, VAlign::Center);
  label->setAnchor({});
  textPanel_->add(label);
  return true;
}

TextStyle ConfirmDialog::textStyle() {
  return {.font = getDefaultFont(), .size = kFontSize, .color = kTextColor};
}

void ConfirmDialog::answer(std::function<void()>& chosen) {
  const Ref<ConfirmDialog> held = this;
  const std::function<void()> run = std::move(chosen);
  // There is one answer only; and functions that hold the dialog would keep it alive for good.
  onOk_ = onCancel_ = nullptr;
  if (run) run();
  remove();
}

}  // namespace game

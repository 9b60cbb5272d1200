#pragma once

#include <functional>
#include <string_view>

#include "engine/draw/Label.h"
#include "engine/scene/Layer.h"

namespace game {

// The question that stops everything behind it: a text, "confirm" and "cancel". The chosen button runs its
// function first, then the dialog goes.
//
//   showOnTop(ConfirmDialog::create(question, touchPriority(), guard(this, [this] { sell(); })));
class ConfirmDialog : public engine::Layer {
 public:
  // The dialog takes this priority when it is given a later one; its buttons are one ahead of it.
  static constexpr int kLatestPriority = -7900;

  // The caller adds it.
  static engine::Ref<ConfirmDialog> create(std::string_view text, int priority = kLatestPriority,
                                           std::function<void()> onOk = {});
  bool init(std::string_view text, int priority);

  void setOkCallback(std::function<void()> run) { onOk_ = std::move(run); }
  void setCancelCallback(std::function<void()> run) { onCancel_ = std::move(run); }
  void onOkClick() { answer(onOk_); }
  void onCancelClick() { answer(onCancel_); }

 protected:
  static engine::TextStyle textStyle();
  engine::Node& textPanel() const { return *textPanel_; }

 private:
  void answer(std::function<void()>& chosen);

  engine::Ref<engine::Node> textPanel_;
  std::function<void()> onOk_, onCancel_;
};

}  // namespace game

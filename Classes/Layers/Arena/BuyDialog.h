#pragma once

#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"

namespace game {

// The question before gold is spent: the price, the sign of gold, and what it buys.
class BuyDialog : public ConfirmDialog {
 public:
  // The caller adds it.
  static engine::Ref<BuyDialog> create(int cost, std::string_view text, int priority = kLatestPriority,
                                       std::function<void()> onOk = {});
  bool init(int cost, std::string_view text, int priority);
};

}  // namespace game

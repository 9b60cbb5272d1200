#pragma once

#include <functional>

#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "engine/ui/EditBox.h"

namespace game {

// Chooses an amount in whole units: by minus and plus, which repeat ever faster while they are held, by the
// button for the most, or by typing. Its limits and its number count units.
class NumAdjustCtrl : public engine::Layer {
 public:
  enum Row { kMinusButton = 1177, kBoxGround = 1178, kPlusButton = 1179, kMostButton = 1180, kBox = 1309 };
  enum Event { kValueSet = 1, kAboutToChange = 2 };

  static engine::Ref<NumAdjustCtrl> create(int priority) { return engine::make<NumAdjustCtrl>(priority); }
  bool init(int priority);

  void setNumData(int least, int most, int unit);
  void setNumMax(int most) { most_ = most; }
  // Shows the nearest count within the limits.
  void showNum(int count);
  // Never below the least. What was typed may be above the most, for the owner to refuse.
  int getNum() const;
  // False for a typed amount that `getNum` would cut.
  bool isWhole() const;
  // Before a button changes the number, the owner may still change the most.
  void setNumChangedCallback(std::function<void(Event)> listener) { listener_ = std::move(listener); }

 private:
  enum Control { kPlus = 0, kMinus = 1, kMost = 2 };

  void addButton(int row, Control control);
  void adjustNum(Control control, int step);
  void touchDown(engine::Button& button, Control control);
  void tell(Event event) const;

  engine::Ref<engine::EditBox> box_;
  int least_ = 0, most_ = 0, unit_ = 1;
  std::function<void(Event)> listener_;
};

}  // namespace game

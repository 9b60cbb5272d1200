/*
 * Lets the player set an amount by buttons or by typing. The box's text is the one store of the
 * value: getNum reads it as a count of units, adjustNum changes that count, and showNum clamps it
 * and writes it back as an amount. The listener is told before and after a button's step, but just
 * after typing.
 */
#include "Classes/Layers/League/NumAdjustCtrl.h"

#include "Classes/Util/Strings.h"

namespace game {
namespace {

using namespace engine;

constexpr char kRepeat[] = "scheduleAdjust";
constexpr double kRepeatSeconds = 0.2;
// Nine digits, at most 999999999, still fit a 32-bit int.
constexpr int kMostDigits = 9;

int stepAfter(double secondsHeld) {
  // The bounds are exclusive: at 0.2 seconds a tick, the sixth tick, at 1.2 seconds, is the first
  // to step by 5.
  return secondsHeld > 5 ? 50 : secondsHeld > 2 ? 10 : secondsHeld > 1 ? 5 : 1;
}

}  // namespace

bool NumAdjustCtrl::init(int priority) {
  setTouchPriority(priority);
  addButton(kMinusButton, kMinus);
  addButton(kPlusButton, kPlus);
  addButton(kMostButton, kMost);
  const Rows rows(this);
  const auto ground = rows.add(kBoxGround);
  box_ = rows.add<EditBox>(
      kBox, {.anchor = ground->anchor(), .position = ground->position(), .priority = priority - 1});
  box_->setSize(ground->size());
  box_->setText("0");
  box_->setInputMode(InputMode::Numeric);
  box_->setReturnKind(ReturnKind::Done);
  box_->setMaxLength(kMostDigits);
  box_->onChanged([this] { tell(kValueSet); });
  return true;
}

void NumAdjustCtrl::addButton(int row, Control control) {
  const auto button =
      Rows(this).add<Button>(row, {.tag = control, .onTap = [=, this] { adjustNum(control, 1); }});
  if (control != kMost)
    button->on(Button::Press, [=, this](Button& pressed, int) { touchDown(pressed, control); });
}

void NumAdjustCtrl::setNumData(int least, int most, int unit) {
  least_ = least;
  most_ = most;
  // getNum and isWhole divide by the unit, so it must not be 0.
  unit_ = std::max(unit, 1);
}

void NumAdjustCtrl::showNum(int count) {
  // The lower bound is applied last and wins if most_ is below least_. Widening to 64 bits comes
  // before the product, which could overflow an int.
  box_->setText(std::to_string(int64_t{std::max(std::min(count, most_), least_)} * unit_));
}

// Rounds down: with a unit of 100, a typed 250 counts as 2, and isWhole reports false.
int NumAdjustCtrl::getNum() const { return std::max(Convert_Int(box_->text()) / unit_, least_); }

bool NumAdjustCtrl::isWhole() const { return Convert_Int(box_->text()) % unit_ == 0; }

void NumAdjustCtrl::adjustNum(Control control, int step) {
  tell(kAboutToChange);
  showNum(control == kMost ? most_ : getNum() + (control == kPlus ? step : -step));
  tell(kValueSet);
}

void NumAdjustCtrl::touchDown(Button& button, Control control) {
  // Both buttons share one timer, so a new press ends the former repeat.
  unschedule(kRepeat);
  schedule(kRepeat, kRepeatSeconds, [this, &button, control, ticks = 0]() mutable {
    if (button.state() == Button::Normal) return unschedule(kRepeat);
    adjustNum(control, stepAfter(++ticks * kRepeatSeconds));
  });
}

void NumAdjustCtrl::tell(Event event) const {
  if (listener_) listener_(event);
}

}  // namespace game

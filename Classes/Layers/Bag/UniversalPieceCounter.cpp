/*
 * Counts how many universal pieces the player commits, between none and the smaller of what he
 * owns and what the piece can take. A touch picks one of the two buttons and starts a timer; timer
 * ticks and short taps both go through step, which ends in choose, where the label is redrawn and
 * the owner's callback runs.
 */
#include "Classes/Layers/Bag/UniversalPieceCounter.h"

#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Bag/PropDetails.h"
#include "Classes/Rules/Items.h"

namespace game {
namespace {

using namespace engine;

constexpr int kTextFraction = 1450;
constexpr Color kInReach{0, 255, 0}, kOutOfReach{255, 0, 0};
constexpr double kRepeatSeconds = 0.15;

}  // namespace

bool UniversalPieceCounter::init(const PropDetails& piece, int chosen, Size size, int priority) {
  chosen_ = chosen;
  owned_ = piece.universalOwned;
  most_ = mostUniversalPieces(piece.needed);
  // Negative when the player owns more than is needed: 30 needed and 35 owned give -5, so isEnough
  // holds with none chosen.
  lacking_ = int64_t{piece.needed} - piece.owned;
  setSize(size);
  setTouchPriority(priority);
  setTouchClaim(Pass);
  setTouch(TouchMode::Single);

  const auto ground = rows_.add(kRowCounter);
  label_ = rows_.add<Label>(kRowCounterLabel, ground);
  minus_ = rows_.add<MenuItem>(kRowMinus, ground);
  plus_ = rows_.add<MenuItem>(kRowPlus, ground);
  const Color color = owned_ >= lacking_ ? kInReach : kOutOfReach;
  ground->setColor(color);
  label_->setColor(color);
  showCount();
  return true;
}

void UniversalPieceCounter::showCount() const { label_->setText(localText(kTextFraction, chosen_, owned_)); }

void UniversalPieceCounter::choose(int count) {
  chosen_ = count;
  showCount();
  if (onChange_) onChange_();
}

// With 10 owned and a most of 4, the count runs 3, 4, 0. With 3 owned it stays at 3, as the wrap
// needs more owned than the most.
void UniversalPieceCounter::onAddCount() {
  if (chosen_ < owned_) choose(chosen_ >= most_ ? 0 : chosen_ + 1);
}

// Below 0 it jumps to the highest count possible; the outer max keeps that from going negative.
void UniversalPieceCounter::onMinusCount() {
  choose(chosen_ > 0 ? chosen_ - 1 : std::max(std::min(owned_, most_), 0));
}

bool UniversalPieceCounter::onTouchBegan(Touch& touch) {
  // A second finger is refused while a button is held, so held_ and the timer belong to one touch.
  if (held_) return false;
  for (MenuItem* button : {minus_.get(), plus_.get()})
    if (button->isHitAt(touch.location)) held_ = button;
  if (!held_) return false;
  held_->selected();
  counted_ = false;
  schedule("count", kRepeatSeconds, [this] { step(); });
  return true;
}

void UniversalPieceCounter::step() {
  counted_ = true;
  if (held_ == plus_)
    onAddCount();
  else
    onMinusCount();
}

void UniversalPieceCounter::letGo() {
  unschedule("count");
  if (MenuItem* button = std::exchange(held_, nullptr)) button->unselected();
}

void UniversalPieceCounter::onTouchEnded(Touch&) {
  // A tap that ends before the first tick still counts once.
  if (!counted_) step();
  letGo();
}

}  // namespace game

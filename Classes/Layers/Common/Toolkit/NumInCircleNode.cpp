/*
 * Centres a number on a disc and takes its own size from that disc. Every change of the number
 * also decides whether the badge is visible.
 */
#include "Classes/Layers/Common/Toolkit/NumInCircleNode.h"

#include <algorithm>

#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

constexpr int kRowDisc = 6509;
constexpr char kFont[] = "Number/Number-20.fnt";
constexpr int kHighestShown = 99;
constexpr Point kBounce{0, 15};
constexpr double kBounceSeconds = 1.6;
constexpr float kBouncePeriod = 0.2f;

}  // namespace

bool NumInCircleNode::init(int number) {
  const auto disc = Rows().make(kRowDisc);
  setAnchor({0.5, 0.5});
  setSize(disc->size());
  addAt(*this, disc, size().center());
  label_ = GlyphLabel::create("", kFont);
  addAt(*disc, label_, size().center());
  updateNum(number);
  return true;
}

void NumInCircleNode::updateNum(int number) {
  setVisible(number > 0);
  // 150 shows as 99. A number below 1 leaves the old text in place, unseen.
  if (number > 0 && label_) label_->setText(std::to_string(std::min(number, kHighestShown)));
}

void NumInCircleNode::PlayAction(int pauseSeconds) {
  // The move is relative and then reversed, so each round ends where it began. Rise and fall take
  // 1.6 seconds each, so a pause of 2 makes a round of 5.2.
  const Action rise = act::elasticIn(kBouncePeriod, act::moveBy(kBounceSeconds, kBounce));
  run(act::forever(act::seq{rise, act::reverse(rise), act::wait(pauseSeconds)}));
}

}  // namespace game

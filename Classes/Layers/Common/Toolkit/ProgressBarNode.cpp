/*
 * Draws a fill from three parts of one picture: a left cap, a stretched middle column and a right
 * cap. The slices are created empty and are cut anew whenever the fill changes, so the bar shows
 * no fill until the first update. A timed change runs on a schedule that feeds the same update
 * step by step.
 */
#include "Classes/Layers/Common/Toolkit/ProgressBarNode.h"

#include <algorithm>

#include "engine/draw/NineSlice.h"

namespace game {
namespace {

using namespace engine;

constexpr ProgressBarNode::SliceTag kSlices[] = {ProgressBarNode::kLeftCap, ProgressBarNode::kMiddle,
                                                 ProgressBarNode::kRightCap};
constexpr int kSliceZ = 1, kBackgroundZ = -2;
constexpr float kStretchedColumn = 2;
// A fill that is more than nothing shows at least this much of the left cap.
constexpr float kNothing = 0.01f, kLeastVisible = 3;
constexpr char kChangeSchedule[] = "updateChg";

}  // namespace

Ref<ProgressBarNode> ProgressBarNode::create(std::string_view image, int cap, std::string_view background) {
  return create(image, cap, 0, background);
}

Ref<ProgressBarNode> ProgressBarNode::create(std::string_view image, int cap, float width,
                                             std::string_view background) {
  return make<ProgressBarNode>(image, cap, width, background);
}

bool ProgressBarNode::init(std::string_view image, int cap, float width, std::string_view background) {
  picture_ = pictures().get(image);
  capWidth_ = static_cast<float>(cap);
  const Size pictureSize = picture_ ? picture_->fullSize() : Size();
  // A width of 0 stands for the picture's own width.
  setSize({width == 0 ? pictureSize.width : width, pictureSize.height});
  for (const SliceTag tag : kSlices) {
    const auto slice = Sprite::create();
    slice->setAnchor({});
    add(slice, kSliceZ, tag);
  }
  addBackground(background);
  return true;
}

void ProgressBarNode::addBackground(std::string_view file) {
  const Ref<Picture> picture = pictures().get(file);
  if (!picture) return;
  const Size own = picture->fullSize();
  // Only the two middle columns stretch: a picture 50 wide keeps 24 on each side.
  const auto background =
      NineSlice::create(picture, {(own.width - kStretchedColumn) / 2, 0, kStretchedColumn, own.height});
  background->setSize({size().width, own.height});
  background->setAnchor({});
  add(background, kBackgroundZ);
}

void ProgressBarNode::updatePercent(float percent) {
  // Written so that a NaN fails the comparison and becomes 0.
  percent = percent > 0 ? std::min(percent, 1.0f) : 0;
  // The last fill starts at -1, which no valid value equals, so the first update always draws.
  if (percent == lastPercent_ || !picture_) return;
  lastPercent_ = percent;

  const float filled = percent * size().width;
  // Both caps shrink when the fill is too short for them. In a bar 200 wide with caps of 10, a
  // fill of 0.5 has caps of 10 and a middle of 80, while 0.05 has caps of 5 and no middle.
  const float cap = std::min(capWidth_, filled / 2);
  // In that bar 0.02 gives caps of 2, so the left one is widened to 3.
  const bool isSliver = cap < capWidth_ && cap > kNothing && cap < kLeastVisible;
  const float pictureWidth = picture_->fullSize().width;
  showSlice(kLeftCap, 0, isSliver ? kLeastVisible : cap, 0);
  // A single column from the centre of the picture, which the scale below stretches over the gap
  // between the caps.
  showSlice(kMiddle, std::floor(pictureWidth / 2), cap < capWidth_ ? 0 : 1, cap);
  child(kMiddle)->setScaleX(filled - 2 * cap);
  // Cut from the picture's right edge, so that a narrowed cap keeps its outermost part and ends
  // exactly at the fill.
  showSlice(kRightCap, pictureWidth - cap, cap, filled - cap);
}

void ProgressBarNode::showSlice(SliceTag tag, float pictureX, float width, float x) {
  auto* slice = child<Sprite>(tag);
  slice->setPicture(width > 0 ? picture_->part({pictureX, 0, width, size().height}) : nullptr);
  slice->setX(x);
}

void ProgressBarNode::runChg(float from, float to, float duration, int steps) {
  // Replacing the whole struct also sets the steps done back to 0. At least one step is kept, as
  // the count is a divisor.
  change_ = {from, to, std::max(steps, 1)};
  schedule(kChangeSchedule, std::max(duration, 0.0f) / change_.steps, [this] { updateChg(); });
}

void ProgressBarNode::updateChg() {
  ++change_.stepsDone;
  // From 0.2 to 0.8 in 3 steps this shows 0.4, 0.6 and 0.8; the last step lands exactly on the
  // target.
  updatePercent(std::lerp(change_.from, change_.to, static_cast<float>(change_.stepsDone) / change_.steps));
  if (change_.stepsDone >= change_.steps) unschedule(kChangeSchedule);
}

void ProgressBarNode::setOpacity(int opacity) {
  Node::setOpacity(opacity);
  for (const SliceTag tag : kSlices) child(tag)->setOpacity(opacity);
}

}  // namespace game

/*
 * Stacks a background, a fill, a frame and two animated runners, and moves fill and runners
 * together. A new percentage becomes a width in units of the background, to which the fill is
 * scaled and by which the runners are shifted from their starting points. Both glides take the
 * same time, so the figures keep pace with the edge of the fill.
 */
#include "Classes/Layers/Common/Toolkit/LoadingProgerssBar.h"

#include <algorithm>

#include "engine/draw/DrawActions.h"
#include "engine/draw/Sheet.h"
#include "engine/draw/Sprite.h"

namespace game {
namespace {

using namespace engine;

struct Runner {
  const char* framePrefix;
  Point start;
};

constexpr char kFolder[] = "ui/layers/NoTouchLayer_Dialog/";
// Needs one entry for each element of runners_, as both are walked with the same index.
constexpr Runner kRunners[] = {{"loading_brisan_0", {20, 20}}, {"loading_tarvek_0", {90, 20}}};
constexpr int kRunnerFrames = 4;
constexpr float kSecondsPerFrame = 0.1f;
constexpr Point kBarOrigin{60, 6};
constexpr double kGlideSeconds = 0.1;
constexpr int kGlideTag = 1;
enum Z { kBackgroundZ = 1, kBarZ, kFrameZ, kRunnerZ };

std::string pathOf(const char* file) { return kFolder + std::string(file); }

Ref<Sprite> addSprite(Node& parent, Ref<Picture> picture, Point corner, Z z) {
  Ref<Sprite> sprite = Sprite::create();
  sprite->setPicture(std::move(picture));
  // A zero anchor puts the sprite's corner on its position, so the fill grows to the right when
  // its x scale does.
  sprite->setAnchor({});
  sprite->setPosition(corner);
  parent.add(sprite, z);
  return sprite;
}

Ref<Node> addRunner(Node& parent, const Runner& runner) {
  std::vector<Ref<Picture>> strides;
  for (int index = 0; index < kRunnerFrames; ++index) {
    // Frames that are not found are left out. With none at all the sprite still exists without a
    // picture, so updatePercent() can move it.
    if (auto frame = frames().get(runner.framePrefix + std::to_string(index) + ".png"))
      strides.push_back(std::move(frame));
  }
  const auto sprite = addSprite(parent, strides.empty() ? nullptr : strides.front(), runner.start, kRunnerZ);
  sprite->run(act::forever(act::play(Animation::create(std::move(strides), kSecondsPerFrame))));
  return sprite;
}

void glide(Node& node, const Action& action) {
  // Ends just the glide before, so that two of them never pull at one node; the running animation
  // has no such tag and goes on.
  node.stop(kGlideTag);
  node.run(action.tagged(kGlideTag));
}

}  // namespace

bool LoadingProgerssBar::init() {
  background_ =
      addSprite(*this, pictures().get(pathOf("loading_progerss_bar_bk.png")), kBarOrigin, kBackgroundZ);
  bar_ = addSprite(*this, pictures().get(pathOf("loading_progerss_bar.png")), kBarOrigin, kBarZ);
  bar_->setScaleX(0);
  setSize(addSprite(*this, pictures().get(pathOf("loading_progerss_bar_frame.png")), {}, kFrameZ)->size());
  // The sheet must be loaded before addRunner() looks up its frames by name.
  frames().load(pathOf("loading_animate.plist"));
  for (size_t index = 0; index < runners_.size(); ++index)
    runners_[index] = addRunner(*this, kRunners[index]);
  return true;
}

void LoadingProgerssBar::updatePercent(float percent) {
  // Clamping would let a NaN through, so it is caught first and counts as full.
  percent_ = std::isnan(percent) ? 1 : std::clamp(percent, 0.0f, 1.0f);
  const float width = percent_ * background_->size().width;
  // With a background of 400 and a fill picture of 200, 0.5 gives a width of 200 and a scale of 1.
  // The lower limit of 1 avoids a division by zero for a fill without size.
  glide(*bar_, act::scaleTo(kGlideSeconds, width / std::max(bar_->size().width, 1.0f), 1));
  for (size_t index = 0; index < runners_.size(); ++index)
    glide(*runners_[index], act::moveTo(kGlideSeconds, kRunners[index].start + Point(width, 0)));
}

}  // namespace game

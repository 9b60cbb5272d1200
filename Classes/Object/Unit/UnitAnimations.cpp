/*
 * Fills a figure's poses from animation files beside its picture, or from the picture itself, cut
 * as a grid. creatAnimates chooses by whether the figure's .plist exists. The standing front pose
 * has a pair of files of its own, and readNamed carries over what was read from them. Both ways
 * build on poseOf, which makes a sequence of mirroring, scaling and playing. Whichever source
 * supplies the standing pose also sets stayFrontFrame.
 */
#include "Classes/Object/Unit/UnitAnimations.h"

#include "Classes/Object/Unit/UnitModels.h"
#include "engine/base/Files.h"
#include "engine/draw/DrawActions.h"
#include "engine/draw/Sheet.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

namespace act = engine::act;
using engine::Animation;
using engine::Ref;

constexpr int kSheetSide = 6;
constexpr double kShudderSeconds = 0.05;
constexpr float kShudderScales[] = {1.2f, 0.8f, 1.2f, 1};

// The first and last frame of a pose in a cut picture.
struct Span {
  int first, last;
};
struct Spans {
  Span front, right, back;
};
// Both ends of a span count, so {14, 17} is four frames. There is no span for the left, which
// cutSides makes by mirroring the right.
constexpr Spans kStay{{10, 11}, {25, 26}, {0, 1}};
constexpr Spans kAttack{{14, 17}, {27, 30}, {2, 5}};
constexpr Spans kMove{{23, 24}, {33, 34}, {8, 9}};
constexpr Spans kDeath{{21, 22}, {31, 32}, {6, 7}};
constexpr Span kHit{12, 13}, kSuccess{18, 19}, kSkill{19, 19}, kMiss{20, 20};

std::string baseOf(std::string_view path) { return std::string(path.substr(0, path.find(".png"))); }
// Without a slash rfind gives npos, and adding 1 wraps it to 0, so the whole base is the name.
std::string nameOf(const std::string& base) { return base.substr(base.rfind('/') + 1); }

}  // namespace

Ref<Animation> namedAnimation(const std::string& frameFile, const std::string& animationFile,
                              const std::string& name) {
  if (!engine::animations().get(name)) {
    engine::frames().load(frameFile);
    engine::animations().load(animationFile);
  }
  // Asked again because the files just read may not hold this name. An animation without frames
  // counts as missing too, which lets callers take frames().front() unchecked.
  const Ref<Animation> animation = engine::animations().get(name);
  return animation && !animation->frames().empty() ? animation : nullptr;
}

void UnitAnimations::creatAnimates(std::string_view path) {
  const std::string base = baseOf(path);
  const bool isNamed = engine::files().exists(base + ".plist");
  // A cut sheet has the standing pose itself.
  if (!isNamed) cutSheet(path);
  // With named files this must come before readNamed, which copies stay[kFront] into the new set.
  // Without them it is the way out when the picture gave no standing frame.
  if (isNamed || !stayFrontFrame) readStayFront(base);
  if (isNamed) readNamed(base);
}

void UnitAnimations::createStayFrontAnimates(std::string_view path) {
  if (!readStayFront(baseOf(path))) creatAnimates(path);
}

// True says only that the frame file exists. The pose can still come out empty, and
// createStayFrontAnimates then does not turn to creatAnimates.
bool UnitAnimations::readStayFront(const std::string& base) {
  const std::string frameFile = base + "_stay_front.plist";
  if (!engine::files().exists(frameFile)) return false;
  stay[kFront] = getAniamte(frameFile, base + "_stay_front_animate.plist",
                            nameOf(base) + "_stay_front_stay_front", false);
  return true;
}

void UnitAnimations::readNamed(const std::string& base) {
  const auto read = [&](const std::string& ending, bool flip = false) {
    return getAniamte(base + ".plist", base + "_animate.plist", nameOf(base) + "_" + ending, flip);
  };
  const auto readSides = [&](const std::string& set, Pose front) -> Poses {
    // The order is that of Facing: front, left, right, back. The left is the right one mirrored.
    return {front, read(set + "_right", true), read(set + "_right"), read(set + "_back")};
  };
  stay = readSides("stay", stay[kFront]);
  attack = readSides("attack", read("attack_front"));
  move = readSides("move", read("move_front"));
  death = readSides("death", read("death_front"));
  hit = readSides("hit", read("hit_front"));
  miss.fill(read("miss"));
  success = read("success");
  skill = read("skill");
}

void UnitAnimations::cutSheet(std::string_view path) {
  const auto sheet = engine::pictures().get(path);
  if (!sheet) return;
  // Rounded down to whole pixels: a sheet 200 wide gives cells of 33 and leaves the last 2 unused.
  const engine::Size cell(std::floor(sheet->fullSize().width / kSheetSide),
                          std::floor(sheet->fullSize().height / kSheetSide));
  const auto frames = Animation::fromCells(sheet, cell, 0, kSheetSide * kSheetSide - 1, frameSeconds_);
  // The spans reach up to frame 34, so a sheet that yields fewer than 36 frames is dropped before
  // any pose is changed.
  if (!frames || std::ssize(frames->frames()) < kSheetSide * kSheetSide) return;

  const auto cut = [&](Span span, bool flip = false) {
    return poseOf(frames->slice(span.first, span.last), flip);
  };
  const auto cutSides = [&](const Spans& spans) -> Poses {
    return {cut(spans.front), cut(spans.right, true), cut(spans.right), cut(spans.back)};
  };
  stayFrontFrame = frames->frames()[kStay.front.first];
  stay = cutSides(kStay);
  attack = cutSides(kAttack);
  move = cutSides(kMove);
  death = cutSides(kDeath);
  miss.fill(cut(kMiss));
  success = cut(kSuccess);
  const auto casting = frames->slice(kSkill.first, kSkill.last);
  casting->setDelay(2 * frameSeconds_);
  skill = poseOf(casting, false);

  const engine::Point scale = scaleOf(cell);
  Actions shudder{act::wait(kShudderSeconds)};
  for (float factor : kShudderScales) {
    // The factors multiply the scale that fits the cell to the figure, not 1. The last factor is
    // 1, so the figure ends at its proper size after 0.3 seconds: four steps and two waits of 0.05
    // each.
    shudder.push_back(act::scaleTo(kShudderSeconds, scale.x * factor, scale.y * factor));
  }
  shudder.push_back(act::wait(kShudderSeconds));
  hit.fill(act::together{*cut(kHit), act::seq(shudder)});
}

UnitAnimations::Pose UnitAnimations::getAniamte(const std::string& frameFile,
                                                const std::string& animationFile, const std::string& name,
                                                bool flip) {
  const auto animation = namedAnimation(frameFile, animationFile, name);
  // The name decides, not the caller: any animation with this part in its name replaces
  // stayFrontFrame.
  if (animation && name.find("_stay_front") != std::string::npos)
    stayFrontFrame = animation->frames().front();
  return poseOf(animation, flip);
}

UnitAnimations::Pose UnitAnimations::poseOf(const Animation* animation, bool flip) const {
  if (!animation) return std::nullopt;
  const engine::Point scale = scaleOf(animation->frames().front()->fullSize());
  // The flip is set even when it is false, which undoes the mirroring of a pose that the same
  // sprite played before. The scale follows the first frame and holds for the whole animation.
  return act::seq{act::flipX(flip), act::scaleTo(0, scale.x, scale.y), act::play(animation)};
}

engine::Point UnitAnimations::scaleOf(engine::Size frame) const {
  // A figure 120 wide with frames of 80 gets 1.5. A side of 0 keeps the scale 1 instead of
  // dividing by zero.
  return {frame.width > 0 ? figureSize_.width / frame.width : 1,
          frame.height > 0 ? figureSize_.height / frame.height : 1};
}

}  // namespace game

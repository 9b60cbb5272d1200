/*
 * Plays the animations of a shared skeleton and draws its slots as pictures. `update` only moves
 * two clocks on, that of the current animation and that of the one it replaced. The pose is worked
 * out when `pieces` is called, as `draw` does: rest pose, keys, cross-fade, then bones from parent
 * to child. Skin and regions belong to the node, so nodes with the same data can look different.
 * Unknown names are reported and change nothing.
 */
#include "engine/media/SkeletonNode.h"

#include "engine/base/Files.h"
#include "engine/draw/Painter.h"
#include "engine/scene/Director.h"

namespace engine {
namespace {

constexpr int kNone = SkeletonFile::kNone;
constexpr float kOpaque = 255;
// Steps add up to a length only as exactly as floats allow.
constexpr double kRounding = 1e-5;

template <class Named>
std::vector<std::string> namesOf(const std::vector<Named>& list) {
  std::vector<std::string> names;
  for (const Named& entry : list) names.push_back(entry.name);
  return names;
}

// Scales multiply along the bones, and a file may drive them beyond all numbers.
bool isDrawable(const Transform& t) {
  // The comparison is false for NaN as well, so a transform spoilt by infinity times zero is also
  // rejected.
  constexpr float kLimit = 1e7f;
  const auto values = {t.a, t.b, t.c, t.d, t.tx, t.ty};
  return std::all_of(values.begin(), values.end(), [](float value) { return std::abs(value) < kLimit; });
}

}  // namespace

bool SkeletonNode::init(Ref<SkeletonData> data) {
  if (!data) return false;
  data_ = std::move(data);
  // Gives `ownRegions_` one entry per slot, which `setRegion` and `pieces` index without a check.
  setSkin({});
  return true;
}

void SkeletonNode::reportUnknown(const char* kind, std::string_view name) const {
  reportBadFile(data_->file().name, std::string("it has no ") + kind + " \"" + std::string(name) + '"');
}

template <class Named>
int SkeletonNode::lookUp(const std::vector<Named>& list, const char* kind, std::string_view name) const {
  const int index = SkeletonFile::indexOf(list, name);
  if (index == kNone) reportUnknown(kind, name);
  return index;
}

void SkeletonNode::play(std::string_view animation, bool loop) {
  const int index = lookUp(data_->file().animations, "animation", animation);
  if (index == kNone) return;
  // Looked up before `current_` is replaced, as the fade depends on the pair of old and new.
  // Without an entry the fade lasts 0 seconds and the pose changes at once.
  const auto mix = mixes_.find({current_.animation, index});
  fadeSeconds_ = mix == mixes_.end() ? 0 : mix->second;
  // The old playback keeps its time and runs on while it fades. A fade still under way is dropped,
  // because only one earlier playback is kept.
  fading_ = std::exchange(current_, {index, 0, loop});
}

void SkeletonNode::playFirst() {
  const auto& animations = data_->file().animations;
  if (animations.empty()) return reportBadFile(data_->file().name, "it has no animation");
  play(animations.front().name, animations.front().loop);
}

const std::string& SkeletonNode::playing() const {
  static const std::string nothing;
  return current_.animation == kNone ? nothing : data_->file().animations[current_.animation].name;
}

// The time is not wrapped, so a looping animation counts as complete from the end of its first
// round. With nothing playing the answer is true.
bool SkeletonNode::isComplete() const {
  return current_.animation == kNone ||
         current_.time + kRounding >= data_->file().animations[current_.animation].length;
}

float SkeletonNode::length(std::string_view animation) const {
  const int index = lookUp(data_->file().animations, "animation", animation);
  return index == kNone ? 0 : data_->file().animations[index].length;
}

// Holds for one direction only; the way back needs its own call. The fade is measured on the
// scaled clock, so 0.4 seconds take 0.2 at a time scale of 2.
void SkeletonNode::mix(std::string_view from, std::string_view to, float seconds) {
  const auto& animations = data_->file().animations;
  const std::pair change(lookUp(animations, "animation", from), lookUp(animations, "animation", to));
  if (change.first != kNone && change.second != kNone) mixes_[change] = seconds;
}

// Starts again from each slot's own region and lays the skin over it, so changes made by
// `setRegion` are lost. An empty name means no skin; an unknown one leaves everything as it was.
void SkeletonNode::setSkin(std::string_view skin) {
  const SkeletonFile& file = data_->file();
  const int index = skin.empty() ? kNone : lookUp(file.skins, "skin", skin);
  if (index == kNone && !skin.empty()) return;
  ownRegions_.clear();
  for (const SkeletonFile::Slot& slot : file.slots) ownRegions_.push_back(data_->region(slot.region));
  if (index == kNone) return;
  for (const auto& [slot, region] : file.skins[index].regionOfSlot) ownRegions_[slot] = data_->region(region);
}

void SkeletonNode::setRegion(std::string_view slot, std::string_view region) {
  const int index = lookUp(data_->file().slots, "slot", slot);
  if (index == kNone) return;
  const Picture* picture = data_->atlas().region(region);
  // An empty name is no error: it stores null, which hides the slot. Other names may be any region
  // of the atlas, also one the skeleton's file does not use.
  if (!picture && !region.empty()) return reportUnknown("region", region);
  ownRegions_[index] = picture;
}

std::vector<std::string> SkeletonNode::animationNames() const { return namesOf(data_->file().animations); }

std::vector<std::string> SkeletonNode::boneNames() const { return namesOf(data_->file().bones); }

void SkeletonNode::onEnter() {
  Node::onEnter();
  ticker_ = construct<Object>();
  director().timeline().schedule(ticker_, "skeleton", 0,
                                 guard(this, [this](float seconds) { update(seconds); }));
}

void SkeletonNode::onExit() {
  ticker_.reset();
  Node::onExit();
}

void SkeletonNode::update(float seconds) {
  current_.time += seconds * timeScale_;
  fading_.time += seconds * timeScale_;
}

void SkeletonNode::poseAt(const Playback& playback, SkeletonPose& pose) const {
  // The pose is reused between frames, so it is reset first; bones and slots without a track then
  // stand at rest.
  pose.setToRest(data_->file());
  if (playback.animation == kNone) return;
  const SkeletonFile::Animation& animation = data_->file().animations[playback.animation];
  const double length = animation.length;
  // A length of 0 must not reach `fmod`, which would give NaN. With length 2 and time 4.5, a loop
  // shows 0.5 and a single run stays at 2.
  const bool loops = playback.loop && length > 0;
  pose.apply(animation,
             static_cast<float>(loops ? std::fmod(playback.time, length) : std::min(playback.time, length)));
}

void SkeletonNode::placeBones() {
  poseAt(current_, pose_);
  // At 0.1 seconds into a fade of 0.4 the share passed on is 0.25. Once the time reaches
  // `fadeSeconds_`, the old animation is no longer worked out.
  if (current_.time < fadeSeconds_) {
    poseAt(fading_, fadingPose_);
    pose_.mixFrom(fadingPose_, static_cast<float>(current_.time / fadeSeconds_));
  }
  const Transform flip{.a = flipX_ ? -1.0f : 1.0f, .d = flipY_ ? -1.0f : 1.0f};
  bones_.resize(pose_.bones.size());
  // One pass is enough because a parent's index is below its child's, so its transform is ready.
  // The flip goes into the root bones only and reaches the others through them.
  for (size_t i = 0; i < bones_.size(); ++i) {
    const int parent = data_->file().bones[i].parent;
    const BonePose& bone = pose_.bones[i];
    bones_[i] = (parent == kNone ? flip : bones_[parent]) *
                Transform::of(bone.position, bone.rotation, bone.scaleX, bone.scaleY);
  }
}

const std::vector<SkeletonNode::Piece>& SkeletonNode::pieces() {
  placeBones();
  const auto& slots = data_->file().slots;
  pieces_.clear();
  pieces_.reserve(slots.size());
  for (size_t i = 0; i < slots.size(); ++i) {
    const auto [opacity, region] = pose_.slots[i];
    // Skin and `setRegion` replace just the slot's own region. Where an animation's key shows a
    // different one, that picture is used as the file names it.
    const Picture* picture = region == slots[i].region ? ownRegions_[i] : data_->region(region);
    const Transform& bone = bones_[slots[i].bone];
    if (!picture || opacity <= 0 || !isDrawable(bone)) continue;
    // Moves the picture's centre onto the bone: one of 64 by 32 is shifted by (-32, -16) before
    // the bone turns and scales it.
    const Point centre = picture->fullSize().center();
    pieces_.push_back({picture, bone * Transform{.tx = -centre.x, .ty = -centre.y}, opacity});
  }
  return pieces_;
}

void SkeletonNode::draw(Painter& painter) {
  const Look own = Look::of(*this);
  for (const Piece& piece : pieces()) {
    Look look = own;
    // Both opacities run from 0 to 255, so the product is divided by 255: 200 and 128 give 100.
    look.opacity = static_cast<uint8_t>(std::lround(own.opacity * piece.opacity / kOpaque));
    painter.draw(*piece.picture, worldTransform() * piece.place, look);
  }
}

}  // namespace engine

#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/media/SkeletonNode.h"

namespace game {

class SkeletonAnimation;

// A node that the actions of SkeletonAnimationOperator can drive.
class SkeletonAnimationProtocol {
 public:
  virtual ~SkeletonAnimationProtocol() = default;
  virtual SkeletonAnimation* GetSkeletonAnimation() = 0;
};

// A skeletal figure or effect. All nodes made from the same files share one reading of them.
//
//   if (const auto glow = SkeletonAnimation::createPlaying("itemeffect/a.json", "itemeffect/a.atlas", true))
//     add(glow);
class SkeletonAnimation : public engine::SkeletonNode, public SkeletonAnimationProtocol {
 public:
  // What effect files call their one animation.
  static constexpr char kEffect[] = "animation";

  // Null for a missing or damaged file, which is not read again until `Dispose`. An empty skin is the
  // skeleton's own.
  static engine::Ref<SkeletonAnimation> create(std::string_view jsonPath, std::string_view atlasPath,
                                               std::string_view skin = {});
  // The same, already playing `kEffect`.
  static engine::Ref<SkeletonAnimation> createPlaying(std::string_view jsonPath, std::string_view atlasPath,
                                                      bool loop);
  // Reads both files ahead of their use; null when the atlas cannot be read.
  static engine::SkeletonAtlas* loadSkeletonAnimationCache(std::string_view jsonPath,
                                                           std::string_view atlasPath);
  // Empties both caches. Living nodes keep their skeletons.
  static void Dispose();

  void PlayAnimation(std::string_view name, bool loop) { play(name, loop); }
  void MixAnimationState(std::string_view from, std::string_view to, float seconds) {
    mix(from, to, seconds);
  }
  void SetSkin(std::string_view skin) { setSkin(skin); }
  void SetAttachment(std::string_view slot, std::string_view attachment) { setRegion(slot, attachment); }
  void SetLoop(bool loop) { setLoop(loop); }
  bool IsAnimationComplete() const { return isComplete(); }
  const std::string& getAnimationName() const { return playing(); }
  void setFlipx(bool flip) { setFlipX(flip); }
  std::vector<std::string> getAllAnimations() const { return animationNames(); }
  std::vector<std::string> getAllBones() const { return boneNames(); }
  SkeletonAnimation* GetSkeletonAnimation() override { return this; }

 private:
  template <class T>
  using Cache = std::map<std::string, engine::Ref<T>, std::less<>>;

  static Cache<engine::SkeletonAtlas> sAtlasCache;
  static Cache<engine::SkeletonData> sSkeletonDataCache;
};

// The same operations as steps of a sequence. On a node that is no skeleton they only log.
class SkeletonAnimationOperator : public engine::Object {
 public:
  static SkeletonAnimationOperator* sharedOperator();

  // Shows "default" for a moment, then plays the animation and waits `seconds`.
  static engine::Action CreateAnimationAction(std::string_view name, float seconds, bool loop);
  static engine::Action CreateAnimationActionNOReset(std::string_view name, float seconds, bool loop);
  static engine::Action createAniRemove();

  void PlayAnimationND(engine::Node* node, std::string_view name) const;
  void SetLoopND(engine::Node* node, bool loop) const;
  void removeAni(engine::Node* node) const;

 private:
  SkeletonAnimationOperator() : Object(Static) {}
};

}  // namespace game

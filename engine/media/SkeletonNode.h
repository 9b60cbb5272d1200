#pragma once

#include <map>

#include "engine/media/SkeletonData.h"
#include "engine/media/SkeletonPose.h"
#include "engine/scene/Node.h"

namespace engine {

// A figure or effect of pictures on moving bones. It has no size; its position is the root of its bones. It
// plays one animation at a time, by the main timeline's time, whatever timeline its actions run on. A name
// that the skeleton does not have is logged and changes nothing.
class SkeletonNode : public Node {
 public:
  // A picture as it is drawn: `place` leads from its lower left corner into the node's space.
  struct Piece {
    const Picture* picture;
    Transform place;
    float opacity;
  };

  // Null for null data. It stands in its pose of rest until something is played.
  static Ref<SkeletonNode> create(Ref<SkeletonData> data) { return make<SkeletonNode>(std::move(data)); }
  using Node::init;
  bool init(Ref<SkeletonData> data);

  // From its start. An animation that does not loop stays on its last pose.
  void play(std::string_view animation, bool loop);
  // The file's first animation, looping if the file says so.
  void playFirst();
  void setLoop(bool loop) { current_.loop = loop; }
  // Empty before anything is played.
  const std::string& playing() const;
  // Whether nothing plays, or what plays has been through once.
  bool isComplete() const;
  // In seconds; 0 for an unknown name.
  float length(std::string_view animation) const;
  // Whenever `to` is played after `from`, one pose fades into the other over that time.
  void mix(std::string_view from, std::string_view to, float seconds);

  float timeScale() const { return timeScale_; }
  void setTimeScale(float scale) { timeScale_ = std::max(scale, 0.0f); }
  // Mirrors the bones about the node's position; children stay as they are.
  bool isFlippedX() const { return flipX_; }
  bool isFlippedY() const { return flipY_; }
  void setFlipX(bool flip) { flipX_ = flip; }
  void setFlipY(bool flip) { flipY_ = flip; }

  // Both change what a slot shows in place of its own region, also where a key names that. An empty skin is
  // the file's own regions; an empty region hides the slot.
  void setSkin(std::string_view skin);
  void setRegion(std::string_view slot, std::string_view region);

  // In the file's order.
  std::vector<std::string> animationNames() const;
  std::vector<std::string> boneNames() const;
  const Ref<SkeletonData>& data() const { return data_; }
  // What is seen now, from back to front.
  const std::vector<Piece>& pieces();

  void onEnter() override;
  void onExit() override;
  void update(float seconds) override;
  void draw(Painter& painter) override;

 private:
  struct Playback {
    int animation = SkeletonFile::kNone;
    double time = 0;
    bool loop = false;
  };

  template <class Named>
  int lookUp(const std::vector<Named>& list, const char* kind, std::string_view name) const;
  void reportUnknown(const char* kind, std::string_view name) const;
  void poseAt(const Playback& playback, SkeletonPose& pose) const;
  void placeBones();

  Ref<SkeletonData> data_;
  std::vector<const Picture*> ownRegions_;  // by slot
  Playback current_, fading_;
  float fadeSeconds_ = 0;
  std::map<std::pair<int, int>, float> mixes_;
  float timeScale_ = 1;
  bool flipX_ = false, flipY_ = false;
  // Stands in for the node on the main timeline while it is on stage.
  Ref<Object> ticker_;

  // Kept between steps, so that drawing allocates nothing.
  SkeletonPose pose_, fadingPose_;
  std::vector<Transform> bones_;
  std::vector<Piece> pieces_;
};

}  // namespace engine

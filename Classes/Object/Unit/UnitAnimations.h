#pragma once

#include <array>
#include <optional>
#include <string>

#include "engine/draw/Animation.h"
#include "engine/scene/Action.h"

namespace game {

// The poses of one figure, each as an action for its sprite that also mirrors and scales it. They come from
// animation files beside the figure's picture, or else from the picture itself, cut into 6 by 6 frames.
class UnitAnimations {
 public:
  // Absent where the files have none.
  using Pose = std::optional<engine::Action>;
  // One for each Facing.
  using Poses = std::array<Pose, 4>;

  UnitAnimations() = default;
  // A frame is drawn at `figureSize`; `frameSeconds` is the pace of a cut picture.
  UnitAnimations(engine::Size figureSize, float frameSeconds)
      : figureSize_(figureSize), frameSeconds_(frameSeconds) {}

  void creatAnimates(std::string_view path);
  // Reads only the standing pose, if that has files of its own.
  void createStayFrontAnimates(std::string_view path);
  Pose getAniamte(const std::string& frameFile, const std::string& animationFile, const std::string& name,
                  bool flip);

  Poses stay, attack, move, death, hit, miss;
  Pose success, skill;
  // What the figure shows before any pose plays; may be null.
  engine::Ref<engine::Picture> stayFrontFrame;

 private:
  bool readStayFront(const std::string& base);
  void readNamed(const std::string& base);
  void cutSheet(std::string_view path);
  Pose poseOf(const engine::Animation* animation, bool flip) const;
  engine::Point scaleOf(engine::Size frame) const;

  engine::Size figureSize_;
  float frameSeconds_ = 0;
};

// An animation of the cache, whose two files are read if it is not there yet. Null unless it has frames.
engine::Ref<engine::Animation> namedAnimation(const std::string& frameFile, const std::string& animationFile,
                                              const std::string& name);

}  // namespace game

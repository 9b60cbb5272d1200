// Small figures for the city: a builder who goes from building to building, and one who stands on the spot.
#pragma once

#include <array>
#include <vector>

#include "Classes/Object/Building/BuildingContainer.h"
#include "engine/scene/Action.h"

namespace game {

class NpcEntity : public engine::Node {
 public:
  static engine::Ref<NpcEntity> create() { return engine::make<NpcEntity>(); }
};

// A figure that is drawn by one sprite, with an animation for each thing that it does in each direction.
class CanActiveEntity : public NpcEntity {
 public:
  enum Direction { kNoDirection = -1, kBack = 0, kFront = 1, kLeft = 2, kRight = 3 };
  static constexpr int kSpriteTag = 0;

  static engine::Ref<CanActiveEntity> create() { return engine::make<CanActiveEntity>(); }

  virtual void click() {}
  // Loads the animations that lie beside this picture; false when one is missing.
  virtual bool creatAnimates(std::string_view imagePath) { return false; }
  virtual void playDefaultAnimate() {}

 protected:
  // One round of an animation; without length when it is not loaded.
  struct Motion {
    std::optional<engine::Action> action;
    double seconds = 0;
  };
  using Motions = std::array<Motion, 4>;

  static Motion getAniamte(const std::string& framesFile, const std::string& animationsFile,
                           const std::string& name, bool flip);
  // `kind` is "stay", "leisure", "move" or "hit".
  static bool load(Motions& motions, std::string_view imagePath, std::string_view kind);

  engine::Ref<engine::Sprite> addSprite();
  // Has the sprite play it in place of what it played, and waits for so many rounds.
  std::vector<engine::Action> play(const Motion& motion, int rounds, bool repeat = true);
};

class BuildingWorker : public CanActiveEntity {
 public:
  static engine::Ref<BuildingWorker> create(GridCell cell, BuildingContainer* container) {
    return engine::make<BuildingWorker>(cell, container);
  }
  bool init(GridCell cell, BuildingContainer* container);
  bool creatAnimates(std::string_view imagePath) override;
  virtual float getAnimateDelay() const { return 0.18f; }

  // Picks a building by chance and gives its create id; -1, and no new target, if he stands there already.
  int setRowAndColToMoveForWorker();
  Direction getDirection() const;

  // `speed` is in points a second.
  std::vector<engine::Action> createMoveToAction(int speed);
  std::vector<engine::Action> createHitAction();
  std::vector<engine::Action> createLeisureAction();
  // Walks, hammers and idles, again and again.
  void runAllAction();

 private:
  GridCell current_, target_;
  engine::Weak<BuildingContainer> container_;
  Motions stay_, leisure_, move_, hit_;
};

class BuildingWorkerAvart : public CanActiveEntity {
 public:
  // Null when his animations are missing.
  static engine::Ref<BuildingWorkerAvart> create() { return engine::make<BuildingWorkerAvart>(); }
  bool init() override;
  bool creatAnimates(std::string_view imagePath) override;

  std::vector<engine::Action> createStayAction();
  std::vector<engine::Action> createLeisureAction();
  // Stands and stretches, again and again.
  void runAllAction();

  void onExit() override;

 private:
  Motions stay_, leisure_;
};

}  // namespace game

// What the arena building's frames show: the building with its values, now and after the next upgrade.
#pragma once

#include "engine/scene/Layer.h"

class DBBuild;

namespace game {

// What the arena of that row of the building table is worth to its lord.
int arenaValueOf(int buildingId);

class ChallengeMainLayer : public engine::Layer {
 public:
  // Null for null.
  static engine::Ref<ChallengeMainLayer> create(const DBBuild* building, int touchPriority) {
    return engine::make<ChallengeMainLayer>(building, touchPriority);
  }
  bool init(const DBBuild* building, int touchPriority);
};

class ChallengeLevelLayer : public engine::Layer {
 public:
  // Null for null.
  static engine::Ref<ChallengeLevelLayer> create(const DBBuild* building, int touchPriority) {
    return engine::make<ChallengeLevelLayer>(building, touchPriority);
  }
  bool init(const DBBuild* building, int touchPriority);

 private:
  void setChallengeInfo(int buildingId, int nextId);
};

}  // namespace game

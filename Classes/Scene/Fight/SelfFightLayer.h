#pragma once

#include "Classes/Object/Fight/Fight_Self.h"
#include "Classes/Scene/Fight/PlacementFightLayer.h"

namespace game {

// The fight of two leaders. Each round brings the enemy a new unit, and the player resources for the heroes
// of his formation, who start low and grow.
class SelfFightLayer : public PlacementFightLayer {
 public:
  static engine::Ref<SelfFightLayer> create(int stageId, std::shared_ptr<Fight_Self> fight) {
    return engine::make<SelfFightLayer>(stageId, std::move(fight));
  }
  bool init(int stageId, std::shared_ptr<Fight_Self> fight);

 private:
  void initUI();
  void showUI() override;
  int GetHeroCost(const Candidate& candidate) const override;
  void computeRound(std::span<const Reinforcement> placed) override;
  // Answers the slot's new level.
  int AddLevel(int slot, int step, int maximum);
  void showResult();

  std::shared_ptr<Fight_Self> selfFight_;
  std::map<int, int> slotLevels_;
};

}  // namespace game

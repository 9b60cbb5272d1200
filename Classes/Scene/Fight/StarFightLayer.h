#pragma once

#include "Classes/Object/Fight/Fight_Star.h"
#include "Classes/Scene/Fight/FightSteps.h"
#include "Classes/Scene/Fight/PlacementFightLayer.h"

namespace game {

// A cleared stage, fought again for a star. Between the rounds the player may send in heroes from his bag, or
// let the fight run by itself. At its end come the result, the friend offer and the way back to the campaign.
class StarFightLayer : public PlacementFightLayer {
 public:
  enum Row { kAutoButton = 21070, kAutoMark = 21071 };

  // The hero whom the guide lends.
  static constexpr int kSpecialSlot = 999;

  // `levelUp` is the step that celebrates what the fight may bring.
  static engine::Ref<StarFightLayer> create(int stageId, std::shared_ptr<Fight_Star> fight,
                                            FightStep levelUp) {
    return engine::make<StarFightLayer>(stageId, std::move(fight), std::move(levelUp));
  }
  bool init(int stageId, std::shared_ptr<Fight_Star> fight, FightStep levelUp);

  // From now on no panel comes up.
  void AutoFight();

 private:
  void initUI();
  void showUI() override;
  int GetHeroCost(const Candidate&) const override { return 1; }
  void computeRound(std::span<const Reinforcement> placed) override { starFight_->NextRound(placed); }

  bool IsNeedYindao() const;
  // Who could be sent in, the best first.
  std::vector<Candidate> initAddHero() const;
  // How many of them may still come; 0 or less when the field is full.
  int GetNowCanAddHeroMax(int candidates) const;
  void showBanner();
  void runClosingChain();
  void awaitReport(const NextFightStep& next);

  std::shared_ptr<Fight_Star> starFight_;
  FightStep levelUp_;
  engine::Ref<engine::Node> autoButton_;
  bool autoFight_ = false;
};

}  // namespace game

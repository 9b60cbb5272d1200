// An evolution is booked in the bags before the server hears of it. Here it is sent, or taken back.
#pragma once

#include <functional>

#include "Classes/Layers/Hero/GroupData.h"
#include "engine/scene/Layer.h"

namespace game {

inline constexpr int kTextEvolved = 1420;

// After a refusal or a lost reply the bags are restored.
void sendEvolution(HeroPlace target, HeroPlace material, std::function<void(bool accepted)> onEnd);
// Fetches all that an evolution changes, and redraws the hero screen as it arrives.
void restoreBagsAfterEvolution();

// Asks whether a hero shall evolve although he must then leave the line-up for lack of leadership.
class EvolutionNotice : public engine::Layer {
 public:
  static engine::Ref<EvolutionNotice> create(int priority, HeroPlace target, HeroPlace material) {
    return engine::make<EvolutionNotice>(priority, target, material);
  }
  bool init(int priority, HeroPlace target, HeroPlace material);

  void OK();
  void NO() { abandon(); }
  // Goes without an evolution; also for a screen that closes under the question.
  void abandon();

 private:
  HeroPlace target_, material_;
};

}  // namespace game

#pragma once

#include <array>

#include "engine/scene/Layer.h"

namespace engine {
class Widget;
}

namespace game {

class FightLayer;

// The buttons over a fight: pause, the speeds that the player's level allows, and skip, which lights up once
// half of a side has fallen.
class FightMenuLayer : public engine::Layer {
 public:
  // With `freeSpeed` every speed is allowed and there is no skipping.
  static engine::Ref<FightMenuLayer> create(FightLayer* fight, bool freeSpeed) {
    return engine::make<FightMenuLayer>(fight, freeSpeed);
  }
  FightMenuLayer();
  ~FightMenuLayer() override;
  bool init(FightLayer* fight, bool freeSpeed);

  void enableSkipButton();
  void removeSkipButton();

  void onEnter() override;
  void onExit() override;

 private:
  static constexpr int kSpeeds = 3;

  void onSkipClick();
  void onPauseClick();
  void onContinueClick();
  void onSpeedClick(int speed);
  void onActionComplete();

  int speedLimit() const;
  void applySpeed(int speed);
  void showPause(bool paused);
  static void setButtonVisible(engine::Widget& button, bool visible);

  engine::Weak<FightLayer> fight_;
  bool freeSpeed_ = false;
  engine::Ref<engine::Widget> skipButton_, pauseButton_, continueButton_, pausingPanel_, pausingImage_;
  std::array<engine::Ref<engine::Widget>, kSpeeds> speedButtons_;
};

}  // namespace game

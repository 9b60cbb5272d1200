#pragma once

#include "Classes/Layers/Guide/StoryLayer.h"
#include "Classes/Layers/Login/NameLayer.h"
#include "Classes/Scene/Fight/FightLayer.h"
#include "host/driver/GameDriver.h"

namespace game {

// Takes a new player to the naming of his character, cutting the stories and fights on the way short.
inline void passOpening(GameDriver& driver) {
  driver.runUntil(
      [&] {
        if (auto* story = driver.find<StoryLayer>()) {
          story->SkipClick();
        } else if (auto* fight = driver.find<FightLayer>()) {
          fight->completeFight();
        }
        return driver.find<NameLayer>() != nullptr;
      },
      "the end of the opening");
  driver.await<NameLayer>();
}

}  // namespace game

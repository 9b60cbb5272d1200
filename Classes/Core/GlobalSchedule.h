#pragma once

#include "engine/base/Object.h"

namespace game {

// Pumps the network once a frame, whichever scene runs.
class GlobalSchedule : public engine::Object {
 public:
  static GlobalSchedule* getGlobalScheldule();

  // Interval 0 is every frame.
  void start(float interval, float delay);
  void update(float seconds);
  void stop();
  void pause();
  void resume();

 private:
  GlobalSchedule();
};

}  // namespace game

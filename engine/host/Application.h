#pragma once

#include "engine/scene/Director.h"

namespace engine {

// Posted after the application has come back from the background.
inline constexpr const char* kForegroundNotice = "event_come_to_foreground";

// The three moments of the process that the engine tells the game of. The last two may come before the game
// has set itself up, and while no scene runs.
class Application {
 public:
  virtual ~Application() = default;

  // Answers false when the game cannot start.
  virtual bool launched() = 0;
  virtual void toBackground() { director().stop(); }
  virtual void toForeground() { director().start(); }
};

}  // namespace engine

#pragma once

#include <string>
#include <vector>

#include "engine/test/TestApp.h"

namespace bench {

// The slowest step between one thing that the player does and the next.
struct Cost {
  enum Kind { Tap, SceneChange };

  Kind kind = Tap;
  // What was tapped, and where in the leg.
  std::string cause, nextStop = "end";
  double milliseconds = 0;
};

// Times every step of a walk and the drawing that a window would do after it, less the loopback server's
// turn.
class Stopwatch final : public engine::Watcher {
 public:
  // Make it before the server.
  Stopwatch();
  ~Stopwatch();

  void reachStop(const std::string& name);
  // In the order of the walk.
  std::vector<Cost> costs() const;
  size_t peakTextureBytes() const { return peakTextureBytes_; }

 private:
  struct Move {
    Cost tap, sceneChange;
  };

  void fingerComesDown(engine::Point at) override;
  void keyIsPressed(std::string_view name) override;
  void stepBegins() override;
  void stepEnds() override;
  void beginMove(const std::string& cause);

  std::vector<Move> moves_;
  size_t movesBeforeStop_ = 0;
  engine::Weak<engine::Scene> sceneBefore_;
  double stepStart_ = 0, serverStart_ = 0, serverTime_ = 0;
  int beforeServer_ = 0, afterServer_ = 0;
  size_t peakTextureBytes_ = 0;
};

}  // namespace bench

#pragma once

#include "engine/host/Application.h"
#include "engine/host/Host.h"

namespace engine {

// Joins a host to the engine for as long as it lives: the host's events reach the director, the fingers and
// the application, and every step ends in the host's frame. At most one lives at a time. At its end it
// empties the engine, while the host can still free textures and sounds.
class RunLoop final : private EventSink {
 public:
  static constexpr double kStepSeconds = 1.0 / 60;
  // After a frame that took long, animations go on from where they were instead of jumping.
  static constexpr double kLongestStepSeconds = 0.1;

  explicit RunLoop(Host& host);
  ~RunLoop();
  RunLoop(const RunLoop&) = delete;
  RunLoop& operator=(const RunLoop&) = delete;

  // Gives the application's answer. It must live until the last step.
  bool launch(Application& application);
  // Steps in real time until the director is asked to end.
  void run();
  // Empties the stage and forgets the application, so that another can be launched. The caches stay.
  void startOver();

 private:
  void joinHost();
  void touch(TouchPhase phase, std::span<const Finger> fingers) override;
  void key(Key key) override;
  void text(std::string_view utf8) override;
  void editKey(EditKey key) override;
  void background() override;
  void foreground() override;
  void quit() override;

  Application* application_ = nullptr;
  bool inBackground_ = false;
};

// The host of the living run loop; null without one.
Host* host();

}  // namespace engine

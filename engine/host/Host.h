#pragma once

#include <span>
#include <string>
#include <string_view>

#include "engine/scene/Director.h"
#include "engine/scene/Touch.h"

namespace engine {

enum class TouchPhase { Began, Moved, Ended, Cancelled };
enum class EditKey { Backspace, Return };

// Takes what the player and the system do, in the order it happens. Locations are design points.
class EventSink {
 public:
  virtual void touch(TouchPhase phase, std::span<const Finger> fingers) = 0;
  virtual void key(Key key) = 0;
  virtual void text(std::string_view utf8) = 0;
  virtual void editKey(EditKey key) = 0;
  virtual void background() = 0;
  virtual void foreground() = 0;
  virtual void quit() = 0;

 protected:
  ~EventSink() = default;
};

// Whether it is a well-formed http or https address. Those that come from the server may be anything.
bool isWebAddress(std::string_view address);

// The place where the game runs: a window, or a frame in memory.
class Host {
 public:
  virtual ~Host() = default;

  virtual void makeCurrent() = 0;
  // Draws the scene, which may be null, and shows the frame.
  virtual void present(Scene* scene) = 0;
  // In screen pixels.
  virtual Size frameSize() const = 0;
  virtual void pollEvents(EventSink& sink) = 0;
  virtual void keyboard(bool open) = 0;

  // Opens a page in the player's browser. Addresses come from the server, so all but http and https are
  // refused.
  bool openAddress(std::string_view address);

 protected:
  virtual bool browse(const std::string& address) = 0;
};

}  // namespace engine

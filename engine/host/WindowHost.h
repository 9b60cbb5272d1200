#pragma once

#include <memory>
#include <string>

#include "engine/host/Host.h"

struct SDL_Window;
struct SDL_KeyboardEvent;
struct SDL_WindowEvent;
union SDL_Event;

namespace engine {

class Renderer;

// A desktop window of any size, with sound. It shows a frame only when that differs from the last one, and
// draws only the parts that do. The mouse is the first finger; pressed with Ctrl it brings a
// second one, mirrored in the centre of the screen, for pinching. Escape is the back key. A minimised window
// is in the background.
class WindowHost final : public Host {
 public:
  // Null, with the reason in the log, where there is no display or driver.
  static std::unique_ptr<WindowHost> open(const std::string& title);
  ~WindowHost() override;

  void makeCurrent() override;
  void present(Scene* scene) override;
  Size frameSize() const override;
  void pollEvents(EventSink& sink) override;
  void keyboard(bool open) override;

 private:
  WindowHost() = default;
  bool start(const std::string& title);
  bool browse(const std::string& address) override;

  void handle(const SDL_Event& event, EventSink& sink);
  void handleKey(const SDL_KeyboardEvent& event, EventSink& sink);
  void handleWindow(const SDL_WindowEvent& event, EventSink& sink);
  void sendFingers(TouchPhase phase, EventSink& sink);
  // Tells the input method which part of the screen its list must not cover.
  void placeCandidates(Rect input) const;
  // Where the design area lies, in the units of the mouse.
  Rect designArea() const;
  Point toDesign(int x, int y) const;

  SDL_Window* window_ = nullptr;
  void* context_ = nullptr;
  std::unique_ptr<Renderer> renderer_;
  Point mouse_;
  // How many fingers the mouse holds down.
  size_t fingerCount_ = 0;
  bool controlHeld_ = false;
  // While an input method puts a character together, the keys are its own.
  bool composing_ = false;
};

}  // namespace engine

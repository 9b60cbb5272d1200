#pragma once

#include <deque>
#include <functional>
#include <string>
#include <vector>

#include "engine/draw/Image.h"
#include "engine/host/Host.h"
#include "engine/media/Sound.h"

namespace engine {

class OffscreenContext;
class Renderer;

// A host without a display, for tests and the tour: code plays the player, and what would leave the program
// is only noted.
class OffscreenHost final : public Host {
 public:
  using Event = std::function<void(EventSink&)>;

  OffscreenHost();
  ~OffscreenHost() override;

  // From now on pictures are loaded with their pixels. False, with the reason in the log, without a driver.
  bool startDrawing();
  // Lets go of the textures that the last frame used.
  void stopDrawing();
  // Draws the scene; empty before `startDrawing`. Nobody sees the frames between, so they are not drawn.
  Image capture(Scene* scene);

  // The event happens at the start of the next step.
  void post(Event event) { events_.push_back(std::move(event)); }
  bool isKeyboardOpen() const { return keyboardOpen_; }
  std::vector<std::string>& openedAddresses() { return addresses_; }
  std::vector<SoundRequest>& sounds() { return sounds_; }

  void makeCurrent() override;
  void present(Scene* scene) override {}
  Size frameSize() const override { return kDesignSize; }
  void pollEvents(EventSink& sink) override;
  void keyboard(bool open) override { keyboardOpen_ = open; }

 private:
  bool browse(const std::string& address) override;

  std::unique_ptr<OffscreenContext> context_;
  std::unique_ptr<Renderer> renderer_;
  std::deque<Event> events_;
  std::vector<SoundRequest> sounds_;
  std::vector<std::string> addresses_;
  bool keyboardOpen_ = false;
};

}  // namespace engine

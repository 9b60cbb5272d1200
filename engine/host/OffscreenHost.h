#pragma once

#include <deque>
#include <functional>
#include <string>
#include <vector>

#include "engine/host/Host.h"

namespace engine {

// A host without a display, for tests and the tour: code plays the player, and what would leave the program
// is only noted.
class OffscreenHost final : public Host {
 public:
  using Event = std::function<void(EventSink&)>;

  // The event happens at the start of the next step.
  void post(Event event) { events_.push_back(std::move(event)); }
  bool isKeyboardOpen() const { return keyboardOpen_; }
  const std::vector<std::string>& openedAddresses() const { return addresses_; }

  void makeCurrent() override {}
  void present(Scene* scene) override {}
  Size frameSize() const override { return kDesignSize; }
  void pollEvents(EventSink& sink) override;
  void keyboard(bool open) override { keyboardOpen_ = open; }

 private:
  bool browse(const std::string& address) override;

  std::deque<Event> events_;
  std::vector<std::string> addresses_;
  bool keyboardOpen_ = false;
};

}  // namespace engine

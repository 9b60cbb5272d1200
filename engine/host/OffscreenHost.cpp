#include "engine/host/OffscreenHost.h"

namespace engine {

void OffscreenHost::pollEvents(EventSink& sink) {
  while (!events_.empty()) {
    const Event event = std::move(events_.front());
    events_.pop_front();
    event(sink);
  }
}

bool OffscreenHost::browse(const std::string& address) {
  addresses_.push_back(address);
  return true;
}

}  // namespace engine

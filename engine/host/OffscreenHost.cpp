/*
 * Stands in for a window: events that code has posted are played when polled, and sounds and
 * addresses are noted in lists. Drawing needs the context first and then the renderer.
 */
#include "engine/host/OffscreenHost.h"

#include "engine/draw/OffscreenContext.h"
#include "engine/draw/Renderer.h"

namespace engine {

OffscreenHost::OffscreenHost() {
  sound().setListener([this](const SoundRequest& request) { sounds_.push_back(request); });
}

// The listener holds `this`, so it must not outlive the host.
OffscreenHost::~OffscreenHost() { sound().setListener(nullptr); }

bool OffscreenHost::startDrawing() {
  if (!context_) context_ = OffscreenContext::create(frameSize());
  if (context_ && !renderer_) renderer_ = Renderer::create();
  return renderer_ != nullptr;
}

// The context stays, so that `startDrawing` can make a new renderer in it.
void OffscreenHost::stopDrawing() { renderer_.reset(); }

Image OffscreenHost::capture(Scene* scene) {
  if (!renderer_) return {};
  renderer_->drawFrame(scene, frameSize());
  return renderer_->readFrame();
}

void OffscreenHost::makeCurrent() {
  if (context_) context_->makeCurrent();
}

void OffscreenHost::pollEvents(EventSink& sink) {
  while (!events_.empty()) {
    const Event event = std::move(events_.front());
    // Taken off before it runs; an event that it posts is still played in this call.
    events_.pop_front();
    event(sink);
  }
}

bool OffscreenHost::browse(const std::string& address) {
  addresses_.push_back(address);
  return true;
}

}  // namespace engine

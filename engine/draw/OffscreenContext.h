#pragma once

#include <memory>

#include "engine/base/Geometry.h"

namespace engine {

// An OpenGL ES 2 context whose frame lies in memory: it needs neither a display nor a graphics card.
class OffscreenContext {
 public:
  // The new context is current. Null, with the reason in the log, when there is no driver.
  static std::unique_ptr<OffscreenContext> create(Size frame);
  ~OffscreenContext();

  void makeCurrent();
  Size frameSize() const { return frame_; }

 private:
  OffscreenContext() = default;

  void* display_ = nullptr;
  void* surface_ = nullptr;
  void* context_ = nullptr;
  Size frame_;
};

}  // namespace engine

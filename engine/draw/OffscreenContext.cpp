/*
 * Opens a surfaceless Mesa display through EGL, picks a pixel format, then makes a pbuffer and an
 * OpenGL ES 2 context, each step needing the one before. A failed step logs its name and returns
 * null.
 */
#include "engine/draw/OffscreenContext.h"

#define EGL_NO_X11
#include <EGL/egl.h>
#include <EGL/eglext.h>

#include <vector>

#include "engine/base/Log.h"

namespace engine {
namespace {

// The driver sorts deeper colours first; a frame is read back with eight bits a channel.
EGLConfig eightBitConfig(EGLDisplay display) {
  const EGLint wanted[] = {EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_RENDERABLE_TYPE, EGL_OPENGL_ES2_BIT,
                           EGL_NONE};
  EGLint count = 0;
  // Without an array this call just counts the matches, which sizes the vector for the second
  // call.
  eglChooseConfig(display, wanted, nullptr, 0, &count);
  std::vector<EGLConfig> configs(count);
  eglChooseConfig(display, wanted, configs.data(), count, &count);
  for (EGLConfig config : configs) {
    EGLint red = 0;
    eglGetConfigAttrib(display, config, EGL_RED_SIZE, &red);
    if (red == 8) return config;
  }
  return nullptr;
}

// `eglGetError` tells about the latest EGL call, so this must run before any other one, the
// destructor's clean-up included.
std::nullptr_t fail(const char* step) {
  log(LogLevel::Error, "draw",
      "no off-screen drawing: %s failed (EGL error 0x%x); is libgl1-mesa-dri installed?", step,
      eglGetError());
  return nullptr;
}

}  // namespace

std::unique_ptr<OffscreenContext> OffscreenContext::create(Size frame) {
  EGLDisplay display = eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
  if (!eglInitialize(display, nullptr, nullptr)) return fail("opening the driver");
  EGLConfig config = eightBitConfig(display);
  if (!config) return fail("choosing a pixel format");

  // Owned from here on, so that a failure below frees what was already made. The destructor needs
  // `display_` for that, hence it is set first.
  std::unique_ptr<OffscreenContext> made(new OffscreenContext);
  made->display_ = display;
  made->frame_ = frame;
  const EGLint size[] = {EGL_WIDTH, static_cast<EGLint>(frame.width), EGL_HEIGHT,
                         static_cast<EGLint>(frame.height), EGL_NONE};
  made->surface_ = eglCreatePbufferSurface(display, config, size);
  if (!made->surface_) return fail("making the frame");
  const EGLint version[] = {EGL_CONTEXT_CLIENT_VERSION, 2, EGL_NONE};
  // `eglCreateContext` makes a context for the API bound at that moment.
  eglBindAPI(EGL_OPENGL_ES_API);
  made->context_ = eglCreateContext(display, config, EGL_NO_CONTEXT, version);
  if (!made->context_) return fail("making the context");
  made->makeCurrent();
  return made;
}

// The display stays open: all contexts of the process share it, and closing it unloads the driver.
OffscreenContext::~OffscreenContext() {
  // EGL puts off destroying a context that is still current, so it is released first.
  if (eglGetCurrentContext() == context_)
    eglMakeCurrent(display_, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
  if (context_) eglDestroyContext(display_, context_);
  if (surface_) eglDestroySurface(display_, surface_);
}

void OffscreenContext::makeCurrent() { eglMakeCurrent(display_, surface_, surface_, context_); }

}  // namespace engine

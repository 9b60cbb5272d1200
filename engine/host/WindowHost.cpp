/*
 * Runs the game in an SDL window with a GLES 2 context and turns SDL's events into those of the
 * sink. The left mouse button plays one finger, or two when Control is held. `start` makes the
 * window, the context and the renderer in that order, since each needs the one before, and the
 * destructor undoes them in reverse. For each frame the renderer learns how old the buffer's
 * pixels are, and the buffers are swapped only when it answers true.
 */
#include "engine/host/WindowHost.h"

#define EGL_NO_X11
#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <SDL.h>

#include "engine/base/Log.h"
#include "engine/draw/Renderer.h"
#include "engine/media/Sound.h"
#include "engine/ui/Keyboard.h"
#include "engine/ui/TextInput.h"

namespace engine {
namespace {

constexpr int kWidth = static_cast<int>(kDesignSize.width), kHeight = static_cast<int>(kDesignSize.height);

void setHints() {
  // The input method shows the character being composed and its candidates itself.
  SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1");
  SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
  // A click that brings the window to the front reaches the game too.
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
  SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
  // The renderer calls the system's GLES library, whose contexts come from EGL.
  SDL_SetHint(SDL_HINT_OPENGL_ES_DRIVER, "1");
}

// SDL reads these attributes when it makes the window and the context, so they must be set before
// both.
void askForPlainContext() {
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  for (const SDL_GLattr channel : {SDL_GL_RED_SIZE, SDL_GL_GREEN_SIZE, SDL_GL_BLUE_SIZE})
    SDL_GL_SetAttribute(channel, 8);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
}

// Without a display SDL falls back on a driver whose windows nobody sees or can close.
bool hasDisplay() {
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  // A driver chosen through the hint, which SDL also reads from the environment, is accepted even
  // if it shows nothing.
  if (SDL_GetHint(SDL_HINT_VIDEODRIVER) || (driver != "offscreen" && driver != "dummy")) return true;
  // Gives `open` a reason to log, as SDL itself has not failed.
  SDL_SetError("there is no display");
  return false;
}

// How many frames ago the pixels were drawn that lie in the buffer of the next; 0 when they are lost, nothing
// when the driver does not tell.
std::optional<int> bufferAge() {
  EGLint age = 0;
  if (eglQuerySurface(eglGetCurrentDisplay(), eglGetCurrentSurface(EGL_DRAW), EGL_BUFFER_AGE_EXT, &age))
    return age;
  return std::nullopt;
}

// Most drivers that do not tell a buffer's age can leave its pixels in place instead.
void keepPixels() {
  eglSurfaceAttrib(eglGetCurrentDisplay(), eglGetCurrentSurface(EGL_DRAW), EGL_SWAP_BEHAVIOR,
                   EGL_BUFFER_PRESERVED);
}

// Asks the surface itself, since the driver may have turned down the request of `keepPixels`.
bool keepsPixels() {
  EGLint behavior = EGL_BUFFER_DESTROYED;
  eglQuerySurface(eglGetCurrentDisplay(), eglGetCurrentSurface(EGL_DRAW), EGL_SWAP_BEHAVIOR, &behavior);
  return behavior == EGL_BUFFER_PRESERVED;
}

void paste(EventSink& sink) {
  char* text = SDL_GetClipboardText();
  sink.text(text);
  // The text that SDL returns belongs to the caller.
  SDL_free(text);
}

}  // namespace

std::unique_ptr<WindowHost> WindowHost::open(const std::string& title) {
  std::unique_ptr<WindowHost> host(new WindowHost);
  if (!host->start(title)) {
    log(LogLevel::Error, "host", "cannot open a window: %s", SDL_GetError());
    return nullptr;
  }
  sound().openDevice();
  return host;
}

bool WindowHost::start(const std::string& title) {
  setHints();
  if (SDL_Init(SDL_INIT_VIDEO) != 0 || !hasDisplay()) return false;
  askForPlainContext();
  window_ = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, kWidth, kHeight,
                             SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  if (!window_) return false;
  SDL_SetWindowMinimumSize(window_, kWidth / 2, kHeight / 2);
  context_ = SDL_GL_CreateContext(window_);
  if (!context_) return false;
  SDL_GL_SetSwapInterval(1);
  // The EGL calls work on the current surface, which creating the context has just set.
  if (!bufferAge()) keepPixels();
  // On a desktop SDL starts with text input switched on; here it waits for `keyboard(true)`.
  SDL_StopTextInput();
  renderer_ = Renderer::create();
  return renderer_ != nullptr;
}

WindowHost::~WindowHost() {
  // The renderer goes while its context still exists, and SDL itself goes last. The checks for
  // null serve a `start` that failed halfway.
  sound().reset();
  renderer_.reset();
  if (context_) SDL_GL_DeleteContext(context_);
  if (window_) SDL_DestroyWindow(window_);
  SDL_Quit();
}

void WindowHost::makeCurrent() { SDL_GL_MakeCurrent(window_, context_); }

void WindowHost::present(Scene* scene) {
  // Where the driver tells no age, preserved pixels are those of the last frame, so their age is
  // 1; otherwise they count as lost.
  const int age = bufferAge().value_or(keepsPixels() ? 1 : 0);
  if (renderer_->updateFrame(scene, frameSize(), age)) SDL_GL_SwapWindow(window_);
}

Size WindowHost::frameSize() const {
  int width = 0, height = 0;
  SDL_GL_GetDrawableSize(window_, &width, &height);
  return {width, height};
}

bool WindowHost::browse(const std::string& address) { return SDL_OpenURL(address.c_str()) == 0; }

void WindowHost::keyboard(bool open) {
  // Left true by a composition that was broken off, this would make `handleKey` ignore key
  // presses.
  composing_ = false;
  if (!open) return SDL_StopTextInput();
  SDL_StartTextInput();
  if (const TextInput* input = engine::keyboard().input()) placeCandidates(input->worldBox());
}

void WindowHost::placeCandidates(Rect input) const {
  const Rect area = designArea();
  const float scale = area.width / kDesignSize.width;
  // An input may reach beyond the visible design, and the candidates should lie by the part that
  // shows.
  const Rect shown = input.intersection({{}, kDesignSize});
  const auto pixels = [](float length) { return static_cast<int>(std::lround(length)); };
  const SDL_Rect place{pixels(area.x + shown.x * scale), pixels(area.top() - shown.top() * scale),
                       pixels(shown.width * scale), pixels(shown.height * scale)};
  SDL_SetTextInputRect(&place);
}

// Reckoned in window units, as mouse events are, and not in the pixels of `frameSize`; the two
// differ on screens of high density.
Rect WindowHost::designArea() const {
  int width = 0, height = 0;
  SDL_GetWindowSize(window_, &width, &height);
  return letterBox({width, height});
}

Point WindowHost::toDesign(int x, int y) const {
  const Rect area = designArea();
  // SDL counts y downwards and the design upwards, so y is taken from the top. If the area begins
  // at x = 100 and shows the design at half size, a click at x = 150 becomes 100.
  return {(x - area.x) * kDesignSize.width / area.width, (area.top() - y) * kDesignSize.height / area.height};
}

void WindowHost::pollEvents(EventSink& sink) {
  for (SDL_Event event; SDL_PollEvent(&event);) handle(event, sink);
}

void WindowHost::sendFingers(TouchPhase phase, EventSink& sink) {
  // No fingers means that no touch is under way, so moving the mouse without a pressed button
  // sends nothing.
  if (fingerCount_ == 0) return;
  // The second finger mirrors the first through the centre: with a centre of (400, 300), a mouse
  // at (100, 100) puts it at (700, 500).
  const Finger fingers[] = {{0, mouse_}, {1, kDesignSize.center() * 2 - mouse_}};
  sink.touch(phase, {fingers, fingerCount_});
  // Cleared only after sending, as the last event must still name the fingers.
  if (phase == TouchPhase::Ended || phase == TouchPhase::Cancelled) fingerCount_ = 0;
}

void WindowHost::handle(const SDL_Event& event, EventSink& sink) {
  switch (event.type) {
    case SDL_MOUSEBUTTONDOWN:
      if (event.button.button != SDL_BUTTON_LEFT) return;
      // Closes a touch whose release never arrived. It also sets the count to 0, so that a click
      // on the bars begins nothing.
      sendFingers(TouchPhase::Cancelled, sink);
      mouse_ = toDesign(event.button.x, event.button.y);
      // The black bars are no part of the game.
      if (Rect({}, kDesignSize).contains(mouse_)) fingerCount_ = controlHeld_ ? 2 : 1;
      return sendFingers(TouchPhase::Began, sink);
    case SDL_MOUSEMOTION:
      mouse_ = toDesign(event.motion.x, event.motion.y);
      return sendFingers(TouchPhase::Moved, sink);
    case SDL_MOUSEBUTTONUP:
      if (event.button.button != SDL_BUTTON_LEFT) return;
      mouse_ = toDesign(event.button.x, event.button.y);
      return sendFingers(TouchPhase::Ended, sink);
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      return handleKey(event.key, sink);
    case SDL_TEXTEDITING:
      composing_ = event.edit.text[0] != '\0';
      return;
    case SDL_TEXTINPUT:
      composing_ = false;
      return sink.text(event.text.text);
    case SDL_WINDOWEVENT:
      // Whatever befalls a window may have cost it its picture.
      renderer_->forgetFrames();
      return handleWindow(event.window, sink);
    case SDL_QUIT:
      return sink.quit();
  }
}

void WindowHost::handleKey(const SDL_KeyboardEvent& event, EventSink& sink) {
  // Taken from the events, since a click is handled after the keyboard may have changed again.
  controlHeld_ = (event.keysym.mod & KMOD_CTRL) != 0;
  // During a composition the keys belong to the input method. Control is noted before this, so
  // that its release counts too.
  if (event.type == SDL_KEYUP || composing_) return;
  const SDL_Keycode key = event.keysym.sym;
  // Comes before the check for repeats, so that holding the key goes on deleting.
  if (key == SDLK_BACKSPACE) return sink.editKey(EditKey::Backspace);
  if (event.repeat) return;
  if (key == SDLK_RETURN || key == SDLK_KP_ENTER || key == SDLK_TAB) return sink.editKey(EditKey::Return);
  if (key == SDLK_ESCAPE || key == SDLK_AC_BACK) return sink.key(Key::Back);
  if (key == SDLK_APPLICATION || key == SDLK_MENU) return sink.key(Key::Menu);
  if (key == SDLK_v && controlHeld_) paste(sink);
}

void WindowHost::handleWindow(const SDL_WindowEvent& event, EventSink& sink) {
  switch (event.event) {
    case SDL_WINDOWEVENT_FOCUS_LOST:
      // The button may be released over another window, and that event might not come here.
      return sendFingers(TouchPhase::Cancelled, sink);
    case SDL_WINDOWEVENT_MINIMIZED:
      // Must precede `background`, after which the run loop drops touches.
      sendFingers(TouchPhase::Cancelled, sink);
      return sink.background();
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_MAXIMIZED:
      return sink.foreground();
  }
}

}  // namespace engine

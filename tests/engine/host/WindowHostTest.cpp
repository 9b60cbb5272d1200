/*
 * Opens a window without a display, pushes SDL events as the system would, and checks what the
 * host passes on and when it draws. The helpers only fill SDL's queue; nothing reaches the host
 * until heard polls it. Transcript turns each call into a line of text, so a test compares whole
 * sequences.
 */
#include "engine/host/WindowHost.h"

#include <GLES2/gl2.h>
#include <SDL.h>
#include <gmock/gmock.h>

#include <sstream>

#include "engine/draw/Image.h"
#include "engine/draw/OffscreenContext.h"

namespace engine {
namespace {

using testing::ElementsAre;

struct Transcript : EventSink {
  void touch(TouchPhase phase, std::span<const Finger> fingers) override {
    constexpr const char* kPhases[] = {"began", "moved", "ended", "cancelled"};
    std::ostringstream line;
    // The phase is used as an index, so the names must stand in the order of the enum.
    line << kPhases[static_cast<int>(phase)];
    for (const Finger& finger : fingers) line << ' ' << finger.location.x << ',' << finger.location.y;
    lines.push_back(line.str());
  }
  void key(Key key) override { lines.push_back(key == Key::Back ? "back" : "menu"); }
  void text(std::string_view utf8) override { lines.emplace_back(utf8); }
  void editKey(EditKey key) override { lines.push_back(key == EditKey::Return ? "return" : "backspace"); }
  void background() override { lines.push_back("background"); }
  void foreground() override { lines.push_back("foreground"); }
  void quit() override { lines.push_back("quit"); }

  std::vector<std::string> lines;
};

// A real window that no display shows; the test plays the system that sends it events.
struct Window : testing::Test {
  void SetUp() override {
    // SDL and EGL read these when they start, so they are set before anything is opened.
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    setenv("EGL_PLATFORM", "surfaceless", 1);
    // Keeps the driver loaded: what it holds for good would count as leaked once SDL has unloaded it.
    OffscreenContext::create({1, 1});
    host = WindowHost::open("test");
    ASSERT_NE(host, nullptr);
  }

  // SDL copies the event into its queue, so a temporary will do.
  static void send(SDL_Event event) { SDL_PushEvent(&event); }
  static void button(Uint32 type, int x, int y, Uint8 which = SDL_BUTTON_LEFT) {
    send({.button = {.type = type, .button = which, .x = x, .y = y}});
  }
  static void motion(int x, int y) { send({.motion = {.type = SDL_MOUSEMOTION, .x = x, .y = y}}); }
  static void key(Uint32 type, SDL_Keycode key, Uint16 modifiers = KMOD_NONE) {
    send({.key = {.type = type, .keysym = {.sym = key, .mod = modifiers}}});
  }
  static void change(Uint8 what) { send({.window = {.type = SDL_WINDOWEVENT, .event = what}}); }

  // Empties the queue and returns only what came since the last call.
  std::vector<std::string> heard() {
    Transcript transcript;
    host->pollEvents(transcript);
    return transcript.lines;
  }

  std::unique_ptr<WindowHost> host;
};

TEST_F(Window, TheMouseIsAFingerInsideTheBlackBars) {
  // Twice the design size, with a bar of 100 pixels on either side.
  SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 2120, 1280);
  // No button is down yet, so this moves no finger; the press on the bar and the right button
  // start none either.
  motion(500, 500);
  button(SDL_MOUSEBUTTONDOWN, 50, 500);
  button(SDL_MOUSEBUTTONUP, 50, 500);
  button(SDL_MOUSEBUTTONDOWN, 500, 500, SDL_BUTTON_RIGHT);
  // Less the bar and halved, 300 gives 100; y counts from the bottom, so 1280 - 80 halved gives
  // 600.
  button(SDL_MOUSEBUTTONDOWN, 300, 80);
  // A finger that began inside may go on into the bar, where x becomes (60 - 100) / 2 = -20.
  motion(60, 1200);
  button(SDL_MOUSEBUTTONUP, 60, 1200);
  EXPECT_THAT(heard(), ElementsAre("began 100,600", "moved -20,40", "ended -20,40"));
}

TEST_F(Window, ControlBringsAMirroredFingerThatStaysUntilBothAreCancelled) {
  key(SDL_KEYDOWN, SDLK_LCTRL, KMOD_LCTRL);
  // The second finger mirrors the first through the middle (480, 320): 400,340 gives 560,300.
  button(SDL_MOUSEBUTTONDOWN, 400, 300);
  // Letting go of the key does not lift the second finger.
  key(SDL_KEYUP, SDLK_LCTRL);
  motion(300, 300);
  change(SDL_WINDOWEVENT_MINIMIZED);
  // Both fingers are cancelled by now, so this release is not reported.
  button(SDL_MOUSEBUTTONUP, 300, 300);
  change(SDL_WINDOWEVENT_RESTORED);
  EXPECT_THAT(heard(), ElementsAre("began 400,340 560,300", "moved 300,340 660,300",
                                   "cancelled 300,340 660,300", "background", "foreground"));
}

TEST_F(Window, KeysBelongToTheInputMethodWhileItComposes) {
  host->keyboard(true);
  // Text under composition keeps the three keys from the game; the finished text below ends that,
  // and the same keys are heard.
  send({.edit = {SDL_TEXTEDITING, 0, 0, "guan"}});
  for (const SDL_Keycode code : {SDLK_BACKSPACE, SDLK_ESCAPE, SDLK_RETURN}) key(SDL_KEYDOWN, code);
  send({.text = {SDL_TEXTINPUT, 0, 0, "关"}});
  for (const SDL_Keycode code : {SDLK_BACKSPACE, SDLK_ESCAPE, SDLK_RETURN}) key(SDL_KEYDOWN, code);
  EXPECT_THAT(heard(), ElementsAre("关", "backspace", "back", "return"));
}

TEST_F(Window, AFrameIsDrawnWhenItChangesOrTheWindowMayHaveLostIt) {
  const auto scene = Scene::create();
  const auto isDrawn = [&] {
    // Red marks the buffer, so a corner still red means that present drew nothing.
    glClearColor(1, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    // Polls the queue, so that the host learns of window events before it presents.
    heard();
    host->present(scene);
    Pixel pixel;
    glReadPixels(0, 0, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, &pixel);
    return pixel.r == 0;
  };
  EXPECT_TRUE(isDrawn());
  EXPECT_FALSE(isDrawn());
  for (const Uint8 event : {SDL_WINDOWEVENT_EXPOSED, SDL_WINDOWEVENT_SHOWN, SDL_WINDOWEVENT_RESTORED}) {
    change(event);
    // The plus makes the event print as a number and not as a character.
    EXPECT_TRUE(isDrawn()) << +event;
    EXPECT_FALSE(isDrawn()) << +event;
  }
  SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 1000, 700);
  EXPECT_TRUE(isDrawn());
}

}  // namespace
}  // namespace engine

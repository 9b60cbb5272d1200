#pragma once

#include <deque>
#include <memory>
#include <string>

#include "engine/draw/FrameTiles.h"
#include "engine/draw/Painter.h"

namespace engine {

// Turns what a painter has collected into pixels, with OpenGL ES 2. While one lives, pictures and glyphs are
// loaded with their pixels; without one only their sizes are known.
class Renderer {
 public:
  // Needs a current context, and must die before it. Null, with the reason in the log, when the driver
  // refuses. At most one lives at a time.
  static std::unique_ptr<Renderer> create();
  static Renderer* current();
  ~Renderer();

  // Draws `scene` into the context's frame of `frame` pixels: whole, centred, between black bars. A null
  // scene gives a black frame.
  void drawFrame(Node* scene, Size frame);
  // The same, but draws only what has changed in a frame whose pixels were drawn `age` frames ago; 0 when
  // they are unknown. False, with nothing drawn, when the scene looks as it did in the last frame.
  bool updateFrame(Node* scene, Size frame, int age);
  // What was drawn may be lost: the next frame is drawn whole.
  void forgetFrames() { drawn_.clear(); }
  // The frame drawn last, upright and opaque. In a window, call it before the frame is presented.
  Image readFrame() const;
  bool saveFrame(const std::string& path) const { return readFrame().savePng(path); }
  // Returns when the driver has drawn all it was given.
  void finish() const;
  // How many the driver got for the frame drawn last.
  int drawCalls() const;

  // For canvases. Row 0 of the texture is the bottom of what is drawn.
  void drawInto(Texture& target, const Painter& painter);
  void clear(Texture& target);
  Image read(Texture& target);

  // Whether textures may be stored blue first, the one order that a software driver samples quickly.
  bool takesBlueFirst() const;
  // Tells this renderer from earlier ones, whose textures went with their context.
  unsigned serial() const { return serial_; }

 private:
  struct Device;
  explicit Renderer(std::unique_ptr<Device> device);
  void drawPart(const Rect& part, const Rect& viewport);

  std::unique_ptr<Device> device_;
  Painter painter_, partPainter_;
  PixelSize frame_;
  // The last frames, the newest first.
  std::deque<FrameTiles> drawn_;
  unsigned serial_;
};

// Where the design area lies in a frame of that many pixels. It is centred, so y may be counted from either
// edge.
Rect letterBox(Size frame);

// For the start and the end of an engine: empties the caches of pictures, frames, animations and fonts,
// cancels `getLater`, and forgets which files were reported missing. Living nodes keep what they show.
void clearDrawCaches();

}  // namespace engine

/*
 * Turns the quads that painters collect into OpenGL ES calls, for the context's frame and for
 * textures. A frame goes through updateFrame: the scene fills painter_, its FrameTiles are
 * compared with those of earlier frames, and the frame is then skipped, drawn whole, or repaired
 * part by part in drawPart. Drawing ends in Device::draw, which takes the batches in order and
 * sets program, texture, blending and clip for each. GL state such as the scissor test stays as
 * the last draw left it, so code that clears must set it first. The GL calls need the renderer's
 * context to be current.
 */
#include "engine/draw/Renderer.h"

#include <EGL/egl.h>
#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>

#include <algorithm>
#include <cstddef>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/draw/Animation.h"
#include "engine/draw/GlyphLabel.h"
#include "engine/draw/QuadBox.h"
#include "engine/draw/Sheet.h"
#include "engine/draw/SparePixels.h"
#include "engine/draw/Texture.h"
#include "engine/draw/Typeface.h"
#include "engine/scene/Node.h"

namespace engine {
namespace {

// Indices have 16 bits.
constexpr size_t kQuadsPerCall = 65536 / 4;
// Mesa's software driver fills upright rectangles more than twice as fast as pairs of triangles, but knows
// them only in runs of fewer than 1024 indices. One call may name many such runs.
constexpr size_t kQuadsPerSoftwareRun = 168;
// Two triangles that share a diagonal. A software run of 168 quads thus has 1008 indices, which is
// below 1024.
constexpr size_t kIndicesPerQuad = 6;

// Each program gets these locations before it is linked, so drawQuads can set the vertex pointers
// without knowing which program is in use.
enum Attribute : GLuint { kPosition, kTexturePoint, kColor };

// `tint` must stay the first varying of both shaders: the fast path of Mesa 22's software driver multiplies
// by the first one, whichever is named.
constexpr const char* kVertexShader = R"(
  uniform vec2 toFrame;
  attribute vec2 position;
  attribute vec2 texturePoint;
  attribute vec4 color;
  varying vec4 tint;
  varying vec2 at;
  void main() {
    gl_Position = vec4(position * toFrame - 1.0, 0.0, 1.0);
    tint = color;
    at = texturePoint;
  })";

// Low precision would only add conversions on a software driver, and keep it from its fast paths.
constexpr const char* kFragmentHead = R"(
  #ifdef GL_FRAGMENT_PRECISION_HIGH
  precision highp float;
  precision highp sampler2D;
  #else
  precision mediump float;
  #endif
  uniform sampler2D page;
  varying vec4 tint;
  varying vec2 at;
  )";

// Three programs rather than one with switches: a software driver pays for every instruction on every pixel.
constexpr const char* kPlain = "void main() { gl_FragColor = texture2D(page, at); }";
constexpr const char* kTinted = "void main() { gl_FragColor = texture2D(page, at) * tint; }";
// The tint comes first, then the usual weights for brightness. They add up to 1, so white stays
// white.
constexpr const char* kGrey = R"(
  void main() {
    vec4 pixel = texture2D(page, at) * tint;
    gl_FragColor = vec4(vec3(dot(pixel.rgb, vec3(0.299, 0.587, 0.114))), pixel.a);
  })";

// A window's driver takes turns with two or three buffers.
constexpr size_t kFramesKnown = 4;

// Set by the constructor and cleared by the destructor; create() refuses while it is set.
Renderer* currentRenderer = nullptr;
unsigned lastSerial = 0;

// False also when the driver gives no text at all, as without a current context.
bool driverSays(GLenum subject, std::string_view word) {
  const auto* text = reinterpret_cast<const char*>(glGetString(subject));
  return text && std::string_view(text).find(word) != std::string_view::npos;
}

bool isUntinted(const Quad& quad) { return quad.corners[0].color == Pixel{255, 255, 255, 255}; }

class Program {
 public:
  explicit Program(const char* fragmentMain) {
    attach(GL_VERTEX_SHADER, {kVertexShader});
    attach(GL_FRAGMENT_SHADER, {kFragmentHead, fragmentMain});
    // Bound locations only take effect at the next link, so these calls must come before
    // glLinkProgram; the place of a uniform is known only after it.
    glBindAttribLocation(name_, kPosition, "position");
    glBindAttribLocation(name_, kTexturePoint, "texturePoint");
    glBindAttribLocation(name_, kColor, "color");
    glLinkProgram(name_);
    toFrame_ = glGetUniformLocation(name_, "toFrame");
  }
  ~Program() { glDeleteProgram(name_); }
  // A copy would delete the same program a second time.
  Program(const Program&) = delete;

  // Logs the driver's reason when it is not.
  bool isLinked() const {
    // A shader that failed to compile makes the link fail too, so this one check covers both
    // steps.
    GLint linked = GL_FALSE;
    glGetProgramiv(name_, GL_LINK_STATUS, &linked);
    if (linked) return true;
    char reason[512] = "";
    glGetProgramInfoLog(name_, sizeof reason, nullptr, reason);
    log(LogLevel::Error, "draw", "the graphics driver refused a shader: %s", reason);
    return false;
  }

  // A uniform belongs to its program and glUniform2f acts on the one in use, so glUseProgram comes
  // first and each program remembers the window it was last told. For a window 800 wide the factor
  // is 0.0025: x = 800 becomes 2, and 1 after the shader's subtraction, which is the right edge.
  void use(Size window) {
    glUseProgram(name_);
    if (std::exchange(window_, window) != window) glUniform2f(toFrame_, 2 / window.width, 2 / window.height);
  }

 private:
  void attach(GLenum kind, std::initializer_list<const char*> sources) const {
    const GLuint shader = glCreateShader(kind);
    // The driver joins the pieces in order; without lengths it reads each up to its terminating
    // zero.
    glShaderSource(shader, sources.size(), sources.begin(), nullptr);
    glCompileShader(shader);
    glAttachShader(name_, shader);
    // Only marks the shader: it lives on while it is attached, and goes with the program.
    glDeleteShader(shader);
  }

  GLuint name_ = glCreateProgram();
  GLint toFrame_ = -1;
  Size window_;
};

// Ordinary blending expects colours already multiplied by their opacity, hence GL_ONE for the
// source. KeepWhereOpaque multiplies the source by the opacity that the target already has and
// drops the old colour, so nothing appears where the target is transparent.
void setBlend(Blend blend) {
  if (blend == Blend::Replace) return glDisable(GL_BLEND);
  glEnable(GL_BLEND);
  if (blend == Blend::KeepWhereOpaque) return glBlendFunc(GL_DST_ALPHA, GL_ZERO);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

// `clip` is in the points of `window`, which covers the pixels of `viewport`.
void setClip(const Rect& clip, Size window, const Rect& viewport) {
  if (clip == Rect({}, window)) return glDisable(GL_SCISSOR_TEST);
  // Each edge is rounded by itself and the size is their difference, so clips that share an edge
  // neither overlap nor leave a gap. At 1.5 pixels to a point, clips from 0 to 1 and from 1 to 2
  // get the columns 0 to 2 and 2 to 3.
  const auto column = [&](float x) { return std::lround(viewport.x + x * viewport.width / window.width); };
  const auto row = [&](float y) { return std::lround(viewport.y + y * viewport.height / window.height); };
  glEnable(GL_SCISSOR_TEST);
  glScissor(column(clip.x), row(clip.y), column(clip.right()) - column(clip.x),
            row(clip.top()) - row(clip.y));
}

void clearInClip(float opacity) {
  glClearColor(0, 0, 0, opacity);
  glClear(GL_COLOR_BUFFER_BIT);
}

// glClear obeys the scissor test, so one left on by an earlier batch would keep the rest of the
// target from being cleared.
void clearTarget(float opacity) {
  glDisable(GL_SCISSOR_TEST);
  clearInClip(opacity);
}

Image readTarget(PixelSize size) {
  Image image;
  image.width = size.width;
  image.height = size.height;
  image.pixels = sparePixels().take(static_cast<size_t>(size.width) * size.height);
  if (image.pixels.empty()) return image;
  // A read that fails must not leave an earlier picture behind.
  std::ranges::fill(image.pixels, Pixel());
  glReadPixels(0, 0, size.width, size.height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
  // OpenGL delivers the bottom row first, while an image starts at the top.
  image.flipRows();
  return image;
}

// While it lives, drawing and reading go to a texture.
class TextureTarget {
 public:
  explicit TextureTarget(const Texture& texture) {
    glGenFramebuffers(1, &name_);
    glBindFramebuffer(GL_FRAMEBUFFER, name_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture.name(), 0);
  }
  // Deleting the bound framebuffer binds the context's own frame again. Two of these must
  // therefore not be nested: the end of the inner one would not bring back the outer.
  ~TextureTarget() { glDeleteFramebuffers(1, &name_); }
  TextureTarget(const TextureTarget&) = delete;

 private:
  GLuint name_ = 0;
};

}  // namespace

// The programs and buffers in the driver.
struct Renderer::Device {
  // Every quad uses the same pattern, moved on by four: quad 1 gets 4, 5, 6, 4, 6, 7. The last
  // index is 16383 * 4 + 3 = 65535, just within 16 bits. The buffer stays bound, and drawQuads
  // counts its offsets from the start of it.
  Device() {
    std::vector<uint16_t> corners;
    corners.reserve(kQuadsPerCall * kIndicesPerQuad);
    for (size_t quad = 0; quad < kQuadsPerCall; ++quad) {
      for (int corner : {0, 1, 2, 0, 2, 3}) corners.push_back(quad * 4 + corner);
    }
    glGenBuffers(1, &indices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, corners.size() * sizeof(uint16_t), corners.data(), GL_STATIC_DRAW);
    for (GLuint attribute : {kPosition, kTexturePoint, kColor}) glEnableVertexAttribArray(attribute);
    glDisable(GL_DITHER);
  }
  ~Device() { glDeleteBuffers(1, &indices); }

  void draw(const Painter& painter, Size window, const Rect& viewport) {
    glViewport(viewport.x, viewport.y, viewport.width, viewport.height);
    for (const Painter::Batch& batch : painter.batches()) {
      if (!batch.material.texture->isUsable()) continue;
      const auto quads = std::span(painter.quads()).subspan(batch.firstQuad, batch.quadCount);
      programFor(batch.material, quads).use(window);
      glBindTexture(GL_TEXTURE_2D, batch.material.texture->name());
      setBlend(batch.material.blend);
      setClip(batch.clip, window, viewport);
      // A batch with more quads than 16-bit indices can reach is split: 20000 quads become calls
      // of 16384 and 3616.
      for (size_t done = 0; done < quads.size(); done += kQuadsPerCall) {
        drawQuads(&quads[done], std::min(kQuadsPerCall, quads.size() - done));
      }
    }
  }

  // The grey program applies the tint as well, so it suits any colours. The plain one ignores
  // them, so a single tinted quad moves its whole batch to the tinted program.
  Program& programFor(const Material& material, std::span<const Quad> quads) {
    if (material.grey) return grey;
    return std::all_of(quads.begin(), quads.end(), isUntinted) ? plain : tinted;
  }

  // The pointers lead straight into the painter's quads, so these must stay in place until the
  // call returns. Indices start at 0 for each call, which is why the pointers are set anew each
  // time. GL_TRUE turns colour bytes from 0 to 255 into 0 to 1.
  void drawQuads(const Quad* quads, size_t count) {
    const Vertex& first = quads->corners[0];
    glVertexAttribPointer(kPosition, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), &first.position);
    glVertexAttribPointer(kTexturePoint, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), &first.texturePoint);
    glVertexAttribPointer(kColor, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), &first.color);
    ++calls;
    if (!drawRuns) return glDrawElements(GL_TRIANGLES, count * kIndicesPerQuad, GL_UNSIGNED_SHORT, nullptr);

    // Room for the last, shorter run: 16384 / 168 gives 97, and 88 quads remain for the 98th.
    constexpr size_t kMostRuns = kQuadsPerCall / kQuadsPerSoftwareRun + 1;
    GLsizei lengths[kMostRuns];
    const void* starts[kMostRuns];
    GLsizei runs = 0;
    // For 400 quads the runs hold 168, 168 and 64. A start is an offset in bytes into the index
    // buffer, so the second is 168 * 6 * 2 = 2016.
    for (size_t done = 0; done < count; done += kQuadsPerSoftwareRun, ++runs) {
      lengths[runs] = std::min(kQuadsPerSoftwareRun, count - done) * kIndicesPerQuad;
      starts[runs] = reinterpret_cast<const void*>(done * kIndicesPerQuad * sizeof(uint16_t));
    }
    drawRuns(GL_TRIANGLES, lengths, GL_UNSIGNED_SHORT, starts, runs);
  }

  // Null unless the driver draws in software.
  const PFNGLMULTIDRAWELEMENTSEXTPROC drawRuns =
      driverSays(GL_RENDERER, "llvmpipe") && driverSays(GL_EXTENSIONS, "GL_EXT_multi_draw_arrays")
          ? reinterpret_cast<PFNGLMULTIDRAWELEMENTSEXTPROC>(eglGetProcAddress("glMultiDrawElementsEXT"))
          : nullptr;
  const bool takesBlueFirst = driverSays(GL_EXTENSIONS, "GL_EXT_texture_format_BGRA8888");
  Program plain{kPlain};
  Program tinted{kTinted};
  Program grey{kGrey};
  GLuint indices = 0;
  // Counts a call with many runs as one. updateFrame sets it to zero before it draws; a frame that
  // is skipped leaves it alone.
  int calls = 0;
};

std::unique_ptr<Renderer> Renderer::create() {
  // glGetString gives null when no context is current.
  if (currentRenderer || !glGetString(GL_VERSION)) {
    log(LogLevel::Error, "draw", "a renderer needs a current OpenGL ES context of its own");
    return nullptr;
  }
  auto device = std::make_unique<Device>();
  if (!device->plain.isLinked() || !device->tinted.isLinked() || !device->grey.isLinked()) return nullptr;
  return std::unique_ptr<Renderer>(new Renderer(std::move(device)));
}

// What was cached before has no pixels, and what is cached at the end has lost them.
Renderer::Renderer(std::unique_ptr<Device> device) : device_(std::move(device)), serial_(++lastSerial) {
  clearDrawCaches();
  currentRenderer = this;
}

// Until the caches are empty, current() still gives this renderer. The device goes last, after
// this body, with the other members.
Renderer::~Renderer() {
  painter_.begin({});
  partPainter_.begin({});
  clearDrawCaches();
  currentRenderer = nullptr;
}

Renderer* Renderer::current() { return currentRenderer; }

// With no earlier frames to compare with, updateFrame can neither skip the frame nor draw only
// parts of it.
void Renderer::drawFrame(Node* scene, Size frame) {
  forgetFrames();
  updateFrame(scene, frame, 0);
}

bool Renderer::updateFrame(Node* scene, Size frame, int age) {
  const PixelSize pixels{static_cast<int>(frame.width), static_cast<int>(frame.height)};
  // Tiles of a frame of another size say nothing about the pixels of this one.
  if (pixels.width != frame_.width || pixels.height != frame_.height) forgetFrames();
  frame_ = pixels;
  painter_.begin({{}, kDesignSize});
  if (scene && scene->isVisible()) scene->visit(painter_);

  const FrameTiles tiles(painter_);
  if (!drawn_.empty() && tiles == drawn_.front()) return false;
  std::vector<Rect> changes;
  // An age of 1 means the last frame, which is drawn_[0]. For an age of 0, or one beyond the
  // frames remembered, the list stays empty and the frame is drawn whole.
  if (age > 0 && age <= std::ssize(drawn_)) changes = tiles.changesSince(drawn_[age - 1]);
  device_->calls = 0;
  if (changes.empty()) {
    // Covers the entire frame, so this also paints the black bars. Parts lie inside the design
    // area and leave the bars as they are.
    clearTarget(1);
    device_->draw(painter_, kDesignSize, letterBox(frame));
  }
  for (const Rect& part : changes) drawPart(part, letterBox(frame));

  if (drawn_.size() == kFramesKnown) drawn_.pop_back();
  drawn_.push_front(tiles);
  return true;
}

// Collects the quads of painter_ again in a painter whose window is the part, keeping their order
// and clips.
void Renderer::drawPart(const Rect& part, const Rect& viewport) {
  partPainter_.begin(part);
  for (const Painter::Batch& batch : painter_.batches()) {
    partPainter_.pushClip(batch.clip);
    for (const Quad& quad : std::span(painter_.quads()).subspan(batch.firstQuad, batch.quadCount))
      partPainter_.draw(batch.material, {&quad, 1}, boxOf(quad));
    partPainter_.popClip();
  }
  // Must precede the clearing, which would otherwise wipe pixels outside the part that nothing
  // draws again.
  setClip(part, kDesignSize, viewport);
  clearInClip(1);
  // The window remains the whole design area, so that quads land on the same pixels as in a whole
  // frame.
  device_->draw(partPainter_, kDesignSize, viewport);
}

Image Renderer::readFrame() const {
  Image image = readTarget(frame_);
  // Blending can leave the frame's opacity below 255, which would make the saved picture
  // translucent.
  for (Pixel& pixel : image.pixels) pixel.a = 255;
  return image;
}

int Renderer::drawCalls() const { return device_->calls; }

bool Renderer::takesBlueFirst() const { return device_->takesBlueFirst; }

void Renderer::finish() const { glFinish(); }

// One point is one pixel here. Nothing is cleared, so the quads are added to what the texture
// holds. They must not show the target itself: OpenGL leaves reading from the texture being drawn
// undefined.
void Renderer::drawInto(Texture& target, const Painter& painter) {
  target.markChanged();
  const TextureTarget bound(target);
  const Size size{target.size().width, target.size().height};
  device_->draw(painter, size, {{}, size});
}

// Clears to full transparency, unlike a frame, which starts out as opaque black.
void Renderer::clear(Texture& target) {
  target.markChanged();
  const TextureTarget bound(target);
  clearTarget(0);
}

Image Renderer::read(Texture& target) {
  const TextureTarget bound(target);
  return readTarget(target.size());
}

// The smaller of the two scales lets the whole area fit. Were the design area 800 by 600, a frame
// of 1920 by 1080 would give min(2.4, 1.8) = 1.8, a box of 1440 by 1080 and bars of 240 at the
// sides. Rounding keeps the box on whole pixels; an odd pixel left over goes to the far side.
Rect letterBox(Size frame) {
  const float scale = std::min(frame.width / kDesignSize.width, frame.height / kDesignSize.height);
  const Size box{std::round(kDesignSize.width * scale), std::round(kDesignSize.height * scale)};
  return {Point(std::floor((frame.width - box.width) / 2), std::floor((frame.height - box.height) / 2)), box};
}

// Loads under way are cancelled before anything is emptied. Pictures are cleared after the frames
// that were cut from them.
void clearDrawCaches() {
  pictures().cancelPending();
  animations().clear();
  frames().clear();
  GlyphFont::clearCache();
  Typeface::clearCache();
  pictures().clear();
  forgetBadFiles();
}

}  // namespace engine

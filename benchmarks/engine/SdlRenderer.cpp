/*
 * Draws lists of unscaled pictures with SDL2's 2D renderer in an off-screen window, either from
 * one texture for each picture or from a single atlas that holds them all. create() uploads every
 * picture both ways and notes its size, and a Stamp's image is the index into those sizes and
 * textures. draw() fills the render target and readFrame() copies it back, so a frame is read
 * after it is drawn.
 */
#include "benchmarks/engine/SdlRenderer.h"

#include <GLES2/gl2.h>
#include <SDL.h>

#include <cstdio>

#include "engine/base/Geometry.h"

namespace engine {
namespace {

// The atlas is one column of cells.
constexpr int kCell = 48;

}  // namespace

std::unique_ptr<SdlRenderer> SdlRenderer::create(std::span<const Image> images) {
  // Both variables are read while SDL starts its video driver, so they have to be set before
  // SDL_Init.
  SDL_setenv("SDL_VIDEODRIVER", "offscreen", true);
  SDL_setenv("EGL_PLATFORM", "surfaceless", true);
  SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengles2");
  // Naming a driver would switch the batching off.
  SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
  std::unique_ptr<SdlRenderer> sdl(new SdlRenderer);
  if (SDL_Init(SDL_INIT_VIDEO) == 0)
    sdl->window_ = SDL_CreateWindow("", 0, 0, kDesignSize.width, kDesignSize.height, 0);
  if (sdl->window_) sdl->renderer_ = SDL_CreateRenderer(sdl->window_, -1, 0);
  SDL_RendererInfo info;
  // One check covers every earlier failure: a null renderer gives an error here too. The name is
  // compared because the hint is only a wish, and SDL may choose another driver.
  if (SDL_GetRendererInfo(sdl->renderer_, &info) != 0 || std::string_view(info.name) != "opengles2") {
    std::printf("SDL2 has no off-screen opengles2 renderer here: %s\n", SDL_GetError());
    return nullptr;
  }

  Image atlas(kCell, kCell * images.size());
  for (const Image& image : images) {
    // sizes_ grows at the end of each pass, so its length is the index of this picture: the third
    // one starts at row 96. A picture has to fit its cell of 48 by 48.
    const int top = kCell * sdl->sizes_.size();
    for (int y = 0; y < image.height; ++y) {
      for (int x = 0; x < image.width; ++x) atlas.at(x, top + y) = image.at(x, y);
    }
    sdl->sizes_.push_back({image.width, image.height});
    sdl->textures_.push_back(sdl->upload(image));
  }
  sdl->atlas_ = sdl->upload(atlas);
  return sdl;
}

SdlRenderer::~SdlRenderer() {
  // The renderer goes before its window and frees its textures with it, so they need no calls of
  // their own.
  if (renderer_) SDL_DestroyRenderer(renderer_);
  if (window_) SDL_DestroyWindow(window_);
}

// It keeps SDL's default filter, the nearest pixel, which is the cheaper one.
SDL_Texture* SdlRenderer::upload(const Image& image) {
  SDL_Texture* texture = SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC,
                                           image.width, image.height);
  SDL_UpdateTexture(texture, nullptr, image.pixels.data(), image.width * sizeof(Pixel));
  // For colours already multiplied by alpha: the source is added as it is, and the target is
  // scaled by one minus the source's alpha.
  SDL_SetTextureBlendMode(
      texture, SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA,
                                          SDL_BLENDOPERATION_ADD, SDL_BLENDFACTOR_ONE,
                                          SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD));
  return texture;
}

void SdlRenderer::draw(std::span<const Stamp> stamps, Setup setup) {
  SDL_SetRenderDrawColor(renderer_, 0, 0, 0, SDL_ALPHA_OPAQUE);
  SDL_RenderClear(renderer_);
  const bool fromAtlas = setup == Setup::OneAtlas;
  for (const Stamp& stamp : stamps) {
    const PixelSize size = sizes_[stamp.image];
    const SDL_Rect from{0, fromAtlas ? stamp.image * kCell : 0, size.width, size.height};
    const SDL_Rect to{stamp.x, stamp.y, size.width, size.height};
    SDL_RenderCopy(renderer_, fromAtlas ? atlas_ : textures_[stamp.image], &from, &to);
  }
  // SDL queues the copies; the flush hands them to OpenGL, and glFinish waits until they are
  // carried out.
  SDL_RenderFlush(renderer_);
  glFinish();
}

Image SdlRenderer::readFrame() {
  Image image(kDesignSize.width, kDesignSize.height);
  SDL_RenderReadPixels(renderer_, nullptr, SDL_PIXELFORMAT_RGBA32, image.pixels.data(),
                       image.width * sizeof(Pixel));
  return image;
}

}  // namespace engine

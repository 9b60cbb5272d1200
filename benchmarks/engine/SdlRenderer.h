#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/draw/Image.h"

struct SDL_Renderer;
struct SDL_Texture;
struct SDL_Window;

namespace engine {

// One unscaled picture on the screen, by its top left corner.
struct Stamp {
  int image, x, y;
};

// SDL2's own 2D renderer on OpenGL ES 2, off-screen: the yardstick for ours.
class SdlRenderer {
 public:
  enum class Setup {
    TexturePerPicture,  // as most programs use it
    OneAtlas,           // its best case: one batch
  };

  // Makes a context of its own current. Null, with the reason printed, when SDL has no such driver here.
  static std::unique_ptr<SdlRenderer> create(std::span<const Image> images);
  ~SdlRenderer();

  // Returns when the frame is finished.
  void draw(std::span<const Stamp> stamps, Setup setup);
  Image readFrame();

 private:
  SdlRenderer() = default;
  SDL_Texture* upload(const Image& image);

  SDL_Window* window_ = nullptr;
  SDL_Renderer* renderer_ = nullptr;
  std::vector<PixelSize> sizes_;
  std::vector<SDL_Texture*> textures_;
  SDL_Texture* atlas_ = nullptr;
};

}  // namespace engine

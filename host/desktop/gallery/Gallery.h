// One of every kind of node that the engine has, to look at and to try.
#pragma once

#include <string_view>
#include <vector>

#include "engine/host/Application.h"

namespace engine {
class Button;
class PageSwitcher;
}  // namespace engine

namespace desktop {

// A panel with two pages, what is seen and what is handled, and a line that tells what the player did last.
class GalleryScene : public engine::Scene {
 public:
  // Null when the pack has no gallery.
  static engine::Ref<GalleryScene> create() { return engine::make<GalleryScene>(); }
  bool init() override;

 private:
  void addFrame();
  void addTab(std::string_view title);
  void showPage(int index);

  engine::Weak<engine::PageSwitcher> pages_;
  std::vector<engine::Weak<engine::Button>> tabs_;
};

// Shows the gallery in place of the game.
class GalleryApplication : public engine::Application {
 public:
  bool launched() override;
};

}  // namespace desktop

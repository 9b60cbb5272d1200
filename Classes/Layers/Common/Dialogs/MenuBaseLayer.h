#pragma once

#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "engine/scene/Layer.h"

namespace game {

// A page of the system menu: as large as its background and where that stands on the screen, with a close
// button. It swells into view and takes every finger; its controls need a priority ahead of its own.
class MenuBaseLayer : public engine::Layer {
 public:
  static constexpr int kRowPageBackground = 5000, kRowPageClose = 5049;

  using Layer::init;
  virtual bool init(int priority);

  void onCloseClick();

  void onEnter() override;

 protected:
  // Builds the background into the page, which is still as large as the screen.
  virtual engine::Ref<engine::Node> initBK();
  virtual void initCloseButton();

  // Makes that row, in the page's menu, its close button.
  void addCloseItem(int row);
  // For a page that will be a child of the open system menu: keeps its place on the screen there.
  void placeInSystemMenu();
  // The page's own controls are to have it.
  int controlPriority() const { return touchPriority() - 1; }

  const Rows rows_{this};
  // Covers the page.
  engine::Ref<engine::Menu> menu_;
  engine::Ref<engine::MenuItem> closeItem_;
};

}  // namespace game

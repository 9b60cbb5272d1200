#include "Classes/Layers/Common/Dialogs/MenuBaseLayer.h"

#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"

namespace game {
namespace {

using namespace engine;

constexpr int kRowOrnament = 5052;

}  // namespace

bool MenuBaseLayer::init(int priority) {
  Layer::init();
  makeModal(*this, priority);
  setPositionByAnchor(true);

  const Ref<Node> background = initBK();
  setSize(background->size());
  setAnchor({0.5, 0.5});
  setPosition(background->boundingBox().center());
  background->setAnchor({});
  background->setPosition({});

  menu_ = addMenu(this, controlPriority());
  initCloseButton();
  return true;
}

Ref<Node> MenuBaseLayer::initBK() {
  Ref<Node> background = rows_.add(kRowPageBackground);
  rows_.add(kRowOrnament);
  return background;
}

void MenuBaseLayer::initCloseButton() { addCloseItem(kRowPageClose); }

void MenuBaseLayer::addCloseItem(int row) {
  closeItem_ = rows_.add<MenuItem>(row, menu_, {.onTap = [this] { onCloseClick(); }});
}

void MenuBaseLayer::placeInSystemMenu() {
  if (const auto* menu = sceneChild<MenuBaseLayer>(scene_tag::kSystemMenu))
    setPosition(position() - (menu->position() - menu->size().center()));
}

void MenuBaseLayer::onCloseClick() {
  if (tag() != scene_tag::kSystemMenu || !hook::closeMainPage(tag())) remove();
}

void MenuBaseLayer::onEnter() {
  Layer::onEnter();
  playEnterAction(this);
}

}  // namespace game

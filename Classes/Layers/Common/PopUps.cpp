/*
 * Gives pop-ups what they share: a touch priority with cover over the screen, a dark shade behind
 * them, a centred place and a way onto the running scene.
 */
#include "Classes/Layers/Common/PopUps.h"

#include "Classes/Core/RenderHelpers.h"
#include "engine/draw/ColorLayer.h"
#include "engine/scene/Director.h"

namespace game {
namespace {

using namespace engine;

constexpr Color kShadeColor{46, 17, 0};
constexpr int kShadeOpacity = 153;
// In screens: it still covers everything while its pop-up is off centre or grows into view.
constexpr float kShadeExtent = 9;
constexpr int kShadeZ = -1000;

}  // namespace

void makeModal(Layer& layer, int priority) {
  layer.setTouchPriority(priority);
  layer.setCover(Cover::Screen);
}

void addShade(Node& node) {
  const auto shade = ColorLayer::create(kShadeColor, kShadeOpacity, director().visibleSize() * kShadeExtent);
  // Half of nine screens back, so the shade reaches four and a half screens to each side of the
  // node's origin.
  shade->setPosition(-shade->size().center());
  shade->setCover(Cover::Screen);
  node.add(shade, kShadeZ);
}

void centerOnScreen(Node& node) {
  node.setPositionByAnchor(true);
  node.setAnchor({0.5, 0.5});
  node.setPosition(director().visibleOrigin() + director().visibleSize().center());
}

void showOnScene(Node* node, int z, int tag) {
  // With no scene running, the node is not added anywhere.
  if (Scene* scene = director().running()) scene->add(node, z, tag);
}

void showOnTop(Node* node, int tag) { showOnScene(node, getSceneMaxZorder() + 1, tag); }

}  // namespace game

/*
 * Draws nodes off screen to make sprites or PNG files of them, and holds small helpers for scenes,
 * layouts and the pop-in of windows. Pictures of a node go through drawAtOrigin, after which
 * spriteOf wraps the canvas or savePng writes it out. A null node or a canvas that could not be
 * created travels down that path as null, so the caller gets null or false.
 */
#include "Classes/Core/RenderHelpers.h"

#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/SceneTags.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"

namespace game {
namespace {

using engine::Canvas;
using engine::Node;
using engine::Ref;
using engine::Size;
using engine::Sprite;

// The pop-in, in parts of the window's own scale.
constexpr float kEnterStartScale = 0.85f;
constexpr float kEnterPeakScale = 1.15f;
constexpr double kEnterSwellSeconds = 0.08;
constexpr double kEnterSettleSeconds = 0.04;

Size scaledSize(const Node& node) {
  return {node.size().width * node.scaleX(), node.size().height * node.scaleY()};
}

Ref<Sprite> spriteOf(const Canvas* canvas) {
  if (!canvas) return nullptr;
  const auto sprite = Sprite::create(canvas->picture());
  sprite->setFlipY(true);
  return sprite;
}

// Position and anchor are zeroed so that the node starts at the canvas's corner, and a hidden node
// is shown for the drawing. All three are put back afterwards, but the scale stays in force
// throughout.
Ref<Canvas> drawAtOrigin(Node& node, Size size) {
  const auto canvas = Canvas::create(size);
  if (!canvas) return nullptr;
  const engine::Point position = node.position(), anchor = node.anchor();
  const bool visible = node.isVisible();
  node.setPosition({});
  node.setAnchor({});
  node.setVisible(true);
  canvas->begin();
  canvas->draw(node);
  canvas->end();
  node.setPosition(position);
  node.setAnchor(anchor);
  node.setVisible(visible);
  return canvas;
}

Ref<Canvas> drawScaled(Node* node) { return node ? drawAtOrigin(*node, scaledSize(*node)) : nullptr; }

// Leaves the sprite with its new position and blend, unlike drawAtOrigin.
void drawInCorner(Canvas& canvas, Sprite& sprite, engine::Blend blend) {
  const Size size = scaledSize(sprite);
  sprite.setPosition({size.width / 2, size.height / 2});
  sprite.setBlend(blend);
  canvas.draw(sprite);
}

}  // namespace

void ReplaceScene(engine::Scene* scene) { engine::director().replace(scene); }

Ref<Sprite> maskedSpriteWithSprite(Sprite* textureSprite, Sprite* maskSprite) {
  if (!textureSprite || !maskSprite) return nullptr;
  const auto canvas = Canvas::create(scaledSize(*maskSprite));
  if (!canvas) return nullptr;
  canvas->begin();
  // The mask must go first: the texture's blend keeps to what is already opaque on the canvas.
  drawInCorner(*canvas, *maskSprite, engine::Blend::Replace);
  drawInCorner(*canvas, *textureSprite, engine::Blend::KeepWhereOpaque);
  canvas->end();
  return spriteOf(canvas);
}

bool screenShot(Node* node, std::string_view fileName) {
  const auto canvas = drawScaled(node);
  return canvas && canvas->savePng(fileName);
}

Ref<Sprite> createSpriteByNode(Node* node) { return spriteOf(drawScaled(node)); }

// Measures the node without its scale and rounds down: 100.7 by 50.2 gives a canvas of 100 by 50.
Ref<Sprite> getRenderTexture(Node* node) {
  if (!node) return nullptr;
  return spriteOf(drawAtOrigin(*node, {std::floor(node->size().width), std::floor(node->size().height)}));
}

int getSceneMaxZorder() {
  const engine::Scene* scene = engine::director().top();
  if (!scene) return 0;
  const auto& children = scene->children();
  // Searches from the back and stops at the first child that counts, so it relies on the children
  // being sorted by rising z.
  const auto highest = std::find_if(children.rbegin(), children.rend(), [](const Ref<Node>& child) {
    return child->z() != scene_z::kTop && child->tag() != scene_tag::kFlyingItems && !hook::isToast(*child);
  });
  return highest == children.rend() ? 0 : (*highest)->z();
}

Ref<engine::Widget> createWidgetFromJsonFile(std::string_view path) {
  const auto root = engine::loadLayout(path);
  if (!root) return nullptr;
  for (engine::Widget* widget : root->widgets()) {
    if (auto* panel = engine::as<engine::PanelWidget>(widget)) panel->clearFill();
    if (auto* label = engine::as<engine::LabelWidget>(widget)) label->setFont(getDefaultFont());
  }
  return root;
}

void playEnterAction(Node* node) {
  if (!node) return;
  // The node's present scale is where it ends: from 0.8 it drops to 0.68, swells to 0.92 and
  // settles at 0.8.
  const float scale = node->scaleX();
  node->setScale(scale * kEnterStartScale);
  node->run(engine::act::seq{engine::act::scaleTo(kEnterSwellSeconds, scale * kEnterPeakScale),
                             engine::act::scaleTo(kEnterSettleSeconds, scale)});
}

void cleanAnimationCache() { hook::disposeSkeletons(); }

}  // namespace game

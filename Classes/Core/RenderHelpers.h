// What many screens do to nodes: masks, pictures of nodes, layouts and the pop-in of a window.
#pragma once

#include <string_view>

#include "engine/draw/Sprite.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Widget.h"

namespace game {

constexpr const char* getDefaultFont() { return "fonts/gbk.ttf"; }

void ReplaceScene(engine::Scene* scene);

// The picture, cut to the shape in which the mask is opaque. Both sprites are moved and given a blend.
engine::Ref<engine::Sprite> maskedSpriteWithSprite(engine::Sprite* textureSprite, engine::Sprite* maskSprite);

// These draw the node at its scale, also when it is hidden, and leave it as it was. A node that is null or
// has no size gives false or null. `fileName` is a PNG file in the writable folder.
bool screenShot(engine::Node* node, std::string_view fileName);
engine::Ref<engine::Sprite> createSpriteByNode(engine::Node* node);
// The same in a picture of the node's unscaled size.
engine::Ref<engine::Sprite> getRenderTexture(engine::Node* node);

// The highest z on the top scene, without toasts, flying items and the overlay; 0 without children.
int getSceneMaxZorder();

// A layout with the game's font and without panel colours. Null when the file is missing or damaged.
engine::Ref<engine::Widget> createWidgetFromJsonFile(std::string_view path);

// The short swell with which a window opens.
void playEnterAction(engine::Node* node);

void cleanAnimationCache();

}  // namespace game

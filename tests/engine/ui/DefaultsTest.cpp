// Where each kind of node stands before anything is set; every screen's numbers build on it.
#include "engine/draw/ColorLayer.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Texture.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/TableView.h"
#include "engine/ui/Widget.h"
#include "tests/engine/ui/Stage.h"

namespace engine {
namespace {

using Defaults = Stage;

// The anchor alone doesn't decide where a node stands. Scenes, menus, colour layers and tables
// have theirs in the middle, yet their position names the lower left corner.
TEST_F(Defaults, LayersStandOnTheirCornerAndPicturesAndControlsOnTheirCentre) {
  constexpr Size kSize{40, 20};
  // The expected corners for a 40 by 20 node at (100, 100): the position itself, or half the size
  // less, (100 - 20, 100 - 10) = (80, 90).
  constexpr Point kCorner{0, 0}, kCentre{0.5, 0.5}, kAtCorner{100, 100}, kCentred{80, 90};
  const struct {
    Ref<Node> node;
    Point anchor, corner;
    Size size;
  } cases[] = {
      {Node::create(), kCorner, kAtCorner, {}},
      {TableCell::create(), kCorner, kAtCorner, {}},
      {Scene::create(), kCentre, kAtCorner, kDesignSize},
      {Menu::create(), kCentre, kAtCorner, kDesignSize},
      {ColorLayer::create({}, 255, kSize), kCentre, kAtCorner, kSize},
      {TableView::create(kSize, nullptr), kCentre, kAtCorner, kSize},
      {Sprite::create(Picture::fromArea(nullptr, kSize)), kCentre, kCentred, kSize},
      {Label::create("", {.box = kSize}), kCentre, kCentred, kSize},
      {EditBox::create(kSize), kCentre, kCentred, kSize},
      {Button::create(), kCentre, kCentred, {}},
      {PictureItem::create(), kCentre, kCentred, {}},
      {Widget::create(), kCentre, kCentred, {}},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(classNameOf(*c.node));
    EXPECT_EQ(c.node->anchor(), c.anchor);
    EXPECT_EQ(c.node->size(), c.size);
    // Comes after the check of the default size. Nodes that start out empty need a size here, or
    // corner and centre would coincide.
    c.node->setSize(kSize);
    c.node->setPosition({100, 100});
    EXPECT_EQ(c.node->boundingBox().origin(), c.corner);
  }
}

}  // namespace
}  // namespace engine

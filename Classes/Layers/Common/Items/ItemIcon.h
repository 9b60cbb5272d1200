// What makes an item look the same on every screen: its icon, and the frame and colour of its quality.
#pragma once

#include <string_view>

#include "engine/draw/Label.h"
#include "engine/draw/Sheet.h"
#include "engine/draw/Sprite.h"

namespace game {

// The dark rim that keeps names and numbers readable on any icon.
inline constexpr engine::Outline kInkOutline{{46, 17, 0}, 2};

// The icon, drawn at 80 by 80: a formula's lies on a sheet of paper, a piece's has the piece mark. Null for
// an unknown item or a missing picture.
engine::Ref<engine::Node> createItemIcon(int itemId);
// A picture of the icon table, at its own size and at that of an item's icon. Null when it is missing.
engine::Ref<engine::Sprite> createIconSprite(int iconId);
engine::Ref<engine::Sprite> createFittedIcon(int iconId);

// The colour of names of that HeroColorType; white for any other number.
engine::Color getColor3B(int quality);

// The grounds, frames and marks that tiles and bag cells are put together from.
class ItemFrames {
 public:
  static constexpr char kGround[] = "bag_item_bk.png";

  ItemFrames();

  // Null for a missing frame, and for an unknown quality.
  engine::Ref<engine::Sprite> sprite(std::string_view frame) const;
  engine::Ref<engine::Sprite> qualityFrame(int quality) const;

 private:
  engine::Ref<engine::Sheet> sheet_;
};

}  // namespace game

#pragma once

#include "engine/scene/Node.h"

namespace game {

// A tile of 92 by 92: an item's or hero's icon in the frame of its quality, and from 2 on the count. An
// unknown id gives an empty node without size.
class ItemNode : public engine::Node {
 public:
  static constexpr int kNone = -1;
  static constexpr int kIconTag = 1;

  static engine::Ref<ItemNode> create(int itemId, int count = kNone) {
    return engine::make<ItemNode>(itemId, count);
  }
  static engine::Ref<ItemNode> createWithHeroId(int heroId);
  bool init(int itemId, int count);

  // `kNone` for a hero's tile.
  int getItemId() const { return itemId_; }
  int getCount() const { return count_; }
  // A disabled tile has a dimmed icon.
  bool getEnabled() const { return enabled_; }
  void setEnabled(bool enabled);

 private:
  void drawTile(int quality, engine::Node* icon);
  void drawCount();

  bool enabled_ = true;
  int itemId_ = kNone;
  int count_ = kNone;
};

}  // namespace game

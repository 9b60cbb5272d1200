// Invisible layers that keep fingers from whatever is drawn below them, and from all handlers with a later
// priority.
#pragma once

#include "Classes/Core/PopUpHold.h"
#include "engine/scene/Layer.h"

namespace engine {
class ScrollView;
}

namespace game {

// Takes every finger, and no pop-up of the queue opens over the show for which it does so. It has its place
// among equal priorities from its creation, so a screen of the same priority that enters later is asked
// first.
class BlockLayer : public engine::Layer {
 public:
  static engine::Ref<BlockLayer> create(int priority) { return engine::make<BlockLayer>(priority); }
  bool init(int priority);

  // Whether it takes a finger at this point of the screen.
  virtual bool isBlock(engine::Point point) const { return true; }
  bool onTouchBegan(engine::Touch& touch) override { return isBlock(touch.location); }
  bool coversAt(engine::Point world) const override { return isShown() && isBlock(world); }

 private:
  const PopUpHold popUpHold_;
};

// Takes the fingers that land on one node, such as a panel; without the node, all.
class BlockNodeLayer : public BlockLayer {
 public:
  static engine::Ref<BlockNodeLayer> create(int priority, engine::Node* node = nullptr);

  void setBlockNode(engine::Node* node) { node_ = node; }
  bool isBlock(engine::Point point) const override;

 private:
  engine::Weak<engine::Node> node_;
};

// Takes the fingers that land where a list's cells are when they have scrolled out of its window; without the
// list, all.
class BlockTableViewCellLayer : public BlockLayer {
 public:
  static engine::Ref<BlockTableViewCellLayer> create(int priority, engine::ScrollView* tableView = nullptr);

  void setBlockTableView(engine::ScrollView* tableView);
  bool isBlock(engine::Point point) const override;

 private:
  engine::Weak<engine::ScrollView> tableView_;
};

}  // namespace game

#pragma once

#include "Classes/Layers/Common/Items/ItemNode.h"
#include "Classes/Layers/Common/Toolkit/QuickTap.h"
#include "engine/ui/Listener.h"

namespace game {

// A tile that opens its item's or hero's details when it is tapped.
class ItemNodeWithTouch : public ItemNode {
 public:
  using Handler = engine::Listener<ItemNodeWithTouch&>;

  // With `inCell` the tile stands in the list of fight friends, and a tap also chooses its row.
  static engine::Ref<ItemNodeWithTouch> create(int itemId, int touchPriority, int count = kNone,
                                               int heroLevel = 1, bool inCell = false) {
    return engine::make<ItemNodeWithTouch>(itemId, touchPriority, count, heroLevel, inCell);
  }
  bool init(int itemId, int touchPriority, int count, int heroLevel, bool inCell);

  // Opens a hero's card, or an item's details; only the latter is returned.
  static engine::Ref<engine::Node> showInfo(int itemId, int heroLevel);

  // A tap runs the handler instead, while `target` lives.
  void setTarget(const engine::Object* target, Handler handler);

  void onExit() override;
  bool onTouchBegan(engine::Touch& touch) override;
  void onTouchEnded(engine::Touch& touch) override;

 private:
  void chooseFightFriend() const;

  int heroLevel_ = 1;
  bool inCell_ = false;
  QuickTap tap_;
  Handler handler_;
};

}  // namespace game

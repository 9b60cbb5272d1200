#pragma once

#include <vector>

#include "engine/scene/Node.h"

namespace game {

// Icons on a screen whose copies fly to where the player keeps such things. The screen pushes them as it
// builds itself; when the gain is confirmed it calls `calLocation`, and then lets them fly.
class FlyItemGroup {
 public:
  struct ItemInfo {
    // Chosen by the screen, to find the entry again.
    int tag;
    // A negative one never flies.
    int itemId;
    engine::Weak<engine::Node> source;
    // As last captured; the start is on the screen.
    engine::Point start;
    float scale = 1;
    engine::Point anchor;
  };

  void pushItem(int itemId, engine::Node* source, int tag = engine::Node::kNoTag);
  // The items of a row of the award table, each tagged with its id.
  void pushItemByAward(int awardId, engine::Node* source);
  void clearItem() { items_.clear(); }

  // These act on the first entry with that tag, if there is one.
  ItemInfo* findItemByTag(int tag);
  void setItemLoction(int tag, engine::Node* source);
  void setItemId(int tag, int itemId);

  // Captures where the sources stand now. An entry whose source has gone keeps what it had.
  void calLocation(bool useScale);
  void flyAllItem() const;
  void flyItemByTag(int tag);

 private:
  static void flyItem(const ItemInfo& item);

  std::vector<ItemInfo> items_;
};

}  // namespace game

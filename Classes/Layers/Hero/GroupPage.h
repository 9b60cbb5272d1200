#pragma once

#include "engine/scene/Layer.h"

namespace game {

class GroupLayer;

// One page of the hero screen: what stands beside the list of heroes, and what becomes of a hero who is
// tapped in the list or dragged out of it. The pages last as long as their screen, which builds the open one
// anew after every change.
class GroupPage {
 public:
  explicit GroupPage(GroupLayer& screen) : screen_(screen) {}
  virtual ~GroupPage() = default;

  // The screen has its frame, tabs and list already.
  virtual void build() = 0;
  virtual void tapHero(int64_t heroId) = 0;
  virtual void dropHero(int64_t heroId, const engine::Touch& touch) = 0;

  // True when the page itself follows the finger that lands; else the screen hands it to the list below it.
  virtual bool takeFinger(const engine::Touch&) { return false; }
  // The page's own list below a finger beside that of the heroes, or null.
  virtual engine::Node* listUnder(const engine::Touch&) const { return nullptr; }
  // A finger goes up that held neither a hero nor a list.
  virtual void tapBesideLists(const engine::Touch&) {}
  virtual void cancelFinger() {}

 protected:
  GroupLayer& screen_;
};

}  // namespace game

#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <vector>

#include "Classes/Layers/Common/Items/ItemNode.h"
#include "Classes/Layers/Common/Toolkit/LayoutLayer.h"
#include "Classes/Object/Fight/FightRules.h"

namespace game {

class Hero;

// Before a raid the player drags his heroes from both edges of the screen onto the ring around the city. A
// hero covers two by two cells and is named by the upper left one.
class FlunderSelectHeroLayer : public engine::Layer {
 public:
  static constexpr GridPos kOffGrid{-1, -1};

  // `container` is the city's grid inside a FightLayer, with the city's buildings as its children.
  static engine::Ref<FlunderSelectHeroLayer> create(engine::Node* container, int priority) {
    return engine::make<FlunderSelectHeroLayer>(container, priority);
  }
  FlunderSelectHeroLayer();
  ~FlunderSelectHeroLayer() override;
  bool init(engine::Node* container, int priority);

  void addBeginFightTouchEventListener(std::function<void()> listener);
  void addEndFightTouchEventListener(std::function<void()> listener);

  // For each hero of the line-up his cell's key, or -1 when he has not been placed.
  std::vector<int> getFightHeroRowCols() const;
  bool canPlaceHero(int row, int col) const;
  static bool isOnGrid(int row, int col);
  // The point is one of the container.
  static GridPos convertPointToRowAndCol(engine::Point point);
  GridPos convertTouchToRowAndCol(const engine::Touch& touch) const;
  static engine::Point getCellOrigin(int row, int col);

  bool onTouchBegan(engine::Touch& touch) override;
  void onTouchMoved(engine::Touch& touch) override;
  void onTouchEnded(engine::Touch& touch) override;
  void onTouchCancelled(engine::Touch& touch) override;

 private:
  struct Offer {
    // The hero's own id in the bag, and that of his kind.
    uint64_t itemId;
    int heroId;
    engine::Ref<ItemNode> icon;
    engine::Ref<engine::Node> tip;
    // Null while he is not on the field.
    engine::Ref<Hero> placed;
  };

  // Shows the line-up as it is; who has been placed stays.
  void offerHeroes();
  void markRing();
  engine::Ref<Hero> createHeroNode(const Offer& offer, int row, int col) const;
  GridPos cellOfDragged() const;
  void place(Offer& offer, GridPos cell);
  void refrshHeroItemNodesStatus();
  void hideTips();
  void endDrag();

  engine::Ref<LayoutLayer> layout_;
  engine::Weak<engine::Node> container_;
  engine::Ref<engine::Node> overlay_, conflictMarker_;
  std::vector<Offer> offers_;
  // The finger that holds a hero or his icon, and whose it is; no hero for an icon that is used up.
  std::optional<int> finger_, selected_;
  engine::Ref<Hero> dragged_;
};

}  // namespace game

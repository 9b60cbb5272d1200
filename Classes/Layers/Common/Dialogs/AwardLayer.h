#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "Classes/Core/SceneTags.h"
#include "Classes/Layers/Common/Items/FlyItemGroup.h"
#include "engine/draw/GlyphLabel.h"
#include "engine/scene/Layer.h"

class AwardList;
class ItemPair;

namespace game {

// Shows what the player has just received: a row for each item, whose count ticks up, and a button that sends
// the icons flying. Crediting the items is the caller's work.
class AwardLayer : public engine::Layer {
 public:
  // It blocks nothing, and the caller adds it. Null is an empty list.
  static engine::Ref<AwardLayer> create(const AwardList* awards) { return engine::make<AwardLayer>(awards); }
  // Puts one on the running scene, over a shade that takes every other finger.
  static engine::Ref<AwardLayer> show(const AwardList& awards, int z = scene_z::kUsualAward,
                                      int blockPriority = touch_priority::kAward);
  bool init(const AwardList* awards);

  // Runs when the player closes it.
  void setCallback(std::function<void()> run) { onClose_ = std::move(run); }
  void setMenuTouchPriority(int priority);
  // Null in a panel that brings a button of its own.
  engine::Node* okButton() const;
  void onOkClick();

 protected:
  // The label will tick from "+0" up to the count once `startCounting` is called. Null is ignored.
  void addNumberLabel(engine::GlyphLabel* label, int64_t count);
  void startCounting();
  // Runs the callback, once, and goes.
  void close();

 private:
  struct Number {
    engine::Ref<engine::GlyphLabel> label;
    int64_t count;
  };

  void place();
  void addRow(const ItemPair& award, float y);
  void addNumberTick();

  // Its own, so that of two open pop-ups each flies its own rows.
  FlyItemGroup icons_;
  std::vector<Number> numbers_;
  int ticksDone_ = 0;
  std::function<void()> onClose_;
};

}  // namespace game

// The lists of the hero screen. They take no fingers themselves: the screen calls their touch hooks.
#pragma once

#include <functional>

#include "Classes/Layers/Common/Toolkit/ListView.h"

namespace game {

// The heroes of `groupState()`, three in a row. A finger that moves sideways takes one out of the list.
class Hero_TableLayer : public ListView {
 public:
  static constexpr int kColumns = 3;
  static constexpr int kRowHeight = 140;

  static engine::Ref<Hero_TableLayer> create() { return engine::make<Hero_TableLayer>(); }
  bool init() override;

  std::function<void(int64_t heroId)> onHeroTapped;
  // From here on the moves of that finger are the owner's.
  std::function<void(int64_t heroId, const engine::Touch&)> onHeroDragged;

  bool onTouchBegan(engine::Touch& touch) override;
  void onTouchMoved(engine::Touch& touch) override;

 protected:
  virtual bool mayDrag(int64_t heroId) const;
  // The hero on whom the finger landed, or -1.
  int64_t pressed() const { return pressed_; }

 private:
  int64_t heroAt(engine::Point point) const;

  int64_t pressed_ = -1;
  int sidewaysMoves_ = 0;
};

// The same for strengthening and evolution, where heroes of the line-up can be dragged too and a finger that
// rests on a hero opens his card.
class QHero_TableLayer : public Hero_TableLayer {
 public:
  static engine::Ref<Hero_TableLayer> create() { return engine::make<QHero_TableLayer>(); }

  bool onTouchBegan(engine::Touch& touch) override;
  void onTouchMoved(engine::Touch& touch) override;
  void onTouchEnded(engine::Touch& touch) override;
  void onTouchCancelled(engine::Touch& touch) override;

 private:
  bool mayDrag(int64_t) const override { return true; }
  void setisopen_heroselect();
};

// The materials chosen for strengthening.
class UpHero_TableLayer : public ListView {
 public:
  static engine::Ref<UpHero_TableLayer> create() { return engine::make<UpHero_TableLayer>(); }
  bool init() override;
};

}  // namespace game

#pragma once

#include "Classes/Layers/Common/Toolkit/Rows.h"

namespace game {

struct PropDetails;

// On a soul piece's details: the player chooses how many universal pieces stand in for those that he lacks. A
// finger that rests on plus or minus counts on.
class UniversalPieceCounter : public engine::Node {
 public:
  enum Row { kRowCounter = 114, kRowMinus = 115, kRowCounterLabel = 117, kRowPlus = 118 };

  // The size is that of its parent, from whose corner its rows count.
  static engine::Ref<UniversalPieceCounter> create(const PropDetails& piece, int chosen, engine::Size size,
                                                   int priority) {
    return engine::make<UniversalPieceCounter>(piece, chosen, size, priority);
  }
  bool init(const PropDetails& piece, int chosen, engine::Size size, int priority);

  int chosen() const { return chosen_; }
  // Whether they complete what composing takes.
  bool isEnough() const { return chosen_ >= lacking_; }
  // Runs after each change.
  void setCallback(std::function<void()> run) { onChange_ = std::move(run); }

  void onAddCount();
  void onMinusCount();

  bool onTouchBegan(engine::Touch& touch) override;
  void onTouchEnded(engine::Touch&) override;
  void onTouchCancelled(engine::Touch&) override { letGo(); }

 private:
  void choose(int count);
  void showCount() const;
  void step();
  void letGo();

  const Rows rows_{this};
  engine::Ref<engine::Label> label_;
  engine::Ref<engine::MenuItem> minus_, plus_;
  int chosen_ = 0, owned_ = 0, most_ = 0;
  int64_t lacking_ = 0;
  // The button under the finger, and whether it has counted since the finger landed.
  engine::MenuItem* held_ = nullptr;
  bool counted_ = false;
  std::function<void()> onChange_;
};

}  // namespace game

#pragma once

#include "Classes/Core/PopUpHold.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "DataContract.pb.h"

namespace game {

// The show after a draw in the tavern: a toast is poured, then one card turns over before a light, or a hand
// of cards fans out and is dealt face up. No finger gets through while it plays; the first one after it
// closes it. What the draw brings about, such as a mission done, is told only then.
class DrinkAnimation : public engine::Layer {
 public:
  static engine::Ref<DrinkAnimation> create(const AwardList& awards) {
    return engine::make<DrinkAnimation>(awards);
  }
  bool init(const AwardList& awards);

  // Where card `index` of a hand of `count` comes to lie, on the table that is shown at half size.
  static engine::Point placeOfCard(int index, int count);
  bool isOver() const { return !blocker_; }

  bool onTouchBegan(engine::Touch&) override;

 private:
  void playanimation();
  void revealLotteryAward();
  void revealOne(engine::Node& table);
  void dealCard(engine::Node& table, int index);
  engine::Ref<engine::Node> addFace(engine::Node& table, const ItemPair& award, float scale);
  void finish();

  const Rows rows_{this};
  const PopUpHold popUpHold_;
  AwardList awards_;
  engine::Ref<engine::Node> blocker_;
};

}  // namespace game

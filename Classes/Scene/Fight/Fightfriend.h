#pragma once

#include "engine/scene/Node.h"

class FriendInfo;

namespace game {

// A player who lends his hero for a fight, as a row of the line-up's list or of the offer of friendship. A
// tap on the hero opens his card.
class Fightfriend : public engine::Node {
 public:
  // Null for null.
  static engine::Ref<Fightfriend> create(const FriendInfo* lender) {
    return engine::make<Fightfriend>(lender);
  }
  bool init(const FriendInfo* lender);
};

}  // namespace game

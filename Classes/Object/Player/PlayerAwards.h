#pragma once

#include "DataContract.pb.h"

namespace game {

// What the player wins: the award lists of replies, and the astrology draw.
class PlayerAwards {
 public:
  // What DoAstrology answers.
  enum AstrologyResult : int {
    kAstrologySent = 1,
    kAstrologyUnknown = 0,
    kAstrologyTooDear = -1,
    kAstrologyBagFull = -2,
  };
  // The counter that holds the current row of the astrology table.
  static constexpr int kAstrologyRowExData = 41;
  // Set once the free draw is used.
  static constexpr int kAstrologyPaidFlag = 28;

  // Adds the list's silver, gold and other attributes, and answers a copy of it. Bag items come by a push.
  AwardList Do_Award(const AwardList* awards);
  // A `kind` other than 0 draws at the row's other price.
  AstrologyResult DoAstrology(int kind, int count);
};

}  // namespace game

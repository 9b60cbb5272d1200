#pragma once

#include <functional>
#include <string>

#include "DataContract.pb.h"

namespace game {

struct storeRecord;

// What the player wins and buys: award lists, claims, the shops' goods and the astrology draw. What goes into
// a bag comes by a push.
class PlayerAwards {
 public:
  // What DoAstrology answers.
  enum AstrologyResult : int {
    kAstrologySent = 1,
    kAstrologyUnknown = 0,
    kAstrologyTooDear = -1,
    kAstrologyBagFull = -2,
    // The player has been told why.
    kAstrologyLater = -3,
  };

  // Adds the list's silver, gold and other attributes, and answers a copy of it.
  AwardList Do_Award(const AwardList* awards);
  // A `kind` other than 0 draws at the row's other price.
  AstrologyResult DoAstrology(int kind, int count);

  // Each of these tells the player why the server refuses; the last three handlers hear of an award only.
  using OnAccepted = std::function<void()>;
  using OnGift = std::function<void(const AwardList& gift)>;
  // Here no toast tells of a refusal: `done` hears whether the award was given.
  void claimSignInAward(int dailyRow, int monthlyRow, std::function<void(bool)> done);
  void claimVipBox(int level);
  // Takes the price, which may be in pieces.
  void buyOffer(const storeRecord& offer, OnAccepted onBought);
  void claimRankAward(int ranking, OnGift onAward);
  void redeemGiftCode(const std::string& code, OnGift onGift);
};

}  // namespace game

#pragma once

#include "peer/PlayerState.h"

namespace peer {

class PlayerLink;
class World;

// What an attribute may rise to where limits apply: stamina that comes back by itself, wood and stone in
// store, builder strength.
int attributeLimit(const PlayerState& player, int type);

// ERR_OK, or the refusal that names the currency. False prices and currencies are refused too.
ErrorCodes checkFunds(const PlayerState& player, int currency, int64_t price);

// Changes what one player has, with all that follows from a change: level-ups, the stores' stock, full bags.
//
// A client books most effects of its own requests itself. Those go through a ledger that keeps quiet; all
// others through one that pushes each new value. New items are pushed by both. Items leave only when the
// client asks for it, so it is not told of those.
class Ledger {
 public:
  enum Telling { kBookedByClient, kPushed };
  // Whether stamina, wood, stone and builder strength may rise above their limits.
  enum Limits { kWithinLimits, kBeyondLimits };

  // `link` is null for a player who is away.
  Ledger(World& world, PlayerState& player, PlayerLink* link, Telling telling)
      : world_(world), player_(player), link_(link), telling_(telling) {}

  void gain(int type, int64_t amount, Limits limits = kWithinLimits);
  void pay(int type, int64_t amount);
  // Pays, unless checkFunds refuses.
  ErrorCodes charge(int currency, int64_t price);

  void count(int slot, int by = 1);
  void setExData(int slot, int value);
  void setFlag(int number, bool on = true);

  // Attributes rise and items go into their bags. What finds no room there comes by mail.
  void grant(const AwardList& awards, Limits limits = kWithinLimits);
  // Fills stacks, then free slots, and gives the count that is left over.
  int stow(int itemId, int count, int level = 0);

 private:
  void write(PlayerDataType type, int64_t value);
  void mail(const MailAttachment& leftOver);
  bool pushes() const { return link_ && telling_ == kPushed; }

  World& world_;
  PlayerState& player_;
  PlayerLink* link_;
  Telling telling_;
};

}  // namespace peer

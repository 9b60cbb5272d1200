/*
 * Plays what befalls the player without his asking: the clock moves on, or the loopback server
 * gets a command that pushes attributes, items, mail, news of friends or a star. The choices come
 * from the player's dice, so a seed can repeat a run. A move returns false when it does not apply
 * now. Otherwise the caller settles, so that the pushes arrive, and holds falling attributes and
 * repeated reads against the table at the end.
 */
#include "Classes/Util/ClientTime.h"
#include "tests/agreement/RandomPlayer.h"

namespace game {
namespace {

bool passTime(RandomPlayer& player) {
  // One wait in four is drawn from 1 to 28800 seconds, eight hours; the others last 900 at most.
  player.game.step(1 + player.below(player.chance(25) ? 8 * 3600 : 900));
  return true;
}

bool pushWealth(RandomPlayer& player) {
  player.command("attribute PDT_MONEY", player.below(400'000));
  player.command("attribute PDT_GOLD", player.below(6000));
  return true;
}

bool pushStock(RandomPlayer& player) {
  const int type = *player.oneOf(std::array{PDT_PHYSICAL, PDT_WOOD, PDT_STONE, PDT_BUILDERPHYSICAL});
  // Stock plus room is the limit, so the new value lies between 0 and the limit: with 300 of 1000,
  // below(300 + 700 + 1) gives at most 1000.
  player.command("attribute", type, player.below(player.model.GetAttribute(type) + player.roomFor(type) + 1));
  return true;
}

bool pushExperience(RandomPlayer& player) {
  // Not less than he has, which is why the table names no cost for it.
  player.command("attribute PDT_EXPERIENCE", player.model.GetAttribute(PDT_EXPERIENCE) + player.below(2500));
  return true;
}

bool pushVipLevel(RandomPlayer& player) {
  player.command("attribute PDT_VIPLEVEL", player.oneOf(GetTable().vip)->id);
  return true;
}

// The server's word, as a push of items may still be on its way.
bool isBagFull(const RandomPlayer& player, int bag) {
  return player.model.IsBagFull(bag) ||
         player.game.peer().player().freeSlots(static_cast<PlayerBagType>(bag)) < 1;
}

bool pushItem(RandomPlayer& player) {
  const int type = *player.oneOf(std::array{GIFT, GIFT, COMMON, WEAPON, ARMOR, ASSIST, HEROITEM, ITEMPIECE});
  const itemRecord* item;
  // Draws until a row fits, so each type listed above needs a row whose bag is not negative.
  do item = player.oneOf(GetTable().item);
  while (item->type != type || item->bag < 0);
  if (isBagFull(player, item->bag)) return false;
  if (item->bag == HERO) {
    player.command("hero", item->id, 1 + player.below(10));
  } else if (item->bag == EQUIP) {
    player.command("equipment", item->id, player.below(15));
  } else {
    player.command("item", item->bag, item->id,
                   player.chance(20) ? item->stackMax - player.below(3) : 1 + player.below(3));
  }
  return true;
}

bool pushMail(RandomPlayer& player) {
  if (!player.chance(30)) return false;
  const int resource = *player.oneOf(std::array{PDT_PHYSICAL, PDT_WOOD, PDT_STONE, PDT_EXPERIENCE});
  const itemRecord& item = *player.oneOf(GetTable().item);
  player.command("mail Steward Title Text", resource, 1 + player.below(900),
                 item.bag < 0 ? PDT_GOLD : item.id, 2);
  return true;
}

bool pushFriendship(RandomPlayer& player) {
  const uint64_t id = player.oneOf(player.game.peer().world().players)->first;
  if (id == player.game.peer().player().id()) return false;
  // One time in ten a friend sends a request instead of a gift, which tries a request from
  // somebody already on the list.
  player.command(player.model.GetFriend(id) && player.chance(90) ? "gift" : "request", id);
  return true;
}

bool winStar(RandomPlayer& player) {
  for (const fubenRecord& stage : GetTable().stage) {
    // Each stage is tried with one drawn star, so the move can return false while other stars are
    // still unset.
    const int flag = stage.starFlag[player.below(stage.starFlag.size())];
    if (player.model.hasExFlag(flag)) continue;
    player.command("flag", flag);
    return true;
  }
  return false;
}

// Mail can bring him far more than his stores hold.
bool fillStore(RandomPlayer& player) {
  if (!player.chance(20)) return false;
  const int type = *player.oneOf(std::array{PDT_WOOD, PDT_STONE, PDT_BUILDERPHYSICAL});
  player.command("attribute", type,
                 player.model.GetAttribute(type) + player.roomFor(type) + player.below(9000));
  return true;
}

bool fillPurse(RandomPlayer& player) {
  if (!player.chance(10)) return false;
  // So close to the top of int that a later gain of some thousands would pass it.
  player.command("attribute", player.chance(50) ? PDT_MONEY : PDT_GOLD,
                 std::numeric_limits<int>::max() - player.below(9000));
  return true;
}

bool fillBag(RandomPlayer& player) {
  const int bag = *player.oneOf(std::array{CARRY, HERO, EQUIP, PIECE});
  if (!player.chance(10) || isBagFull(player, bag)) return false;
  while (!isBagFull(player, bag)) {
    const itemRecord* item;
    do item = player.oneOf(GetTable().item);
    while (item->bag != bag);
    // Whole stacks use up the slots faster than single items, which could join a stack already
    // begun. Settling after each one lets the model catch up before the bag is looked at again.
    if (bag == HERO || bag == EQUIP)
      player.command(bag == HERO ? "hero" : "equipment", item->id, 1 + player.below(10));
    else
      player.command("item", bag, item->id, item->stackMax);
    player.settle();
  }
  return true;
}

bool waitForMidnight(RandomPlayer& player) {
  if (!player.chance(20)) return false;
  int hour = 0, minute = 0, second = 0;
  getDetailTime(player.now(), nullptr, nullptr, nullptr, &hour, &minute, &second);
  // At 22:30:15 this is (2 * 60 - 30) * 60 - 15 = 5385 seconds, less 0 or 1, so the clock stops at
  // midnight or one second before it.
  player.game.step(((24 - hour) * 60 - minute) * 60 - second - player.below(2));
  return true;
}

constexpr Move kMoves[] = {
    {"time passes", passTime, kFree, nullptr, kReadsAttributes},
    {"push silver and gold", pushWealth, costs(PDT_MONEY, PDT_GOLD)},
    {"push a stock", pushStock, costs(PDT_PHYSICAL, PDT_WOOD, PDT_STONE, PDT_BUILDERPHYSICAL)},
    {"push experience", pushExperience},
    {"push the VIP level", pushVipLevel, costs(PDT_VIPLEVEL)},
    {"push an item", pushItem},
    {"push a mail", pushMail},
    {"push a gift or a request", pushFriendship},
    {"push a star", winStar},
    {"fill a store beyond its limit", fillStore, costs(PDT_WOOD, PDT_STONE, PDT_BUILDERPHYSICAL)},
    {"fill the purse", fillPurse, costs(PDT_MONEY, PDT_GOLD)},
    {"fill a bag", fillBag},
    {"wait for midnight", waitForMidnight, kFree, nullptr, kReadsAttributes},
};

}  // namespace

std::span<const Move> serverMoves() { return kMoves; }

}  // namespace game

/*
 * Lets a random player summon, fight and buy around the world boss, as moves in a table. Each move
 * fetches the boss afresh, checks in the model whether the action is possible, and returns false
 * if it did nothing. Requests take effect in the model once the player settles.
 */
#include "Classes/Object/Player/PlayerFights.h"
#include "tests/agreement/RandomPlayer.h"

namespace game {
namespace {

// Fetches the boss as his screen does when it opens; null when none can be fought.
const WorldBoss* openBoss(RandomPlayer& player) {
  if (!player.model.worldBossOpen) return nullptr;
  server().GetWorldBoss(0, std::bind_front(&GamePlayer::InitWorldBoss, &player.model));
  player.settle();
  return &player.model.getWorldBoss();
}

bool summon(RandomPlayer& player) {
  if (player.model.worldBossOpen && !player.chance(20)) return false;
  player.command("boss", player.oneOf(GetTable().worldBoss)->id, 1 + player.below(20'000),
                 player.below(24 * 3600));
  return true;
}

bool attack(RandomPlayer& player) {
  const WorldBoss* boss = openBoss(player);
  if (!boss || player.model.GetBagItemsCount(HEROUSED) == 0 || boss->cdtime() > player.now()) return false;
  PlayerFights::FightWorldBoss(boss->bossindex(), expectAccepted);
  return true;
}

bool endRest(RandomPlayer& player) {
  const bool attacked = attack(player);
  player.settle();
  if (attacked) player.game.step(player.below(150));
  player.settle();
  const WorldBoss* boss = openBoss(player);
  const int rest = boss ? boss->cdtime() - player.now() : 0;
  // The price counts the whole minutes left within the hour: 150 seconds give 2 * 2 + 2 = 6 gold,
  // and 3660 seconds give 2 * 1 + 2 = 4. An attack makes the move count even if nothing is bought.
  return (rest > 0 && player.buy({BT_BOSS_CD, PDT_GOLD, 2 * (rest / 60 % 60) + 2, 0, 1})) || attacked;
}

bool encourage(RandomPlayer& player) {
  const WorldBoss* boss = openBoss(player);
  // The stored value names the boss already encouraged against: 30001 for boss 3.
  if (!boss || player.model.GetExData(Reserved0) == boss->bossindex() * 10000 + 1) return false;
  return player.chance(50) ? player.buy({BT_BOSS_BUFF, PDT_GOLD, 50, boss->bossindex(), 1})
                           : player.buy({BT_BOSS_BUFF, PDT_MONEY, 200'000, boss->bossindex(), 1});
}

constexpr Move kMoves[] = {
    {"a boss appears", summon},
    {"attack the boss", attack},
    {"end the rest after an attack", endRest, costs(PDT_GOLD), "BuyObjects", kReadsAttributes},
    {"buy encouragement", encourage, costs(PDT_MONEY, PDT_GOLD), "BuyObjects"},
};

}  // namespace

std::span<const Move> bossMoves() { return kMoves; }

}  // namespace game

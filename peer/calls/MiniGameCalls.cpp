/*
 * Runs two games that are started by using an item. Starting one draws heroes from the card linked
 * to the item, takes the item and stores the game under the player's id; the result calls then
 * check the client's claims against that stored game before they award a hero. Each player has one
 * entry, so starting either game replaces whatever was still open.
 */
#include "peer/calls/MiniGameCalls.h"

#include "peer/calls/Reply.h"

namespace peer {
namespace {

constexpr size_t kPairs = 5;
// Bounds the search for different heroes: a card with fewer heroes than the game needs would
// otherwise keep the loop running forever. From this draw on, repeated heroes are accepted.
constexpr int kDrawsForDifferentHeroes = 200;
constexpr int kTaken = -1;

// On success the number comes first and the heroes follow it; on an error the data stays empty.
Int32ArrayResult gameReply(ErrorCodes error, int number, const std::vector<int>& heroes) {
  auto reply = replyWith<Int32ArrayResult>(error);
  if (error != ERR_OK) return reply;
  reply.mutable_data()->add_values(number);
  for (const int hero : heroes) reply.mutable_data()->add_values(hero);
  return reply;
}

// An index out of range reads as a taken place, so callers need no bounds check of their own.
int heroAt(const std::vector<int>& heroes, int index) {
  return index >= 0 && index < std::ssize(heroes) ? heroes[index] : kTaken;
}

}  // namespace

ErrorCodes MiniGameCalls::begin(int itemType, int bag, int slot, uint64_t itemId, size_t heroCount,
                                std::vector<int>& heroes) {
  if (bag != CARRY && bag != STORE) return ERR_INVALID_BAG_TYPE;
  DBItem* item = player().itemAt(static_cast<PlayerBagType>(bag), slot);
  if (!item) return ERR_ITEM_DO_NOT_EXIST;
  if (item->id() != itemId) return ERR_ITEM_GUID_ERROR;
  const game::itemRecord& kind = rowOf(GetTable().item, item->tableid());
  if (kind.type != itemType) return ERR_CONDITION_INCONFORMITY;
  for (int draws = 0; heroes.size() < heroCount; ++draws) {
    AwardList drawn;
    drawCard(world().dice, rowOf(GetTable().card, kind.linkId), drawn);
    if (drawn.itemlist().empty()) return ERR_CONDITION_INCONFORMITY;
    const int hero = static_cast<int>(drawn.itemlist(0).type());
    if (draws >= kDrawsForDifferentHeroes || std::ranges::count(heroes, hero) == 0) heroes.push_back(hero);
  }
  // Taken only after the draws have succeeded, so a card that yields nothing doesn't cost the
  // player the item.
  player().takeItems(static_cast<PlayerBagType>(bag), *item, 1);
  return ERR_OK;
}

void MiniGameCalls::award(int heroId, int count) {
  AwardList prize;
  addAward(prize, heroId, count);
  pushed().grant(prize);
}

Int32ArrayResult MiniGameCalls::UseDuiduiPeng(Int bag, Int slot, const unsigned long long& itemId) {
  std::vector<int> heroes, board;
  const ErrorCodes error = begin(game::kPairsGameItem, bag, slot, itemId, kPairs, heroes);
  // Each hero goes in twice, so 5 heroes make a board of 10 places.
  for (const int hero : heroes) board.insert(board.end(), 2, hero);
  std::ranges::shuffle(board, world().dice);
  if (error == ERR_OK) world().miniGames[player().id()] = {.board = board, .tries = game::kPairsGameTries};
  return gameReply(error, game::kPairsGameTries, board);
}

void MiniGameCalls::DuiduiPengResult(Int first, Int second) {
  MiniGame& game = world().miniGames[player().id()];
  if (game.tries == 0) return;
  // A try is spent even when the two places don't match.
  --game.tries;
  const int hero = heroAt(game.board, first);
  // Once this line is passed, both indexes are in range and differ. On a board of 10, index 10
  // reads as -1, which is refused as first and can't equal a real hero as second.
  if (first == second || hero == kTaken || hero != heroAt(game.board, second)) return;
  game.board[first] = game.board[second] = kTaken;
  award(hero, 1);
}

Int32ArrayResult MiniGameCalls::UseHeroBird(Int bag, Int slot, const unsigned long long& itemId) {
  std::vector<int> heroes;
  const ErrorCodes error = begin(game::kKiteGameItem, bag, slot, itemId, game::kKiteGameHeroes, heroes);
  std::ranges::stable_sort(heroes, {}, [](int hero) { return rowOf(GetTable().item, hero).quality; });
  if (error == ERR_OK) world().miniGames[player().id()] = {.flight = heroes};
  return gameReply(error, 1, heroes);
}

void MiniGameCalls::HeroBirdResult(Int index, Int heroId, Int distance, Int) {
  std::vector<int>& flight = world().miniGames[player().id()].flight;
  // The claim of -1 must be refused first, because an index out of range also reads as -1 and
  // would match it.
  if (heroId == kTaken || heroAt(flight, index) != heroId) return;
  // Emptying the flight ends the game, so a repeated result finds no hero and wins nothing.
  flight.clear();
  award(heroId, distance >= game::kKiteDoubleDistance ? 2 : 1);
}

}  // namespace peer

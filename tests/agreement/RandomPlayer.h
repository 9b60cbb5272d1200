#pragma once

#include <gtest/gtest.h>

#include <bitset>
#include <random>
#include <span>
#include <sstream>

#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Object/Player/My_Buy.h"
#include "Classes/Object/Player/VIPHelper.h"
#include "tests/support/PlayerGame.h"

namespace game {

// A player who does at random whatever the game allows him. He knows only the model: he asks it what a screen
// would ask, sends the request and books what that screen would book.
struct RandomPlayer {
  // From 0 to count - 1.
  int below(int count) { return static_cast<int>(dice() % count); }
  bool chance(int percent) { return below(100) < percent; }

  // Null for an empty list.
  template <typename List>
  auto* oneOf(const List& list) {
    return std::empty(list) ? nullptr : &*std::next(std::begin(list), below(std::size(list)));
  }
  const DBItem* anItem(int bag) { return oneOf(model.getBag(bag)->items()); }
  DBBuild* aBuilding(int type) {
    const std::vector<DBBuild*> all = model.getBuildByTypeAll(type);
    return all.empty() ? nullptr : *oneOf(all);
  }

  bool canPay(int currency, int price) const { return model.GetAttribute(currency) >= price; }
  // False, and nothing is taken, when the player has too little.
  bool pay(int currency, int price);
  bool buy(const My_Buy& purchase);
  // Of stamina, wood, stone or builder strength; negative above the limit.
  int roomFor(int type) const;
  int now() const { return global().now(); }

  // Gives the server a command made of these words.
  void command(const auto&... words) {
    std::ostringstream line;
    ((line << words << ' '), ...);
    game.peer().command(line.str());
  }
  // Lets all replies and pushes arrive while the clock stands still.
  void settle();
  // How the model differs from the server's state at rest.
  std::string differences();

  PlayerGame& game;
  std::mt19937 dice;
  GamePlayer& model = *GetPlayer();
};

// Set while the server also loses and refuses requests by itself.
inline bool refusalsAreDueToFaults = false;

// The reply handler of a request that the server must not refuse.
constexpr auto expectAccepted = [](const auto& reply) {
  if (refusalsAreDueToFaults) return;
  if constexpr (requires { reply.error(); }) {
    EXPECT_EQ(reply.error(), ERR_OK);
  } else {
    EXPECT_EQ(reply, ERR_OK);
  }
};

// The attributes that a move may take from, by PlayerDataType. Experience may also fall into a new level.
using Costs = std::bitset<PDT_COUNT>;
constexpr auto costs = [](auto... types) { return Costs(((1ull << types) | ...)); };
constexpr Costs kFree;

// What the client reads again after a move, though nothing went wrong: the bags in which a catch may lie, or
// the attributes that the server tells ahead of its reply.
// Stamina that was paid close to a step of its recovery is read once that is past.
// A donation that raises its technology no further comes back with a code and is read whole, and so does the
// answer to somebody who has become a friend meanwhile.
enum Reading { kReadsNothing = 0, kReadsBags = 1, kReadsAttributes = 2, kReadsAll = 7 };

struct Move {
  const char* name;
  // False when the move is not possible now.
  bool (*play)(RandomPlayer&);
  Costs costs = kFree;
  // The request that a refusal can be tried on; null when that is a screen's business.
  const char* request = nullptr;
  int reading = kReadsNothing;
};

std::span<const Move> bossMoves();
std::span<const Move> cityMoves();
std::span<const Move> itemMoves();
std::span<const Move> socialMoves();
// What the server does by itself, and the passing of time.
std::span<const Move> serverMoves();

}  // namespace game

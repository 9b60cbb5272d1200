#pragma once

#include <initializer_list>
#include <string>
#include <vector>

#include "Classes/Object/Player/GamePlayer.h"
#include "tests/support/TestGame.h"

namespace game {

// The game with the scenario's player signed in and his model filled. The server's commands given to the
// constructor run before that. The model's clocks do not run until `GetPlayer()->startClocks()`.
//
//   PlayerGame game({"attribute PDT_GOLD 50"});
//   My_Buy(...).Send_Buy();
//   game.settle();
//   EXPECT_EQ(game.differences(), "");
class PlayerGame : public TestGame {
 public:
  explicit PlayerGame(std::initializer_list<std::string_view> commands = {},
                      engine::Drawing drawing = engine::NoDraw);
  explicit PlayerGame(engine::Drawing drawing) : PlayerGame({}, drawing) {}

  // Fills the model afresh with what the server holds now.
  void fetch();
  // How the model differs from the server's state: one line each (see modelDifferences).
  std::string differences();

  // What was shown since the last call: the texts of toasts, and the error codes.
  std::vector<std::string> takeToasts() { return std::exchange(toasts_, {}); }
  std::vector<int> takeErrors() { return std::exchange(errors_, {}); }

 private:
  std::vector<std::string> toasts_;
  std::vector<int> errors_;
};

}  // namespace game

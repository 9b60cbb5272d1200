#include "tests/agreement/RandomPlayer.h"

namespace game {

bool RandomPlayer::pay(int currency, int price) {
  if (!canPay(currency, price)) return false;
  model.addAttribute(currency, -price);
  return true;
}

bool RandomPlayer::buy(const My_Buy& purchase) {
  if (!canPay(purchase.currency, purchase.price)) return false;
  purchase.Send_Buy();
  return true;
}

int RandomPlayer::roomFor(int type) const {
  const int limit = type == PDT_WOOD       ? model.GetMaxWoodCount()
                    : type == PDT_STONE    ? model.GetMaxStoneCount()
                    : type == PDT_PHYSICAL ? model.GetMaxAttribute(type)
                                           : model.getWorkerStrengthLimit();
  return limit - model.GetAttribute(type);
}

void RandomPlayer::settle() {
  // A frame takes only ten messages, and midnight sends more.
  constexpr int kStepsForPushes = 4, kPatientRounds = 20, kMostRounds = 200;
  int rounds = 0;
  do {
    // A reply that was lost or held back needs its time.
    for (int step = 0; step < kStepsForPushes; ++step) game.step(rounds < kPatientRounds ? 0 : 1);
    ASSERT_LT(++rounds, kMostRounds) << "the game never comes to rest";
  } while (global().serverProxy()->awaitsReply() || model.stateReader.isInDoubt());
  for (int step = 0; step < kStepsForPushes; ++step) game.step(0);
}

std::string RandomPlayer::differences() {
  settle();
  // What time brings reaches one side up to a second before the other.
  if (!game.differences().empty()) {
    game.step(1);
    settle();
  }
  return game.differences();
}

}  // namespace game

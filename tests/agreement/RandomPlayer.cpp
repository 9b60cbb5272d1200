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
  constexpr int kStepsForPushes = 4;
  do {
    for (int step = 0; step < kStepsForPushes; ++step) game.step(0);
  } while (global().serverProxy()->awaitsReply());
}

}  // namespace game

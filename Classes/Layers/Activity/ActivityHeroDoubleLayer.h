#pragma once

#include <vector>

#include "Classes/Layers/Activity/MiniGame.h"

namespace game {

// A memory game with ten hero cards. The player turns them himself, or has them turned up to the first pair.
// The server hears of every two that are turned, and gives the heroes of the pairs.
class ActivityHeroDoubleLayer : public MiniGame {
 public:
  enum Row {
    kBack = 21002,
    kFrame = 21010,
    kCounterFrame = 21011,
    kCounter = 21012,
    kEndMessage = 21013,
    kFirstStartButton = 21014,
    kSecondStartButton = 21015,
  };

  static engine::Ref<ActivityHeroDoubleLayer> create(const std::vector<int>& heroIds, int tries) {
    return engine::make<ActivityHeroDoubleLayer>(heroIds, tries);
  }
  bool init(const std::vector<int>& heroIds, int tries);

  void onTouchEnded(engine::Touch& touch) override;

  void selefchoose();
  void chooseone();
  void close() { remove(); }

 private:
  struct Card {
    int heroId;
    engine::Ref<engine::Node> back, face;
    bool staysUp = false;
  };
  static constexpr int kNone = -1;

  void removeStartPanel();
  void open_one(int position);
  void refreshcount();
  void showEndAfter(double seconds);
  static engine::Action reveal(const Card& card);
  static engine::Action blinkTogether(const Card& one, const Card& other, double seconds);
  static engine::Action turnBack(const Card& card);

  std::vector<Card> cards_;
  engine::Ref<engine::Node> board_;
  // The first card of the two that are being turned.
  int open_ = kNone;
  int tries_ = 0;
  bool byHand_ = false;
  // From a second card's turn until its animation ends.
  bool busy_ = false;
};

}  // namespace game

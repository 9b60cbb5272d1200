#pragma once

#include <vector>

#include "Classes/Layers/Activity/MiniGame.h"
#include "engine/draw/Label.h"

namespace game {

// A flight between floor and ceiling, kept up by taps, through columns of hero cards. The first card that the
// flyer touches is his prize; the further he has come, the later in the list the cards are drawn from.
class ActivityHeroBirdLayer : public MiniGame {
 public:
  enum Row { kFrame = 21016, kScore = 21017, kKite = 62310 };

  // The list must not be empty.
  static engine::Ref<ActivityHeroBirdLayer> create(const std::vector<int>& heroIds, int number) {
    return engine::make<ActivityHeroBirdLayer>(heroIds, number);
  }
  bool init(const std::vector<int>& heroIds, int number);

  bool onTouchBegan(engine::Touch& touch) override;
  void onTouchEnded(engine::Touch& touch) override;
  void update(float seconds) override;

  // Null before the flight.
  const engine::Node* flyer() const { return flyer_; }

 private:
  enum class State { Intro, Flying, Stopped, Caught, Fallen };

  void gamestart();
  void Jump();
  void DownSpeedAdd(int step);
  void refeshpoint();
  void addColumn(float x);
  static void randindex(std::vector<int>& rows);
  void createone(int row, float x);
  // True when the flight ends.
  bool CheckBox();
  void fallOut();
  void catchHero(engine::Node& card);
  void NetGiveItem(int heroId) const;
  engine::Action become(State state);

  std::vector<int> heroIds_;
  int number_ = 0;
  State state_ = State::Intro;
  // In points, and points a second.
  float distance_ = 0, riseUntil_ = 0, nextColumn_ = 0, speed_ = 0, fallSpeed_ = 0;
  int steps_ = 0;
  engine::Ref<engine::Node> course_, flyer_;
  engine::Ref<engine::Label> score_;
};

}  // namespace game

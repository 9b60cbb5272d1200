#pragma once

#include <random>

#include "host/desktop/tour/Tour.h"

namespace desktop {

// A player without a plan: he taps, double-taps, drags, pinches, types, waits and leaves for the background.
class RandomPlayer {
 public:
  RandomPlayer(Tour& tour, unsigned seed) : tour_(tour), dice_(seed) {}

  void makeMove();
  // Plays on until the system menu opens at a tap on the main screen, which shows that no blocker is left up,
  // and closes it. Fails the leg when that takes too long.
  void findWayHome();
  int moves() const { return moves_; }

 private:
  int below(int limit) { return std::uniform_int_distribution(0, limit - 1)(dice_); }
  engine::Point anywhere();
  // On a control, more often one in front; anywhere when there is none.
  engine::Point onControl();
  bool opensSystemMenu();

  Tour& tour_;
  std::mt19937 dice_;
  int moves_ = 0;
};

}  // namespace desktop

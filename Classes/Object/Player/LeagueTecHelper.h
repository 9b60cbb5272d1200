#pragma once

namespace game {

// Raises the player's gains by what his league has researched.
class LeagueTecHelper {
 public:
  LeagueTecHelper() = delete;

  // For a LeagueScienceType, in ten-thousandths: 10000 changes nothing.
  static int getLeagueTecUpRatio(int kind);

  static void calLevyUp(int& silver);
  static void calMoneyUp(int& silver);
  static void calExpUp(int& experience);
  // The experience that a hero gives as material.
  static void calStrongUp(int& experience);
  static void calCollectUp(int& amount);
};

}  // namespace game

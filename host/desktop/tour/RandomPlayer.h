#pragma once

#include <map>
#include <random>
#include <set>
#include <typeinfo>

#include "host/desktop/tour/Tour.h"

namespace desktop {

// A player without a plan: he taps, double-taps, drags, pinches, types, waits and leaves for the background.
// He is curious, and prefers the controls that he has tried least and those that have just appeared.
class RandomPlayer {
 public:
  RandomPlayer(Tour& tour, unsigned seed) : tour_(tour), dice_(seed) {}

  void makeMove();
  // Plays on until no pop-up is showing and the system menu opens at a tap on the main screen, which shows
  // that no blocker is left up, and closes it. He does not leave for the background meanwhile, since that
  // takes the waiting overlay down. Fails the leg when it takes too long.
  void findWayHome();
  int moves() const { return moves_; }
  // The game's classes of which he has seen a node.
  const std::set<std::string>& classesSeen() const { return classesSeen_; }

 private:
  // Controls of one kind, such as the same button in each row of a list, share a key.
  struct Control {
    engine::Weak<engine::Node> node;
    engine::Point place;
    size_t key;
  };
  enum class Role { None, Screen, Control, Cell, Building, BuildingPanel, Blocker };

  int below(int limit) { return std::uniform_int_distribution(0, limit - 1)(dice_); }
  engine::Point anywhere();
  Role roleOf(const engine::Node& node);
  void look(engine::Node& node, size_t owner, std::vector<Control>& seen);
  std::vector<Control> controlsInReach();
  // Anywhere when there is none.
  engine::Point onControl();
  double appealOf(const Control& control, const engine::Node* closeButton);
  // Drags the map or list that holds it; anywhere when that is of no use.
  engine::Point bringIntoSight(engine::Weak<engine::Node> control);
  void useFingers();
  void wait(double seconds);
  void sitOutBoot();
  bool opensSystemMenu();

  Tour& tour_;
  std::mt19937 dice_;
  int moves_ = 0;
  bool homeward_ = false;
  std::map<size_t, int> tries_;
  std::set<size_t> inReachBefore_;
  size_t lastBuilding_ = 0;
  std::map<const std::type_info*, Role> roles_;
  std::set<std::string> classesSeen_;
};

}  // namespace desktop

#pragma once

#include <functional>
#include <vector>

#include "host/desktop/tour/Tour.h"

class DBItem;

namespace engine {
class ScrollView;
}

namespace desktop {

// What every part of the scripted player does alike: finding his way, scrolling, and answering pop-ups. He
// reads the player model, as a person reads the screen, but changes it only by touch.
class Hands {
 public:
  using Matches = std::function<bool(engine::Node&)>;

  explicit Hands(Tour& tour) : tour(tour) {}

  // These tap, and wait for the server and for what opens.
  void press(engine::Point point);
  void press(const engine::Node& node);
  void press(int row) { press(tour.awaitRow(row)); }
  void press(std::string_view text) { press(tour.awaitText(text)); }
  void pressWidget(std::string_view name);

  // Sits through fights, stories, awards and notices until the screen is his again.
  void sitThrough();
  void goToCity();
  void goToMap();

  // Drags the list until such a node is in view: in the list, or in `within` where several lists move as one.
  engine::Node& seek(engine::ScrollView& list, const Matches& matches, engine::Node* within = nullptr);
  engine::Node& seekText(engine::ScrollView& list, std::string_view text);
  // The same for the frontmost list at or below `owner`, and its entry with that index.
  engine::Node& seekEntry(engine::Node& owner, int index);

  Tour& tour;

 private:
  void awaitEffect();
  bool answerPopUp();
  bool turnPage(engine::ScrollView& list, float towardsEnd);
};

template <class T>
T* shownBelow(engine::Node& root) {
  return engine::as<T>(
      engine::findShown(&root, [](engine::Node& node) { return engine::as<T>(&node) != nullptr; }));
}

// Matches the bag cell of that item.
Hands::Matches isCellOf(const DBItem& item);

// Copies, since every reply may move the records.
std::vector<DBItem> itemsIn(int bag);
int held(int attribute);

}  // namespace desktop

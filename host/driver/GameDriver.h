#pragma once

#include "engine/test/TestApp.h"

namespace game {

// The engine's driver with what it needs to know of this game: its rows and its server. The tour and the
// tests both play through it.
class GameDriver : public engine::TestApp {
 public:
  using TestApp::TestApp;

  // The frontmost shown node that was built from this row of the component table, or the frontmost such node
  // below `within`. Null when there is none; one that has scrolled out of its list does not count.
  engine::Node* withRow(int id, engine::Node* within = nullptr) const;
  // These wait for that node.
  engine::Node& awaitRow(int id);
  void tapRow(int id) { tapNode(&awaitRow(id)); }
  using TestApp::write;
  void write(int id, std::string_view text) { write(awaitRow(id), text); }
  // What the row's node says; empty when it is not shown.
  std::string textOfRow(int id) const;
  // Taps the node of row `id` that belongs to the list entry, or panel, which shows this text.
  void tapRowBeside(std::string_view text, int id);

  // Steps until every request has its reply, and the pushes that follow have arrived.
  void settle();
  // The texts of all lines logged at warning level or above.
  std::vector<std::string> warnings();
};

}  // namespace game

/*
 * Finds nodes by the component table row they were built from, and keeps the game running until
 * such a node appears or the server has answered.
 */
#include "host/driver/GameDriver.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/RowMark.h"
#include "Classes/Core/ServerLink.h"

namespace game {
namespace {

using namespace engine;

// A message needs one frame to the server and one back.
constexpr int kRoundTripSteps = 2;

}  // namespace

Node* GameDriver::withRow(int id, Node* within) const {
  return findShown(within ? within : director().running(), [id](Node& node) {
    return isFromRow(node, id) && node.isExposedAt(node.worldBox().center());
  });
}

Node& GameDriver::awaitRow(int id) {
  runUntil([&] { return withRow(id) != nullptr; }, "row " + std::to_string(id));
  return *withRow(id);
}

std::string GameDriver::textOfRow(int id) const {
  const Node* node = withRow(id);
  return node ? textOf(*node).value_or("") : "";
}

// Climbs from the text through its parents and takes the first that holds the row. The nearest one
// wins, so the control comes from the same list entry and not from a neighbour.
void GameDriver::tapRowBeside(std::string_view text, int id) {
  for (Node* around = &awaitText(text); around; around = around->parent()) {
    if (const Node* control = withRow(id, around)) return tapNode(control);
  }
  fail("there is no row " + std::to_string(id) + " beside \"" + std::string(text) + '"');
}

void GameDriver::settle() {
  const auto isQuiet = [] { return !global().serverProxy() || !global().serverProxy()->awaitsReply(); };
  do {
    runUntil(isQuiet, "the server's replies");
    // These frames let pushes arrive, but they may also send a new request, hence the second look
    // at the end of the loop.
    for (int i = 0; i < kRoundTripSteps; ++i) step();
  } while (!isQuiet());
}

std::vector<std::string> GameDriver::warnings() {
  std::vector<std::string> texts;
  for (const LogLine& line : log().lines(LogLevel::Warning)) texts.push_back(line.text);
  return texts;
}

}  // namespace game

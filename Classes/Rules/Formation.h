// The cells on which a line-up stands, and who may take one.
#pragma once

class DBBag;
class DBItem;

namespace game {

inline constexpr int kFormationRows = 3, kFormationColumns = 4;

constexpr bool isFormationCell(int row, int col) {
  return row >= 0 && row < kFormationRows && col >= 0 && col < kFormationColumns;
}

// Null for a free cell. Heroes keep theirs as a cell key.
const DBItem* heroAtCell(const DBBag& lineup, int cellKey);
// What the heroes cost together.
int leadershipOf(const DBBag& lineup);

// What keeps a card from a cell, where it would replace the hero who stands there. All forms of a hero share
// his name, and only one of them may stand in the line-up.
enum class FieldObstacle { None, SameHero, NoPlace, Leadership };
FieldObstacle fieldObstacle(const DBBag& lineup, const DBItem& card, int cellKey, int leadershipLimit);

}  // namespace game

// The cells on which a line-up stands.
#pragma once

namespace game {

inline constexpr int kFormationRows = 3, kFormationColumns = 4;

constexpr bool isFormationCell(int row, int col) {
  return row >= 0 && row < kFormationRows && col >= 0 && col < kFormationColumns;
}

}  // namespace game

// Where on the screen the cells of the game's two grids lie.
#pragma once

#include "Classes/Layers/Hero/LineupPage.h"
#include "Classes/Object/Building/HomeBuildingContainer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Formation.h"
#include "host/desktop/tour/Tour.h"

namespace desktop {

inline engine::Point centreInCity(const game::HomeBuildingContainer& grid, game::GridCell cell) {
  constexpr engine::Point kCornerToCentre{24, -24};
  return grid.toWorld(grid.getPositionByPointRowAndColInContainer(cell) + kCornerToCentre);
}

// On the board of the hero screen's line-up page.
inline engine::Point onBoard(Tour& tour, int row, int column) {
  const engine::Rect board = tour.awaitRow(game::LineupPage::kBoard).worldBox();
  return {board.x + board.width * (column + 0.5) / game::kFormationColumns,
          board.top() - board.height * (row + 0.5) / game::kFormationRows};
}

}  // namespace desktop

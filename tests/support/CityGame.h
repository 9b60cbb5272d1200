#pragma once

#include "Classes/Core/RenderHelpers.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Buildings.h"
#include "Classes/Scene/City/HomeLayer.h"
#include "Classes/Scene/City/MainLayer.h"
#include "tests/support/PlayerGame.h"

namespace game {

// The main scene with the scenario's city, after the server has run the commands on it.
class CityGame : public PlayerGame {
 public:
  // Where the scenario's buildings stand.
  static constexpr GridCell kHall{9, 14}, kLumberYard{6, 9}, kWoodStore{6, 5}, kHouse{9, 5}, kTree{10, 3},
      kGround{8, 11};

  explicit CityGame(std::initializer_list<std::string_view> commands = {}) : PlayerGame(commands) {
    setPace(Hasty);
    run(MainLayer::scene());
  }

  HomeLayer& map() { return await<HomeLayer>(); }
  HomeBuildingContainer& grid() { return *map().getHomeContainer(); }
  // Null when none has its corner there.
  template <class Building = BuildingEntity>
  Building* at(GridCell cell) {
    return grid().child<Building>(GetPlayer()->getBuildCreateIdByKey(buildingKeyAt(cell.row, cell.col)));
  }
  // On the screen, a little inside the cell's lower right corner.
  engine::Point pointOf(GridCell cell) {
    return grid().toWorld(grid().getPositionByPointRowAndColInContainer(cell) + engine::Point(40, -40));
  }
  void tapCell(GridCell cell) {
    tap(pointOf(cell));
    advance(0.3);
  }
  // The only toast since the last call; else how many there were.
  std::string toast() {
    const std::vector<std::string> toasts = takeToasts();
    return toasts.size() == 1 ? toasts.front() : std::to_string(toasts.size()) + " toasts";
  }
};

}  // namespace game

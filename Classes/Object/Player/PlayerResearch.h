#pragma once

#include <vector>

#include "DataContract.pb.h"

namespace game {

// The tent's research of raid technologies, one at a time in each branch. A technology at one of its levels
// is a row of the technology table.
class PlayerResearch {
 public:
  // The levels at which the branch's technologies stand.
  std::vector<int> getTechnologies(PlungerTecType branch) const;
  // The level that is being raised; below 1 for none.
  int getRunningResearch(PlungerTecType branch) const;
  int getResearchSecondsLeft(PlungerTecType branch) const;
  // The gold that ends the branch's research now.
  int getResearchGold(PlungerTecType branch) const;
  // Ends a research whose time is up, and answers whether there was one.
  bool checkPlungerTecUp(PlungerTecType branch);

  // Each books at once what the server will do, and sends. False, and nothing changes, when the player lacks
  // something, of which he is told, or when no research runs.
  bool CityPlungerTecUp(int technology);
  bool CityPlungerTecUpSpeed(PlungerTecType branch);
  // Half the price comes back.
  bool CityPlungerTecUpCancel(PlungerTecType branch);
};

}  // namespace game

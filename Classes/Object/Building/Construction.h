// What building anew and levelling up have in common: the costs, the builder, and the limits on numbers.
#pragma once

#include <functional>
#include <vector>

#include "Classes/Layers/City/HouseRelationDialog.h"
#include "Classes/Object/Player/PlayerCityRequests.h"

namespace game {

struct BuildCost {
  // A PlayerDataType.
  int attribute;
  int amount;
};

// The costs that a row of the building table names.
std::vector<BuildCost> costsOf(int tableId);
// The same for a new building: the gold for a house goes by how many the player has.
std::vector<BuildCost> costsOfNew(int tableId);
// When the player lacks it he is offered the rest, or told that his stores are too small.
bool affordsOrOffer(const BuildCost& cost);

// Starts the work at once with an idle builder, else after the player has agreed to pay for one. In a city
// without builders he is told, and nothing starts.
void findBuilder(HouseRelationDialog::OperatorType work, std::function<void(const BuilderFee&)> start);

// The text that names the level of the hall that allows one more building, or says that none does.
std::string unlockText(int hallLevel);

}  // namespace game

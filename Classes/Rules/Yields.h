// What one level of a building gives. Its record has two figures, which mean something else for each
// BuildType.
#pragma once

#include "Classes/Data/Table.h"

namespace game {

// Mines and lumber yards; also the silver of the hall's levies.
inline int producedItem(const buildingfuncRecord& producer) { return producer.param1; }
inline int outputPerMinute(const buildingfuncRecord& producer) { return producer.param2; }
inline int levyYield(const buildingfuncRecord& hall) { return hall.param2; }

inline int leadershipFrom(const buildingfuncRecord& camp) { return camp.param2; }
// Both in ten-thousandths. A house's figure is also the builder strength that it adds.
inline int builderRestCut(const buildingfuncRecord& house) { return house.param2; }
inline int skillDiscount(const buildingfuncRecord& drillGround) { return drillGround.param2; }
// The silver for a challenge on the ladder; a winner gets twice as much.
inline int challengeSilver(const buildingfuncRecord& arena) { return arena.param1; }
// The hours after which a shop of the black market has new goods.
inline int restockingHours(const buildingfuncRecord& market, int shop) {
  return shop == SilverMarket ? market.param1 : market.param2;
}

}  // namespace game

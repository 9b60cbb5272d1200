#pragma once

#include "DataContract.pb.h"
#include "peer/rules/Tuning.h"

namespace peer {

// For a number from a client or a table.
constexpr bool isBag(int bag) { return bag >= 0 && bag < BAGTYPECOUNT; }

inline const game::heroRecord& heroOf(const DBItem& card) {
  return rowOf(GetTable().hero, rowOf(GetTable().item, card.tableid()).linkId);
}

}  // namespace peer

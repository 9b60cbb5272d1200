#include "peer/rules/Tuning.h"

#include "peer/PlayerState.h"

namespace peer {

int constant(int id) { return rowOf(GetTable().constant, id).value; }

int vipAddition(const PlayerState& player, int counter) {
  const game::vipRecord& vip = rowOf(GetTable().vip, player.attribute(PDT_VIPLEVEL));
  for (size_t k = 0; k < std::size(vip.exDataKey); ++k) {
    if (vip.exDataKey[k] == counter) return std::max(vip.exDataAddition[k], 0);
  }
  return 0;
}

}  // namespace peer

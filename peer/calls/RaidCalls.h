#pragma once

#include "peer/PlayerLink.h"

namespace peer {

// Raids on other cities and on the practice camps, their records, and revenge.
class RaidCalls : public virtual PlayerLink {
 public:
  List_PlayerHomeFight GetAttackHomeList(Int) override;
  CityFightMsg FightHome(PlayerId targetId, const Int32Array& places) override;
  List_PlayerHomeFight HomeFightRevenge(PlayerId targetId) override;
  CityFightMsg RevengeHome(PlayerId targetId, const Int32Array& places) override;
  NET_Fight_Home_List GetFightHomeVideoInfo(Int) override;
  CityFightMsg GetFightHomeVideo(Int index) override;

 private:
  // Each gives ERR_OK, or what stands in the way. A `target` is null for an unknown id.
  ErrorCodes checkReady();
  ErrorCodes checkTarget(PlayerState* target);
  ErrorCodes checkRevenge(PlayerState* target);

  CityFightMsg raidCamp(uint64_t campId, std::span<const int> places);
  CityFightMsg raidCity(PlayerState& target, std::span<const int> places, HomeFightRecType type);
  // Nobody carries off more than his stores can take.
  void leaveWhatDoesNotFit(CityFightRecord& raid);
  // Gives the player the loot and starts his tent's cool-down.
  CityFightMsg comeHome(const CityFightRecord& raid);
};

}  // namespace peer

#pragma once

#include <functional>

#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "Classes/Layers/League/BeaconContainLayer.h"

namespace game {

// One technology of the league, with how far the donations have brought it towards its next level.
class AllianceTechInfoLayer : public engine::Node {
 public:
  bool init(const LeagueScience& science, std::function<void()> touchDonation);

 private:
  void resetLeagueScience(const LeagueScience& science);
};

// The league's funds and its technologies.
class AllianceTechLayer : public BeaconChildLayer {
 public:
  bool init(BeaconContainLayer& container) override;
  void update() override;

 private:
  void openDonation(int technologyId);

  engine::Ref<ListView> cards_;
};

}  // namespace game

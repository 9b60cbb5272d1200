#pragma once

#include <functional>

#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "Classes/Layers/League/BeaconContainLayer.h"

namespace game {

// One technology of the league, with how far the donations have brought it towards its next level.
class AllianceTechInfoLayer : public engine::Node {
 public:
  bool init(const LeagueScience& science, int leagueLevel, std::function<void()> touchDonation);

 private:
  void resetLeagueScience(const LeagueScience& science, int leagueLevel);
};

// The league's funds and its technologies.
class AllianceTechLayer : public BeaconChildLayer {
 public:
  enum Row {
    kCard = 1154,
    kIconPlace = 1155,
    kLevel = 1157,
    kDescription = 1159,
    kDonate = 1160,
    kTrough = 1162,
    kBar = 1163,
    kGround = 1184,
    kLeagueName = 1185,
    kLeagueLevel = 1186,
    kChief = 1187,
    kSilverFunds = 1188,
    kGoldFunds = 1189,
    kDonateToLeague = 1190,
    kIconGround = 1236,
    kName = 1237,
    kLevelCaption = 1238,
    kDescriptionCaption = 1239,
    kFirstLeagueCaption = 1240,
    kLastLeagueCaption = 1244,
    kEntry = 10093,
    kList = 10094,
    kTopLevelMark = 62341,
    kLeagueLimitMark = 62342,
  };

  bool init(BeaconContainLayer& container) override;
  void update() override;

 private:
  void openDonation(int technologyId);

  engine::Ref<ListView> cards_;
};

}  // namespace game

// The pages that list leagues, and what a row of them opens.
#pragma once

#include <string>
#include <vector>

#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "Classes/Layers/League/BeaconContainLayer.h"
#include "engine/ui/EditBox.h"

namespace game {

// The pop-up with all that is told of a league.
class AllianceDetailLayer : public engine::Layer {
 public:
  bool init(const LeagueInfo& league, int priority);
};

// One league in the list. A player without a league applies there, or takes his application back.
class AllianceListItemLayer : public engine::Node {
 public:
  bool init(BeaconContainLayer& container, const LeagueInfo& league, engine::Size size);

 private:
  void touchApply();

  BeaconContainLayer* container_ = nullptr;
  LeagueInfo league_;
  engine::Ref<engine::ToggleItem> apply_;
};

// A list of leagues, under the captions of its columns.
class AllianceListLayer : public engine::Node {
 public:
  enum Row {
    kEntryGround = 1111,
    kCloseDetail = 1112,
    kDetailPanel = 1113,
    kApply = 1114,
    kDetailButton = 1115,
    kDeclarationGround = 1118,
    kSearchBox = 1119,
    kFind = 1120,
    kEntryText = 1127,
    kNameBoxCaption = 1234,
    kHeader = 1248,
    kFirstColumnCaption = 1249,
    kLastColumnCaption = 1252,
    kChiefBoxCaption = 1253,
    kFirstDetailCaption = 1260,
    kLastDetailCaption = 1265,
    kDeclaration = 1304,
    kEntry = 10090,
    kRankingList = 10091,
    kSearchList = 10092,
    kDetailName = 10096,
    kDetailLevel = 10097,
    kDetailRank = 10098,
    kDetailChief = 10099,
    kDetailMembers = 10100,
    kNoLeagues = 62305,
    kSearchAdvice = 62306,
    kNothingFound = 62343,
  };

  // Builds it into the page, at the point and in the size of that row.
  static AllianceListLayer* addTo(BeaconChildLayer& page, BeaconContainLayer& container, int row);
  bool init(BeaconContainLayer& container, engine::Size size);

  void loadData(std::vector<LeagueInfo> leagues);
  // What an empty list shows: one of the hints above.
  void setEmptyHint(int row);

 private:
  std::vector<LeagueInfo> leagues_;
  engine::Ref<ListView> list_;
  engine::Ref<engine::Node> emptyHint_;
};

// All leagues, by rank.
class AllianceRangeLayer : public BeaconChildLayer {
 public:
  bool init(BeaconContainLayer& container) override;
  void update() override;

 private:
  AllianceListLayer* list_ = nullptr;
};

// The leagues whose name, or whose chief's, holds what the player has typed.
class AllianceFindLayer : public BeaconChildLayer {
 public:
  bool init(BeaconContainLayer& container) override;
  void update() override;

 private:
  void touchFind();

  AllianceListLayer* list_ = nullptr;
  engine::Ref<engine::EditBox> nameBox_, chiefBox_;
  // As last searched for.
  std::string name_, chief_;
};

}  // namespace game

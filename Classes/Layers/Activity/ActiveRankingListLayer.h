#pragma once

#include <vector>

#include "Classes/Layers/Common/Toolkit/LayoutLayer.h"
#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "DataContract.pb.h"

namespace game {

struct RankingButtonUnit {
  // A RankType.
  int type;
  int normalIconId;
  int selectedIconId;
  // Set once the list's award has been claimed.
  int awardFlag;
  int titleTextId;
};

// One line of a ranking.
class ActiveRankingListItemLayer : public engine::Layer {
 public:
  static engine::Ref<ActiveRankingListItemLayer> create() {
    return engine::make<ActiveRankingListItemLayer>();
  }
  // `change` is the number of places gained.
  void loadData(int rank, int64_t value, std::string_view name, int64_t change, bool isNew, bool isSelf);
};

// The rankings that the model holds, one for each tab, with the player's own place and its daily award.
class ActiveRankingListLayer : public engine::Layer {
 public:
  static engine::Ref<ActiveRankingListLayer> create() { return engine::make<ActiveRankingListLayer>(); }
  // Give it its priority first.
  void loadData();

  // -1 for a type without a list.
  static int GetReceiveRankAwardExFlag(int type);

 private:
  void initCell();
  void fillTab(engine::Node& entry, const RankingButtonUnit& tab) const;
  void fillRow(engine::Node& entry, const PlayerRankData& row) const;
  void OnRankingBtnClick(const RankingButtonUnit& tab);
  void showList();
  void OnReceiveAwardClick();
  void UpdateCircleTipsNode();
  bool isClaimable(int type) const;

  engine::Ref<LayoutLayer> layout_;
  engine::Ref<ListView> tabList_, rowList_;
  std::vector<RankingButtonUnit> tabs_;
  int selectedType_ = RT_LEVEL;
  // A copy of the selected list.
  RankValue shown_;
};

}  // namespace game

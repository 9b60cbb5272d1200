#pragma once

#include "Classes/Object/Building/BuildingEntity.h"
#include "Classes/Object/Player/PlayerCityRequests.h"

namespace game {

// The tavern, where heroes are drawn by lot: one, ten, or one at the feast that is held at certain hours.
class WineHouseBuilding : public BuildingEntity, public WineListener {
 public:
  // The first and the last hour of the day at which a feast is served.
  struct Hours {
    int first, last;
  };

  bool init(const BuildingEntityData& data);

  void openBuildNodeUI() override;
  void refreshFrame(BuildCommonFrameLayer& frame) override;
  void update(float) override;

  void ControlButtonCallBackWineLottery_1();
  void ControlButtonCallBackWineLottery_10();
  void ControlButtonCallBackActivityLottory();
  void wineSuccess(const AwardList& awards) override;

  // Nothing for a feast that is served all day, or for less than two hours.
  static std::optional<Hours> _getActivityLottoryTime(int activityId);

 private:
  void updatePoPo();
  void _updateActivityLottory();
  void showFeast(engine::Node& content, int activityId);
  void showPrices();
  void _updatePurpleCnt();

  engine::Ref<engine::Node> bubble_;
  int bubbleActivity_ = -1;
};

}  // namespace game

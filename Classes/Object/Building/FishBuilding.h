#pragma once

#include "Classes/Object/Building/BuildingEntity.h"
#include "Classes/Object/Player/PlayerCityRequests.h"

namespace game {

// The pond: a lottery with three kinds of cast, each of which is free again after some hours.
class FishBuilding : public BuildingEntity, public FishListener {
 public:
  enum Row {
    kAnglerPlace = 962,
    kCastSilver = 977,
    kCastGold = 980,
    kCastNet = 983,
    kTime = 989,
    kTimeCaption = 990,
    kFreeNow = 991
  };

  bool init(const BuildingEntityData& data);

  void openBuildNodeUI() override;
  void refreshFrame(BuildCommonFrameLayer& frame) override;
  // `kind` is FishSilver, FishGold or FishNet.
  void fish(int kind);
  void fishSuccess(const std::vector<int>& itemIds, int kind) override { showFishEffect(itemIds); }
  void update(float) override;

 private:
  void showFishEffect(const std::vector<int>& itemIds);
  void showAngler(bool pulling);
  void showAffordableCasts() const;
};

}  // namespace game

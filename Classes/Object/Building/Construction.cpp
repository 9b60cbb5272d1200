/*
 * Works out what building costs, checks that the player can pay, and finds a builder for the work,
 * offering to buy what is missing or to pay for an earlier start.
 */
#include "Classes/Object/Building/Construction.h"

#include "Classes/Core/SceneTags.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/City/HomeLayerHelper.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"

namespace game {

std::vector<BuildCost> costsOf(int tableId) {
  const buildingRecord& row = GetTable().building.row(tableId);
  std::vector<BuildCost> costs;
  for (size_t k = 0; k < row.costType.size(); ++k) {
    // A negative type marks an empty cost slot.
    if (row.costType[k] >= 0) costs.push_back({row.costType[k], row.costAmount[k]});
  }
  return costs;
}

std::vector<BuildCost> costsOfNew(int tableId) {
  std::vector<BuildCost> costs = costsOf(tableId);
  if (GetTable().building.row(tableId).buildType != BT_HOMES) return costs;
  for (BuildCost& cost : costs) {
    // For homes only the gold amount is replaced by the player's own figure; other costs stay as
    // in the table.
    if (cost.attribute == PDT_GOLD) cost.amount = GetPlayer()->getCreateBuildNeedGoldCount(tableId);
  }
  return costs;
}

bool affordsOrOffer(const BuildCost& cost) {
  // Comes before the offer, since buying would not help when the stores cannot hold the amount.
  // With 320 held of 500 needed, the offer below is for 180.
  if (exceedsStorage(cost.attribute, cost.amount)) {
    HomeLayerHelper::notifyResourcesLimit(cost.attribute);
    return false;
  }
  const int held = GetPlayer()->GetAttribute(cost.attribute);
  if (held >= cost.amount) return true;
  HomeLayerHelper::notifyBuyNeedResource(cost.attribute, saturate(int64_t{cost.amount} - held));
  return false;
}

void findBuilder(HouseRelationDialog::OperatorType work, std::function<void(const BuilderFee&)> start) {
  // `start` runs at once and without a fee if a builder is idle; with no house at all it is not
  // called.
  if (GetPlayer()->getIdleHouseBuilding()) return start({});
  const DBBuild* house = GetPlayer()->getMinCDTimeHouseBuilding();
  if (!house) return toast(localText("homelayer_build_not_exit"));
  const auto dialog = HouseRelationDialog::create(work, house, ConfirmDialog::kLatestPriority);
  // Keeps the house's id, not its pointer, for the time the question is open. The full price is
  // fixed when the dialog is made, the discounted one is worked out at the tap.
  dialog->setOkCallback([start = std::move(start), houseId = house->createid(),
                         price = GetPlayer()->getResetCDGold(house, false)](bool favour) {
    const GamePlayer& player = *GetPlayer();
    // The builder may have finished his rest while the question was open.
    if (player.getIdleHouseBuilding()) return start({});
    const int gold = favour ? player.getResetCDGold(player.GetBuildingByCreateId(houseId), true) : price;
    start({.payGold = true, .useDiscount = favour, .gold = gold});
  });
  showOnScene(dialog, scene_z::kQuestion);
}

std::string unlockText(int hallLevel) {
  // A negative level means that no hall level would help, because the number of buildings is at
  // its limit.
  if (hallLevel < 0) return localText("homelayer_build_count_limit");
  return formatText("%s%d%s", localText("homelayer_unlock_build_need"), hallLevel,
                    localText("homelayer_level"));
}

}  // namespace game

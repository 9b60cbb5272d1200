/*
 * Shows the black market's frames: the main one, the level-up one that compares restocking hours
 * of two shops, and the one with the goods. Two file-level objects register the class for its
 * building type and bind three handler names to its methods. Confirming a level-up goes straight
 * to buildLevelUp of the base class.
 */
#include "Classes/Object/Building/BlackMarketBuilding.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/City/BlackMarketLayer.h"
#include "Classes/Object/Building/BuildingEntityFactory.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Yields.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

enum Row {
  kDescription = 532,
  kLevelUp = 641,
  kPicture = 642,
  kFirstShopHours = 645,
  kSecondShopHours = 646,
  kConfirm = 647,
  kShowGoods = 648,
  kFirstShopGround = 804,
  kSecondShopGround = 805,
};
enum Text { kTextFirstShopHours = 1685, kTextSecondShopHours = 1686 };

const BuildingClass<BlackMarketBuilding> kind{BT_BLACKMARKET};
const Handlers<BlackMarketBuilding> handlers{
    {"BlackMarketBuilding::ControlButtonCallBackBlackMarketShowItems",
     &BlackMarketBuilding::ControlButtonCallBackBlackMarketShowItems},
    {"BlackMarketBuilding::ControlButtonCallBackBlackMarketLvlUp", &BlackMarketBuilding::levelupBuildUI},
    {"BlackMarketBuilding::ControlButtonCallBackBlackMarketLvlUpConfirm",
     &BlackMarketBuilding::buildLevelUp}};

}  // namespace

bool BlackMarketBuilding::init(const BuildingEntityData& data) {
  // The base must run first, because record() looks up the table id that it stores. A row of
  // another building type is refused.
  return BuildingEntity::init(data) && record().buildType == BT_BLACKMARKET;
}

void BlackMarketBuilding::openBuildNodeUI() {
  const BuildingFrame frame = openInfoFrame();
  if (!frame) return;
  frame.addPicture(kPicture);
  frame.addDescription(kDescription);
  frame.addLevelUpButton(kLevelUp);
  frame.add(kShowGoods);
}

void BlackMarketBuilding::levelupBuildUI() {
  const BuildingFrame frame = openLevelUpFrame();
  if (!frame) return;
  frame.addPicture(kPicture);
  // function() is the row of the present level, while the frame was opened with the next level's
  // table id, so the text gets the hours before and after.
  frame.addText(kFirstShopHours, kTextFirstShopHours, restockingHours(function(), SilverMarket),
                restockingHours(frame.function(), SilverMarket));
  frame.addText(kSecondShopHours, kTextSecondShopHours, restockingHours(function(), GoldMarket),
                restockingHours(frame.function(), GoldMarket));
  frame.add(kConfirm);
}

void BlackMarketBuilding::ControlButtonCallBackBlackMarketShowItems() {
  const BuildingFrame frame = openSubFrame({kFirstShopGround, kSecondShopGround});
  if (!frame) return;
  // openSubFrame does not post this itself, unlike openInfoFrame.
  engine::notices().post(notice::kGuideClose);
  // Null when the building has left the city; the frame then stays without a page.
  if (const DBBuild* market = GetPlayer()->GetBuildingByCreateId(createId()))
    frame.addPage(BlackMarketLayer::create(*market, frame.priority()));
}

}  // namespace game

/*
 * Opens the beacon's info frame and, from its two buttons, the league's page or the league's shop.
 * Each page is created with the priority of the frame that will hold it, so the frame has to be
 * open first. A frame that does not open ends the method there.
 */
#include "Classes/Object/Building/BeaconBuilding.h"

#include "Classes/Core/Toast.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/League/AllianceShopLayer.h"
#include "Classes/Layers/League/BeaconContainLayer.h"
#include "Classes/Layers/League/BeaconMainLayer.h"
#include "Classes/Object/Building/BuildingEntityFactory.h"
#include "Classes/Object/Player/GamePlayer.h"

namespace game {
namespace {

constexpr int kTextNoLeague = 1547;

const BuildingClass<BeaconBuilding> kind{BT_BEACON};
const Handlers<BeaconBuilding> handlers{
    {"BeaconBuilding::ControlButtonCallBackAlliance", &BeaconBuilding::ControlButtonCallBackAlliance},
    {"BeaconBuilding::ControlButtonCallBackAllianceShop",
     &BeaconBuilding::ControlButtonCallBackAllianceShop}};

}  // namespace

void BeaconBuilding::openBuildNodeUI() {
  const BuildingFrame frame = openInfoFrame();
  if (!frame) return;
  const auto page = BeaconMainLayer::create(GetPlayer()->GetBuildingByCreateId(createId()), frame.priority());
  // Without a page the buttons are not added either.
  if (!page) return;
  // The effect goes on the page's own picture, so the page must exist before it.
  _addEffectOnBuildingImage(page->child<engine::Sprite>(BeaconMainLayer::kPictureTag), record().resId);
  frame.addPage(page);
  frame.add(kLeagueButton);
  frame.add(kShopButton);
}

void BeaconBuilding::ControlButtonCallBackAlliance() {
  // The frame is tested in the condition, and the page is created only once it has opened.
  if (const BuildingFrame frame = openSubFrame({kLeagueTitle}))
    frame.addPage(BeaconContainLayer::create(frame.priority()));
}

void BeaconBuilding::ControlButtonCallBackAllianceShop() {
  // A league id below 1 counts as no league. The player then gets a message and the shop's frame
  // is not opened.
  if (GetPlayer()->GetLeagueId() < 1) return toast(kTextNoLeague);
  if (const BuildingFrame frame = openSubFrame({kAlcove, kShopGround}))
    frame.addPage(AllianceShopLayer::create(frame.priority()));
}

}  // namespace game

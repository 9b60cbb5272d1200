// Raids: the map, the placement, the fight and its result; the records with replay and revenge.
#include "Classes/Layers/Social/SocialNetworkLayer.h"
#include "Classes/Object/Building/InvaderPlungerBuilding.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Scene/City/HomeLayer.h"
#include "Classes/Scene/City/MainLayer.h"
#include "Classes/Scene/Plunder/FlunderSelectHeroLayer.h"
#include "Classes/Scene/Plunder/PlunderFightLayer.h"
#include "Classes/Scene/Plunder/PlunderFightResultLayer.h"
#include "Classes/Scene/Plunder/PlunderLayer.h"
#include "host/desktop/tour/Tour.h"

namespace desktop {
namespace {

using namespace engine;
using namespace game;

void openMap(Tour& tour, Tour::Commands commands) {
  tour.enterGame(commands);
  const Node& grid = *tour.await<HomeLayer>().getHomeContainer();
  tour.tapNode(grid.child(GetPlayer()->getFirstBuildCreateIdByType(BT_TENT)));
  tour.advance(0.5);
  tour.choose("进入");
  tour.tapRow(InvaderPlungerBuilding::kPlunder);
  tour.await<PlunderLayer>();
  tour.settle();
}

// Onto the ring's left side.
void placeHero(Tour& tour, int slot, int row) {
  const Node& field = *tour.await<PlunderFightLayer>().battlefieldNode();
  const Node& icon =
      *tour.named("hero_select_panel_" + std::to_string(slot / 4 + 1))->children().at(slot % 4);
  tour.drag(icon.worldBox().center(),
            field.toWorld(FlunderSelectHeroLayer::getCellOrigin(row, 0) + Point(48, 0)));
  tour.advance(0.6);
}

void awaitResult(Tour& tour) {
  for (int second = 0; second < 900 && !tour.find<PlunderFightResultLayer>(); ++second) {
    tour.advance(1);
    if (Widget* skip = tour.named("skip_button"); skip && skip->isBright()) tour.tapNode(skip);
  }
  tour.await<PlunderFightResultLayer>();
}

void goHome(Tour& tour) {
  tour.tapWidget("ok_button");
  tour.await<HomeLayer>();
  tour.settle();
}

void raid(Tour& tour) {
  openMap(tour, {"attribute PDT_WOOD 0"});
  tour.stop("map", "换一批");
  tour.tapWidget("Panel_2");
  tour.stop("placing", "开战");
  const int rows[] = {9, 7, 11, 5, 13};
  for (int slot = 0; slot < 5; ++slot) placeHero(tour, slot, rows[slot]);
  tour.stop("placed", "开战");
  tour.tapText("开战");
  tour.awaitText("第1回合");
  const auto& loot = *as<LabelWidget>(tour.named("wood_resource_label"));
  for (int second = 0; second < 300 && loot.text().size() < 3; ++second) tour.advance(1);
  tour.snapshot("looting");
  awaitResult(tour);
  const std::string taken = loot.text();
  tour.stop("result", "回城");
  goHome(tour);
  tour.require(std::to_string(GetPlayer()->GetAttribute(PDT_WOOD)) == taken,
               "the counted loot has come home");
}

void camps(Tour& tour) {
  openMap(tour, {"raze", "building 5 9 14", "building 124 13 23", "slot 13 23 HFPVE_BE_WIN_1 1",
                 "slot 13 23 HFPVE_STAR_1 3", "slot 13 23 HFPVE_BE_WIN_2 1", "slot 13 23 HFPVE_STAR_2 2",
                 "attribute PDT_WOOD 0", "attribute PDT_STONE 0"});
  tour.stop("map", "黑山大营");
  tour.require(!tour.withText("白波贼营") && !tour.named("next_button"), "later camps are hidden");
  tour.tapWidget("Panel_3");
  tour.await<FlunderSelectHeroLayer>();
  tour.advance(61);
  tour.require(tour.find<PlunderLayer>(), "a minute without a hero ends the raid");
}

void records(Tour& tour) {
  tour.enterGame({"raided 5000000001 关西华雄", "slot 6 23 HF_EDF_SHIELD 2000000000"});
  tour.tapRow(MainLayer::kSocialButton);
  tour.advance(0.4);
  tour.tapRow(SocialNetworkLayer::kRaidsTab);
  tour.settle();
  tour.stop("list", "大贤良师");
  tour.tapText("复仇");
  tour.tapText("确定");
  placeHero(tour, 0, 9);
  tour.require(GetPlayer()->getShieldTime() == 0, "revenge ends the shield");
  tour.tapText("开战");
  tour.stop("some-left-behind", "还有4名武将没有布阵，就此开战吗？");
  tour.tapText("确定");
  awaitResult(tour);
  tour.stop("revenge", "回城");
  goHome(tour);
  tour.stop("avenged", "你回击了");
  tour.tapText("回放");
  awaitResult(tour);
  goHome(tour);
}

void noRecords(Tour& tour) {
  tour.enterGame({"exdata CityDefenseCount 0", "reply GetFightHomeVideoInfo Error: ERR_OK"});
  tour.tapRow(MainLayer::kSocialButton);
  tour.advance(0.4);
  tour.tapRow(SocialNetworkLayer::kRaidsTab);
  tour.stop("hint", "城池安宁，还没有战报");
}

const EnlistLeg raidLeg{{"raid", raid}};
const EnlistLeg campsLeg{{"raid-camps", camps}};
const EnlistLeg recordsLeg{{"raid-records", records}};
const EnlistLeg noRecordsLeg{{"raid-no-records", noRecords}};

}  // namespace
}  // namespace desktop

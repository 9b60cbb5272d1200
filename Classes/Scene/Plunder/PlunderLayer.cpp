/*
 * Shows a map with a panel for each raid target and pushes a fight scene for the one clicked.
 * loadHomeList puts up a fresh map with hidden panels, then asks for targets; the reply runs
 * resetHomeList, which pairs target and panel by index and has showTarget reveal those that
 * qualify. In practice mode the map and panel count differ, the next button is hidden, and tent
 * slots decide which camps are open and what stars they show.
 */
#include "Classes/Scene/Plunder/PlunderLayer.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Layers/Common/Maps/BuildingPicture.h"
#include "Classes/Layers/Common/Maps/MapScene.h"
#include "Classes/Layers/Common/Toolkit/Reply.h"
#include "Classes/Layers/Guide/YindaoLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/PlayerFights.h"
#include "Classes/Rules/Buildings.h"
#include "Classes/Rules/Raids.h"
#include "Classes/Scene/Plunder/PlunderFightLayer.h"
#include "Classes/Scene/Plunder/RaidWidgets.h"
#include "engine/base/Notices.h"
#include "engine/base/PropertyList.h"
#include "engine/scene/Director.h"

namespace game {
namespace {

using namespace engine;

constexpr int kMapZ = -1;
constexpr int kNoHall = -1;

// Empty when no map is listed.
std::string drawMap() {
  const auto config = Property::read("ui/layers/PlunderLayer/plunder_map_config.plist");
  // Also keeps the modulus below from being zero. With 4 maps, a draw of 10 takes the map at index
  // 2.
  if (!config || (*config)["maps"].items().empty()) return {};
  const std::vector<Property>& maps = (*config)["maps"].items();
  return maps[lrand48() % maps.size()].text();
}

int getHomeBuildId(const One_PlayerHomeFight& target) {
  for (const DBBuild& building : target.homedata().citydata().buildings()) {
    if (buildTypeOf(building) == BT_BASE) return building.id();
  }
  return kNoHall;
}

// Without a tent each slot reads as 0, which means no camp won and no stars.
int tentSlot(int slot) {
  const DBBuild* tent = GetPlayer()->getBuildByType(BT_TENT);
  return tent ? saturate(slotOf(*tent, slot)) : 0;
}

void hide(Widget& panel, std::string_view name) {
  if (Widget* widget = panel.find(name)) widget->setVisible(false);
}

// A camp has stars in the place of a lord's points.
void showCampStars(Widget& panel, int stars) {
  hide(panel, "ImageView_450");
  hide(panel, "cup_label");
  // An unbeaten camp loses the stars' background as well. With 2 stars, images 1 and 2 get the won
  // picture and image 3 the lost one.
  if (stars < 1) return hide(panel, "ImageView_StarBK");
  for (int star = 1; star <= kRaidStars; ++star) {
    if (auto* image = panel.find<ImageWidget>("ImageView_Star" + std::to_string(star)))
      image->setPicture(raidStarPicture(star <= stars));
  }
}

}  // namespace

Ref<Scene> PlunderLayer::scene() {
  const auto scene = MapScene::create();
  scene->add(create());
  return scene;
}

bool PlunderLayer::init() {
  Layer::init();
  layout_ = LayoutLayer::create("ui/layers/PlunderLayer/plunder_layer.json");
  add(layout_);
  layout_->onClick("back_button", [] { director().pop(); });
  layout_->onClick("next_button", [this] { loadHomeList(); });
  layout_->widget("next_button").setVisible(!isPractisingRaids());
  // Needs layout_ in place, since showMap hangs the map on its root.
  loadHomeList();
  notices().observe(this, notice::kStateRead, [this] { showPoints(); });
  // Asks again only if no targets have arrived, so a new sign-in does not change a map already
  // filled.
  notices().observe(this, notice::kSignedInAgain, [this] {
    if (targets_.empty()) loadHomeList();
  });
  return true;
}

void PlunderLayer::onEnter() {
  Layer::onEnter();
  showPoints();
}

void PlunderLayer::showPoints() {
  if (auto* points = layout_->find<LabelWidget>("cup_label"))
    points->setText(std::to_string(GetPlayer()->GetExData(HomeFightPoint)));
}

void PlunderLayer::loadHomeList() {
  if (isPractisingRaids())
    showMap("ui/layers/PlunderLayer/lueduo_PVE.json", kRaidCamps);
  else
    showMap(drawMap(), kRaidTargets);
  PlayerFights::GetAttackHomeList(onReply(this, [this](const List_PlayerHomeFight& reply) {
    // On an error targets_ keeps the earlier list, and resetHomeList below puts those targets on
    // the new map.
    if (reply.error() == ERR_OK) {
      targets_.assign(reply.playerlist().begin(), reply.playerlist().end());
      notices().post(notice::kGuideShow);
    }
    resetHomeList();
  }));
}

void PlunderLayer::showMap(std::string_view file, int panelCount) {
  if (map_) map_->remove();
  // The old panels belong to the map just removed. If the new file can't be loaded, the list stays
  // empty and resetHomeList has nothing to fill.
  panels_.clear();
  map_ = createWidgetFromJsonFile(file);
  if (!map_ || !layout_->root()) return;
  layout_->root()->add(map_, kMapZ);
  for (int number = 1; number <= panelCount; ++number) {
    Widget* panel = map_->find("Panel_" + std::to_string(number));
    // Stopping at the first gap keeps panels_[i] equal to Panel_(i+1): a map with panels 1, 2 and
    // 4 yields two entries.
    if (!panel) return;
    panel->add(createWidgetFromJsonFile("ui/layers/PlunderLayer/plunder_building_button.json"));
    panel->setVisible(false);
    panels_.emplace_back(panel);
  }
}

void PlunderLayer::resetHomeList() {
  for (int index = 0; index < std::min(std::ssize(panels_), std::ssize(targets_)); ++index) {
    const int hallId = getHomeBuildId(targets_[index]);
    // A target without a main hall leaves its panel hidden; later targets do not move up, so both
    // lists keep the same index.
    if (hallId == kNoHall) continue;
    Widget& panel = *panels_[index];
    if (isPractisingRaids()) {
      // The first camp is open from the start, and each later one once the camp before it is won:
      // index 2 reads HFPVE_BE_WIN_1 + 1. The slots of each kind must therefore be consecutive.
      if (index > 0 && tentSlot(HFPVE_BE_WIN_1 + index - 1) != 1) continue;
      showCampStars(panel, tentSlot(HFPVE_STAR_1 + index));
    } else {
      hide(panel, "ImageView_StarBK");
    }
    showTarget(panel, index, hallId);
  }
}

void PlunderLayer::showTarget(Widget& panel, int index, int hallId) {
  const One_PlayerHomeFight& target = targets_[index];
  panel.setVisible(true);
  if (auto* hall = panel.find<ImageWidget>("build_image")) hall->setPicture(buildingPicture(hallId));
  // The handler keeps the index, not the target, so the click uses whatever targets_ holds by
  // then.
  if (Widget* button = panel.find("Button")) button->onClick([this, index] { onBuildClick(index); });
  setLabelIn(panel, "name_label", target.name());
  setLabelIn(panel, "wood_label", target.wood());
  setLabelIn(panel, "stone_label", target.stone());
  setLabelIn(panel, "level_label", target.level());
  setLabelIn(panel, "cup_label", target.point());
}

void PlunderLayer::onBuildClick(int index) {
  // A later reply may have brought a shorter list since the handler was set.
  if (index >= std::ssize(targets_)) return;
  const auto scene = MapScene::create();
  scene->add(PlunderFightLayer::createWithHomeInfo(&targets_[index], PlunderFightLayer::kRaid));
  NextYindao(scene);
  director().push(scene);
}

}  // namespace game

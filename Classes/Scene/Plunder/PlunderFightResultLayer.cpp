/*
 * Builds the modal screen that ends a raid from one CityFightMsg. init fills a panel for each side
 * through showSide, draws the stars and makes the button return to the root scene. The message is
 * read only during init, and the button's handler keeps nothing of it.
 */
#include "Classes/Scene/Plunder/PlunderFightResultLayer.h"

#include "Classes/Layers/Common/Items/FacePanel.h"
#include "Classes/Layers/Common/Toolkit/LayoutLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Scene/Plunder/RaidWidgets.h"
#include "engine/scene/Director.h"

namespace game {
namespace {

using namespace engine;

constexpr int kPriority = -2;

struct Side {
  int faceId;
  std::string name;
  int wood, stone, points;
};

void showSide(Widget& panel, const Side& side) {
  if (Widget* head = panel.find("head_panel")) showFaceIn(*head, side.faceId);
  setLabelIn(panel, "name_label", side.name);
  setLabelIn(panel, "wood_number_label", side.wood);
  setLabelIn(panel, "stone_number_label", side.stone);
  // Only a gain gets a plus: 12 gives "+12", 0 gives "0", and -5 keeps its own minus.
  setLabelIn(panel, "cup_label", (side.points > 0 ? "+" : "") + std::to_string(side.points));
}

// Lays out the won stars first, then the lost ones, each shifted by its picture's width: 0, 40 and
// 80 for a width of 40. A picture that can't be created leaves its place empty.
void showStars(Widget& panel, int won) {
  for (int star = 0; star < kRaidStars; ++star) {
    if (const auto sprite = Sprite::create(raidStarPicture(star < won)))
      addAt(panel, sprite, {star * sprite->size().width, 0}, {0, 0});
  }
}

}  // namespace

bool PlunderFightResultLayer::init(const CityFightMsg* msg) {
  Layer::init();
  makeModal(*this, kPriority);
  const CityFightRecord& raid = msg->fightdata();
  const auto layout = LayoutLayer::create("ui/layers/FightResultLayer/plunder_result_layer.json");
  add(layout);
  showSide(layout->widget("defence_panel"), {raid.defence_faceid(), raid.defence_name(), raid.canwood(),
                                             raid.canstone(), raid.defence_point()});
  showSide(layout->widget("attack_panel"),
           {raid.attack_faceid(), raid.attack_name(), raid.nowwood(), raid.nowstone(), raid.attack_point()});
  showStars(layout->widget("stars_panel"), raid.video().starvalue());
  layout->onClick("ok_button", [] { director().popToRoot(); });
  return true;
}

}  // namespace game

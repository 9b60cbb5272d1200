/*
 * Turns the player's progress into a row of buttons. `openAdvice` pairs a picture with a handler
 * for each piece of advice that applies, and `init` loads the layout, widens it when the row does
 * not fit and places the buttons. The handlers are static: they enter the main layer first and
 * then queue the opening of the wanted screen on a node of the scene that is on top by then, so
 * they need nothing from this layer.
 */
#include "Classes/Scene/Fight/FightFailGuideLayer.h"

#include "Classes/Core/Hooks/City.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Layers/Common/Toolkit/LayerManager.h"
#include "Classes/Layers/Common/Toolkit/LayoutLayer.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Layers/Hero/GroupLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/FixedIds.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Widgets.h"

namespace game {
namespace {

using namespace engine;

constexpr char kFolder[] = "ui/layers/FightResultLayer/";
// The width that each button takes up in the row, and so the distance between the centres of
// neighbours.
constexpr float kButtonRoom = 120;
constexpr Outline kTitleOutline{{95, 33, 15}, 3};

// `picture` serves as the button's name and as the stem of two files: "choujiang" gives
// "choujiang.png" and, while pressed, "choujiang2.png".
struct Advice {
  std::string picture;
  void (*follow)();
};

// The order here is the order on screen, from left to right. The last entry has no condition, so
// the list is never empty.
std::vector<Advice> openAdvice() {
  const GamePlayer& player = *GetPlayer();
  const auto owns = [&](int type) {
    // A number of 0 already stands for a building; only a negative one means that there is none.
    return player.Islookhome() && player.getFirstBuildCreateIdByType(type) >= 0;
  };
  std::vector<Advice> advice;
  if (player.hasExFlag(ex_flag::kStrengtheningUnlocked))
    advice.push_back({"qianghua", FightFailGuideLayer::onWuJiangClick});
  if (owns(BT_SMITHY)) advice.push_back({"zhuangbei", FightFailGuideLayer::onZhuangBeiClick});
  if (owns(BT_PUB)) advice.push_back({"choujiang", FightFailGuideLayer::onChouJiangClick});
  advice.push_back({"zhenxing", FightFailGuideLayer::onZhenXingClick});
  return advice;
}

void widen(Widget& widget, float more) { widget.setSize({widget.size().width + more, widget.size().height}); }

// `open` runs once the main scene does, if that has a child with this tag.
void leaveFor(int tag, std::function<void()> open) {
  // Must come before the lookup, which is meant to search the scene that this call brings up. If
  // there is no such scene or child, `open` is dropped.
  LayerManager::EnterMainLayer();
  const Scene* scene = director().top();
  if (Node* target = scene ? scene->child(tag) : nullptr) target->run(act::call(std::move(open)));
}

void leaveForHeroes(GamePlayer::HeroPage page) {
  leaveFor(scene_tag::kMainLayer, [page] {
    hook::showGroup();
    // Stored before the refresh, so that the refresh finds the new page in place.
    GetPlayer()->heroPage = page;
    refresh_group(true);
  });
}

}  // namespace

bool FightFailGuideLayer::init() {
  Layer::init();
  const auto layout = LayoutLayer::create("ui/layers/FightResultLayer/fight_fail_guide_layer.json");
  add(layout);
  auto& title = layout->widget<LabelWidget>("title_label");
  Widget& panel = layout->widget("root_panel");
  Widget& buttons = layout->widget("button_panel");
  title.setOutline(kTitleOutline);

  const std::vector<Advice> advice = openAdvice();
  const float needed = kButtonRoom * static_cast<float>(advice.size());
  // Four buttons need 480. In a button panel 400 wide the excess is 80: both panels grow by 80,
  // the title moves 40 to the right and the root panel 40 to the left, which shares the growth
  // between both sides. A row that fits changes nothing.
  if (const float excess = needed - buttons.size().width; excess > 0) {
    widen(panel, excess);
    widen(buttons, excess);
    title.setX(title.position().x + excess / 2);
    panel.setX(panel.position().x - excess / 2);
  }
  // The centre of the first button. Three buttons need 360, so it lies 120 left of the middle and
  // the others follow at 0 and +120.
  Point place = buttons.size().center() - Point((needed - kButtonRoom) / 2, 0);
  for (const Advice& each : advice) {
    const auto button = ButtonWidget::create();
    button->setName(each.picture);
    button->setPicture(kFolder + each.picture + ".png");
    button->setPressedPicture(pictures().get(kFolder + each.picture + "2.png"));
    button->onClick(each.follow);
    addAt(buttons, button, place);
    place.x += kButtonRoom;
  }
  // Measured last, because the widening above changes both the size and the place of the panel.
  panelRect_ = panel.worldBox();
  return true;
}

void FightFailGuideLayer::onWuJiangClick() { leaveForHeroes(GamePlayer::kStrengthenPage); }

void FightFailGuideLayer::onZhenXingClick() { leaveForHeroes(GamePlayer::kLineupPage); }

void FightFailGuideLayer::onZhuangBeiClick() {
  leaveFor(scene_tag::kCityMap, [] { hook::openBuildNodeSpecialUI(BT_SMITHY); });
}

void FightFailGuideLayer::onChouJiangClick() {
  leaveFor(scene_tag::kCityMap, [] { hook::openBuildNodeUIByType(BT_PUB); });
}

}  // namespace game

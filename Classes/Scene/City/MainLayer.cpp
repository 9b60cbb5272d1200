#include "Classes/Scene/City/MainLayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Layers/Common/MapScene.h"
#include "Classes/Layers/Common/Rows.h"
#include "Classes/Layers/Common/ValueLayer.h"
#include "Classes/Layers/Login/MenuCreator.h"
#include "analytics/Analytics.h"

namespace game {
namespace {

using namespace engine;

enum Row { kMenuButton = 311, kPortraitFrame = 331, kCityView = 5400 };
enum Tag { kPortraitTag = 18, kMenuButtonTag = 10017 };
constexpr int kMainLayerZ = 3;
constexpr int kButtonPriority = -7500;

const Handlers<MainLayer> handlers{
    {"MainLayer::ControlButtonCallBackMenu", &MainLayer::ControlButtonCallBackMenu}};

const FillHooks fill([] {
  hook::createMainScene = &MainLayer::scene;
  hook::claimMainPage = &MainLayer::set_now_tag;
  hook::closeMainPage = &MainLayer::Close_Layer;
});

}  // namespace

Ref<Scene> MainLayer::scene() {
  const auto scene = MapScene::create();
  scene->add(create(), kMainLayerZ, scene_tag::kMainLayer);
  scene->add(ValueLayer::create(), scene_z::kResourceBar, scene_tag::kResourceBar);
  return scene;
}

bool MainLayer::init() {
  Layer::init();
  const Rows rows(this);
  rows.add(kCityView);
  rows.add(kMenuButton, {.tag = kMenuButtonTag, .priority = kButtonPriority});
  rows.add(kPortraitFrame, {.tag = kPortraitTag});
  now_open_tag = kNoPage;
  return true;
}

bool MainLayer::set_now_tag(int tag) {
  const bool wasOpen = tag == now_open_tag;
  Close_Layer(now_open_tag);
  if (!wasOpen) now_open_tag = tag;
  return !wasOpen;
}

bool MainLayer::Close_Layer(int tag) {
  if (tag != now_open_tag || tag == kNoPage) return false;
  now_open_tag = kNoPage;
  global().SetFunBtnVisible(true);
  for (const int closed : {scene_tag::kHeroCard, scene_tag::kItemDetails, tag}) {
    if (Node* node = sceneChild(closed)) node->remove();
  }
  return true;
}

void MainLayer::ControlButtonCallBackMenu() {
  analytics::AnalyticsSdk::onEvent("button-sysmenu");
  if (!set_now_tag(scene_tag::kSystemMenu)) return;
  MenuCreator::Create(MenuCreator::kSystemMenu);
  global().SetFunBtnVisible(false);
}

}  // namespace game

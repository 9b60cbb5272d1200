/*
 * Builds the login scene and swaps the screens on it. The static show functions find the running
 * layer by its scene tag, so a screen can call for another without holding a pointer to this
 * layer. They all end in showScreen, which takes away the current screen before it adds the next,
 * while the backdrop and its effects stay.
 */
#include "Classes/Layers/Login/LogonBaseLayer.h"

#include "Classes/Core/Hooks/Login.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Layers/Common/Maps/MapScene.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Layers/Login/LogonAccountLayer.h"
#include "Classes/Layers/Login/LogonLayer.h"
#include "Classes/Layers/Login/RegisterLayer.h"
#include "Classes/Layers/Login/ServerListLayer.h"
#include "engine/media/SkeletonNode.h"

namespace game {
namespace {

using namespace engine;

enum Row { kBackdrop = 369 };
enum Tag { kServerListTag = 10020, kStartTag = 10023, kAccountTag = 10024, kRegisterTag = 10028 };

constexpr char kAtlas[] = "ui/layers/LoginLayer/LoginLayer.atlas";
constexpr char kAnimation[] = "animation";
// The first effect plays once and the second repeats.
constexpr struct {
  const char* file;
  bool loops;
} kEffects[] = {{"ui/layers/LoginLayer/effect_denglu_01_hit.json", false},
                {"ui/layers/LoginLayer/effect_denglu_02_hit.json", true}};

// Lets code that knows only the hook open this scene; true leads to the account screen, false to
// the start screen.
const FillHooks fill([] {
  hook::openLogin = [](bool byAccount) {
    byAccount ? LogonBaseLayer::LogonByAccount() : LogonBaseLayer::Logon();
  };
});

}  // namespace

void LogonBaseLayer::Logon() { ReplaceScene(scene(false)); }

void LogonBaseLayer::LogonByAccount() { ReplaceScene(scene(true)); }

// The tag is what getLogonBaseLayer searches for. Without it the static show functions would find
// no layer and do nothing.
Ref<Scene> LogonBaseLayer::scene(bool account) {
  const auto scene = MapScene::create();
  scene->add(create(account), 0, scene_tag::kLogin);
  return scene;
}

// The backdrop is added first, so that the screens, added later, lie over it.
bool LogonBaseLayer::init(bool account) {
  Layer::init();
  _showBackground();
  account ? _showAccountLayer() : _showLogonLayer();
  return true;
}

void LogonBaseLayer::_showBackground() {
  Rows(this).add(kBackdrop);
  const auto atlas = SkeletonAtlas::read(kAtlas);
  // Both effects share one atlas. One that cannot be created is skipped, and the scene opens
  // without it.
  for (const auto& effect : kEffects) {
    const auto skeleton = SkeletonNode::create(SkeletonData::read(effect.file, atlas));
    if (!skeleton) continue;
    skeleton->play(kAnimation, effect.loops);
    skeleton->setPosition(size().center());
    add(skeleton);
  }
}

LogonBaseLayer* LogonBaseLayer::getLogonBaseLayer() { return sceneChild<LogonBaseLayer>(scene_tag::kLogin); }

void LogonBaseLayer::showLogonLayer() {
  if (LogonBaseLayer* base = getLogonBaseLayer()) base->_showLogonLayer();
}

void LogonBaseLayer::showAccountLayer() {
  if (LogonBaseLayer* base = getLogonBaseLayer()) base->_showAccountLayer();
}

void LogonBaseLayer::showRegisterLayer() {
  if (LogonBaseLayer* base = getLogonBaseLayer()) base->_showRegisterLayer();
}

void LogonBaseLayer::showServerListLayer(bool account) {
  if (LogonBaseLayer* base = getLogonBaseLayer()) base->_showServerListLayer(account);
}

void LogonBaseLayer::_showLogonLayer() { showScreen(LogonLayer::create(kScreenPriority), kStartTag); }

void LogonBaseLayer::_showAccountLayer() {
  showScreen(LogonAccountLayer::create(kScreenPriority), kAccountTag);
}

void LogonBaseLayer::_showRegisterLayer() {
  showScreen(RegisterLayer::create(kScreenPriority), kRegisterTag);
}

// The list is told where to return to before it is shown. It gets the priority of a box, unlike
// the other screens, which get kScreenPriority.
void LogonBaseLayer::_showServerListLayer(bool account) {
  const auto list = ServerListLayer::create(kBoxPriority);
  list->setAccountLayer(account);
  showScreen(list, kServerListTag);
}

// Names each tag that showScreen is given. A new screen needs its tag here too, or it would stay
// on the scene beside the next one.
void LogonBaseLayer::_removeAllOtherLayer() {
  for (const int tag : {kStartTag, kServerListTag, kAccountTag, kRegisterTag}) removeChild(tag);
}

// The caller is often a method of the screen being removed, such as the back button of the account
// screen. Such a method should return right after the call and not touch its members again. The
// new screen has been created by the time the old one goes.
void LogonBaseLayer::showScreen(Node* screen, int tag) {
  _removeAllOtherLayer();
  add(screen, 0, tag);
}

}  // namespace game

#include "host/desktop/platform/DesktopPlatform.h"

#include <limits>

#include "Classes/Bridge/AndroidInterface.h"
#include "Classes/Bridge/ShareToFriend.h"
#include "Classes/Core/Hooks/Common.h"
#include "engine/base/EngineThread.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Director.h"
#include "host/desktop/platform/PageView.h"

namespace desktop {
namespace {

constexpr char kExitQuestion[] = "确定要退出游戏吗？";
constexpr float kLatitude = 32.057f, kLongitude = 118.787f;

// What the host shows lies over the game, and gets touches before anything of the game does.
constexpr int kHostZ = std::numeric_limits<int>::max();
constexpr int kPagePriority = -1'000'000;
constexpr int kExitDialogPriority = -2'000'000;

game::AndroidInterface& bridge() { return *game::AndroidInterface::getInstane(); }

void showOverGame(engine::Node* node) {
  engine::Scene* scene = engine::director().top();
  if (scene && node) scene->add(node, kHostZ);
}

engine::Rect toDesignPoints(float x, float y, float width, float height) {
  const engine::Rect area = engine::letterBox(engine::director().frameSize());
  const float scale = area.width / engine::kDesignSize.width;
  if (scale <= 0) return {};
  return {(x - area.x) / scale, (y - area.y) / scale, width / scale, height / scale};
}

}  // namespace

DesktopPlatform::DesktopPlatform(bool hasChannel) : hasChannel_(hasChannel) {}
DesktopPlatform::~DesktopPlatform() = default;

void DesktopPlatform::waitForPage() {
  if (page_) page_->waitUntilLoaded();
}

void DesktopPlatform::initSDK() {
  engine::runOnEngineThread([] { bridge().InitGame(); });
}

void DesktopPlatform::loginUC() {
  engine::runOnEngineThread([ok = hasChannel_] { bridge().loginResult(ok, ok ? kChannelSession : ""); });
}

void DesktopPlatform::logoutUC() {
  if (hasChannel_) engine::runOnEngineThread([] { bridge().loginExit(); });
}

void DesktopPlatform::exitUC() {
  // As on a phone, "back" again takes the question away.
  if (exitDialog_ && exitDialog_->parent()) return exitDialog_->remove();
  const engine::Ref<engine::Node> dialog =
      game::hook::createConfirmDialog(kExitQuestion, kExitDialogPriority, [] { bridge().exitGame(); });
  exitDialog_ = dialog;
  showOverGame(dialog);
}

void DesktopPlatform::exitGame() { engine::director().end(); }

int DesktopPlatform::getGameId() { return hasChannel_ ? kGameId : 0; }

void DesktopPlatform::playVideo(const std::string& path, bool flag) {
  engine::runOnEngineThread([] { bridge().playVideoFinish(true); });
}

void DesktopPlatform::showWebView(const std::string& url, float x, float y, float width, float height) {
  removeWebView();
  const engine::Ref<PageView> page =
      PageView::create(url, toDesignPoints(x, y, width, height), kPagePriority);
  page_ = page;
  showOverGame(page);
}

void DesktopPlatform::removeWebView() {
  if (page_) page_->remove();
  page_.reset();
}

void DesktopPlatform::startGetLocation() {
  engine::runOnEngineThread([] { bridge().onGetLocation(kLatitude, kLongitude); });
}

void DesktopPlatform::share(int, const std::string&, const std::string&) {
  engine::runOnEngineThread([] { game::ShareToFriend::onShareCallback(game::ShareToFriend::kShared); });
}

}  // namespace desktop

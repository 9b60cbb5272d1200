/*
 * Switches to the main scene and places nodes against each other. The functions that enter it
 * share `enterMainScene` and differ in what they put on the new scene afterwards. The layout
 * functions build on one another: `Layout` sets the node's anchor, `getAnchorPosition` finds the
 * point on the target, and the offset is added with a sign that depends on the edge.
 */
#include "Classes/Layers/Common/Toolkit/LayerManager.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Activity.h"
#include "Classes/Core/Hooks/City.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/Hooks/Mission.h"
#include "Classes/Core/Hooks/Model.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Object/Player/PlayerActivities.h"
#include "Classes/Rules/FixedIds.h"
#include "analytics/Analytics.h"
#include "engine/draw/ColorLayer.h"

namespace game {
namespace {

using namespace engine;

constexpr int kCoverZ = 1, kCoverTag = 1;

// By LayerManager::Anchor.
constexpr Point kAnchors[] = {{0, 1},   {1, 1},   {0, 0},   {1, 0},    {0.5, 1},
                              {0, 0.5}, {0.5, 0}, {1, 0.5}, {0.5, 0.5}};

// Guards the index into `kAnchors`, which needs an entry for each code up to `kCenter`, in the
// order of the enum.
bool isAnchor(int code) { return code >= LayerManager::kTopLeft && code <= LayerManager::kCenter; }

// Along one axis. In the middle there is no edge, and offsets count as they stand.
float directionOfOffset(float anchor, bool inside) { return anchor == (inside ? 1 : 0) ? -1 : 1; }

// Null when there is none to enter.
Ref<Scene> enterMainScene() {
  Ref<Scene> scene = hook::createMainScene();
  ReplaceScene(scene);
  return scene;
}

}  // namespace

void LayerManager::EnterMainLayer() {
  // Asked before the scene is replaced, since the award hangs on the old one.
  const bool isAwardWaiting = sceneChild(scene_tag::kSignInAward) != nullptr;
  const Ref<Scene> scene = enterMainScene();
  if (scene && isAwardWaiting) showSignInAwardIfDue(*scene);
}

// Shows the award whenever it is due, whether or not it was open before.
void LayerManager::EnterMainLayerBylogin() {
  cleanAnimationCache();
  if (const Ref<Scene> scene = enterMainScene()) showSignInAwardIfDue(*scene);
}

void LayerManager::showSignInAwardIfDue(Scene& scene) {
  if (hook::playerHasExFlag(ex_flag::kSignInAwardDue))
    scene.add(hook::createSignInAward(), scene_z::kSignInAward, scene_tag::kSignInAward);
}

void LayerManager::EnterMainLayerAndOpenBoss() {
  const Ref<Scene> scene = enterMainScene();
  if (!scene || !hook::claimMainPage(scene_tag::kActivityCentre)) return;
  analytics::AnalyticsSdk::onEvent("button-active");
  const Ref<Node> centre = hook::createActivityCentre();
  // Without a centre it leaves here, before the building frames are closed and the function
  // buttons hidden.
  if (!centre) return;
  scene->add(centre, scene_z::kActivityCentre, scene_tag::kActivityCentre);
  hook::closeBuildingFrames();
  hook::expandActivity(*centre, kActivityWorldBoss);
  global().SetFunBtnVisible(false, scene);
}

void LayerManager::onCloseStageChildLayer() {
  Node* campaign = sceneChild(scene_tag::kCampaignMap);
  if (!campaign) return;
  campaign->removeChild(scene_tag::kLineUp);
  campaign->removeChild(scene_tag::kStagePanel);
}

void LayerManager::LayerGray(Node* node) {
  if (node) node->setGrey(true);
}

void LayerManager::LayerChangeColor(Node* node, Color color, int opacity) {
  if (node) node->add(ColorLayer::create(color, opacity, node->size()), kCoverZ, kCoverTag);
}

void LayerManager::LayerDeleteColor(Node* node) {
  if (node) node->removeAll();
}

Point LayerManager::GetAnchorPoint(int code) {
  if (!isAnchor(code)) throw GameException("Invalid anchor point!");
  return kAnchors[code];
}

// With `inside` the point is in the node's own coordinates, fit for a child; otherwise it is in
// the parent's, fit for a sibling. A null node or a bad code gives the origin, where
// `GetAnchorPoint` would throw.
Point LayerManager::getAnchorPosition(const Node* node, int code, bool inside) {
  if (!node || !isAnchor(code)) return {};
  const Size size = node->size();
  if (inside) return {size.width * kAnchors[code].x, size.height * kAnchors[code].y};
  // The way from the node's own anchor to the wanted one, as a share of its size. A node of 40 by
  // 20 at (100, 50), anchored in its middle and unscaled, has its top right corner at (120, 60).
  const Point away = kAnchors[code] - node->anchor();
  return node->position() +
         Point(size.width * node->scaleX() * away.x, size.height * node->scaleY() * away.y);
}

Point LayerManager::getAnchorPositionWithOffset(const Node* node, int code, Point offset, bool inside) {
  if (!node || !isAnchor(code)) return {};
  // A positive offset leads away from the edge into the node when `inside`, and out of it
  // otherwise: at the right edge, 10 goes 10 to the left inside and 10 to the right outside.
  return getAnchorPosition(node, code, inside) +
         Point(offset.x * directionOfOffset(kAnchors[code].x, inside),
               offset.y * directionOfOffset(kAnchors[code].y, inside));
}

void LayerManager::Layout(Node* node, int code, const Node* target, int targetCode, Point offset,
                          bool inside) {
  // Comes before the null check, so a bad `code` throws even without a node. A bad `targetCode`
  // does not throw; it puts the node at the origin.
  const Point anchor = GetAnchorPoint(code);
  if (!node) return;
  // The position then holds for this point of the node: its {0, 1} set on the target's {1, 1}, not
  // `inside`, stands it to the right of the target with the tops level.
  node->setAnchor(anchor);
  node->setPosition(getAnchorPositionWithOffset(target, targetCode, offset, inside));
}

}  // namespace game

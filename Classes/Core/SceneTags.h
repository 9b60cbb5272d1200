// The fixed places on the running scene, by which screens find each other.
#pragma once

#include <limits>

#include "engine/scene/Director.h"

namespace game {

namespace scene_tag {
inline constexpr int kMainLayer = 3;
inline constexpr int kResourceBar = 4;
inline constexpr int kHeroCard = 6;
inline constexpr int kCampaignMap = 10;
inline constexpr int kCityMap = 16;
inline constexpr int kBag = 2000;
inline constexpr int kHeroes = 2003;
inline constexpr int kEvolutionNotice = 2005;
inline constexpr int kSystemMenu = 2006;
inline constexpr int kAstrology = 2007;
inline constexpr int kBuyDialog = 8000;
inline constexpr int kMissions = 10001;
inline constexpr int kChat = 10002;
inline constexpr int kSocial = 10005;
inline constexpr int kDefaultHero = 10008;
inline constexpr int kGuide = 10009;
inline constexpr int kActivityCentre = 10012;
inline constexpr int kWorldBoss = 10013;
inline constexpr int kNearbyTalk = 10015;
inline constexpr int kVip = 10019;
inline constexpr int kItemDetails = 10022;
inline constexpr int kFlyingItems = 10025;
inline constexpr int kSignInAward = 10026;
inline constexpr int kLogin = 10027;
inline constexpr int kBuyEncouragement = 10029;
inline constexpr int kBuyWorkerStrength = 10031;
inline constexpr int kTemporaryBlocker = 10032;
inline constexpr int kBuildList = 10033;
inline constexpr int kBuyWood = 10034;
inline constexpr int kBuyStone = 10035;
// A child of the main screen, or of the campaign map.
inline constexpr int kChatStrip = 10004;
}  // namespace scene_tag

namespace scene_z {
// Most full pages that open from the main screen.
inline constexpr int kPage = 100;
inline constexpr int kActivityCentre = 101;
inline constexpr int kResourceBar = 7500;
inline constexpr int kSignInAward = 7600;
inline constexpr int kBag = 7700;
inline constexpr int kItemDetails = 7750;
inline constexpr int kFirstToast = 60000;
inline constexpr int kLastToast = 69999;
inline constexpr int kFlyingItems = 100000;
// The waiting overlay and the network's dialog.
inline constexpr int kTop = std::numeric_limits<int>::max();
// The box that ends a session.
inline constexpr int kFarewell = kTop;
}  // namespace scene_z

// A lower number is offered a finger first.
namespace touch_priority {
inline constexpr int kFarewell = -100001;
inline constexpr int kWaitingOverlay = -100000;
inline constexpr int kNetworkDialog = -10000;
inline constexpr int kQueuedGuide = -10000;
inline constexpr int kTemporaryBlocker = -9888;
inline constexpr int kGuide = -9000;
inline constexpr int kStory = -8000;
// The resource bar and the buttons of the head-up display.
inline constexpr int kHeadUp = -7500;
}  // namespace touch_priority

// The running scene's child with this tag; null without a scene, without such a child, or if it is no `T`.
template <class T = engine::Node>
T* sceneChild(int tag) {
  const engine::Scene* scene = engine::director().running();
  return scene ? scene->child<T>(tag) : nullptr;
}

}  // namespace game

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
inline constexpr int kBuildingPanel = 20;
inline constexpr int kBag = 2000;
inline constexpr int kHeroes = 2003;
inline constexpr int kEvolutionNotice = 2005;
inline constexpr int kSystemMenu = 2006;
inline constexpr int kAstrology = 2007;
// A hint that data may have put there; it goes with the stage panel.
inline constexpr int kStageHint = 5000;
inline constexpr int kBuyDialog = 8000;
inline constexpr int kStory = 10000;
inline constexpr int kMissions = 10001;
inline constexpr int kChat = 10002;
inline constexpr int kSocial = 10005;
inline constexpr int kDefaultHero = 10008;
inline constexpr int kGuide = 10009;
inline constexpr int kActivityCentre = 10012;
inline constexpr int kWorldBoss = 10013;
inline constexpr int kFriendCity = 10014;
inline constexpr int kNearbyTalk = 10015;
inline constexpr int kShare = 10018;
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
inline constexpr int kEvolvedCard = 10036;
inline constexpr int kEvolutionShade = 10037;
inline constexpr int kEvolutionGlow = 10038;
inline constexpr int kGiftCode = 10040;
// A child of the main screen, or of the campaign map.
inline constexpr int kChatStrip = 10004;
// On the campaign map.
inline constexpr int kStagePanel = 11;
inline constexpr int kLineUp = 12;
}  // namespace scene_tag

// The buttons that lead from the city to every other screen, and the ring of the player's stamina. The
// campaign map carries some of them.
namespace head_up_tag {
inline constexpr int kStaminaRing = 100;
inline constexpr int kBag = 23;
inline constexpr int kHeroes = 24;
inline constexpr int kMenu = 25;
inline constexpr int kChat = 10017;

// Of the main screen. The ring's figures lie in a holder of their own, so that a button can stand between
// them.
inline constexpr int kStaminaHolder = 2;
inline constexpr int kBuild = 21;
inline constexpr int kActivities = 22;
inline constexpr int kCampaign = 26;
inline constexpr int kMissions = 50;
inline constexpr int kSocial = 10016;
inline constexpr int kOnMainScreen[] = {kStaminaRing, kStaminaHolder, kBag,      kHeroes,   kMenu,  kChat,
                                        kBuild,       kActivities,    kMissions, kCampaign, kSocial};

// Of the campaign map, whose display lies in its background.
inline constexpr int kCampaignBackground = 120;
inline constexpr int kCampaignStaminaHolder = 101;
inline constexpr int kCampaignCorner = 10010;
inline constexpr int kOnCampaignMap[] = {kStaminaRing, kCampaignStaminaHolder, kBag, kHeroes, kMenu,
                                         kChat,        kCampaignCorner};
}  // namespace head_up_tag

namespace scene_z {
// Most full pages that open from the main screen.
inline constexpr int kPage = 100;
inline constexpr int kActivityCentre = 101;
inline constexpr int kResourceBar = 7500;
inline constexpr int kSignInAward = 7600;
inline constexpr int kBag = 7700;
inline constexpr int kAward = 7710;
inline constexpr int kItemDetails = 7750;
inline constexpr int kQuestion = 7900;
inline constexpr int kUsualAward = 10000;
inline constexpr int kNearbyTalk = 10015;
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
inline constexpr int kAward = -7710;
inline constexpr int kSignInAward = -7600;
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

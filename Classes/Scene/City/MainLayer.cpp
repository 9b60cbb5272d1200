/*
 * Builds the main scene and the layer of buttons, badges and dots that lies over the city. initUI
 * places the buttons once and fills in their numbers; from then on notices drive the updates,
 * either all at once through showStateAgain or singly for missions, social news and nearby
 * messages. The refreshing methods read the player's state anew and update or replace what is
 * there, so they can be repeated freely. Which buttons exist and whether the city map is present
 * is settled when the scene is built, which is why opening the city ends by entering the main
 * scene again.
 */
#include "Classes/Scene/City/MainLayer.h"

#include <algorithm>

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Bag.h"
#include "Classes/Core/Hooks/Hero.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/SettingKeys.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Layers/Chat/Chatmini.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Items/RoundAvatar.h"
#include "Classes/Layers/Common/Maps/MapScene.h"
#include "Classes/Layers/Common/ResourceBar/HeadUp.h"
#include "Classes/Layers/Common/ResourceBar/ValueLayer.h"
#include "Classes/Layers/Common/Toolkit/BlockLayer.h"
#include "Classes/Layers/Common/Toolkit/LayerManager.h"
#include "Classes/Layers/Common/Toolkit/NumInCircleNode.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/SkeletonAnimation.h"
#include "Classes/Layers/Hero/SelectFirstHeroLayer.h"
#include "Classes/Layers/Mission/EveryDayMission.h"
#include "Classes/Layers/Mission/MissionModel.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/FixedIds.h"
#include "Classes/Rules/Levels.h"
#include "Classes/Rules/Privileges.h"
#include "Classes/Scene/City/HomeLayer.h"
#include "analytics/Analytics.h"
#include "engine/base/Notices.h"
#include "engine/base/Settings.h"
#include "engine/host/Application.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

// These tags are used inside a button, not in the layer itself. The four dots all hang on the
// social button, so their values have to differ from one another.
enum InnerTag {
  kMissionMarkerTag = 1,
  kMailDotTag = 501,
  kFriendRequestDotTag = 502,
  kRaidDotTag = 503,
  kVipGlowTag = 1000,
  kNearbyDotTag = 3333,
};

constexpr int kMainLayerZ = 3;
constexpr int kCityZ = 2, kFirstHeroZ = 9000, kFirstHeroPriority = -9000;
constexpr int kCampaignButtonZ = 2, kStaminaHolderZ = 3, kNearbyDotZ = 100, kChatStripZ = 1000;
// The pauses differ so that the three badges do not bounce in step.
constexpr int kMissionBouncePause = 3, kBuildBouncePause = 4, kActivityBouncePause = 5;

constexpr char kVipGlow[] = "itemeffect/effect_tubiao_01.json";
constexpr char kVipGlowAtlas[] = "itemeffect/effect_tubiao_01.atlas";

constexpr char kCityOpening[] = "effect_hit/effect_jiayuanopen_hit.json";
constexpr char kCityOpeningAtlas[] = "effect_hit/skeleton.atlas";
constexpr int kCityOpeningPriority = -10000, kCityOpeningZ = 10000;

const Handlers<MainLayer> handlers{
    {"MainLayer::ControlButtonCallBackOpenHomeLayer", &MainLayer::ControlButtonCallBackOpenHomeLayer}};

// True only between the unlocking of the city and its opening. The same test decides whether the
// button is added and what a press on it does.
bool mayOpenCity() { return GetPlayer()->hasExFlag(ex_flag::kCityUnlocked) && !GetPlayer()->Islookhome(); }

Ref<NumInCircleNode> addBadge(Node& button, int pauseSeconds) {
  // The badge starts at 0 and hangs by its upper right corner in that of the button. The real
  // number follows through updateNum.
  Ref<NumInCircleNode> badge = NumInCircleNode::create(0);
  addAt(button, badge, {button.size().width, button.size().height}, {1, 1});
  badge->PlayAction(pauseSeconds);
  return badge;
}

// Missions to hand in, and chests of the day's points to open.
int waitingMissionAwards() {
  // Below this level waiting chests are not counted, so the badge does not point to missions the
  // player cannot use yet.
  const bool hasDailyMissions = GetPlayer()->level() >= kDailyMissionLevel;
  return waitingGrowthAwards() + (hasDailyMissions ? EveryDayMission::waitingChests() : 0);
}

// The badge swings out, settles, and completes its turn.
Action vipSwing() {
  // The turns add up to a full circle: 100, then -15 from the five swings of the second step, then
  // 5 from those of the third, then 270, which makes 360. The badge therefore ends upright, and no
  // tilt builds up from round to round. The movement takes 1.15 seconds between waits of 5 and 25.
  // Whoever changes an angle has to keep the sum.
  std::vector<Action> steps{act::wait(5)};
  const auto turn = [&steps](double seconds, std::initializer_list<float> angles) {
    for (const float degrees : angles) steps.push_back(act::expOut(act::rotateBy(seconds, degrees)));
  };
  turn(0.2, {100});
  turn(0.06, {-19, 17, -15, 13, -11});
  turn(0.05, {9, -7, 5, -3, 1});
  turn(0.4, {270});
  steps.push_back(act::wait(25));
  return act::forever(act::seq(steps));
}

bool isVipAwardWaiting(int vipLevel) {
  // The award flags must have consecutive ids for this count and for the sum in the loop. Level 3
  // looks at the first three flags, level 0 at none, and a level above the number of awards stops
  // at the last one.
  constexpr int kAwards = VIP10Award - VIP1Award + 1;
  for (int award = 0; award < std::min(vipLevel, kAwards); ++award) {
    if (GetPlayer()->hasExFlag(VIP1Award + award)) return true;
  }
  return false;
}

}  // namespace

Ref<Scene> MainLayer::scene() {
  const auto scene = MapScene::create();
  // The map is present only when the city has been opened, so code that looks for it by its tag
  // has to expect none.
  if (GetPlayer()->Islookhome()) scene->add(HomeLayer::create(), kCityZ, scene_tag::kCityMap);
  // The layer is made first because its init fills barCorner_, which then goes to the scene itself
  // and not to the layer. This gives the corner the z of the resource bar instead of that of the
  // buttons.
  const Ref<MainLayer> headUp = create();
  scene->add(headUp, kMainLayerZ, scene_tag::kMainLayer);
  // The bar's plates lie over the avatar's frame.
  scene->add(headUp->barCorner_, scene_z::kResourceBar);
  scene->add(ValueLayer::create(), scene_z::kResourceBar, scene_tag::kResourceBar);
  // Until the player has the flag for a first hero, the choice of one lies in front of everything
  // added above.
  if (!GetPlayer()->hasExFlag(FirstAddHero))
    scene->add(SelectFirstHeroLayer::create(kFirstHeroPriority), kFirstHeroZ);
  return scene;
}

bool MainLayer::init() {
  Layer::init();
  initUI();
  return true;
}

void MainLayer::initUI() {
  const GamePlayer& player = *GetPlayer();
  // Without an open city buildBadge_ stays null, the only one of the three badges for which this
  // can happen; updateBuildBtnNum checks for it.
  if (player.Islookhome())
    buildBadge_ = addBadge(*addButton(kBuildButton, head_up_tag::kBuild), kBuildBouncePause);
  else
    rows_.add(kClosedCity);
  activityBadge_ = addBadge(*addButton(kActivityButton, head_up_tag::kActivities), kActivityBouncePause);
  missionBadge_ = addBadge(*addButton(kMissionButton, head_up_tag::kMissions), kMissionBouncePause);
  addButton(kSocialButton, head_up_tag::kSocial);
  if (mayOpenCity()) addButton(kOpenCityButton);
  addButton(kBagButton, head_up_tag::kBag);
  if (player.hasExFlag(ex_flag::kHeroesUnlocked)) addButton(kHeroesButton, head_up_tag::kHeroes);
  addButton(kMenuButton, head_up_tag::kMenu);
  addButton(kChatButton, head_up_tag::kChat);
  addButton(kCampaignButton, head_up_tag::kCampaign, kCampaignButtonZ);
  rows_.add(kAvatarGround, barCorner_, {.tag = kAvatarGroundTag});
  addToBar(kAvatarFrame, kAvatarTag);
  add(Chatmini::create(), kChatStripZ, scene_tag::kChatStrip);

  // The refreshing calls come after all the buttons, since resetMissionBtn and
  // UpdateActivityBtnNum use their badges without a check.
  resetDefualtHero(player.GetAvatarId());
  resetVipBtn();
  resetMissionBtn();
  updateBuildBtnNum();
  UpdateActivityBtnNum();
  refreshStrength();
  refreshNearbyDot();
  // The avatar is drawn into a picture, which the device may drop while the game is away.
  notices().observe(this, kForegroundNotice, [this] { resetDefualtHero(GetPlayer()->GetAvatarId()); });
  notices().observe(this, notice::kNearbyMessage, [this] { refreshNearbyDot(); });
  notices().observe(this, notice::kStateRead, [this] { showStateAgain(); });
  set_now_tag(kNoPage);
}

// This brings the contents up to date but adds no buttons: one that depends on an unlocking flag
// appears when the scene is next built.
void MainLayer::showStateAgain() {
  resetDefualtHero(GetPlayer()->GetAvatarId());
  resetVipBtn();
  resetMissionBtn();
  updateBuildBtnNum();
  UpdateActivityBtnNum();
  refreshStrength();
  refreshSocialDots();
}

Ref<Node> MainLayer::addButton(int row, int tag, int z) {
  return rows_.add(row, {.z = z, .tag = tag, .priority = touch_priority::kHeadUp});
}

Ref<Node> MainLayer::addToBar(int row, int tag) {
  return rows_.add(row, barCorner_, {.tag = tag, .priority = touch_priority::kHeadUp});
}

void MainLayer::onEnter() {
  Layer::onEnter();
  global().sound().playMusic(sound_id::kPeace, true, false);
  // The observer has to be in place before the notice is posted, or this layer would miss its own
  // post. Posting it makes the first refresh take the same path as later ones. onExit removes this
  // observer again.
  notices().observe(this, notice::kMissionStatus, [this] { refreshMissions(); });
  notices().post(notice::kMissionStatus);
  for (const char* news : {notice::kFriendRequest, notice::kMail, notice::kCityRaided})
    notices().observe(this, news, [this] { refreshSocialDots(); });
  refreshSocialDots();
  GetPlayer()->updateActivity(kActivityRanking);
}

void MainLayer::onExit() {
  notices().remove(this, notice::kMissionStatus);
  Layer::onExit();
}

void MainLayer::resetDefualtHero(int itemId) {
  Node* frame = barCorner_->child(kAvatarTag);
  // A negative id leaves the present picture in place.
  if (itemId < 0 || !frame) return;
  // The old picture goes first, otherwise each refresh would lay another one on top. It bears the
  // same tag as the frame, which does no harm because it is the frame's child while the frame is a
  // child of barCorner_.
  frame->removeChild(kAvatarTag);
  // For a player without a hero the frame shows its own emblem.
  addAt(*frame, createRoundAvatar(itemId), frame->size().center(), {0.5, 0.5}, 0, kAvatarTag);
}

void MainLayer::resetVipBtn() {
  barCorner_->removeChild(kVipTag);
  // Each level has its own row, so the button is replaced and not altered. The clamp keeps the row
  // within the block: level 3 takes the fourth row, and a level above the top takes the last.
  const int level = std::clamp(GetPlayer()->GetAttribute(PDT_VIPLEVEL), 0, kTopVipLevel);
  const Ref<Node> button = addToBar(kFirstVipButton + level, kVipTag);
  // The new button starts its swing from the beginning, with the wait of 5 seconds.
  button->run(vipSwing());
  const auto glow =
      isVipAwardWaiting(level) ? SkeletonAnimation::createPlaying(kVipGlow, kVipGlowAtlas, true) : nullptr;
  if (!glow) return;
  glow->setScale(level < kTopVipLevel ? 1.1f : 1.2f, 0.3f);
  addAt(*button, glow, button->size().center(), {0.5, 0.5}, 0, kVipGlowTag);
}

void MainLayer::resetMissionBtn() { missionBadge_->updateNum(waitingMissionAwards()); }

void MainLayer::refreshMissions() {
  const auto showMissions = [this] {
    if (Node* button = child(head_up_tag::kMissions)) button->removeChild(kMissionMarkerTag);
    resetMissionBtn();
  };
  // With the flag unset the known missions are shown at once, and the marker is removed. With it
  // set they are requested first, and the marker stays until they have arrived.
  if (!settings().flag(setting::kMissionStatus)) return showMissions();
  // The reply may come after this layer has gone, hence the guard around the callback.
  GetPlayer()->getMyMissions(guard(this, showMissions));
  // The badge shows the number known so far, and the callback corrects it after the reply.
  resetMissionBtn();
}

void MainLayer::refreshStrength() {
  refreshStaminaRing(*this, 0, head_up_tag::kStaminaHolder, kStaminaHolderZ);
}

void MainLayer::UpdateActivityBtnNum() { activityBadge_->updateNum(GetPlayer()->getAllShowActivitys()); }

void MainLayer::updateBuildBtnNum() {
  if (buildBadge_) buildBadge_->updateNum(GetPlayer()->getCanBuildStyleCount());
}

void MainLayer::refreshSocialDots() {
  const GamePlayer& player = *GetPlayer();
  // A dot also appears while the list is due for an update, because the stored requests or mails
  // do not yet tell what is new.
  showDot(player.NeedUpdate(kUpdateFriendRequests) || player.GetFriendRequestCount() > 0, kFriendRequestDot,
          kFriendRequestDotTag);
  showDot(player.NeedUpdate(kUpdateMail) || !player.CheckMailAllReaded(), kMailDot, kMailDotTag);
  showDot(player.GetExData(CityDefenseCount) > 0, kRaidDot, kRaidDotTag);
}

void MainLayer::refreshNearbyDot() {
  // While the social page is open over this layer, the dot is left alone. A layer that is not yet
  // on the stage, as during initUI, sets it in any case.
  if (!sceneChild(scene_tag::kSocial) || !isOnStage())
    showDot(GetPlayer()->AreaIsHaveNewMessage(), kNearbyDot, kNearbyDotTag, kNearbyDotZ);
}

void MainLayer::removeNearbyDot() { showDot(false, kNearbyDot, kNearbyDotTag); }

void MainLayer::showDot(bool shown, int row, int tag, int z) {
  Node* button = child(head_up_tag::kSocial);
  // Calls can be repeated: a dot that is already there is not added twice. z matters only when a
  // dot is added, so removeNearbyDot does not pass one.
  if (!button) return;
  if (!shown) return button->removeChild(tag);
  if (!button->child(tag)) rows_.add(row, button, {.z = z, .tag = tag});
}

void MainLayer::ControlButtonCallBackOpenHomeLayer() {
  analytics::AnalyticsSdk::onEvent("button-city");
  if (mayOpenCity()) return openCity();
  LayerManager::EnterMainLayer();
}

void MainLayer::openCity() {
  // The blocker covers the scene for the whole opening, so that no second press can start another
  // one.
  const auto blocker = BlockLayer::create(kCityOpeningPriority);
  showOnScene(blocker, kCityOpeningZ);
  // If the effect cannot be made, the wait stays at 0 and the city opens without it.
  float seconds = 0;
  if (const auto gates = SkeletonAnimation::createPlaying(kCityOpening, kCityOpeningAtlas, false)) {
    seconds = gates->length(SkeletonAnimation::kEffect);
    gates->setPosition(director().visibleSize().center());
    showOnScene(gates, kCityOpeningZ);
  }
  // The callback holds the blocker by its own reference and does not capture this layer, whose
  // scene is replaced on the way.
  run(act::seq{act::wait(seconds), act::call([blocker] {
                 // OpenHome has to come before EnterMainLayer, because the new scene asks
                 // Islookhome whether to include the city map.
                 GetPlayer()->OpenHome();
                 GetPlayer()->updateActivity(kActivityRanking);
                 LayerManager::EnterMainLayer();
                 notices().post(notice::kGuideClose);
                 blocker->remove();
               })});
}

}  // namespace game

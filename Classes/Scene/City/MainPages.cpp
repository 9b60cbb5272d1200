// The main screen's registry of the one open page, and the ways to open each page.
#include <memory>

#include "Classes/Core/Hooks/Activity.h"
#include "Classes/Core/Hooks/Boss.h"
#include "Classes/Core/Hooks/City.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Layers/Activity/Astrology.h"
#include "Classes/Layers/Activity/VIPLayer.h"
#include "Classes/Layers/Bag/BagLayer.h"
#include "Classes/Layers/Boss/WorldBossLayer.h"
#include "Classes/Layers/Campaign/TollGate1.h"
#include "Classes/Layers/Chat/ChatLayer.h"
#include "Classes/Layers/City/ResourcesBuyLayer.h"
#include "Classes/Layers/Common/ResourceBar/HeadUp.h"
#include "Classes/Layers/Common/Toolkit/LayerManager.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Guide/StoryLayer.h"
#include "Classes/Layers/Guide/YindaoLayer.h"
#include "Classes/Layers/Hero/GroupLayer.h"
#include "Classes/Layers/Hero/SelDefaultHeroLayer.h"
#include "Classes/Layers/Login/MenuCreator.h"
#include "Classes/Layers/Mission/MissionLayer.h"
#include "Classes/Layers/Social/SocialNetworkLayer.h"
#include "Classes/Object/Building/HomeBuildingContainer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/GuideSteps.h"
#include "Classes/Scene/City/BuildListLayer.h"
#include "Classes/Scene/City/MainLayer.h"
#include "analytics/Analytics.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

// Where a page lies on the scene.
struct Page {
  // The registry and the scene share this number: claim() stores it, and removeOpenPage() later
  // finds the node by it.
  int tag;
  int z = scene_z::kPage;
};
constexpr int kAstrologyZ = 500, kBuildListZ = 5000, kPurchaseZ = 7810;
constexpr Page kBag{scene_tag::kBag, scene_z::kBag};
constexpr Page kHeroes{scene_tag::kHeroes}, kMissions{scene_tag::kMissions}, kChat{scene_tag::kChat};
constexpr Page kSocial{scene_tag::kSocial}, kDefaultHero{scene_tag::kDefaultHero};
constexpr Page kWorldBoss{scene_tag::kWorldBoss}, kVip{scene_tag::kVip};
constexpr Page kActivities{scene_tag::kActivityCentre, scene_z::kActivityCentre};
constexpr Page kAstrology{scene_tag::kAstrology, kAstrologyZ};
constexpr Page kBuildList{scene_tag::kBuildList, kBuildListZ};
constexpr Page kBuyStrength{scene_tag::kBuyWorkerStrength, kPurchaseZ};
constexpr Page kBuyWood{scene_tag::kBuyWood, kPurchaseZ}, kBuyStone{scene_tag::kBuyStone, kPurchaseZ};

constexpr int kBuildListPriority = -5000;
constexpr int kVipPlaceRow = 10002;
constexpr float kVipScale = 1.1f;
constexpr Point kVipShift{-2, -60};
constexpr int kPurchasePriority = -7810;

void report(std::string_view event) { analytics::AnalyticsSdk::onEvent(event); }
void closeGuide() { notices().post(notice::kGuideClose); }
void closeFrames() { hook::closeBuildingFrames(); }
// Null when the scene has no main layer. The openers are static and can run without one, so
// whoever uses the result tests it first.
MainLayer* mainLayer() { return sceneChild<MainLayer>(scene_tag::kMainLayer); }

// False when that closed the page instead.
bool claim(Page page) { return MainLayer::set_now_tag(page.tag); }

// The stage layers are closed even when claim() then gives false, that is, when the press has only
// closed the page.
bool claimOverStages(Page page) {
  LayerManager::onCloseStageChildLayer();
  return claim(page);
}

// Second half of opening a page, to be called only after a successful claim(): it puts the layer
// under the tag that was claimed.
void show(Page page, Node* screen) {
  showOnScene(screen, page.z, page.tag);
  closeFrames();
}

// For a reply, which must not open a page on a scene that the player has gone to meanwhile.
template <class Function>
auto onThisScene(Function function) {
  // The scene is noted when onThisScene() is called, not when the reply comes, so the call belongs
  // where the request is sent. The weak reference does not keep the scene alive, and a scene that
  // has gone fails the first test.
  return [scene = Weak<Scene>(director().running()), function](const auto&... reply) {
    if (scene && scene == director().running()) function(reply...);
  };
}

// Its pointer is on a bag's first slot, so the bag is sorted first.
bool guideWantsSortedBag() {
  const auto* guide = sceneChild<YindaoLayer>(scene_tag::kGuide);
  return guide && guide->step() == kBagStep;
}

// The handler is a template argument, so each use becomes a plain function of the form that the
// tables take, with the node ignored.
template <void (*handler)()>
void withoutTarget(Node&) {
  handler();
}

// The strings are keys and need not match a method: ControlButtonCallBackBuildList and
// OnBuyStrengthClicked exist only here. Renaming a method therefore does not call for a new key.
const Handlers<Node> handlers{
    {"MainLayer::ControlButtonCallBackOpenBag", withoutTarget<MainLayer::ControlButtonCallBackOpenBag>},
    {"MainLayer::ControlButtonCallBackOpenGroupLayer",
     withoutTarget<MainLayer::ControlButtonCallBackOpenGroupLayer>},
    {"MainLayer::ControlButtonCallBackOpenMissionLayer",
     withoutTarget<MainLayer::ControlButtonCallBackOpenMissionLayer>},
    {"MainLayer::ControlButtonCallBackOpenFriendLayer",
     withoutTarget<MainLayer::ControlButtonCallBackOpenFriendLayer>},
    {"MainLayer::CallBackOpenChatLayer", withoutTarget<MainLayer::CallBackOpenChatLayer>},
    {"MainLayer::ControlButtonCallBackMenu", withoutTarget<MainLayer::ControlButtonCallBackMenu>},
    {"MainLayer::ControlButtonCallBackOpenActiveLayer",
     withoutTarget<MainLayer::ControlButtonCallBackOpenActiveLayer>},
    {"MainLayer::ControlButtonCallWroldBoss", withoutTarget<MainLayer::ControlButtonCallWroldBoss>},
    {"MainLayer::ControlButtonCallVip", withoutTarget<MainLayer::ControlButtonCallVip>},
    {"MainLayer::ControlButtonCallBackSelDefaultHeroLayer",
     withoutTarget<MainLayer::ControlButtonCallBackSelDefaultHeroLayer>},
    {"MainLayer::ControlButtonCallBackBuildList",
     [](Node&) { MainLayer::openBuildList(MainLayer::kAnyBuilding); }},
    {"MainLayer::open_tollgate1", [](Node&, Button& button) { MainLayer::open_tollgate1(button); }},
    {"MainLayer::OnBuyStrengthClicked", [](Node&) { GetPlayer()->BuyPhysic(); }}};
const MenuHandlers<Node> menuHandlers{{"MainLayer::open_bag", withoutTarget<MainLayer::open_bag>},
                                      {"MainLayer::open_group", withoutTarget<MainLayer::open_group>},
                                      {"MainLayer::swap_scene", [](Node&) {}}};

// Makes a plain function of a refresh method. Without a main layer it does nothing.
template <void (MainLayer::*refresh)()>
void onMainLayer() {
  if (MainLayer* main = mainLayer()) (main->*refresh)();
}

// The same guard for static openers, which need no object and would otherwise claim a page on a
// scene without the main layer.
template <void (*open)()>
void ifMainLayer() {
  if (mainLayer()) open();
}

// When the running scene has no main layer, the one in the scene below it is refreshed, so that
// its count is right when the player returns.
void refreshActivityCount() {
  MainLayer* main = mainLayer();
  if (const Scene* below = director().below(); !main && below)
    main = below->child<MainLayer>(scene_tag::kMainLayer);
  if (main) main->UpdateActivityBtnNum();
}

const FillHooks fill([] {
  hook::createMainScene = MainLayer::scene;
  hook::claimMainPage = MainLayer::set_now_tag;
  hook::closeMainPage = MainLayer::Close_Layer;
  hook::openMainPageTag = MainLayer::get_now_tag;
  hook::closeMainLayerFrame = MainLayer::closeMainLayerFrame;
  hook::showBag = MainLayer::show_bag;
  // Unlike showBag, this never closes a bag: show_bag() would take a second call with the bag open
  // as a wish to close it.
  hook::openBag = [](int bagType) {
    if (mainLayer() && !sceneChild(kBag.tag)) MainLayer::show_bag(bagType);
  };
  hook::showGroup = MainLayer::show_group;
  hook::chatFriend = [](const std::string& name) {
    if (mainLayer()) MainLayer::chatFriend(name);
  };
  hook::openBuyWoodsLayer = ifMainLayer<MainLayer::openBuyWoodsLayer>;
  hook::openBuyStoneLayer = ifMainLayer<MainLayer::openBuyStoneLayer>;
  hook::resetDefualtHero = [](int itemId) {
    if (MainLayer* main = mainLayer()) main->resetDefualtHero(itemId);
  };
  hook::refreshStrength = onMainLayer<&MainLayer::refreshStrength>;
  hook::refreshVipButton = onMainLayer<&MainLayer::resetVipBtn>;
  hook::updateBuildBtnNum = onMainLayer<&MainLayer::updateBuildBtnNum>;
  hook::refreshActivityCount = refreshActivityCount;
});

}  // namespace

// With no page open, tag 5 is stored and the answer is true. Tag 5 again, with its node on the
// scene, closes it and gives false. Tag 6 instead removes page 5, stores 6 and gives true. The tag
// is stored before the caller has made the page, so for a while the registry may name a page that
// is not on the scene.
bool MainLayer::set_now_tag(int tag) {
  if (now_open_tag != kNoPage && tag == now_open_tag) {
    // A page that went by other means is opened again.
    return !sceneChild(tag) || !Close_Layer(tag);
  }
  if (now_open_tag != kNoPage) removeOpenPage();
  now_open_tag = tag;
  return true;
}

bool MainLayer::Close_Layer(int tag) {
  if (tag != now_open_tag || tag == kNoPage) return false;
  // Undoes the SetVisible(false) with which the system menu and the VIP page open.
  SetVisible(true);
  // It may have gone with its scene, and another screen have its like open.
  const bool isOpen = sceneChild(tag) != nullptr;
  // Has to follow the look-up above, which would find nothing once the node is removed.
  removeOpenPage();
  return isOpen;
}

// The registry is cleared first, because a page may call it as it leaves.
void MainLayer::removeOpenPage() {
  const int page = std::exchange(now_open_tag, kNoPage);
  // The hero card and the item details are not registered as pages here, so they are taken away
  // along with whichever page goes.
  for (const int tag : {scene_tag::kHeroCard, scene_tag::kItemDetails, page}) {
    // The campaign map is left on the scene even if its tag was the registered one; only the
    // registry forgets it.
    if (Node* node = tag == scene_tag::kCampaignMap ? nullptr : sceneChild(tag)) node->remove();
  }
}

void MainLayer::closeMainLayerFrame() {
  if (!mainLayer()) return;
  // set_now_tag() with kNoPage removes the page without going through Close_Layer(), so what that
  // page hid must be shown again here.
  if (now_open_tag != kNoPage) SetVisible(true);
  set_now_tag(kNoPage);
}

void MainLayer::ControlButtonCallBackOpenBag() {
  report("button-bag");
  closeGuide();
  if (!guideWantsSortedBag()) return show_bag(GetPlayer()->bagCategory);
  // A chain of two steps: once the sort is answered the bag is flagged for an update, then
  // fetched, and showHeroes runs as the continuation of that fetch. Its scene is noted here,
  // before the request leaves.
  server().SortBag(CARRY, [showHeroes = onThisScene([] { show_bag(HERO); })](const bool&) {
    GetPlayer()->SetUpdateBag(CARRY, true);
    GetPlayer()->getBagItems(CARRY, showHeroes);
  });
}

void MainLayer::open_bag() {
  const int tab = GetPlayer()->bagCategory;
  if (!GetPlayer()->NeedUpdateBag(tab)) return show_bag(tab);
  // What InitBag() returns becomes the tab, so a negative result opens nothing.
  server().GetBagInfo(
      tab, [show = onThisScene(show_bag)](const BagMsg& reply) { show(GetPlayer()->InitBag(&reply)); });
}

void MainLayer::show_bag(int tab) {
  // The tab is tested before the claim, because a claim would already have closed the page that is
  // open.
  if (tab < 0 || !claimOverStages(kBag)) return;
  show(kBag, BagLayer::create(tab));
}

void MainLayer::ControlButtonCallBackOpenGroupLayer() {
  report("button-group");
  closeGuide();
  open_group();
  // Needed besides the call in show(), which comes only with the page: the bags may still be on
  // their way, or the press may have closed the page.
  closeFrames();
}

void MainLayer::open_group() {
  // Counts the replies still to come. It is shared with the callbacks because they outlive this
  // function. With both bags stale it rises to 2, the first reply lowers it to 1, and the second
  // to 0, which lets the page open.
  const auto awaited = std::make_shared<int>(0);
  for (const int bag : {HERO, HEROUSED}) {
    if (!GetPlayer()->NeedUpdateBag(bag)) continue;
    ++*awaited;
    const int other = bag == HERO ? HEROUSED : HERO;
    server().GetBagInfo(bag, [awaited, other, show = onThisScene(show_group)](const BagMsg& reply) {
      // The order matters: a reply that InitBag() rejects does not lower the count, so it never
      // reaches 0 and the page stays shut.
      if (GetPlayer()->InitBag(&reply) >= 0 && --*awaited == 0 && GetPlayer()->GetBagNowCount(other) != 0)
        show();
    });
  }
  // No bag was stale, so no reply will come to open the page.
  if (*awaited == 0) show_group();
}

void MainLayer::show_group() {
  if (!claim(kHeroes)) return;
  LayerManager::onCloseStageChildLayer();
  // Set before the layer is created, so that the layer can already read it while it is being
  // built.
  GetPlayer()->heroPage = GamePlayer::kLineupPage;
  show(kHeroes, GroupLayer::create());
}

void MainLayer::ControlButtonCallBackOpenMissionLayer() {
  if (claim(kMissions)) show(kMissions, MissionLayer::create(0));
  report("button-mission");
  closeGuide();
}

void MainLayer::ControlButtonCallBackOpenFriendLayer() {
  report("button-social");
  GetPlayer()->startlocation();
  server().GetNearData(0);
  if (claimOverStages(kSocial)) show(kSocial, SocialNetworkLayer::create());
  if (MainLayer* main = mainLayer()) main->removeNearbyDot();
}

void MainLayer::CallBackOpenChatLayer() {
  report("button-chat");
  if (!claim(kChat)) return;
  LayerManager::onCloseStageChildLayer();
  // A chat may be on the scene without being the registered page. It is then kept, and no second
  // one is laid over it.
  if (!sceneChild(kChat.tag)) show(kChat, ChatLayer::create(CHANNEL_WORLD, ChatLayer::kAllTab, ""));
}

void MainLayer::chatFriend(const std::string& playerName) {
  if (!claim(kChat)) return;
  LayerManager::onCloseStageChildLayer();
  if (!sceneChild(kChat.tag))
    showOnScene(ChatLayer::create(CHANNEL_PRIVATE, ChatLayer::kPrivateTab, playerName), kChat.z, kChat.tag);
}

void MainLayer::ControlButtonCallBackMenu() {
  report("button-sysmenu");
  LayerManager::onCloseStageChildLayer();
  // Only the tag is claimed here; MenuCreator gets no position from this code, so show() is not
  // used and the frames are closed separately.
  if (!set_now_tag(scene_tag::kSystemMenu)) return;
  MenuCreator::Create(MenuCreator::kSystemMenu);
  SetVisible(false);
  closeFrames();
}

void MainLayer::show_astrology() {
  if (claimOverStages(kAstrology)) showOnScene(Astrology::create(), kAstrology.z, kAstrology.tag);
}

void MainLayer::ControlButtonCallBackOpenActiveLayer() {
  if (claim(kActivities)) show(kActivities, hook::createActivityCentre());
  report("button-active");
}

void MainLayer::ControlButtonCallWroldBoss() {
  report("button-worldboss");
  // The page is claimed before it exists. A second press before the reply finds no node under the
  // tag, so it is allowed through and sends another request.
  if (!claim(kWorldBoss)) return;
  // The request raises no overlay, so the player may have opened another page by the time of the reply.
  server().GetWorldBoss(
      0, onThisScene([](const WorldBoss& boss) {
        // Drops the reply if another page was claimed meanwhile, if the boss index is negative, or
        // if an earlier reply has already brought the page.
        if (now_open_tag != kWorldBoss.tag || boss.bossindex() < 0 || hook::isWorldBossShown()) return;
        GetPlayer()->InitWorldBoss(boss);
        show(kWorldBoss, WorldBossLayer::create(0));
      }));
}

void MainLayer::ControlButtonCallVip() {
  if (!claimOverStages(kVip)) return;
  const auto page = VIPLayer::create();
  page->setTouchPriority(0);
  page->loadData();
  // Gives the page its base position, which the shift below is added to. From (480, 320), for
  // example, it would end at (478, 260). Reversing the two would lose the shift.
  UIComponent::SetNodePostion(kVipPlaceRow, nullptr, page);
  page->setScale(kVipScale);
  page->setPosition(page->position() + kVipShift);
  SetVisible(false);
  show(kVip, page);
}

void MainLayer::ControlButtonCallBackSelDefaultHeroLayer() {
  if (!mainLayer() || !claim(kDefaultHero)) return;
  show(kDefaultHero, SelDefaultHeroLayer::create(0));
}

void MainLayer::openBuildList(int markedTableId) {
  // The city is looked for first, so that without one the open page is left alone.
  if (!sceneChild(scene_tag::kCityMap) || !claimOverStages(kBuildList)) return;
  show(kBuildList, BuildListMainLayer::create(kBuildListPriority, markedTableId));
  HomeBuildingContainer::cancleActivatedBuilding();
}

void MainLayer::openBuyWorkerStrengthLayer() {
  if (claimOverStages(kBuyStrength)) show(kBuyStrength, WorkerStrengthBuyLayer::create(kPurchasePriority));
}

void MainLayer::openBuyWoodsLayer() {
  if (claimOverStages(kBuyWood)) show(kBuyWood, WoodsBuyLayer::create(kPurchasePriority));
}

void MainLayer::openBuyStoneLayer() {
  if (claimOverStages(kBuyStone)) show(kBuyStone, StoneBuyLayer::create(kPurchasePriority));
}

void MainLayer::open_tollgate1(Button& button) {
  report("button-fight");
  // Keeps a second press from starting another change of scene.
  button.setEnabled(false);
  show_tollgate1();
}

void MainLayer::show_tollgate1() {
  ReplaceScene(TollGate1::scene());
  closeGuide();
  // The registry is static and outlasts the scene, so it is cleared by hand. No node needs
  // removing, since the pages go with the old scene.
  now_open_tag = kNoPage;
}

void MainLayer::start_story() { create_story(0); }

}  // namespace game

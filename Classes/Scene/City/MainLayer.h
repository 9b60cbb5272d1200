#pragma once

#include <string>

#include "Classes/Layers/Common/Toolkit/NumInCircleNode.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "engine/scene/Scene.h"

namespace game {

// The head-up display over the city: the buttons that open every other screen, with their badges and dots,
// the avatar, the VIP badge and the stamina ring. It knows which full page is open; opening one closes the
// other.
//
// The registry and the openers are static, because the campaign map carries some of the same buttons. They
// are in MainPages.cpp.
class MainLayer : public engine::Layer {
 public:
  enum Row {
    kClosedCity = 301,
    kBuildButton = 303,
    kActivityButton = 304,
    kMissionButton = 305,
    kSocialButton = 306,
    kOpenCityButton = 307,
    kBagButton = 308,
    kHeroesButton = 309,
    kMenuButton = 310,
    kChatButton = 311,
    kCampaignButton = 312,
    kAvatarGround = 317,
    kAvatarFrame = 331,
    kFriendRequestDot = 1232,
    kMailDot = 1330,
    kNearbyDot = 1337,
    kFirstVipButton = 10038,
    kRaidDot = 10122,
  };
  static constexpr int kNoPage = -1;
  static constexpr int kAnyBuilding = -1;
  enum Tag {
    kAvatarGroundTag = 17,
    kAvatarTag = 18,
    kVipTag = 500,
  };

  // With the city if that is open, the resource bar, and for a new player the choice of his first hero.
  static engine::Ref<engine::Scene> scene();
  static engine::Ref<MainLayer> create() { return engine::make<MainLayer>(); }
  bool init() override;

  // Closes the open page. True when the caller is to open the one with this tag: it was not that one.
  static bool set_now_tag(int tag);
  static int get_now_tag() { return now_open_tag; }
  // False, and nothing happens, unless it is the open page.
  static bool Close_Layer(int tag);
  // Closes whatever page is open over the main screen.
  static void closeMainLayerFrame();

  static void show_bag(int tab);
  static void show_group();
  static void show_tollgate1();
  static void show_astrology();
  static void chatFriend(const std::string& playerName);
  // The card of that row of the building table gets the mission's marker.
  static void openBuildList(int markedTableId);
  static void openBuyWoodsLayer();
  static void openBuyStoneLayer();
  static void openBuyWorkerStrengthLayer();
  // These fetch stale bags first.
  static void open_bag();
  static void open_group();

  static void ControlButtonCallBackOpenBag();
  static void ControlButtonCallBackOpenGroupLayer();
  static void ControlButtonCallBackOpenMissionLayer();
  static void ControlButtonCallBackOpenFriendLayer();
  static void CallBackOpenChatLayer();
  static void ControlButtonCallBackMenu();
  static void ControlButtonCallBackOpenActiveLayer();
  static void ControlButtonCallWroldBoss();
  static void ControlButtonCallVip();
  static void ControlButtonCallBackSelDefaultHeroLayer();
  static void open_tollgate1(engine::Button& button);
  static void start_story();
  void ControlButtonCallBackOpenHomeLayer();

  // The argument is a hero's item id; a negative one changes nothing.
  void resetDefualtHero(int itemId);
  void resetVipBtn();
  void resetMissionBtn();
  void refreshStrength();
  void UpdateActivityBtnNum();
  void updateBuildBtnNum();

  void onEnter() override;
  void onExit() override;

 private:
  static void removeOpenPage();

  void initUI();
  void showStateAgain();
  engine::Ref<engine::Node> addButton(int row, int tag = kNoTag, int z = 0);
  engine::Ref<engine::Node> addToBar(int row, int tag);
  void refreshMissions();
  void refreshSocialDots();
  void refreshNearbyDot();
  void showDot(bool shown, int row, int tag, int z = 0);
  void removeNearbyDot();
  void openCity();

  static inline int now_open_tag = kNoPage;

  const Rows rows_{this};
  // The avatar and the VIP badge. The scene draws them with the resource bar, so that a page shades all of
  // the bar or nothing of it.
  const engine::Ref<engine::Layer> barCorner_ = engine::Layer::create();
  // The last is null until the city is open.
  engine::Ref<NumInCircleNode> missionBadge_, activityBadge_, buildBadge_;
};

}  // namespace game

#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Classes/Core/Hook.h"
#include "engine/scene/Scene.h"

class AwardList;

namespace net {
class Connection;
}

namespace game {

class My_Buy;
class ServerLink;
struct PlayerAreaData;

// Every call that goes up the house: from the global state, the model or a screen to something that it may
// not include. The file that owns the thing fills its entries:
//
//   const FillScreens fill([](Screens& screens) { screens.openBag = &MainLayer::openBag; });
//
// and callers write `screens().openBag(type)`. An entry that nobody has filled does nothing. Tests listen by
// filling one themselves.
struct Screens {
  // The application.
  Hook<void()> initGame;
  Hook<engine::Ref<engine::Scene>()> createBootScene;
  Hook<void()> enterIntroduction;

  // The host.
  Hook<int()> channelGameId;

  // The player model.
  Hook<std::unique_ptr<ServerLink>(net::Connection*)> createServerProxy;
  Hook<void()> clearPlayerForRelogin;
  Hook<void()> initWinHouseActivityLottory;
  Hook<void(float latitude, float longitude)> setPlayerLocation;
  Hook<bool(int flag)> playerHasExFlag;
  // Frees what the model holds when the game shuts down; the next use starts with an empty one.
  Hook<void()> releasePlayer;

  // Dialogs and toasts. The caller adds what is created; `onOk` and `onClose` may be empty.
  Hook<engine::Ref<engine::Node>(std::string_view text, int priority, std::function<void()> onOk)>
      createConfirmDialog;
  Hook<engine::Ref<engine::Node>(std::string_view text, int priority, std::function<void()> onClose)>
      createMessageBox;
  Hook<engine::Ref<engine::Node>()> createWaitingLayer;
  Hook<engine::Ref<engine::Node>(int priority)> createBlockLayer;
  Hook<void(std::string_view text)> showToast;
  Hook<void(int errorCode)> showError;
  Hook<bool(const engine::Node&)> isToast;

  // The resource bar and the other shared widgets.
  Hook<void()> refreshResourceBar;
  // Opens a CommonBuyLayer on the running scene, at scene_tag::kBuyDialog.
  Hook<void(const My_Buy&, std::string_view priceText, std::string_view amountText,
            std::string_view leftText)>
      showBuyDialog;
  // Opens an AwardLayer on the running scene, with a BlockLayer of that priority in it.
  Hook<void(const AwardList&, int blockPriority, int z)> showAward;
  // Sends off all items of one group of the FlyItemLayer.
  Hook<void(int group)> flyItemGroup;

  // Signing in.
  // The window whose closing lets the boot go on.
  Hook<engine::Ref<engine::Node>()> createAnnouncement;
  // Replaces the running scene by the start screen or the account screen.
  Hook<void(bool byAccount)> openLogin;
  Hook<void()> enterPlayerFetch;

  // The main scene and the city.
  Hook<engine::Ref<engine::Scene>()> createMainScene;
  // Asks the main screen whether the full page with this tag may open, and notes it as the open one.
  Hook<bool(int tag)> claimMainPage;
  // Closes that page and restores the main screen; false without a main screen.
  Hook<bool(int tag)> closeMainPage;
  Hook<void()> closeBuildingFrames;
  // The main screen, if it runs, opens its panel for buying that resource.
  Hook<void()> openBuyWoodsLayer;
  Hook<void()> openBuyStoneLayer;
  // Opens the bag of that PlayerBagType, if the main screen runs and does not show a bag already.
  Hook<void(int bagType)> openBag;
  Hook<void()> forgetCityMapTouches;
  Hook<void()> disposeSkeletons;
  // Each redraws its screen if that is open.
  Hook<void()> refreshStrength;
  Hook<void()> refreshVipButton;
  Hook<void()> refreshBuildingFrame;
  Hook<void()> refreshBuildList;
  // The city was fetched again: a new main scene replaces the running one, but only if that shows the
  // player's own city, so that a late reply ends no fight.
  Hook<void()> rebuildCityScene;

  // Heroes and bag.
  // Empties the collection books and resets the hero list's order and filter.
  Hook<void()> clearHeroScreensForRelogin;
  // Pages of the system menu.
  Hook<engine::Ref<engine::Node>(int priority)> createHeroBook;
  Hook<engine::Ref<engine::Node>(int priority)> createEquipmentBook;
  Hook<void(int itemId)> addToHeroBook;
  Hook<void(int itemId)> addToEquipmentBook;
  // The open bag screen reloads the category that it shows, or turns to a bag; false when none is open.
  Hook<void()> reloadBag;
  Hook<bool(int bagType)> reloadBagPage;
  // Whether this is the bag screen, and it is selling.
  Hook<bool(const engine::Object&)> isSellingBag;
  // The shared pop-up with an item's details, for the caller to add; and its closing.
  Hook<engine::Ref<engine::Node>(int itemId, int priority)> createItemDetails;
  Hook<void()> closeItemDetails;
  // Opens the card of a hero whom the player need not own.
  Hook<void(int itemId, int level, int priority)> showHeroDetails;

  // Fights.
  Hook<void()> firstLoginEnterFight;
  // While a fight is shown, it keeps these pop-ups for when it closes and answers true.
  Hook<bool(int missionId)> deferMissionComplete;
  Hook<bool(int storyId)> deferStory;

  // Campaign, story and guide.
  Hook<void(int storyId)> showStory;
  Hook<void(int guideId, int priority)> showGuide;
  // The open pre-battle screen gives up its assisting friend, and the list of them is marked stale.
  Hook<void()> dropAssistingFriend;
  // The campaign forgets which stage and chapter the player last looked at.
  Hook<void()> forgetCampaignPosition;
  // Each redraws the campaign screen if that is open.
  Hook<void()> refreshCampaignStamina;
  Hook<void()> redrawCampaignMap;
  // The world boss screen inside the activity centre.
  Hook<bool()> isWorldBossShown;
  Hook<void()> redrawWorldBoss;
  Hook<void()> enterWorldBossFight;

  // League, chat and friends.
  Hook<void()> showShareLayer;
  Hook<void()> cancelShareAuthorization;
  // Puts a ShareOKNode on the running scene, which claims the award for the host's result code.
  Hook<void(int code)> claimShareAward;
  // The player gained this item; one of the top quality is offered for sharing.
  Hook<void(int itemId)> offerShare;
  // There is a new line: updates the chat window or else the strips of the main and campaign screens.
  Hook<void()> refreshChat;
  Hook<void()> refreshNearbyList;
  // A message to or from that nearby player was filed: an open conversation shows it.
  Hook<void(const PlayerAreaData&)> refreshAreaMessages;

  // Activities and missions.
  Hook<engine::Ref<engine::Node>()> createSignInAward;
  // With `openOnEnter` its strip of buttons cannot be dragged when it enters, as an activity is about to
  // open.
  Hook<engine::Ref<engine::Node>(bool openOnEnter)> createActivityCentre;
  // Acts as a tap on the centre's button for that type of activity, if it has one.
  Hook<void(engine::Node& centre, int activityType)> expandActivity;
  Hook<void(int missionId)> showMissionComplete;
  // Whether there is a button for that ActivityType and the player's level opens it.
  Hook<bool(int kind)> canExpandActivity;
  Hook<void()> rereadActivityStates;
  // Redraws a button of the activity centre, if that is open.
  Hook<void(int kind)> redrawActivityButton;
  // Redraws the number on the main screen's activity button, in the running scene or the one below it.
  Hook<void()> refreshActivityCount;
  // The open astrology screen plays the draws of a reply, with its two lists.
  Hook<void(const std::vector<int>& values1, const std::vector<int>& values2)> animateAstrology;
};

Screens& screens();

// Fills entries when the program loads. The library that holds one must be linked WHOLE.
struct FillScreens {
  explicit FillScreens(void (*fill)(Screens&)) { fill(screens()); }
};

}  // namespace game

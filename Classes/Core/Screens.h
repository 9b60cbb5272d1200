#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "Classes/Core/Hook.h"
#include "engine/scene/Scene.h"

namespace net {
class Connection;
}

namespace game {

class ServerLink;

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

  // Signing in.
  Hook<void()> enterPlayerFetch;

  // The main scene and the city.
  // Opens the bag of that PlayerBagType, if the main screen runs and does not show a bag already.
  Hook<void(int bagType)> openBag;
  Hook<void()> forgetCityMapTouches;
  Hook<void()> disposeSkeletons;

  // Heroes and bag.
  // Empties the collection books and resets the hero list's order and filter.
  Hook<void()> clearHeroScreensForRelogin;

  // Fights.
  Hook<void()> firstLoginEnterFight;

  // Campaign, story and guide.
  Hook<void(int storyId)> showStory;
  Hook<void(int guideId, int priority)> showGuide;
  // The open pre-battle screen gives up its assisting friend, and the list of them is marked stale.
  Hook<void()> dropAssistingFriend;

  // League, chat and friends.
  Hook<void()> showShareLayer;

  // Activities and missions.
  Hook<void(int missionId)> showMissionComplete;
};

Screens& screens();

// Fills entries when the program loads. The library that holds one must be linked WHOLE.
struct FillScreens {
  explicit FillScreens(void (*fill)(Screens&)) { fill(screens()); }
};

}  // namespace game

/*
 * Owns the single GamePlayer and fills the hooks through which other code reaches it. GetPlayer
 * makes the object on first use and keeps a reference; releasePlayer gives up that reference
 * together with the records in PlayerData, so that a later GetPlayer starts with a new object.
 */
#include "Classes/Object/Player/GamePlayer.h"

#include "Classes/Core/Hooks/Campaign.h"
#include "Classes/Core/Hooks/Model.h"
#include "engine/scene/Director.h"
#include "engine/scene/Timeline.h"

namespace game {
namespace {

constexpr double kClockInterval = 1.0;

GamePlayer* player = nullptr;

void releasePlayer() {
  // The pointer is cleared before the release, so GetPlayer cannot hand out the old object while
  // it is going away. Without a player only the records are released.
  if (GamePlayer* last = std::exchange(player, nullptr)) last->release();
  PlayerData::release();
}

// Being a static object, it installs the hooks before they can be called from the running game.
const FillHooks fill([] {
  hook::clearPlayerForRelogin = [] { GetPlayer()->clearForRelogin(); };
  hook::playerHasExFlag = [](int flag) { return GetPlayer()->hasExFlag(flag); };
  hook::initWinHouseActivityLottory = [] { GetPlayer()->initWinHouseActivityLottory(); };
  hook::setPlayerLocation = [](float latitude, float longitude) {
    GetPlayer()->setlocation(latitude, longitude);
  };
  hook::releasePlayer = &releasePlayer;
});

}  // namespace

GamePlayer* GetPlayer() {
  if (!player) {
    player = new GamePlayer;
    player->retain();
  }
  return player;
}

void GamePlayer::clearForRelogin() {
  firstLogin = true;
  bagCategory = kFirstBagCategory;
  heroPage = kLineupPage;
  hook::forgetCampaignPosition();
  clearAllChatData();
  nearPlayers.Clear();
  location = {};
  updateMask = kFirstUpdateMask;
  areaLogsLoaded = false;
  cityFetched = false;
  stateReader.forget();
}

void GamePlayer::startClocks() {
  engine::Timeline& timeline = engine::director().timeline();
  timeline.schedule(this, "updateMoves", kClockInterval, [this] { updateMoves(); });
  timeline.schedule(this, "updateLottery", kClockInterval, [this] { updateWinHouseActivityLottory(); });
}

}  // namespace game

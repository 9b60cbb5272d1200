#pragma once

#include "Classes/Object/Player/PlayerActivities.h"
#include "Classes/Object/Player/PlayerAttributes.h"
#include "Classes/Object/Player/PlayerAwards.h"
#include "Classes/Object/Player/PlayerBags.h"
#include "Classes/Object/Player/PlayerBuilders.h"
#include "Classes/Object/Player/PlayerChat.h"
#include "Classes/Object/Player/PlayerCity.h"
#include "Classes/Object/Player/PlayerCityRequests.h"
#include "Classes/Object/Player/PlayerCityServices.h"
#include "Classes/Object/Player/PlayerCore.h"
#include "Classes/Object/Player/PlayerData.h"
#include "Classes/Object/Player/PlayerFriends.h"
#include "Classes/Object/Player/PlayerItems.h"
#include "Classes/Object/Player/PlayerLeague.h"
#include "Classes/Object/Player/PlayerLineup.h"
#include "Classes/Object/Player/PlayerLocation.h"
#include "Classes/Object/Player/PlayerMail.h"
#include "Classes/Object/Player/PlayerMissions.h"
#include "Classes/Object/Player/PlayerResearch.h"
#include "Classes/Object/Player/PlayerSmithy.h"
#include "Classes/Object/Player/StateReader.h"
#include "engine/base/Object.h"

namespace game {

// The client's model of the signed-in player: his state, the rules on it and the requests that change it.
// Each base class is one topic with a header and a source of its own; all of it is reached as
// `GetPlayer()->Name(...)`, also from one topic to another. The records themselves lie in PlayerData.
//
// A pointer into a record is good until the next reply or push: across those, keep an id or a copy.
// Engine thread only.
class GamePlayer : public engine::Object,
                   public PlayerCore,
                   public PlayerAttributes,
                   public PlayerBags,
                   public PlayerItems,
                   public PlayerLineup,
                   public PlayerAwards,
                   public PlayerCity,
                   public PlayerCityServices,
                   public PlayerBuilders,
                   public PlayerCityRequests,
                   public PlayerSmithy,
                   public PlayerResearch,
                   public PlayerFriends,
                   public PlayerMail,
                   public PlayerMissions,
                   public PlayerLeague,
                   public PlayerLocation,
                   public PlayerActivities,
                   public PlayerChat {
 public:
  static constexpr int kFirstBagCategory = 2;
  static constexpr float kFirstCityZoom = 0.8f;
  enum HeroPage { kLineupPage = 0, kStrengthenPage = 1, kEvolutionPage = 2 };

  // Forgets what belongs to one login. The records stay until the next fetch overwrites them.
  void clearForRelogin();
  // Starts what runs every second from the end of the login fetch on.
  void startClocks();

  StateReader stateReader;

  // Where the screens were left.
  int bagCategory = kFirstBagCategory;
  int heroPage = kLineupPage;
  float cityZoom = kFirstCityZoom;
};

// Made on first use.
GamePlayer* GetPlayer();

}  // namespace game

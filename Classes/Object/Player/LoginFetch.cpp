#include "Classes/Object/Player/LoginFetch.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Object/Player/GamePlayer.h"

namespace game {
namespace {

// Each stores its reply and answers whether the game can start with it.

bool storeBag(const BagMsg& reply) { return GetPlayer()->InitBag(&reply) >= 0; }

bool storeCity(const CityInfoResult& reply) { return GetPlayer()->InitCity(reply); }

bool storeExData(const Int32ArrayResult& reply) {
  if (reply.error() != ERR_OK) return false;
  GetPlayer()->InitExData(reply);
  return true;
}

bool storeExFlags(const Int32ArrayResult& reply) {
  if (reply.error() != ERR_OK) return false;
  GetPlayer()->InitExFlag(reply);
  return true;
}

bool storeActivities(const ActivityData& reply) {
  if (reply.activityinfos_size() > 0) GetPlayer()->InitActivity(reply);
  return true;
}

bool storeWorldBoss(const bool& isOpen) {
  GetPlayer()->worldBossOpen = isOpen;
  return true;
}

bool storeLeague(const LeagueDetailMsg& reply) {
  if (reply.error() == ERR_OK) GetPlayer()->InitLeague(reply);
  return true;
}

bool storeMail(const MailListMsg& reply) {
  if (reply.error() == ERR_OK) GetPlayer()->InitMail(reply);
  return true;
}

bool storeFriendRequests(const FriendListMsg& reply) {
  if (reply.error() == ERR_OK) GetPlayer()->InitFriendRequest(reply);
  return true;
}

bool storeFriends(const FriendListMsg& reply) {
  if (reply.error() == ERR_OK) GetPlayer()->InitFriends(reply);
  return true;
}

bool storeLadderAward(const NET_Ladder_Award& reply) {
  if (reply.error() == ERR_OK) global().canTakeLadderAward = true;
  global().ladderAwardTime = static_cast<int>(reply.time());
  return true;
}

}  // namespace

void fetchGroup(NETWORKMESSAGEBAGTYPE group, const engine::Object* asker,
                std::function<void(bool)> onAnswer) {
  const auto with = [&]<class Reply>(bool (*store)(const Reply&)) -> net::OnResult<Reply> {
    return engine::guard(asker, [store, onAnswer](const Reply& reply) { onAnswer(store(reply)); });
  };
  switch (group) {
    case kFetchCarryBag:
      return server().GetBagInfo(CARRY, with(storeBag));
    case kFetchHeroBag:
      return server().GetBagInfo(HERO, with(storeBag));
    case kFetchFieldBag:
      return server().GetBagInfo(HEROUSED, with(storeBag));
    case kFetchEquipmentBag:
      return server().GetBagInfo(EQUIP, with(storeBag));
    case kFetchPieceBag:
      return server().GetBagInfo(PIECE, with(storeBag));
    case kFetchCity:
      return server().GetCityInfo(true, 0, with(storeCity));
    case kFetchExData:
      return server().GetPlayerExData(0, with(storeExData));
    case kFetchExFlags:
      return server().GetPlayerExFlag(0, with(storeExFlags));
    case kFetchActivities:
      return server().GetActivityData(0, with(storeActivities));
    case kFetchWorldBoss:
      return server().AskHaveWorldBoss(0, with(storeWorldBoss));
    case kFetchLeague:
      return server().GetLeagueDetailMsg(0, with(storeLeague));
    case kFetchMissions:
      return GetPlayer()->getMyMissions(engine::guard(asker, [onAnswer] { onAnswer(true); }));
    case kFetchMail:
      return server().RecieveMail(0, with(storeMail));
    case kFetchFriendRequests:
      return server().GetFriendRequestList(0, with(storeFriendRequests));
    case kFetchFriends:
      return server().GetFriendList(0, with(storeFriends));
    case kFetchLadderAward:
      return server().GetCanPvPLadderAward(0, with(storeLadderAward));
    case kFetchRankings:
      return GetPlayer()->requestRankList();
    default:
      return;
  }
}

}  // namespace game

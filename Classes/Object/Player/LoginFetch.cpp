/*
 * Asks the server for the player's data group by group and stores the replies. requestGroup pairs
 * each group with its request and its store function, but leaves it to the caller whether the
 * reply is stored. fetchGroup stores at once and reports failure only for groups that the game
 * needs to start. readGroupAgain stores only while the answer is still awaited and wanted, and
 * reports back once even if no reply comes.
 */
#include "Classes/Object/Player/LoginFetch.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Object/Player/GamePlayer.h"

namespace game {
namespace {

// Each stores its reply, or answers false for a refusal.

bool storeBag(const BagMsg& reply) { return GetPlayer()->InitBag(&reply) >= 0; }

bool storeCity(const CityInfoResult& reply) { return GetPlayer()->InitCity(reply); }

template <class Reply, class Store>
bool storeAccepted(const Reply& reply, Store store) {
  // Checked before the store runs, so a refused reply leaves the present data untouched.
  if (reply.error() != ERR_OK) return false;
  std::invoke(store, *GetPlayer(), reply);
  return true;
}

bool storeExData(const Int32ArrayResult& reply) { return storeAccepted(reply, &GamePlayer::InitExData); }

bool storeExFlags(const Int32ArrayResult& reply) { return storeAccepted(reply, &GamePlayer::InitExFlag); }

bool storeAttributes(const Int32ArrayResult& reply) {
  return storeAccepted(reply, &GamePlayer::InitAttributes);
}

bool storeActivities(const ActivityData& reply) {
  // An empty list leaves the stored activities as they are and still counts as success.
  if (reply.activityinfos_size() > 0) GetPlayer()->InitActivity(reply);
  return true;
}

// Takes the flag by reference because `with` accepts only store functions of that form.
bool storeWorldBoss(const bool& isOpen) {
  GetPlayer()->worldBossOpen = isOpen;
  return true;
}

bool storeLeague(const LeagueDetailMsg& reply) {
  // Having no league is a proper answer and not a refusal. An empty league is stored for it, which
  // replaces one that the player may have had before.
  if (reply.error() != ERR_LEAGUE_NOT_EXIST) return storeAccepted(reply, &GamePlayer::InitLeague);
  GetPlayer()->InitLeague({});
  return true;
}

bool storeMissions(const MissionMsg& reply) { return storeAccepted(reply, &GamePlayer::InitMissions); }

bool updateMissions(const MissionMsg& reply) { return storeAccepted(reply, &GamePlayer::updateMissions); }

bool storeMail(const MailListMsg& reply) { return storeAccepted(reply, &GamePlayer::InitMail); }

bool storeFriendRequests(const FriendListMsg& reply) {
  return storeAccepted(reply, &GamePlayer::InitFriendRequest);
}

bool storeFriends(const FriendListMsg& reply) { return storeAccepted(reply, &GamePlayer::InitFriends); }

// Any other code says that no award waits.
bool storeLadderAward(const NET_Ladder_Award& reply) {
  if (reply.error() == ERR_NOT_LOGIN) return false;
  global().canTakeLadderAward = reply.error() == ERR_OK;
  global().ladderAwardTime = static_cast<int>(reply.time());
  return true;
}

bool storeRankings(const RankListMsg& reply) {
  if (!storeAccepted(reply, &GamePlayer::InitRankList)) return false;
  // Follows the store, so that the ranking activity is updated from the new list; a refused reply
  // does not get here.
  GetPlayer()->updateActivity(kActivityRanking);
  return true;
}

// Makes a difference for the missions only: the first reading goes to InitMissions, a later one to
// updateMissions.
enum class Reading { First, Again };

// `onReply` gets a function that stores the reply, and which is gone when it returns.
void requestGroup(NETWORKMESSAGEBAGTYPE group, Reading reading,
                  std::function<void(const std::function<bool()>& store)> onReply,
                  const net::OnTimeout& onTimeout = {}) {
  // Makes a reply handler out of a store function, with the reply's type deduced from it. The
  // function passed to onReply refers to the reply itself, which is why it must be called at once
  // or not at all.
  const auto with = [&]<class Reply>(bool (*store)(const Reply&)) -> net::OnResult<Reply> {
    return [store, onReply](const Reply& reply) { onReply([&] { return store(reply); }); };
  };
  // The time is taken when the request goes out, not when the reply arrives, so updateUserInfo
  // gets the moment of asking.
  const auto withUserInfo = [onReply, askedAt = global().now()](const UserInfoMsg& reply) {
    onReply([&] {
      if (reply.error() == ERR_OK) GetPlayer()->updateUserInfo(reply, askedAt);
      return reply.error() == ERR_OK;
    });
  };
  switch (group) {
    case kFetchCarryBag:
      return server().GetBagInfo(CARRY, with(storeBag), onTimeout);
    case kFetchHeroBag:
      return server().GetBagInfo(HERO, with(storeBag), onTimeout);
    case kFetchFieldBag:
      return server().GetBagInfo(HEROUSED, with(storeBag), onTimeout);
    case kFetchEquipmentBag:
      return server().GetBagInfo(EQUIP, with(storeBag), onTimeout);
    case kFetchPieceBag:
      return server().GetBagInfo(PIECE, with(storeBag), onTimeout);
    case kFetchCity:
      return server().GetCityInfo(true, 0, with(storeCity), onTimeout);
    case kFetchExData:
      return server().GetPlayerExData(0, with(storeExData), onTimeout);
    case kFetchExFlags:
      return server().GetPlayerExFlag(0, with(storeExFlags), onTimeout);
    case kFetchActivities:
      return server().GetActivityData(0, with(storeActivities), onTimeout);
    case kFetchWorldBoss:
      return server().AskHaveWorldBoss(0, with(storeWorldBoss), onTimeout);
    case kFetchLeague:
      return server().GetLeagueDetailMsg(0, with(storeLeague), onTimeout);
    case kFetchMissions:
      return server().GetMissionInfo(0, with(reading == Reading::First ? storeMissions : updateMissions),
                                     onTimeout);
    case kFetchMail:
      return server().RecieveMail(0, with(storeMail), onTimeout);
    case kFetchFriendRequests:
      return server().GetFriendRequestList(0, with(storeFriendRequests), onTimeout);
    case kFetchFriends:
      return server().GetFriendList(0, with(storeFriends), onTimeout);
    case kFetchLadderAward:
      return server().GetCanPvPLadderAward(0, with(storeLadderAward), onTimeout);
    case kFetchRankings:
      return server().GetRankingList(0, with(storeRankings), onTimeout);
    case kFetchAttributes:
      return server().GetPlayerAttributes(0, with(storeAttributes), onTimeout);
    case kFetchUserInfo:
      return server().GetUserInfo(0, withUserInfo, onTimeout);
    case kFetchStoreBag:
      return server().GetBagInfo(STORE, with(storeBag), onTimeout);
    // Not a group but the mark for none, as groupOfBag gives for an unknown bag. No request is
    // sent and no handler is kept.
    case kReadGroupCount:
      return;
  }
}

// Its reply's handler holds it, so it also ends when the connection goes.
class PendingReading {
 public:
  explicit PendingReading(std::function<void(bool)> onAnswer) : onAnswer_(std::move(onAnswer)) {}
  // A copy would hold the callback too, and its destructor would answer a second time.
  PendingReading(const PendingReading&) = delete;
  // Gives the answer when the last holder lets go without a reply. After an earlier end it does
  // nothing.
  ~PendingReading() { end(false); }

  bool isPending() const { return static_cast<bool>(onAnswer_); }
  void end(bool stored) {
    // The callback is taken out before it runs, so a further end, even one from inside the
    // callback, finds nothing left to call.
    if (const auto onAnswer = std::exchange(onAnswer_, {})) onAnswer(stored);
  }

 private:
  std::function<void(bool)> onAnswer_;
};

// The player need not hear that a reading has got no answer.
constexpr bool kKeepPending = false;

}  // namespace

// Bags without a group of their own give kReadGroupCount, for which requestGroup sends nothing.
NETWORKMESSAGEBAGTYPE groupOfBag(int bagType) {
  switch (bagType) {
    case CARRY:
      return kFetchCarryBag;
    case HERO:
      return kFetchHeroBag;
    case HEROUSED:
      return kFetchFieldBag;
    case EQUIP:
      return kFetchEquipmentBag;
    case PIECE:
      return kFetchPieceBag;
    case STORE:
      return kFetchStoreBag;
    default:
      return kReadGroupCount;
  }
}

void fetchGroup(NETWORKMESSAGEBAGTYPE group, const engine::Object* asker,
                std::function<void(bool)> onAnswer) {
  // Do not wait for the rankings: onAnswer is not called for them, and their reply is stored
  // without regard to the asker.
  if (group == kFetchRankings) return requestGroup(group, Reading::First, [](const auto& store) { store(); });
  const auto onReply = [group, onAnswer](const std::function<bool()>& store) {
    // Relies on the order of the enum: the groups up to and including kFetchExFlags must be those
    // that the game cannot start without.
    const bool isStored = store(), isNeeded = group <= kFetchExFlags;
    // What the game can start without is asked for again while it runs.
    if (!isStored && !isNeeded) GetPlayer()->stateReader.doubt(group);
    // False only when a needed group was refused. A refused group of the other kind is marked as
    // doubtful above and still answers true, so it does not hold up the caller.
    onAnswer(isStored || !isNeeded);
  };
  requestGroup(group, Reading::First, engine::guard(asker, onReply));
}

void readGroupAgain(NETWORKMESSAGEBAGTYPE group, std::function<bool()> isWanted,
                    std::function<void(bool)> onAnswer) {
  // Shared, because a handler kept in a std::function must be copyable and a PendingReading is
  // not. The reply's handler owns it; the timeout's handler holds it weakly, or it would keep the
  // reading alive and delay the answer that the destructor gives.
  const auto reading = std::make_shared<PendingReading>(std::move(onAnswer));
  requestGroup(
      group, Reading::Again,
      [reading, isWanted](const std::function<bool()>& store) {
        // The order matters: the reply is stored only if the reading is still pending and then
        // still wanted. A reply that comes after the timeout is dropped, as the caller has already
        // been told false.
        reading->end(reading->isPending() && isWanted() && store());
      },
      [waiting = std::weak_ptr(reading)] {
        // The lock fails once the reply's handler is gone, and by then the destructor has given
        // the answer.
        if (const auto late = waiting.lock()) late->end(false);
        return kKeepPending;
      });
}

}  // namespace game

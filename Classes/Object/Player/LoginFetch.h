// The requests that fill the player model: one for each group of data. All but the last run after each
// sign-in.
#pragma once

#include <functional>

namespace engine {
class Object;
}

namespace game {

enum NETWORKMESSAGEBAGTYPE : int {
  kFetchCarryBag,
  kFetchHeroBag,
  kFetchFieldBag,
  kFetchEquipmentBag,
  kFetchPieceBag,
  kFetchCity,
  kFetchExData,
  kFetchExFlags,
  kFetchActivities,
  kFetchWorldBoss,
  kFetchLeague,
  kFetchMissions,
  kFetchMail,
  kFetchFriendRequests,
  kFetchFriends,
  kFetchLadderAward,
  // The game does not wait for the rankings.
  kFetchRankings,
  kFetchGroupCount,

  // The sign-in brings these two along, so they are fetched only to read them again: the attributes alone,
  // and the whole of what the player is.
  kFetchAttributes = kFetchGroupCount,
  kFetchUserInfo,
  // Whoever opens the store fetches it first.
  kFetchStoreBag,
  kReadGroupCount,
};
inline constexpr int kAwaitedFetchGroups = kFetchRankings;

// kReadGroupCount for no bag.
NETWORKMESSAGEBAGTYPE groupOfBag(int bagType);

// Asks for one group and stores the reply. `onAnswer` gets false when the server refused something that the
// game cannot start without: a bag, the city, the counters or the flags. A reply that comes when `asker` is
// gone is ignored. The rankings are stored whenever they come, and never reported.
void fetchGroup(NETWORKMESSAGEBAGTYPE group, const engine::Object* asker,
                std::function<void(bool usable)> onAnswer);

// Asks for one group once more. The reply is stored only if `isWanted` still says so when it comes;
// `onAnswer` hears whether it was, and gets false for a refusal and for a reply that does not come in time.
void readGroupAgain(NETWORKMESSAGEBAGTYPE group, std::function<bool()> isWanted,
                    std::function<void(bool stored)> onAnswer);

}  // namespace game

// The requests that fill the player model after a sign-in: one for each group of data.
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
};
inline constexpr int kAwaitedFetchGroups = kFetchRankings;

// Asks for one group and stores the reply. `onAnswer` gets false when the server refused something that the
// game cannot start without: a bag, the city, the counters or the flags. A reply that comes when `asker` is
// gone is ignored. The rankings are stored whenever they come, and never reported.
void fetchGroup(NETWORKMESSAGEBAGTYPE group, const engine::Object* asker,
                std::function<void(bool usable)> onAnswer);

}  // namespace game

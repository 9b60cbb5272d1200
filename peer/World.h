#pragma once

#include <map>
#include <string>

#include "Common.pb.h"
#include "peer/Accounts.h"
#include "peer/PlayerState.h"
#include "peer/rules/Activities.h"
#include "peer/rules/Awards.h"
#include "peer/rules/Boss.h"
#include "peer/rules/Ladder.h"
#include "peer/rules/Leagues.h"
#include "peer/rules/Raids.h"

namespace peer {

// A mini-game that a player has begun. He has paid for it, so it outlasts a restart of the server.
struct MiniGame {
  std::vector<int> board;
  int tries = 0;
  std::vector<int> flight;
};

// All that the server remembers, also across a restart: accounts, players, and what the directory tells.
//
// The first player of the scenario goes to the first account that signs in, by whichever road. Every other
// account is new, and creates its character as a copy of the starter.
class World {
 public:
  // The player in play: the one who signed in last, before that the scenario's first, else the starter.
  PlayerState& player() { return inPlay_ ? *inPlay_ : starter; }
  // Null when there is none.
  PlayerState* findPlayer(uint64_t id);
  PlayerState* findPlayer(const std::string& name);

  // Adds a player of the scenario, under an id that is not in use.
  PlayerState& addPlayer(uint64_t id, const std::string& name);
  PlayerState& createCharacter(Account& account, const std::string& name, int gender);
  void signIn(Account& account);
  // From now on every account without a character is new.
  void withholdScenarioPlayer() { unclaimed_ = nullptr; }
  // The next account without a character that signs in plays him.
  void offerPlayer(PlayerState& player) { unclaimed_ = &player; }

  // The players, accounts and leagues; those restored replace the scenario's.
  void save(saved::World& saved) const;
  void restore(const saved::World& saved);

  // Seconds since 1970 on the server's clock.
  int64_t now() const;
  // Always later than the last one, since a client drops a chat line that is not.
  int64_t nextChatTime();
  uint64_t nextDeviceNumber() { return ++lastDeviceNumber_; }

  Accounts accounts;
  std::map<uint64_t, PlayerState> players;
  PlayerState starter;
  Leagues leagues;
  Ladder ladder;
  Raids raids;
  Boss boss;
  // The games that are being played, by player id.
  std::map<uint64_t, MiniGame> miniGames;
  ActivityData notices;
  Activities activities;
  // Every lot is drawn with these, so a run can be repeated.
  Dice dice;

  std::string resourceVersion = "1";
  // Empty: whatever the client says that it has.
  std::string gameVersion;
  // The names and states in the server list. They all lead to this server.
  ServerList servers;
  int64_t clockOffset = 0;

 private:
  PlayerState& enrol(uint64_t id, const std::string& name, const PlayerState& pattern);

  PlayerState* inPlay_ = nullptr;
  PlayerState* unclaimed_ = nullptr;
  int64_t lastChatTime_ = 0;
  // Above 32 bits, like the player ids, so that code which cuts them short is found out.
  uint64_t lastDeviceNumber_ = 7'000'000'000;
  uint64_t lastPlayerId_ = 6'000'000'000;
};

}  // namespace peer

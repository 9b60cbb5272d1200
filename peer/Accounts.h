#pragma once

#include <deque>
#include <functional>
#include <map>
#include <string>

#include "DataContract.pb.h"

namespace peer {

class PlayerState;
namespace saved {
class World;
}

struct Account {
  // Both empty for an account that only a device or a channel knows.
  std::string userName;
  // Salted: the digest that a client sends is as good as the password.
  std::string passwordHash;
  // Null until the character is created.
  PlayerState* player = nullptr;
  // Since the server started.
  bool hasSignedIn = false;
};

// Who may sign in: devices by their number, users by name and password digest, channel users by their id
// there.
class Accounts {
 public:
  struct Found {
    ErrorCodes error;
    Account* account = nullptr;
  };

  ErrorCodes addDevice(const std::string& device);
  Found addUser(const std::string& userName, const std::string& digest);
  // Gives the device's account a name and a password as well.
  ErrorCodes bind(const std::string& device, const std::string& userName, const std::string& digest);
  ErrorCodes changePassword(const std::string& userName, const std::string& digest,
                            const std::string& newDigest);

  Found byDevice(const std::string& device);
  Found byUser(const std::string& userName, const std::string& digest);
  // There is no channel platform to ask here: any id but an empty one names an account, made on first use.
  Found byChannel(const std::string& channel, const std::string& id);

  // The lords of the scenario belong to no account.
  bool isPlayed(const PlayerState& player) const;

  void save(saved::World& saved) const;
  void restore(const saved::World& saved, const std::function<PlayerState*(uint64_t)>& findPlayer);

 private:
  ErrorCodes checkNewUser(const std::string& userName, const std::string& digest) const;
  void name(Account& account, const std::string& userName, const std::string& digest);

  std::deque<Account> accounts_;
  std::map<std::string, Account*> devices_;
  std::map<std::string, Account*> users_;
  std::map<std::pair<std::string, std::string>, Account*> channelUsers_;
};

}  // namespace peer

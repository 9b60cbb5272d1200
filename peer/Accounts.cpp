/*
 * Keeps the accounts and finds them by device, by user name and digest, or by channel and id. The
 * deque owns the accounts, and three maps point into it, so one account can be reached in several
 * ways. Accounts are appended and not erased singly, which keeps those pointers valid. Every new
 * name passes checkNewUser before name() stores it with a hashed digest. Saving and restoring
 * carry the accounts together with their keys.
 */
#include "peer/Accounts.h"

#include <sodium.h>

#include "Saved.pb.h"
#include "peer/PlayerState.h"

namespace peer {
namespace {

// Little enough not to hold up a frame of the game, in whose process the server runs.
constexpr unsigned kHashPasses = 2;
// In bytes: 1 << 20 is 1 MiB for each hash.
constexpr size_t kHashMemory = 1 << 20;

std::string hashOf(const std::string& digest) {
  char hash[crypto_pwhash_STRBYTES];
  // sodium_init may be called repeatedly; only a negative result is a failure. The hash itself
  // fails mainly when its memory can't be had.
  if (sodium_init() < 0 ||
      crypto_pwhash_str(hash, digest.data(), digest.size(), kHashPasses, kHashMemory) != 0) {
    throw std::runtime_error("can't hash a password");
  }
  return hash;
}

bool matches(const std::string& hash, const std::string& digest) {
  return sodium_init() >= 0 && crypto_pwhash_str_verify(hash.c_str(), digest.data(), digest.size()) == 0;
}

// Accepts exactly 32 lower-case hex digits; a single "A" in place of "a" is refused.
bool isDigest(const std::string& text) {
  constexpr size_t kDigestLength = 32;
  return text.size() == kDigestLength && text.find_first_not_of("0123456789abcdef") == std::string::npos;
}

Accounts::Found lookUp(const std::map<std::string, Account*>& accounts, const std::string& key) {
  const auto found = accounts.find(key);
  if (found == accounts.end()) return {ERR_USR_NOT_EXIST};
  return {ERR_OK, found->second};
}

}  // namespace

ErrorCodes Accounts::addDevice(const std::string& device) {
  if (device.empty()) return ERR_ARGUMNET_ERROR;
  if (devices_.contains(device)) return ERR_USR_EXIST;
  devices_[device] = &accounts_.emplace_back();
  return ERR_OK;
}

Accounts::Found Accounts::addUser(const std::string& userName, const std::string& digest) {
  // The test relies on ERR_OK being zero, as do the similar ones below.
  if (const ErrorCodes error = checkNewUser(userName, digest)) return {error};
  Account& account = accounts_.emplace_back();
  name(account, userName, digest);
  return {ERR_OK, &account};
}

// A device's account can be named once. If the name is taken, it can be had only with its password
// and only while its account has no character; otherwise checkNewUser answers ERR_USR_EXIST.
ErrorCodes Accounts::bind(const std::string& device, const std::string& userName, const std::string& digest) {
  const Found found = byDevice(device);
  if (found.error) return found.error;
  if (!found.account->userName.empty()) return ERR_ACCOUNT_HAS_BINDED;
  // A user who was registered for this purpose has no character yet, and hands his name over.
  if (Account* spare = byUser(userName, digest).account; spare && !spare->player) {
    *spare = {};
    // The name must be free before checkNewUser runs. The blank account stays in the deque, since
    // erasing it could invalidate the pointers in the maps.
    users_.erase(userName);
  }
  if (const ErrorCodes error = checkNewUser(userName, digest)) return error;
  name(*found.account, userName, digest);
  return ERR_OK;
}

ErrorCodes Accounts::changePassword(const std::string& userName, const std::string& digest,
                                    const std::string& newDigest) {
  const Found found = byUser(userName, digest);
  if (found.error) return found.error;
  if (!isDigest(newDigest)) return ERR_PWD_INVALID;
  found.account->passwordHash = hashOf(newDigest);
  return ERR_OK;
}

Accounts::Found Accounts::byDevice(const std::string& device) { return lookUp(devices_, device); }

Accounts::Found Accounts::byUser(const std::string& userName, const std::string& digest) {
  const Found found = lookUp(users_, userName);
  // The account is left out of the answer when the digest does not match, so callers can go by the
  // pointer alone.
  if (found.account && !matches(found.account->passwordHash, digest)) return {ERR_WRONG_PWD};
  return found;
}

Accounts::Found Accounts::byChannel(const std::string& channel, const std::string& id) {
  if (id.empty()) return {ERR_ARGUMNET_ERROR};
  // A new key starts with a null pointer, which the next line fills in through the reference. The
  // same id in two channels gives two accounts.
  Account*& account = channelUsers_[{channel, id}];
  if (!account) account = &accounts_.emplace_back();
  return {ERR_OK, account};
}

bool Accounts::isPlayed(const PlayerState& player) const {
  // Walks all accounts, comparing players by address.
  return std::ranges::count(accounts_, &player, &Account::player) > 0;
}

void Accounts::save(saved::World& saved) const {
  // Links each account's address to its saved entry, so that the device and channel keys, which
  // are stored in separate maps, can be added to the right entry afterwards.
  std::map<const Account*, saved::Account*> entries;
  for (const Account& account : accounts_) {
    saved::Account* entry = entries[&account] = saved.add_accounts();
    entry->set_user_name(account.userName);
    entry->set_password_hash(account.passwordHash);
    // An id of 0 stands for an account without a character; restore passes it to findPlayer like
    // any other.
    entry->set_player_id(account.player ? account.player->id() : 0);
  }
  for (const auto& [device, account] : devices_) entries[account]->add_devices(device);
  for (const auto& [key, account] : channelUsers_) {
    saved::ChannelUser& user = *entries[account]->add_channel_users();
    user.set_channel(key.first);
    user.set_id(key.second);
  }
}

// Replaces everything held so far, so earlier Account pointers become invalid. The players must
// already be there for findPlayer to find. Whether an account has signed in is not saved and
// starts as false.
void Accounts::restore(const saved::World& saved, const std::function<PlayerState*(uint64_t)>& findPlayer) {
  *this = {};
  for (const saved::Account& entry : saved.accounts()) {
    Account* account = &accounts_.emplace_back(
        Account{entry.user_name(), entry.password_hash(), findPlayer(entry.player_id())});
    // Accounts without a name are left out, or they would all share the empty key.
    if (!account->userName.empty()) users_[account->userName] = account;
    for (const std::string& device : entry.devices()) devices_[device] = account;
    for (const auto& user : entry.channel_users()) channelUsers_[{user.channel(), user.id()}] = account;
  }
}

ErrorCodes Accounts::checkNewUser(const std::string& userName, const std::string& digest) const {
  if (userName.empty()) return ERR_EMPTY_NAME;
  if (!isDigest(digest)) return ERR_PWD_INVALID;
  return users_.contains(userName) ? ERR_USR_EXIST : ERR_OK;
}

// Expects a name and digest that checkNewUser has accepted: an existing entry of that name would
// be redirected to this account.
void Accounts::name(Account& account, const std::string& userName, const std::string& digest) {
  account.userName = userName;
  account.passwordHash = hashOf(digest);
  users_[userName] = &account;
}

}  // namespace peer

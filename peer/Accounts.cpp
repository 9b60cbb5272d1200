#include "peer/Accounts.h"

namespace peer {
namespace {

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
  if (const ErrorCodes error = checkNewUser(userName, digest)) return {error};
  Account& account = accounts_.emplace_back();
  name(account, userName, digest);
  return {ERR_OK, &account};
}

ErrorCodes Accounts::bind(const std::string& device, const std::string& userName, const std::string& digest) {
  const Found found = byDevice(device);
  if (found.error) return found.error;
  if (!found.account->userName.empty()) return ERR_ACCOUNT_HAS_BINDED;
  if (const ErrorCodes error = checkNewUser(userName, digest)) return error;
  name(*found.account, userName, digest);
  return ERR_OK;
}

ErrorCodes Accounts::changePassword(const std::string& userName, const std::string& digest,
                                    const std::string& newDigest) {
  const Found found = byUser(userName, digest);
  if (found.error) return found.error;
  if (!isDigest(newDigest)) return ERR_PWD_INVALID;
  found.account->passwordDigest = newDigest;
  return ERR_OK;
}

Accounts::Found Accounts::byDevice(const std::string& device) { return lookUp(devices_, device); }

Accounts::Found Accounts::byUser(const std::string& userName, const std::string& digest) {
  const Found found = lookUp(users_, userName);
  if (found.account && found.account->passwordDigest != digest) return {ERR_WRONG_PWD};
  return found;
}

Accounts::Found Accounts::byChannel(const std::string& channel, const std::string& id) {
  if (id.empty()) return {ERR_ARGUMNET_ERROR};
  Account*& account = channelUsers_[{channel, id}];
  if (!account) account = &accounts_.emplace_back();
  return {ERR_OK, account};
}

ErrorCodes Accounts::checkNewUser(const std::string& userName, const std::string& digest) const {
  if (userName.empty()) return ERR_EMPTY_NAME;
  if (!isDigest(digest)) return ERR_PWD_INVALID;
  return users_.contains(userName) ? ERR_USR_EXIST : ERR_OK;
}

void Accounts::name(Account& account, const std::string& userName, const std::string& digest) {
  account.userName = userName;
  account.passwordDigest = digest;
  users_[userName] = &account;
}

}  // namespace peer

#pragma once

#include "DirectoryKwServiceDefaults.h"
#include "peer/Session.h"

namespace peer {

// What a starting client asks first: the version, a device number, and where everything else is.
class DirectorySession final : public Session, public net::DirectoryKwServiceDefaults {
 public:
  DirectorySession(Server& server, Listener& listener, const std::string& identity);

  ServerList GetServerList(const std::string& clientVersion) override;
  unsigned long long GetUniqueNumber(const int&) override;
  std::string GetVersion(const std::string& clientVersion) override;
  // The boot reports its steps. Nobody reads them here.
  void SendMessage(const std::string&) override {}
};

}  // namespace peer

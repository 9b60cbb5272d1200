#pragma once

#include "DirectoryKwServiceRequester.h"
#include "net/ProxyBase.h"

namespace game {

// The client's end of the "Directory" connection: version, device number and server list.
class MyDirectoryProxy : public net::ProxyBase, public net::DirectoryKwServiceRequester {
 public:
  explicit MyDirectoryProxy(net::Connection* connection) : ProxyBase(connection) { Init(); }

  // The time-outs of the boot's requests tell the player.
  void OnDisconnected() override {}
};

}  // namespace game

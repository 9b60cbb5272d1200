/*
 * Prepares the login, game and chat requesters over one connection, and fetches the link from the
 * global state.
 */
#include "Classes/Core/ServerLink.h"

#include "Classes/Core/Global.h"

namespace game {

ServerLink::ServerLink(net::Connection* connection) : ProxyBase(connection) {
  LoginKwServiceRequester::Init();
  GameKwServiceRequester::Init();
  ChatKwServiceRequester::Init();
}

ServerLink& server() { return global().linkForRequests(); }

}  // namespace game

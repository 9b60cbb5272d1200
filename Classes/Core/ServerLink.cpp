#include "Classes/Core/ServerLink.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Common.h"

namespace game {

ServerLink::ServerLink(net::Connection* connection) : ProxyBase(connection) {
  LoginKwServiceRequester::Init();
  GameKwServiceRequester::Init();
  ChatKwServiceRequester::Init();
}

ServerLink& server() { return global().linkForRequests(); }

bool acceptedOrToast(int error) {
  if (error != ERR_OK) hook::showError(error);
  return error == ERR_OK;
}

}  // namespace game

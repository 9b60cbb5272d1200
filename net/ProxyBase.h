#pragma once

#include <memory>
#include <string>
#include <unordered_map>

#include "net/FrameQueue.h"
#include "net/Lifetime.h"
#include "net/ServiceDispatcher.h"

namespace net {

class Connection;

// One connection as the game sees it: it routes what arrives to the dispatcher of its service and sends the
// stubs' messages. The proxy and its connection may go in either order.
class ProxyBase {
 public:
  // Borrows the connection, which may be null, and takes over its hooks.
  explicit ProxyBase(Connection* connection);
  virtual ~ProxyBase();

  // The link was declared lost. Closing it from this side does not call this.
  virtual void OnDisconnected() = 0;

  void AddService(std::unique_ptr<ServiceDispatcher> dispatcher);
  // Null for a service that was not added.
  ServiceDispatcher* GetService(const std::string& name) const;

  // Without a connection the message is dropped.
  void Send(FrameQueue& frames);
  void OnRecieved(FrameQueue& frames);

  // Drops every pending reply with its time-out.
  void Clear();
  // For a link that is dead: every request that still waits times out at once.
  void giveUpRequests();
  int GetWaitingCallbackCount() const;
  // Not for those whose time is over, though a late one may be taken.
  bool awaitsReply() const;

 private:
  void OnConnectionLost();

  Connection* connection_;
  Lifetime::Watch connectionLifetime_;
  std::unordered_map<std::string, std::unique_ptr<ServiceDispatcher>> dispatchers_;
  Lifetime lifetime_;
};

}  // namespace net

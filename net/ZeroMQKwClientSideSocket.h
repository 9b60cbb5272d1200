#pragma once

#include <memory>

#include "net/Connection.h"
#include "net/NetworkManager.h"
#include "net/ZeroMQKwSocket.h"

namespace net {

// The client's end of a connection: it delivers what arrives and sends heartbeats. Each heartbeat puts off
// the deadline for silence, so what notices a silent link in play is `Classes/Core/GlobalSignIn.cpp`.
class ZeroMQKwClientSideSocket : public ZeroMQKwSocket {
 public:
  // A burst of traffic must not stall a frame.
  static constexpr int kMessagesPerFrame = 10;

  ZeroMQKwClientSideSocket(std::string name, zmq::context_t& context, int socketType,
                           std::string encrypterName);

  // Null from the loss of the link until traffic arrives again.
  Connection* GetConnection() override { return connection_.get(); }
  void Dispatch() override;
  void Tick() override;

 private:
  void buildConnection();
  void sendHeartbeat();
  void armDeadlines();

  std::unique_ptr<Connection> connection_;
  TimePoint silenceDeadline_;
  TimePoint heartbeatDeadline_;
  FrameQueue incoming_;
};

}  // namespace net

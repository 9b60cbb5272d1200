#include "net/ZeroMQKwSocket.h"

#include <linux/tcp.h>
#include <netinet/in.h>
#include <sys/socket.h>

#include <cstring>

#include "net/NetworkManager.h"

namespace net {
namespace {
// Whoever sends more is hung up on.
constexpr int64_t kLongestMessage = 16 << 20;

// Each socket reports to an address of its own.
std::string nextEventAddress() {
  static int number = 0;
  return "inproc://link-events-" + std::to_string(++number);
}
}  // namespace

ZeroMQKwSocket::ZeroMQKwSocket(std::string name, zmq::context_t& context, int socketType,
                               std::string encrypterName)
    : socket_(context, socketType),
      linkEvents_(context, zmq::socket_type::pair),
      name_(std::move(name)),
      encrypterName_(std::move(encrypterName)) {
  socket_.set(zmq::sockopt::linger, 0);
  socket_.set(zmq::sockopt::maxmsgsize, kLongestMessage);
  // The transport would wait for room, and the game with it.
  linkEvents_.set(zmq::sockopt::rcvhwm, 0);
  const std::string events = nextEventAddress();
  if (zmq_socket_monitor(socket_.handle(), events.c_str(), ZMQ_EVENT_CONNECTED | ZMQ_EVENT_DISCONNECTED) != 0)
    throw zmq::error_t();
  linkEvents_.connect(events);
}

void ZeroMQKwSocket::Connect(const std::string& address) { socket_.connect(address); }

void ZeroMQKwSocket::Bind(const std::string& address) { socket_.bind(address); }

void ZeroMQKwSocket::Disconnect() {
  if (!Connected()) return;
  // An event that nobody takes any more would hold the transport up.
  zmq_socket_monitor(socket_.handle(), nullptr, 0);
  linkEvents_.close();
  socket_.close();
}

bool ZeroMQKwSocket::Connected() const { return socket_.handle() != nullptr; }

void ZeroMQKwSocket::Send(FrameQueue& frames) {
  if (!Connected()) return;
  try {
    if (!SendFrames(socket_, frames)) logFailure("the send queue is full, a message was dropped");
  } catch (const zmq::error_t& error) {
    logFailure(error.what());
  }
}

bool ZeroMQKwSocket::Receive(FrameQueue& frames) {
  if (!Connected()) return false;
  try {
    const int64_t arrived = bytesArrived();
    if (ReceiveFrames(socket_, frames)) {
      bytesBeforeMessage_ = arrived;
      return true;
    }
    // ZeroMQ limits each frame, but holds any number of them until the last one comes.
    if (arrived - bytesBeforeMessage_ > kLongestMessage) {
      logFailure("the peer sends a message without end, the link is closed");
      Disconnect();
    }
  } catch (const zmq::error_t& error) {
    logFailure(error.what());
  }
  return false;
}

int64_t ZeroMQKwSocket::bytesArrived() {
  for (FrameQueue event; ReceiveFrames(linkEvents_, event);) {
    uint16_t kind;
    std::memcpy(&kind, event.front().data(), sizeof kind);
    int32_t descriptor;
    std::memcpy(&descriptor, event.front().data<char>() + sizeof kind, sizeof descriptor);
    linkDescriptor_ = kind == ZMQ_EVENT_CONNECTED ? descriptor : -1;
    bytesBeforeMessage_ = 0;
  }
  tcp_info link{};
  socklen_t size = sizeof link;
  getsockopt(linkDescriptor_, IPPROTO_TCP, TCP_INFO, &link, &size);
  return static_cast<int64_t>(link.tcpi_bytes_received);
}

void ZeroMQKwSocket::logFailure(const char* what) const {
  NetworkManager::Instance().LogFault(name_ + ": " + what);
}

}  // namespace net

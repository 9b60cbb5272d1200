#include "net/ZeroMQKwSocket.h"

#include <algorithm>

#include "net/NetworkManager.h"

namespace net {
namespace {
// Whoever sends more is hung up on. Five thousand requests for friendship fill half of it, and empty frames
// take the transport 32 times their length in memory.
constexpr int64_t kLongestMessage = 4 << 20;

// A link whose other end is silent this long is broken off and made anew; the transport would go on waiting
// for a quarter of an hour.
constexpr int kProbeAfterSeconds = 15, kProbeEverySeconds = 5, kProbes = 3;
constexpr int kUnconfirmedMilliseconds = 1000 * (kProbeAfterSeconds + kProbes * kProbeEverySeconds);
// A phone that comes out of a tunnel need not wait for the transport's next try, whose pauses double.
constexpr int kConnectMilliseconds = 5000;
}  // namespace

ZeroMQKwSocket::ZeroMQKwSocket(std::string name, zmq::context_t& context, int socketType,
                               std::string encrypterName)
    : socket_(context, socketType),
      monitor_(context, socket_),
      name_(std::move(name)),
      encrypterName_(std::move(encrypterName)) {
  socket_.set(zmq::sockopt::linger, 0);
  socket_.set(zmq::sockopt::maxmsgsize, kLongestMessage);
  socket_.set(zmq::sockopt::tcp_keepalive, 1);
  socket_.set(zmq::sockopt::tcp_keepalive_idle, kProbeAfterSeconds);
  socket_.set(zmq::sockopt::tcp_keepalive_intvl, kProbeEverySeconds);
  socket_.set(zmq::sockopt::tcp_keepalive_cnt, kProbes);
  socket_.set(zmq::sockopt::tcp_maxrt, kUnconfirmedMilliseconds);
  socket_.set(zmq::sockopt::connect_timeout, kConnectMilliseconds);
}

void ZeroMQKwSocket::Connect(const std::string& address) { socket_.connect(address); }

void ZeroMQKwSocket::Bind(const std::string& address) { socket_.bind(address); }

void ZeroMQKwSocket::Disconnect() {
  if (!Connected()) return;
  monitor_.close();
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
    const int64_t arrived = monitor_.bytesArrived();
    // A new link counts anew.
    bytesBeforeMessage_ = std::min(bytesBeforeMessage_, arrived);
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

void ZeroMQKwSocket::logFailure(const char* what) const {
  NetworkManager::Instance().LogFault(name_ + ": " + what);
}

}  // namespace net

#include "net/ZeroMQKwSocket.h"

#include "net/NetworkManager.h"

namespace net {
namespace {
// Whoever sends more is hung up on.
constexpr int64_t kLongestMessage = 16 << 20;
}  // namespace

ZeroMQKwSocket::ZeroMQKwSocket(std::string name, zmq::context_t& context, int socketType,
                               std::string encrypterName)
    : socket_(context, socketType), name_(std::move(name)), encrypterName_(std::move(encrypterName)) {
  socket_.set(zmq::sockopt::linger, 0);
  socket_.set(zmq::sockopt::maxmsgsize, kLongestMessage);
}

void ZeroMQKwSocket::Connect(const std::string& address) { socket_.connect(address); }

void ZeroMQKwSocket::Bind(const std::string& address) { socket_.bind(address); }

void ZeroMQKwSocket::Disconnect() { socket_.close(); }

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
  try {
    return Connected() && ReceiveFrames(socket_, frames);
  } catch (const zmq::error_t& error) {
    logFailure(error.what());
    return false;
  }
}

void ZeroMQKwSocket::logFailure(const char* what) const {
  NetworkManager::Instance().LogFault(name_ + ": " + what);
}

}  // namespace net

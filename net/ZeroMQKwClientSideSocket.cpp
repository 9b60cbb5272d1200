/*
 * Drives the client's link once per frame: Dispatch reports a renewed link, delivers waiting
 * messages to the connection and then lets Tick check the two deadlines. Traffic and heartbeats
 * both push the deadlines back. When the silence deadline passes, the connection is dropped, and
 * the next message to arrive builds another.
 */
#include "net/ZeroMQKwClientSideSocket.h"

namespace net {
namespace {
constexpr uint32_t kHeartbeatMethodId = 0;
}

ZeroMQKwClientSideSocket::ZeroMQKwClientSideSocket(std::string name, zmq::context_t& context, int socketType,
                                                   std::string encrypterName)
    : ZeroMQKwSocket(std::move(name), context, socketType, std::move(encrypterName)) {
  // The first connection exists before any traffic, so NotifyConnected is not called for it.
  buildConnection();
  armDeadlines();
}

void ZeroMQKwClientSideSocket::Dispatch() {
  if (takeRenewal()) NetworkManager::Instance().NotifyLinkRenewed(GetName());
  // With eleven messages waiting, ten are delivered now and the last in the next call.
  for (int taken = 0; taken < kMessagesPerFrame && Receive(incoming_); ++taken) {
    if (!connection_) {
      buildConnection();
      // Announced before the message is delivered, so that a listener can attach its hooks in time
      // to get it.
      NetworkManager::Instance().NotifyConnected(GetName(), connection_.get());
    }
    connection_->Recieve(incoming_);
    armDeadlines();
  }
  // Receive may have closed the socket, so this is asked again after the loop.
  if (Connected()) Tick();
}

void ZeroMQKwClientSideSocket::Tick() {
  const NetworkManager& network = NetworkManager::Instance();
  // Servers need not answer a heartbeat, so sending one puts off the silence deadline too: an idle link
  // stays.
  if (heartbeatDeadline_ < network.Now()) {
    sendHeartbeat();
    armDeadlines();
  }
  if (silenceDeadline_ < network.Now() && connection_) {
    connection_->NotifyDisconnected();
    connection_.reset();
  }
}

void ZeroMQKwClientSideSocket::buildConnection() {
  connection_ = std::make_unique<Connection>([this](FrameQueue& frames) { Send(frames); },
                                             NetworkManager::GetEncrypter(GetEncrypt()));
}

void ZeroMQKwClientSideSocket::sendHeartbeat() {
  FrameQueue frames;
  frames.push_back(MakeHeaderFrame(kHeartbeatService, kHeartbeatMethodId, kNoPacketId));
  // The empty frame stands in for the payload.
  frames.emplace_back();
  Send(frames);
}

void ZeroMQKwClientSideSocket::armDeadlines() {
  const TimePoint now = NetworkManager::Instance().Now();
  silenceDeadline_ = now + NetworkManager::DisconnectTimeout;
  heartbeatDeadline_ = now + NetworkManager::HeartbeatInterval;
}

}  // namespace net

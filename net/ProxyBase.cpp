/*
 * Routes each incoming message to the dispatcher named in its header and passes outgoing ones to
 * the connection. After construction, messages and the loss of the link come in through the two
 * hooks set there. Each hook checks a watch on the proxy, and Send checks one on the connection,
 * before touching the other side.
 */
#include "net/ProxyBase.h"

#include <algorithm>

#include "Common.pb.h"
#include "net/Connection.h"
#include "net/Frames.h"
#include "net/NetworkManager.h"

namespace net {

ProxyBase::ProxyBase(Connection* connection) : connection_(connection) {
  if (!connection) return;
  connectionLifetime_ = connection->watch();
  connection->OnRecieved([this, self = lifetime_.watch()](FrameQueue& frames) {
    if (!self.expired()) OnRecieved(frames);
  });
  connection->OnDisconnected([this, self = lifetime_.watch()] {
    if (!self.expired()) OnConnectionLost();
  });
}

ProxyBase::~ProxyBase() = default;

void ProxyBase::AddService(std::unique_ptr<ServiceDispatcher> dispatcher) {
  const std::string name = dispatcher->GetName();
  // A second dispatcher of the same name replaces and destroys the first.
  dispatchers_[name] = std::move(dispatcher);
}

ServiceDispatcher* ProxyBase::GetService(const std::string& name) const {
  const auto found = dispatchers_.find(name);
  return found == dispatchers_.end() ? nullptr : found->second.get();
}

void ProxyBase::Send(FrameQueue& frames) {
  if (!connectionLifetime_.expired()) connection_->Send(frames);
}

void ProxyBase::OnRecieved(FrameQueue& frames) {
  ServiceDesc header;
  if (ParseFront(frames, header) != Parsed::Complete)
    return NetworkManager::Instance().LogFault("A message with a damaged header was dropped.");
  ServiceDispatcher* dispatcher = GetService(header.servicename());
  if (!dispatcher) return;
  // With the header gone, the payload is at the front, where the handlers expect it.
  frames.pop_front();
  dispatcher->Dispatch(header, frames);
}

void ProxyBase::Clear() {
  for (const auto& [name, dispatcher] : dispatchers_) dispatcher->Clear();
}

void ProxyBase::giveUpRequests() {
  std::vector<std::string> services;
  // The names are copied because a time-out callback may add services or destroy the proxy while
  // the loop runs.
  for (const auto& [name, dispatcher] : dispatchers_) services.push_back(name);
  for (const std::string& name : services) NetworkManager::Instance().HurryTimedEvents(name);
}

bool ProxyBase::awaitsReply() const {
  return std::ranges::any_of(dispatchers_, [](const auto& entry) { return entry.second->awaitsReply(); });
}

// Also counts requests whose time is over but which were kept pending, unlike awaitsReply.
int ProxyBase::GetWaitingCallbackCount() const {
  int count = 0;
  for (const auto& [name, dispatcher] : dispatchers_) count += dispatcher->GetCallbackCount();
  return count;
}

void ProxyBase::OnConnectionLost() {
  const Lifetime::Watch self = lifetime_.watch();
  OnDisconnected();
  // From here on Send drops its messages.
  if (!self.expired()) connectionLifetime_.reset();
}

}  // namespace net

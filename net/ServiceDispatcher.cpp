/*
 * Matches incoming messages to handlers and follows each request from registration to its reply,
 * time-out or removal. Dispatch tries the method id first and then the packet id among the pending
 * requests. A request has two states: it may still be waiting, or be past its time but pending, so
 * that a late reply is accepted. Callbacks may clear or destroy the dispatcher, so a local watch
 * is checked before members are used again.
 */
#include "net/ServiceDispatcher.h"

#include <algorithm>

#include "Common.pb.h"
#include "net/Frames.h"
#include "net/NetworkManager.h"
#include "net/Notify.h"

namespace net {

// The exchange makes repeated calls harmless: the end of a wait is reported once, whether reply,
// time-out or removal comes first.
void ServiceDispatcher::Request::endWait() {
  if (std::exchange(waiting, false)) NetworkManager::Instance().NotifyWait(false, packetId, service, method);
}

ServiceDispatcher::ServiceDispatcher(std::string name) : name_(std::move(name)) {}

// The timed events of this name may be another dispatcher's too, so they stay; ours find us gone.
ServiceDispatcher::~ServiceDispatcher() { dropPending(); }

void ServiceDispatcher::RegisterFunction(uint32_t methodId, Handler handler) {
  functions_[methodId] = std::move(handler);
}

void ServiceDispatcher::RegisterCallback(uint32_t packetId, ReplyHandler handler, std::string method) {
  const auto request =
      std::make_shared<Request>(Request{packetId, std::move(handler), name_, std::move(method)});
  // If the packet id is already in use, the new request takes its place and the old one's wait
  // ends here, so its start does not stay unmatched.
  if (const auto replaced = std::exchange(pending_[packetId], request)) replaced->endWait();
  NetworkManager::Instance().NotifyWait(true, packetId, request->service, request->method);
}

void ServiceDispatcher::RegisterTimeout(uint32_t packetId, TimeoutCallback onTimeout) {
  NetworkManager& network = NetworkManager::Instance();
  // A reply does not cancel this event; OnRequestTimeout then finds nothing pending and returns.
  // Filing it under the service name lets Clear remove it.
  network.RegisterTimedEvent(
      std::chrono::milliseconds(network.GetServiceUnreacherableDuration()),
      [this, self = lifetime_.watch(), packetId, onTimeout = std::move(onTimeout)] {
        if (!self.expired()) OnRequestTimeout(packetId, onTimeout);
      },
      name_);
}

bool ServiceDispatcher::Dispatch(const ServiceDesc& header, FrameQueue& frames) {
  // The error is reported first, but the message still goes to its handler.
  if (header.error() != 0) {
    const Lifetime::Watch self = lifetime_.watch();
    NetworkManager::Instance().NotifyNetworkError(header.error());
    if (self.expired()) return true;
  }
  if (const auto function = functions_.find(header.id()); function != functions_.end()) {
    notify(function->second, header, frames);
  } else {
    dispatchReply(header, frames);
  }
  return true;
}

void ServiceDispatcher::dispatchReply(const ServiceDesc& header, FrameQueue& frames) {
  const auto found = pending_.find(header.packetid());
  if (found == pending_.end()) return;
  const std::shared_ptr<Request> request = found->second;
  const Lifetime::Watch self = lifetime_.watch();
  if (!request->handler(header, frames)) return;
  // Erased by key, since the handler may have changed the map and made the iterator invalid.
  if (!self.expired()) pending_.erase(request->packetId);
  request->endWait();
}

void ServiceDispatcher::OnRequestTimeout(uint32_t packetId, const TimeoutCallback& onTimeout) {
  const auto found = pending_.find(packetId);
  if (found == pending_.end()) return;
  const std::shared_ptr<Request> request = found->second;
  const Lifetime::Watch self = lifetime_.watch();
  // The wait ends before the callback runs, so awaitsReply no longer counts this request even if
  // the callback keeps it pending.
  request->endWait();
  NetworkManager::Instance().NotifySilence(request->service);
  const bool giveUp = !onTimeout || onTimeout();
  // If the callback has already removed the request, for example through Clear, the service is not
  // reported as unavailable.
  if (giveUp && !self.expired() && pending_.erase(packetId) > 0) {
    NetworkManager::Instance().NotifyServiceUnavaliable(request->service);
  }
}

bool ServiceDispatcher::awaitsReply() const {
  return std::ranges::any_of(pending_, [](const auto& entry) { return entry.second->waiting; });
}

void ServiceDispatcher::Clear() {
  NetworkManager::Instance().ClearTimedEvent(name_);
  dropPending();
}

void ServiceDispatcher::dropPending() {
  // The map is emptied before any wait ends, so a callback that registers a new request does not
  // alter the map being walked.
  for (const auto& [packetId, request] : std::exchange(pending_, {})) request->endWait();
}

}  // namespace net

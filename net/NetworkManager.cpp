/*
 * Keeps the named connections and drives them from Run. Connect and Bind go through open, which
 * closes the old socket, has makeSocket build a new one and stores the entry; Pause empties the
 * entries' sockets and Resume refills them. Handlers may change connections, timed events and
 * listeners while Run is at work, so each stage works on a copy, takes an item out before running
 * it, or looks its place up afresh. The Notify methods pass events on to the registered callbacks.
 */
#include "net/NetworkManager.h"

#include <cstdlib>

#include "net/Notify.h"
#include "net/SimpleEncrypter.h"
#include "net/ZeroMQKwClientSideSocket.h"

namespace net {
namespace {

// The header writes the type as a plain number and so does without ZeroMQ's own header; this ties
// the two together.
static_assert(kDealerSocket == ZMQ_DEALER);
constexpr int kIoThreads = 1;

// Addresses come from hand-edited files, and the transport refuses one with a stray blank.
std::string trimmed(const std::string& address) {
  constexpr const char* kBlanks = " \t\r\n";
  const size_t first = address.find_first_not_of(kBlanks);
  if (first == std::string::npos) return {};
  // For " abc\n" the first kept character is at 1 and the last at 3, so the length is 3 - 1 + 1 =
  // 3.
  return address.substr(first, address.find_last_not_of(kBlanks) - first + 1);
}

}  // namespace

NetworkManager& NetworkManager::Instance() {
  // At exit it lets go of everything but stays in place, for the proxies that other singletons destroy later.
  static NetworkManager* const instance = [] {
    // The handler calls Instance() only at exit, when the pointer has long been set, so it doesn't
    // re-enter this initialisation.
    std::atexit([] { Instance().shutDown(); });
    return new NetworkManager;
  }();
  return *instance;
}

void NetworkManager::shutDown() {
  // The callbacks go before the sockets, so that closing those reaches no game code.
  callbacks_ = {};
  // From here on Now falls back to the steady clock.
  clock_ = nullptr;
  afterRunListeners_.clear();
  // Closed outright: on an exit from inside a handler the pump still holds them, and the context would wait.
  Pause();
  connections_.clear();
  // Last, because a ZeroMQ context that is being destroyed waits until all its sockets are closed.
  context_.reset();
}

void NetworkManager::Connect(const std::string& name, const std::string& address, int socketType,
                             bool serverSide, const std::string& encrypterName) {
  // The values follow the member order of ConnectionInfo: the null is the socket still to be made,
  // the last one is connectMode.
  open({name, trimmed(address), socketType, serverSide, encrypterName, nullptr, true});
}

void NetworkManager::Bind(const std::string& name, const std::string& address, int socketType,
                          bool serverSide, const std::string& encrypterName) {
  open({name, trimmed(address), socketType, serverSide, encrypterName, nullptr, false});
}

void NetworkManager::open(ConnectionInfo entry) {
  Disconnect(entry.name);
  entry.socket = makeSocket(entry);
  if (!entry.socket) return NotifyServiceUnavaliable(entry.name);
  // Stored before the report, so that the callback finds the connection in place. It is a copy:
  // the local entry shares the socket and keeps it alive until open returns, even if the callback
  // disconnects this name.
  connections_[entry.name] = entry;
  if (entry.connectMode) NotifyConnected(entry.name, entry.socket->GetConnection());
}

std::shared_ptr<ZeroMQKwSocket> NetworkManager::makeSocket(const ConnectionInfo& entry) {
  if (entry.serverSide) {
    LogFault(entry.name + ": server side code is not maintained any more.");
    return nullptr;
  }
  // Both making the socket and giving it its address can throw. The half-made socket is then
  // released, and the callers turn the null into an unavailable service.
  try {
    auto socket = std::make_shared<ZeroMQKwClientSideSocket>(entry.name, *GetContext(), entry.socketType,
                                                             entry.encrypterName);
    entry.connectMode ? socket->Connect(entry.address) : socket->Bind(entry.address);
    return socket;
  } catch (const zmq::error_t& error) {
    LogFault(entry.name + ": can't use the address \"" + entry.address + "\": " + error.what());
    return nullptr;
  }
}

bool NetworkManager::Refuses(const std::string& address) {
  try {
    // A temporary socket tries the address and is gone at the end of the statement, so no named
    // connection is touched.
    zmq::socket_t(*GetContext(), kDealerSocket).connect(trimmed(address));
    return false;
  } catch (const zmq::error_t&) {
    return true;
  }
}

void NetworkManager::closeSocket(ConnectionInfo& entry) {
  // Dropping the pointer would not be enough: while dispatchSockets runs it holds the socket too,
  // so the socket has to be closed explicitly.
  if (entry.socket) entry.socket->Disconnect();
  entry.socket.reset();
}

void NetworkManager::Disconnect(const std::string& name) {
  // The entry leaves the map before its socket is closed. An unknown name gives an empty node, and
  // nothing happens.
  if (auto node = connections_.extract(name)) closeSocket(node.mapped());
}

void NetworkManager::Pause() {
  for (auto& [name, entry] : connections_) closeSocket(entry);
}

void NetworkManager::Resume() {
  // The callbacks may connect and disconnect, so the entries are looked up afresh.
  std::vector<std::string> names;
  for (const auto& [name, entry] : connections_) names.push_back(name);
  for (const std::string& name : names) {
    const auto found = connections_.find(name);
    // An earlier callback in this loop has dropped the connection. One that a callback has added
    // is not in the list and so isn't opened twice.
    if (found == connections_.end()) continue;
    ConnectionInfo& entry = found->second;
    // Does nothing after a Pause, but lets Resume also renew sockets that are still open.
    closeSocket(entry);
    entry.socket = makeSocket(entry);
    if (!entry.socket) {
      // Unlike in open, the entry stays, without a socket: dispatchSockets passes over it, and the
      // next Resume tries again.
      NotifyServiceUnavaliable(name);
      continue;
    }
    // The callback may remove the entry, so nothing after this line may use it; the name comes
    // from the local list.
    if (entry.connectMode) NotifyConnected(name, entry.socket->GetConnection());
    notify(callbacks_.resume, name);
  }
}

void NetworkManager::Run() {
  dispatchSockets();
  runTimedEvents();
  runEndTickCallbacks();
  runAfterRunListeners();
}

void NetworkManager::dispatchSockets() {
  // Handlers may add or remove connections, which would upset a walk over the map. The copied
  // pointers also keep each socket alive until the pump is through, even if its entry goes
  // meanwhile.
  std::vector<std::shared_ptr<ZeroMQKwSocket>> sockets;
  sockets.reserve(connections_.size());
  for (const auto& [name, entry] : connections_) {
    if (entry.socket) sockets.push_back(entry.socket);
  }
  for (const auto& socket : sockets) socket->Dispatch();
}

void NetworkManager::runTimedEvents() {
  for (auto& [service, events] : timedEvents_) {
    // The comparison is strict: with the clock at 1000 ms, a delay of 500 gives 1500, and the
    // event runs at 1501 but not at 1500. A set clock that stands still therefore can't make an
    // action that registers itself anew with no delay loop for ever.
    while (!events.empty() && events.top().due < Now()) {
      // A priority queue shows its top only as const, hence the copy. The event is removed before
      // it runs, because the action may push to this queue or clear it.
      const Action action = events.top().action;
      events.pop();
      action();
    }
  }
}

void NetworkManager::runEndTickCallbacks() {
  // One that is registered meanwhile waits for the next frame.
  for (size_t left = endTickCallbacks_.size(); left > 0 && !endTickCallbacks_.empty(); --left) {
    // Taken out before the call, as the callback may add to the queue.
    const Action callback = std::move(endTickCallbacks_.front());
    endTickCallbacks_.pop_front();
    callback();
  }
}

void NetworkManager::runAfterRunListeners() {
  for (auto next = afterRunListeners_.begin(); next != afterRunListeners_.end();) {
    // The listener may remove itself, which would leave the iterator dangling, so only its id is
    // kept.
    const int id = next->first;
    notify(next->second);
    // With ids 1, 2 and 4, if 2 removes itself, the search still goes on to 4. A listener added
    // meanwhile has a higher id and so runs in this same pass.
    next = afterRunListeners_.upper_bound(id);
  }
}

uint32_t NetworkManager::GetNextPacketId() {
  // The counter wraps around: after 4294967295 it stands at 0, which marks a message without a
  // reply, so the next call gives out 1 instead.
  if (nextPacketId_ == kNoPacketId) ++nextPacketId_;
  return nextPacketId_++;
}

std::unique_ptr<IEncrypter> NetworkManager::GetEncrypter(const std::string& name) {
  return name == SimpleEncrypter::kName ? std::make_unique<SimpleEncrypter>() : nullptr;
}

void NetworkManager::RegisterTimedEvent(std::chrono::milliseconds delay, Action action,
                                        const std::string& service) {
  // The delay becomes a fixed time at once, so a clock set later doesn't move events that are
  // already registered.
  RegisterTimedEvent(Now() + delay, std::move(action), service);
}

void NetworkManager::RegisterTimedEvent(TimePoint due, Action action, const std::string& service) {
  // The first event of a service creates its queue. Events due at the same moment run in no
  // particular order.
  timedEvents_[service].push({due, std::move(action)});
}

void NetworkManager::ClearTimedEvent(const std::string& service) { timedEvents_[service] = {}; }

// The queue is taken out whole and run in order of due time. An action that clears the service
// therefore doesn't stop the events already taken.
void NetworkManager::HurryTimedEvents(const std::string& service) {
  // What they register waits for its own time.
  for (auto events = std::exchange(timedEvents_[service], {}); !events.empty(); events.pop())
    events.top().action();
}

void NetworkManager::ClearAllTimedEvent() {
  for (auto& [service, events] : timedEvents_) events = {};
}

// Both the due times made from delays and the test in runTimedEvents use this, so they agree on
// one clock.
TimePoint NetworkManager::Now() const { return clock_ ? clock_() : std::chrono::steady_clock::now(); }

void NetworkManager::SetClock(std::function<TimePoint()> clock) { clock_ = std::move(clock); }

void NetworkManager::OnPeerConnected(std::function<void(const std::string&, Connection*)> callback) {
  callbacks_.peerConnected = std::move(callback);
}

void NetworkManager::OnPeerDisconnected(std::function<void(Connection*)> callback) {
  callbacks_.peerDisconnected = std::move(callback);
}

void NetworkManager::OnServiceUnavailable(NameCallback callback) {
  callbacks_.serviceUnavailable = std::move(callback);
}

void NetworkManager::RegisterFaultLogger(std::function<void(const std::string&)> callback) {
  callbacks_.faultLogger = std::move(callback);
}

void NetworkManager::RegisterSignedOutCallback(NameCallback callback) {
  callbacks_.signedOut = std::move(callback);
}

void NetworkManager::RegisterLogger(std::function<void(const std::string&)> callback) {
  callbacks_.logger = std::move(callback);
}

void NetworkManager::RegisterEmptyReplyCallback(NameCallback callback) {
  callbacks_.emptyReply = std::move(callback);
}

void NetworkManager::RegisterSilenceCallback(NameCallback callback) {
  callbacks_.silence = std::move(callback);
}

void NetworkManager::RegisterLinkRenewedCallback(NameCallback callback) {
  callbacks_.linkRenewed = std::move(callback);
}

void NetworkManager::RegisterSendCallback(TrafficCallback callback) { callbacks_.send = std::move(callback); }

void NetworkManager::RegisterRecievedCallback(TrafficCallback callback) {
  callbacks_.received = std::move(callback);
}

void NetworkManager::RegisterResumeCallback(NameCallback callback) {
  callbacks_.resume = std::move(callback);
}

void NetworkManager::RegisterNetworkErrorCallback(std::function<void(uint32_t)> callback) {
  callbacks_.networkError = std::move(callback);
}

void NetworkManager::RegisterWaitCallback(WaitCallback callback) { callbacks_.wait = std::move(callback); }

void NetworkManager::RegisterDeedCallback(DeedCallback callback) { callbacks_.deed = std::move(callback); }

void NetworkManager::RegisterEndTickCallback(Action callback) {
  endTickCallbacks_.push_back(std::move(callback));
}

int NetworkManager::AddAfterRunListener(Action listener) {
  // Ids start at 1 and only grow, which runAfterRunListeners relies on to find its next listener.
  afterRunListeners_[++lastListenerId_] = std::move(listener);
  return lastListenerId_;
}

void NetworkManager::RemoveAfterRunListener(int id) { afterRunListeners_.erase(id); }

std::shared_ptr<zmq::context_t> NetworkManager::GetContext() {
  // Made at first use and then shared by the sockets of all connections and by Refuses.
  if (!context_) context_ = std::make_shared<zmq::context_t>(kIoThreads);
  return context_;
}

// Like the other Notify methods, this only forwards its arguments and changes no state here; what
// follows from the event is up to the callback.
void NetworkManager::NotifyConnected(const std::string& name, Connection* connection) {
  notify(callbacks_.peerConnected, name, connection);
}

void NetworkManager::NotifyDisconnected(Connection* connection) {
  notify(callbacks_.peerDisconnected, connection);
}

void NetworkManager::NotifyServiceUnavaliable(const std::string& service) {
  notify(callbacks_.serviceUnavailable, service);
}

void NetworkManager::NotifySend(bool twoWay, const std::string& service, const std::string& method) {
  notify(callbacks_.send, twoWay, service, method);
}

void NetworkManager::NotifyRecieved(bool twoWay, const std::string& service, const std::string& method) {
  notify(callbacks_.received, twoWay, service, method);
}

void NetworkManager::NotifyNetworkError(uint32_t error) { notify(callbacks_.networkError, error); }

void NetworkManager::NotifyWait(bool waiting, uint32_t packetId, const std::string& service,
                                const std::string& method) {
  notify(callbacks_.wait, waiting, packetId, service, method);
}

void NetworkManager::NotifySignedOut(const std::string& service) { notify(callbacks_.signedOut, service); }

void NetworkManager::NotifyEmptyReply(const std::string& service) { notify(callbacks_.emptyReply, service); }

void NetworkManager::NotifySilence(const std::string& service) { notify(callbacks_.silence, service); }

void NetworkManager::NotifyLinkRenewed(const std::string& name) { notify(callbacks_.linkRenewed, name); }

void NetworkManager::NotifyDeed(Deed deed) { notify(callbacks_.deed, deed); }

void NetworkManager::LogFault(const std::string& text) {
  // The general logger gets the text first, then the fault logger.
  Log(text);
  notify(callbacks_.faultLogger, text);
}

void NetworkManager::Log(const std::string& text) { notify(callbacks_.logger, text); }

}  // namespace net

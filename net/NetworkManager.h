#pragma once

#include <atomic>
#include <chrono>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <queue>
#include <string>
#include <vector>

#include "net/FrameQueue.h"
#include "net/IEncrypter.h"

namespace net {

class Connection;
class ZeroMQKwSocket;

using TimePoint = std::chrono::steady_clock::time_point;

// The socket type of every connection of the game.
constexpr int kDealerSocket = 5;
constexpr const char* kHeartbeatService = "HeartBeat";

// What becomes of the requests that change what the player has.
enum class Deed {
  Sent,
  // The server has carried it out. One that is not answered counts as carried out when it is sent.
  Done,
  // The server refused it.
  Failed,
  // Nobody knows whether it was carried out: its reply did not come in time, or the connection that owed the
  // reply is gone.
  Lost,
  // The reply to a failed one has come after all, or a push was damaged: a copy of the server's state made in
  // between lacks what it says.
  Missed,
};

// The centre of all server traffic: named connections, pumped once per frame, their deadlines, and the
// callbacks through which the game hears of them. Engine thread only, except for the request time-out.
class NetworkManager {
 public:
  using Action = std::function<void()>;
  using NameCallback = std::function<void(const std::string& name)>;
  using TrafficCallback =
      std::function<void(bool twoWay, const std::string& service, const std::string& method)>;
  using DeedCallback = std::function<void(Deed)>;
  using WaitCallback = std::function<void(bool waiting, uint32_t packetId, const std::string& service,
                                          const std::string& method)>;

  static constexpr std::chrono::milliseconds DisconnectTimeout{150000};
  static constexpr std::chrono::milliseconds HeartbeatInterval{30000};
  static constexpr uint32_t kDefaultRequestTimeout = 10000;

  static NetworkManager& Instance();

  // Replaces the connection of that name and reports the new one as connected, which it is not yet: messages
  // wait in the socket until the server is there. A refused address, or `serverSide`, which a client has no
  // use for, leaves no connection and is reported as an unavailable service of that name.
  void Connect(const std::string& name, const std::string& address, int socketType, bool serverSide,
               const std::string& encrypterName);
  // Like Connect, but listens at the address and reports no connected peer.
  void Bind(const std::string& name, const std::string& address, int socketType, bool serverSide,
            const std::string& encrypterName);
  void Disconnect(const std::string& name);
  // Whether the transport would refuse to connect to that address. It begins to when it would not.
  bool Refuses(const std::string& address);
  // Closes every socket and remembers the connections.
  void Pause();
  // Gives every connection a new socket and reports it as connected, then as resumed.
  void Resume();
  // One frame: messages, due events, end-of-tick callbacks, then the after-run listeners.
  void Run();

  uint32_t GetNextPacketId();
  // Null, for no scrambling, unless the name is exactly "Simple".
  static std::unique_ptr<IEncrypter> GetEncrypter(const std::string& name);

  // How many milliseconds a request sent from now on may stay unanswered. Any thread.
  uint32_t GetServiceUnreacherableDuration() const { return RequestTimeout; }
  void SetServiceUnreacherableDuration(uint32_t milliseconds) { RequestTimeout = milliseconds; }

  // The action runs in the first frame after its time.
  void RegisterTimedEvent(std::chrono::milliseconds delay, Action action, const std::string& service);
  void RegisterTimedEvent(TimePoint due, Action action, const std::string& service);
  void ClearTimedEvent(const std::string& service);
  // Runs them now, though none is due.
  void HurryTimedEvents(const std::string& service);
  void ClearAllTimedEvent();

  // The time of every deadline: the steady clock, unless SetClock was given another. Set it before
  // connecting.
  TimePoint Now() const;
  void SetClock(std::function<TimePoint()> clock);

  // Each of these replaces the earlier callback of its kind.
  void OnPeerConnected(std::function<void(const std::string& name, Connection*)> callback);
  void OnPeerDisconnected(std::function<void(Connection*)> callback);
  void OnServiceUnavailable(NameCallback callback);
  void RegisterLogger(std::function<void(const std::string& text)> callback);
  // Hears only of what went wrong, which the logger hears too.
  void RegisterFaultLogger(std::function<void(const std::string& text)> callback);
  // A reply of that service has said that nobody is signed in on its connection.
  void RegisterSignedOutCallback(NameCallback callback);
  // A request of that service has got no answer in time, whatever its caller makes of that.
  void RegisterSilenceCallback(NameCallback callback);
  // A reply of that service is empty and has no room for a code: perhaps nobody is signed in.
  void RegisterEmptyReplyCallback(NameCallback callback);
  // The transport has replaced the connection's broken link. The server knows nobody on the new one, and
  // replies that were awaited don't come any more.
  void RegisterLinkRenewedCallback(NameCallback callback);
  void RegisterSendCallback(TrafficCallback callback);
  void RegisterRecievedCallback(TrafficCallback callback);
  void RegisterResumeCallback(NameCallback callback);
  void RegisterNetworkErrorCallback(std::function<void(uint32_t error)> callback);
  // For a waiting overlay. Every two-way call is reported exactly twice: `waiting` when it goes out, and not
  // `waiting` at the first of these: its reply has been handled, its time-out falls due (whatever the caller
  // then decides), its dispatcher is cleared or destroyed.
  void RegisterWaitCallback(WaitCallback callback);

  // Every Sent is followed by one Done, Failed or Lost.
  void RegisterDeedCallback(DeedCallback callback);

  // Runs once, at the end of the current or next Run: the place to drop a connection or a proxy.
  void RegisterEndTickCallback(Action callback);

  // For a server inside this process: the listener runs last in every Run, paused or not, until removed.
  int AddAfterRunListener(Action listener);
  void RemoveAfterRunListener(int id);
  // Sockets made from this context can reach the connections at "inproc://" addresses.
  std::shared_ptr<zmq::context_t> GetContext();

  void NotifyConnected(const std::string& name, Connection* connection);
  void NotifyDisconnected(Connection* connection);
  void NotifyServiceUnavaliable(const std::string& service);
  void NotifySend(bool twoWay, const std::string& service, const std::string& method);
  void NotifyRecieved(bool twoWay, const std::string& service, const std::string& method);
  void NotifyNetworkError(uint32_t error);
  void NotifyWait(bool waiting, uint32_t packetId, const std::string& service, const std::string& method);
  void NotifySignedOut(const std::string& service);
  void NotifyEmptyReply(const std::string& service);
  void NotifySilence(const std::string& service);
  void NotifyLinkRenewed(const std::string& name);
  void NotifyDeed(Deed deed);
  void Log(const std::string& text);
  void LogFault(const std::string& text);

 private:
  struct ConnectionInfo {
    std::string name;
    std::string address;
    int socketType;
    bool serverSide;
    std::string encrypterName;
    // Null while paused. Shared with the pump, so a handler that drops its own connection does no harm.
    std::shared_ptr<ZeroMQKwSocket> socket;
    bool connectMode;
  };

  struct TimedEvent {
    TimePoint due;
    Action action;
    // Later counts as less, so a priority queue yields the earliest event.
    bool operator<(const TimedEvent& other) const { return due > other.due; }
  };

  struct Callbacks {
    std::function<void(const std::string&, Connection*)> peerConnected;
    std::function<void(Connection*)> peerDisconnected;
    NameCallback serviceUnavailable;
    NameCallback logger;
    NameCallback faultLogger;
    NameCallback signedOut;
    NameCallback emptyReply;
    NameCallback linkRenewed;
    NameCallback silence;
    TrafficCallback send;
    TrafficCallback received;
    NameCallback resume;
    std::function<void(uint32_t)> networkError;
    WaitCallback wait;
    DeedCallback deed;
  };

  NetworkManager() = default;

  void open(ConnectionInfo entry);
  std::shared_ptr<ZeroMQKwSocket> makeSocket(const ConnectionInfo& entry);
  static void closeSocket(ConnectionInfo& entry);
  void dispatchSockets();
  void runTimedEvents();
  void runEndTickCallbacks();
  void runAfterRunListeners();
  void shutDown();

  std::shared_ptr<zmq::context_t> context_;
  std::map<std::string, ConnectionInfo> connections_;
  Callbacks callbacks_;
  std::deque<Action> endTickCallbacks_;
  std::map<int, Action> afterRunListeners_;
  int lastListenerId_ = 0;
  std::atomic<uint32_t> RequestTimeout = kDefaultRequestTimeout;
  // Queues are emptied but never erased, so an event may clear any of them while they are being run.
  std::map<std::string, std::priority_queue<TimedEvent>> timedEvents_;
  uint32_t nextPacketId_ = 1;
  std::function<TimePoint()> clock_;
};

}  // namespace net

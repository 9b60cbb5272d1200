#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <unordered_map>

#include "net/FrameQueue.h"
#include "net/Lifetime.h"

class ServiceDesc;

namespace net {

// One service's handlers: those of pushes by method id, those of awaited replies by packet id. It gives up a
// request whose reply does not come in time.
class ServiceDispatcher {
 public:
  // The queue's front frame is the payload; a message that had none leaves it empty.
  using Handler = std::function<void(const ServiceDesc&, FrameQueue&)>;
  // Returns false for a reply that it can't read: the request then stays pending until its time-out.
  using ReplyHandler = std::function<bool(const ServiceDesc&, FrameQueue&)>;
  // True, or no callback at all, gives the request up and reports the service as unavailable. False keeps it
  // pending, with no further time-out.
  using TimeoutCallback = std::function<bool()>;

  explicit ServiceDispatcher(std::string name);
  ~ServiceDispatcher();

  const std::string& GetName() const { return name_; }

  void RegisterFunction(uint32_t methodId, Handler handler);
  // `method` is the name under which the network manager's wait callback hears of the request.
  void RegisterCallback(uint32_t packetId, ReplyHandler handler, std::string method);
  void RegisterTimeout(uint32_t packetId, TimeoutCallback onTimeout);

  // Returns true: a message that nobody waits for is dropped.
  bool Dispatch(const ServiceDesc& header, FrameQueue& frames);

  int GetCallbackCount() const { return static_cast<int>(pending_.size()); }
  // Whether one of them may still come in time.
  bool awaitsReply() const;
  // Drops the pending replies and every timed event of the service's name. Push handlers stay.
  void Clear();

 private:
  struct Request {
    uint32_t packetId;
    ReplyHandler handler;
    std::string service;
    std::string method;
    bool waiting = true;

    void endWait();
  };

  void dispatchReply(const ServiceDesc& header, FrameQueue& frames);
  void OnRequestTimeout(uint32_t packetId, const TimeoutCallback& onTimeout);
  void dropPending();

  std::unordered_map<uint32_t, Handler> functions_;
  // Shared with the running call, since a handler may clear its own dispatcher.
  std::unordered_map<uint32_t, std::shared_ptr<Request>> pending_;
  std::string name_;
  Lifetime lifetime_;
};

}  // namespace net

#pragma once

#include <memory>
#include <string>
#include <vector>

#include "DataContract.pb.h"
#include "Protocol/ProviderRelay.h"
#include "net/ProxyBase.h"
#include "peer/Faults.h"

namespace peer {

class Listener;
class Server;

// The server's end of one client's connection. The providers that derive from it beside this class say what
// to answer; it decides whether, when and in what shape the answer goes out.
class Session : public net::ProxyBase, public net::ProviderRelay {
 public:
  Session(Server& server, Listener& listener, std::string identity);
  ~Session() override;

  virtual bool signedIn() const { return false; }

  // Takes a message as it came off the socket.
  void receive(net::FrameQueue& frames);
  // A push made during a call follows that call's reply, unless this sends it ahead.
  void sendHeldPushes(std::chrono::milliseconds delay = {});
  // A message that answers nothing and only carries the error in its header.
  void sendHeaderError(uint32_t error);

  void onRequest(const net::Method& method, const ServiceDesc& header, const net::Message& arguments,
                 const Operation& run) override;
  void onPush(const net::Method& push, const net::Message& arguments) override;
  void OnDisconnected() override {}

 protected:
  // ERR_OK, or why this client may not make that request now.
  virtual ErrorCodes admission(const net::Method&) const { return ERR_OK; }
  // Called when a request has been answered. What it pushes is not held up with a late reply.
  virtual void afterRequest() {}

  Server& server_;

 private:
  struct HeldPush {
    const net::Method* method;
    std::unique_ptr<net::Message> arguments;
  };

  std::shared_ptr<const net::Message> answer(const net::Method& method, const Fault& fault,
                                             const Operation& run);
  void sendPush(const net::Method& push, const net::Message& arguments, std::chrono::milliseconds delay);
  void transmit(ServiceDesc header, const net::Message& payload, const Fault& fault);

  Listener& listener_;
  std::string identity_;
  std::unique_ptr<net::IEncrypter> encrypter_;
  bool answering_ = false;
  std::vector<HeldPush> heldPushes_;
  std::chrono::steady_clock::time_point lastPushDue_, heldPushesDue_;
};

}  // namespace peer

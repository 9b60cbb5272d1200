#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "net/Frames.h"
#include "net/NetworkManager.h"

namespace peer {

class Session;

// One ROUTER socket, with a session for each client that talks to it.
class Listener {
 public:
  using SessionMaker = std::function<std::shared_ptr<Session>(Listener&, const std::string& identity)>;

  // Throws std::runtime_error when it can't listen at the endpoint.
  Listener(const std::string& endpoint, std::string encrypterName, SessionMaker makeSession);

  const std::string& address() const { return address_; }
  const std::string& encrypterName() const { return encrypterName_; }

  // Sends the delayed messages that are due, then takes in all that has arrived.
  void pump(bool deaf);
  // The frames are scrambled already.
  void send(const std::string& identity, net::FrameQueue& frames, std::chrono::milliseconds delay);
  // Until then the link stands still, both ways. What is sent meanwhile arrives afterwards.
  void stall(net::TimePoint end) { stallEnd_ = end; }
  // Forgets every client and every delayed message. Over TCP it also hangs up, and listens again at the same
  // port as soon as that is free. In the process the socket stays, since no client would find a new one.
  void restart();

  std::vector<std::shared_ptr<Session>> sessions() const;

 private:
  void newSocket();
  bool listen(const std::string& endpoint);
  void sendDue();
  void deliver(net::FrameQueue& frames);

  std::shared_ptr<zmq::context_t> context_;
  zmq::socket_t socket_;
  bool listening_ = false;
  std::string address_;
  std::string encrypterName_;
  SessionMaker makeSession_;
  std::map<std::string, std::shared_ptr<Session>> sessions_;
  std::multimap<net::TimePoint, net::FrameQueue> delayed_;
  net::TimePoint stallEnd_ = net::TimePoint::min();
};

}  // namespace peer

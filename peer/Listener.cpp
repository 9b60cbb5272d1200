/*
 * Runs one ZeroMQ ROUTER socket with a session for each client identity. pump() drives it: it
 * sends the delayed messages that are due, then hands each arriving message to the session of its
 * sender. send() puts the identity back in front and holds a message that is delayed or meets a
 * stall.
 */
#include "peer/Listener.h"

#include "peer/Session.h"

namespace peer {
namespace {

// Long enough for the last replies before a restart to leave.
constexpr int kLingerMilliseconds = 200;

}  // namespace

Listener::Listener(const std::string& endpoint, std::string encrypterName, SessionMaker makeSession)
    : context_(net::NetworkManager::Instance().GetContext()),
      encrypterName_(std::move(encrypterName)),
      makeSession_(std::move(makeSession)) {
  newSocket();
  if (!listen(endpoint))
    throw std::runtime_error("can't listen at " + endpoint + ": " + zmq_strerror(zmq_errno()));
  // The socket tells the address it really got, so a restart can bind the same port even if the
  // endpoint left the choice open.
  address_ = socket_.get(zmq::sockopt::last_endpoint);
}

void Listener::newSocket() {
  socket_ = zmq::socket_t(*context_, zmq::socket_type::router);
  socket_.set(zmq::sockopt::linger, kLingerMilliseconds);
  listening_ = false;
}

bool Listener::listen(const std::string& endpoint) {
  listening_ = zmq_bind(socket_.handle(), endpoint.c_str()) == 0;
  return listening_;
}

void Listener::pump(bool deaf) {
  const bool isStalled = net::NetworkManager::Instance().Now() < stallEnd_;
  // After a restart the port may still be taken, so each pump tries again until the bind succeeds.
  if (isStalled || (!listening_ && !listen(address_))) return;
  sendDue();
  for (net::FrameQueue frames; net::ReceiveFrames(socket_, frames);) {
    // Deaf or not, the frames are read, so nothing is left over for later.
    if (!deaf) deliver(frames);
  }
  // A socket does not tell when a client has gone, and only a sign-in is worth remembering.
  std::erase_if(sessions_, [](const auto& entry) { return !entry.second->signedIn(); });
}

void Listener::deliver(net::FrameQueue& frames) {
  const std::string identity = frames.front().to_string();
  frames.pop_front();
  if (!sessions_.contains(identity)) sessions_[identity] = makeSession_(*this, identity);
  // Held here, since the message may be the command that makes the server forget its clients.
  const std::shared_ptr<Session> session = sessions_[identity];
  session->receive(frames);
}

void Listener::send(const std::string& identity, net::FrameQueue& frames, std::chrono::milliseconds delay) {
  frames.emplace_front(identity);
  // With a delay of 50 ms and a stall that lasts 200 ms more, the message leaves after 200 ms.
  // Messages due at the same time keep their order in the multimap.
  const net::TimePoint now = net::NetworkManager::Instance().Now(), due = std::max(now + delay, stallEnd_);
  if (due > now) {
    delayed_.emplace(due, std::move(frames));
  } else {
    net::SendFrames(socket_, frames);
  }
}

void Listener::sendDue() {
  while (!delayed_.empty() && delayed_.begin()->first <= net::NetworkManager::Instance().Now()) {
    net::SendFrames(socket_, delayed_.begin()->second);
    delayed_.erase(delayed_.begin());
  }
}

void Listener::restart() {
  sessions_.clear();
  delayed_.clear();
  if (address_.starts_with("tcp://")) newSocket();
}

std::vector<std::shared_ptr<Session>> Listener::sessions() const {
  std::vector<std::shared_ptr<Session>> all;
  for (const auto& [identity, session] : sessions_) all.push_back(session);
  return all;
}

}  // namespace peer

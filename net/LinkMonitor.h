#pragma once

#include <cstdint>
#include <zmq.hpp>

namespace net {

// What a socket doesn't show of its link: the transport replaces a broken one by itself, and holds back what
// has arrived of an unfinished message. Transports inside the process tell nothing.
class LinkMonitor {
 public:
  // Make it before the socket connects.
  LinkMonitor(zmq::context_t& context, zmq::socket_t& socket);

  // Whether a broken link has been replaced since the last call. To the server, whoever speaks on the new one
  // is a stranger.
  bool takeRenewal();
  // How much the peer has sent over the present link.
  int64_t bytesArrived();
  // Call it before the socket is closed. What the link still holds back then is never delivered: a sign-in or
  // a purchase that arrived late would count after newer ones.
  void close();

 private:
  void takeNews();

  zmq::socket_t& socket_;
  zmq::socket_t news_;
  int descriptor_ = -1;
  bool wasConnected_ = false;
  bool isRenewed_ = false;
};

}  // namespace net

#include "net/LinkMonitor.h"

#include <linux/tcp.h>
#include <netinet/in.h>
#include <sys/socket.h>

#include <cstring>
#include <string>

#include "net/Frames.h"

namespace net {

LinkMonitor::LinkMonitor(zmq::context_t& context, zmq::socket_t& socket)
    : socket_(socket), news_(context, zmq::socket_type::pair) {
  // Each socket reports to an address of its own.
  static int number = 0;
  const std::string address = "inproc://link-news-" + std::to_string(++number);
  // The transport would wait for room, and the game with it.
  news_.set(zmq::sockopt::rcvhwm, 0);
  news_.set(zmq::sockopt::linger, 0);
  if (zmq_socket_monitor(socket.handle(), address.c_str(), ZMQ_EVENT_CONNECTED | ZMQ_EVENT_DISCONNECTED) != 0)
    throw zmq::error_t();
  news_.connect(address);
}

void LinkMonitor::close() {
  takeNews();
  const linger atOnce{1, 0};
  setsockopt(descriptor_, SOL_SOCKET, SO_LINGER, &atOnce, sizeof atOnce);
  // News that nobody takes any more would hold the transport up.
  zmq_socket_monitor(socket_.handle(), nullptr, 0);
  news_.close();
}

void LinkMonitor::takeNews() {
  for (FrameQueue news; ReceiveFrames(news_, news);) {
    // The first frame holds the kind of the event, then the link's descriptor.
    uint16_t kind;
    std::memcpy(&kind, news.front().data(), sizeof kind);
    int32_t descriptor;
    std::memcpy(&descriptor, news.front().data<char>() + sizeof kind, sizeof descriptor);
    const bool isConnected = kind == ZMQ_EVENT_CONNECTED;
    descriptor_ = isConnected ? descriptor : -1;
    // The first link is the one that was asked for.
    if (isConnected) isRenewed_ |= std::exchange(wasConnected_, true);
  }
}

bool LinkMonitor::takeRenewal() {
  takeNews();
  return std::exchange(isRenewed_, false);
}

int64_t LinkMonitor::bytesArrived() {
  takeNews();
  tcp_info link{};
  socklen_t size = sizeof link;
  getsockopt(descriptor_, IPPROTO_TCP, TCP_INFO, &link, &size);
  return static_cast<int64_t>(link.tcpi_bytes_received);
}

}  // namespace net

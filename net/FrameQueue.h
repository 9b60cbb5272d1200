#pragma once

#include <deque>

namespace zmq {
class context_t;
class message_t;
}  // namespace zmq

namespace net {

// One message on its way: the header frame, then the payload frame. Code that only passes it on needs no
// more than this name; code that builds or reads one includes "net/Frames.h".
using FrameQueue = std::deque<zmq::message_t>;

}  // namespace net

#pragma once

#include <cstdint>
#include <string_view>
#include <zmq.hpp>

#include "net/FrameQueue.h"

namespace google::protobuf {
class MessageLite;
}

// How records become frames, and how whole messages cross a ZeroMQ socket without ever waiting.
namespace net {

// The packet id of a message that expects no reply: a one-way call, a push, a heartbeat.
constexpr uint32_t kNoPacketId = 0;

// A frame of exactly the record's size. Required fields are not tested.
zmq::message_t MakeFrame(const google::protobuf::MessageLite& record);
zmq::message_t MakeHeaderFrame(std::string_view service, uint32_t methodId, uint32_t packetId);
FrameQueue MakeMessage(std::string_view service, uint32_t methodId, uint32_t packetId,
                       const google::protobuf::MessageLite& payload);

enum class Parsed {
  Complete,
  Incomplete,  // well formed, but a required field is missing
  Malformed,   // damaged, or there is no frame at all
};

// Reads the queue's front frame into `record` and leaves the frame where it is. Prints nothing.
Parsed ParseFront(const FrameQueue& frames, google::protobuf::MessageLite& record);

// Sends all the frames as one message, or none and returns false when the socket has no room for it.
// Either way the queue is empty afterwards. Throws zmq::error_t on a transport error.
bool SendFrames(zmq::socket_t& socket, FrameQueue& frames);
// Replaces the queue's content by one whole message; false when none is waiting. Throws like SendFrames.
bool ReceiveFrames(zmq::socket_t& socket, FrameQueue& frames);

}  // namespace net

#include "net/Frames.h"

#include <cerrno>
#include <climits>

#include "Common.pb.h"

namespace net {
namespace {

// Runs one send or receive; false when it would have to wait. None of them waits, so one that a signal
// interrupted is simply made again: giving up there could tear a message in two.
template <typename Transfer>
bool transferNow(Transfer transfer) {
  while (transfer() < 0) {
    if (zmq_errno() == EAGAIN) return false;
    if (zmq_errno() != EINTR) throw zmq::error_t();
  }
  return true;
}

}  // namespace

zmq::message_t MakeFrame(const google::protobuf::MessageLite& record) {
  zmq::message_t frame(record.ByteSizeLong());
  record.SerializeWithCachedSizesToArray(frame.data<uint8_t>());
  return frame;
}

zmq::message_t MakeHeaderFrame(std::string_view service, uint32_t methodId, uint32_t packetId) {
  ServiceDesc header;
  header.set_servicename(service.data(), service.size());
  header.set_id(methodId);
  header.set_packetid(packetId);
  return MakeFrame(header);
}

FrameQueue MakeMessage(std::string_view service, uint32_t methodId, uint32_t packetId,
                       const google::protobuf::MessageLite& payload) {
  FrameQueue frames;
  frames.push_back(MakeHeaderFrame(service, methodId, packetId));
  frames.push_back(MakeFrame(payload));
  return frames;
}

Parsed ParseFront(const FrameQueue& frames, google::protobuf::MessageLite& record) {
  if (frames.empty() || frames.front().size() > INT_MAX) return Parsed::Malformed;
  const zmq::message_t& frame = frames.front();
  // A debug build would print a line for every text that is not UTF-8, as often as a sender likes.
  const google::protobuf::LogSilencer quiet;
  if (!record.ParsePartialFromArray(frame.data(), static_cast<int>(frame.size()))) return Parsed::Malformed;
  return record.IsInitialized() ? Parsed::Complete : Parsed::Incomplete;
}

bool SendFrames(zmq::socket_t& socket, FrameQueue& frames) {
  // Only the first frame can be refused: ZeroMQ takes the rest of a message that it has begun.
  for (; !frames.empty(); frames.pop_front()) {
    const int flags = ZMQ_DONTWAIT | (frames.size() > 1 ? ZMQ_SNDMORE : 0);
    if (!transferNow([&] { return zmq_msg_send(frames.front().handle(), socket.handle(), flags); })) {
      frames.clear();
      return false;
    }
  }
  return true;
}

bool ReceiveFrames(zmq::socket_t& socket, FrameQueue& frames) {
  frames.clear();
  do {
    zmq::message_t frame;
    if (!transferNow([&] { return zmq_msg_recv(frame.handle(), socket.handle(), ZMQ_DONTWAIT); })) {
      return false;
    }
    frames.push_back(std::move(frame));
  } while (frames.back().more());
  return true;
}

}  // namespace net

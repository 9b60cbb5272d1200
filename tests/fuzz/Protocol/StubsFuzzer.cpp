// Any bytes as the payload of any method, in each direction in which it travels. The first byte picks the
// method.
#include <cstdlib>

#include "GameKwServiceDefaults.h"
#include "GameMasterKwServiceDefaults.h"
#include "Protocol/Stub.h"
#include "tests/Protocol/Ends.h"

namespace net {
namespace {

struct Server : End, GameKwServiceDefaults, GameMasterKwServiceDefaults {
  Server() {
    GameKwServiceProvider::Init();
    GameMasterKwServiceProvider::Init();
  }
};

FrameQueue withPayload(zmq::message_t header, std::string_view payload) {
  FrameQueue frames;
  frames.push_back(std::move(header));
  frames.emplace_back(payload.data(), payload.size());
  return frames;
}

// A reply either arrives complete or leaves its call pending.
void tryAsReply(Client& client, const Method& method, std::string_view payload) {
  bool delivered = false;
  stub::call(client, method, method.arguments(),
             [&](const Message& reply) { delivered = reply.IsInitialized(); }, {});
  client.receive(withPayload(std::move(client.takeSent().front()), payload));
  if (client.GetWaitingCallbackCount() != (delivered ? 0 : 1)) std::abort();
  client.Clear();
}

void tryPayload(const Method& method, std::string_view payload) {
  Client client;
  static Server server;
  End& receiver = method.kind == MethodKind::Push ? static_cast<End&>(client) : server;
  receiver.receive(withPayload(MakeHeaderFrame(method.service, method.id, kNoPacketId), payload));
  server.sent.clear();
  if (method.kind == MethodKind::Call) tryAsReply(client, method, payload);
}

}  // namespace
}  // namespace net

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  if (size == 0) return 0;
  const auto methods = net::allMethods();
  net::tryPayload(methods[data[0] % methods.size()], {reinterpret_cast<const char*>(data + 1), size - 1});
  return 0;
}

#include "Protocol/Stub.h"

#include "Common.pb.h"
#include "Protocol/ProviderRelay.h"
#include "net/Frames.h"
#include "net/NetworkManager.h"

namespace net::stub {
namespace {

constexpr int kReturnValueField = 1;

NetworkManager& network() { return NetworkManager::Instance(); }

void log(const Method& method, const char* event) { network().Log(std::string(method.name) + event); }

void logFault(const Method& method, const char* fault) {
  network().LogFault(std::string(method.name) + fault);
}

bool saysSignedOut(const Message& reply) {
  const auto& type = *reply.GetDescriptor();
  for (int i = 0; i < type.field_count(); ++i) {
    const auto* field = type.field(i);
    if (field->enum_type() == ErrorCodes_descriptor() && !field->is_repeated())
      return reply.GetReflection()->GetEnumValue(reply, field) == ERR_NOT_LOGIN;
  }
  return false;
}

struct Payload {
  std::unique_ptr<Message> message;
  Parsed state;
};

Payload read(const FrameQueue& frames, const Message& prototype) {
  std::unique_ptr<Message> message(prototype.New());
  const Parsed state = ParseFront(frames, *message);
  return {std::move(message), state};
}

void transmit(ProxyBase& proxy, const Method& method, std::uint32_t packetId, const Message& arguments) {
  FrameQueue frames = MakeMessage(method.service, method.id, packetId, arguments);
  network().NotifySend(method.kind == MethodKind::Call, method.service, method.name);
  proxy.Send(frames);
  log(method, " called.");
}

// A record whose required Error holds a code that ErrorCodes does not declare is incomplete: the field has no
// room for the number, and would read as ERR_OK.
bool receiveReply(const Method& method, const FrameQueue& frames, const Receiver& onReply) {
  const Payload reply = read(frames, method.reply());
  if (reply.state != Parsed::Complete) {
    logFault(method,
             reply.state == Parsed::Malformed ? " got a damaged reply." : " got an incomplete reply.");
    return false;
  }
  network().NotifyRecieved(true, method.service, method.name);
  if (saysSignedOut(*reply.message)) network().NotifySignedOut(method.service);
  onReply(*reply.message);
  return true;
}

void receivePush(const Method& method, const FrameQueue& frames, const Receiver& onPush) {
  log(method, " called from server.");
  const Payload arguments = read(frames, method.arguments());
  // Defaults in place of damaged values would overwrite the player's state.
  if (arguments.state == Parsed::Malformed) return logFault(method, " is damaged and was dropped.");
  if (arguments.state == Parsed::Complete) network().NotifyRecieved(false, method.service, method.name);
  onPush(*arguments.message);
}

void receiveRequest(ProxyBase& proxy, const Method& method, const ServiceDesc& header,
                    const FrameQueue& frames, const Server& answer) {
  const Payload arguments = read(frames, method.arguments());
  if (arguments.state != Parsed::Complete) return;
  if (auto* relay = dynamic_cast<ProviderRelay*>(&proxy)) {
    return relay->onRequest(method, header, *arguments.message, [&] { return answer(*arguments.message); });
  }
  const auto result = answer(*arguments.message);
  if (!result) return;
  FrameQueue reply;
  reply.push_back(MakeFrame(header));
  reply.push_back(MakeFrame(*result));
  proxy.Send(reply);
  log(method, " called from client.");
}

}  // namespace

void addService(ProxyBase& proxy, const char* service) {
  proxy.AddService(std::make_unique<ServiceDispatcher>(service));
}

void call(ProxyBase& proxy, const Method& method, const Message& arguments, Receiver onReply,
          OnTimeout onTimeout) {
  const std::uint32_t packetId = network().GetNextPacketId();
  transmit(proxy, method, packetId, arguments);
  // No reply can arrive in between: only the network's pump reads them, on this thread.
  ServiceDispatcher& dispatcher = *proxy.GetService(method.service);
  dispatcher.RegisterCallback(
      packetId,
      [&method, onReply = std::move(onReply)](const ServiceDesc&, FrameQueue& frames) {
        return receiveReply(method, frames, onReply);
      },
      method.name);
  dispatcher.RegisterTimeout(packetId, std::move(onTimeout));
}

void send(ProxyBase& proxy, const Method& method, const Message& arguments) {
  transmit(proxy, method, kNoPacketId, arguments);
}

void listen(ProxyBase& proxy, const Method& method, Receiver onPush) {
  auto handler = [&method, onPush = std::move(onPush)](const ServiceDesc&, FrameQueue& frames) {
    receivePush(method, frames, onPush);
  };
  proxy.GetService(method.service)->RegisterFunction(method.id, std::move(handler));
}

void serve(ProxyBase& proxy, const Method& method, Server answer) {
  auto handler = [&proxy, &method, answer = std::move(answer)](const ServiceDesc& header,
                                                               FrameQueue& frames) {
    receiveRequest(proxy, method, header, frames, answer);
  };
  proxy.GetService(method.service)->RegisterFunction(method.id, std::move(handler));
}

void push(ProxyBase& proxy, const Method& method, const Message& arguments) {
  if (auto* relay = dynamic_cast<ProviderRelay*>(&proxy)) return relay->onPush(method, arguments);
  send(proxy, method, arguments);
}

ErrorCodes codeOf(ErrorCodes declared, const google::protobuf::UnknownFieldSet& unknown) {
  for (int i = unknown.field_count() - 1; i >= 0; --i) {
    const auto& field = unknown.field(i);
    if (field.number() == kReturnValueField && field.type() == google::protobuf::UnknownField::TYPE_VARINT) {
      return static_cast<ErrorCodes>(static_cast<int>(field.varint()));
    }
  }
  return declared;
}

}  // namespace net::stub

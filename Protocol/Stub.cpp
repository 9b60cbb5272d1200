/*
 * Carries messages between typed callers and the dispatchers of a proxy. A call goes out with a
 * fresh packet id, under which its reply comes back to receiveReply; pushes and requests are found
 * by method number and go to receivePush and receiveRequest. A provider's result is sent behind
 * the request's header, unless the proxy is also a ProviderRelay, which then decides. Calls that
 * change what the player has are tracked by a PendingDeed. A service must be added to the proxy
 * before methods are registered on it.
 */
#include "Protocol/Stub.h"

#include <optional>

#include "Common.pb.h"
#include "Protocol/DefaultReply.h"
#include "Protocol/ProviderRelay.h"
#include "net/Frames.h"
#include "net/NetworkManager.h"

namespace net::stub {
namespace {

using google::protobuf::FieldDescriptor;

constexpr int kReturnValueField = 1;
constexpr char kReturnValueName[] = "ReturnValue";

NetworkManager& network() { return NetworkManager::Instance(); }

void log(const Method& method, const char* event) { network().Log(std::string(method.name) + event); }

void logFault(const Method& method, const char* fault) {
  network().LogFault(std::string(method.name) + fault);
}

// The first code in a record or in those that it holds; none where there is no room for one.
std::optional<int> codeIn(const Message& record) {
  const auto& fields = *record.GetReflection();
  const auto& type = *record.GetDescriptor();
  for (int i = 0; i < type.field_count(); ++i) {
    const FieldDescriptor* field = type.field(i);
    if (field->is_repeated()) continue;
    // An unset error field counts as well and gives its default, so a record with such a field
    // always has a code.
    if (field->enum_type() == ErrorCodes_descriptor())
      return codeOf(static_cast<ErrorCodes>(fields.GetEnumValue(record, field)),
                    fields.GetUnknownFields(record));
    if (!field->message_type() || !fields.HasField(record, field)) continue;
    // A held record without a code does not end the search; the next field is tried.
    if (const auto code = codeIn(fields.GetMessage(record, field))) return code;
  }
  return {};
}

// A single value refuses by being false, or as a number by not being 0.
bool refusesByValue(const Message& reply) {
  const FieldDescriptor* value = reply.GetDescriptor()->FindFieldByNumber(kReturnValueField);
  // Number and name must both match, or the first field of an ordinary record would be taken for a
  // single value.
  if (!value || value->name() != kReturnValueName) return false;
  const auto& fields = *reply.GetReflection();
  if (value->type() == FieldDescriptor::TYPE_BOOL) return !fields.GetBool(reply, value);
  // The -1 that refusal() puts into an int32 result counts as refused here.
  return value->type() == FieldDescriptor::TYPE_INT32 && fields.GetInt32(reply, value) != 0;
}

// A record without a code that says nothing, as a server answers that knows nobody on this connection.
bool isEmptyRecord(const Message& reply) {
  std::unique_ptr<Message> empty(reply.New());
  // In an envelope, false or 0 is a real answer and not silence.
  if (empty->GetDescriptor()->FindFieldByName(kReturnValueName)) return false;
  fillRequiredFields(*empty);
  // Compares with the least record that a server could send. The partial form serializes even if
  // required fields are missing.
  return reply.SerializePartialAsString() == empty->SerializePartialAsString();
}

// A request that changes what the player has, from its sending until its outcome is known. Its reply's
// handler holds it, so it also ends when that handler is dropped.
class PendingDeed {
 public:
  PendingDeed() { network().NotifyDeed(Deed::Sent); }
  PendingDeed(const PendingDeed&) = delete;
  ~PendingDeed() { end(Deed::Lost); }

  void end(Deed outcome) {
    // The first outcome sticks; later ones, the destructor's among them, are not reported.
    if (!std::exchange(ended_, true)) network().NotifyDeed(outcome);
  }
  void answer(bool refused) {
    // The timeout has already reported this deed as lost, but its caller chose to wait on. The
    // late reply is reported as missed, not as a second outcome.
    if (ended_) return network().NotifyDeed(Deed::Missed);
    end(refused ? Deed::Failed : Deed::Done);
  }

 private:
  bool ended_ = false;
};

// No screen shows more, and a hundred thousand rows would hold the game up for seconds.
void shortenLists(Message& record) {
  constexpr int kLongestList = 5000;
  const auto& fields = *record.GetReflection();
  std::vector<const FieldDescriptor*> set;
  // Gives only fields that are set, so that the walk creates no records.
  fields.ListFields(record, &set);
  for (const FieldDescriptor* field : set) {
    if (!field->message_type()) continue;
    if (!field->is_repeated()) {
      shortenLists(*fields.MutableMessage(&record, field));
      continue;
    }
    while (fields.FieldSize(record, field) > kLongestList) fields.RemoveLast(&record, field);
    for (int i = 0; i < fields.FieldSize(record, field); ++i)
      shortenLists(*fields.MutableRepeatedMessage(&record, field, i));
  }
}

struct Payload {
  std::unique_ptr<Message> message;
  Parsed state;
};

Payload read(const FrameQueue& frames, const Message& prototype) {
  std::unique_ptr<Message> message(prototype.New());
  const Parsed state = ParseFront(frames, *message);
  constexpr size_t kLongMessage = 64 << 10;
  // Measured on the frame as received. Messages of up to 64 << 10 = 65536 bytes are spared the
  // walk.
  if (!frames.empty() && frames.front().size() > kLongMessage) shortenLists(*message);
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
bool receiveReply(const Method& method, const FrameQueue& frames, const Receiver& onReply,
                  PendingDeed* deed) {
  const Payload reply = read(frames, method.reply());
  // An unusable reply reaches neither the callback nor the deed, which stays pending until a
  // timeout or until the handler is dropped.
  if (reply.state != Parsed::Complete) {
    logFault(method,
             reply.state == Parsed::Malformed ? " got a damaged reply." : " got an incomplete reply.");
    return false;
  }
  network().NotifyRecieved(true, method.service, method.name);
  const std::optional<int> code = codeIn(*reply.message);
  // The signed-out and empty-reply notices come before the callback, so the network manager knows
  // of them by the time the caller reacts.
  if (code == ERR_NOT_LOGIN) network().NotifySignedOut(method.service);
  if (!code && isEmptyRecord(*reply.message)) network().NotifyEmptyReply(method.service);
  onReply(*reply.message);
  // A code decides alone where there is one; the single value is looked at only without it. So
  // ERR_OK or true ends the deed as done, another code or false as failed.
  if (deed) deed->answer(code ? *code != ERR_OK : refusesByValue(*reply.message));
  return true;
}

void receivePush(const Method& method, const FrameQueue& frames, const Receiver& onPush) {
  log(method, " called from server.");
  const Payload arguments = read(frames, method.arguments());
  // Defaults in place of damaged values would overwrite the player's state.
  if (arguments.state == Parsed::Malformed) {
    logFault(method, " is damaged and was dropped.");
    return network().NotifyDeed(Deed::Missed);
  }
  // An incomplete push is still handed on, with its missing fields reading as defaults, but is not
  // reported as received.
  if (arguments.state == Parsed::Complete) network().NotifyRecieved(false, method.service, method.name);
  onPush(*arguments.message);
}

void receiveRequest(ProxyBase& proxy, const Method& method, const ServiceDesc& header,
                    const FrameQueue& frames, const Server& answer) {
  const Payload arguments = read(frames, method.arguments());
  // A request that cannot be read completely gets no answer, so its caller runs into the timeout.
  if (arguments.state != Parsed::Complete) return;
  if (auto* relay = dynamic_cast<ProviderRelay*>(&proxy)) {
    // The operation refers to the local arguments, which is why it must not be kept beyond
    // onRequest.
    return relay->onRequest(method, header, *arguments.message, [&] { return answer(*arguments.message); });
  }
  const auto result = answer(*arguments.message);
  // A one-way method gives null, and nothing is sent back.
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
  // Created after sending, so that the deed is reported as sent only then. The reply handler
  // shares in its ownership and so decides how long it lives.
  const auto deed = method.changes ? std::make_shared<PendingDeed>() : nullptr;
  // No reply can arrive in between: only the network's pump reads them, on this thread.
  ServiceDispatcher& dispatcher = *proxy.GetService(method.service);
  // The handler keeps a reference to the method, which must therefore outlive the call.
  dispatcher.RegisterCallback(
      packetId,
      [&method, onReply = std::move(onReply), deed](const ServiceDesc&, FrameQueue& frames) {
        return receiveReply(method, frames, onReply, deed.get());
      },
      method.name);
  // Holds the deed weakly: a strong pointer would keep it alive after the reply handler is gone,
  // and its loss would go unreported.
  dispatcher.RegisterTimeout(packetId, [onTimeout = std::move(onTimeout), deed = std::weak_ptr(deed)] {
    // Reported even if the caller then waits on, because the outcome is unknown from here.
    if (const auto late = deed.lock()) late->end(Deed::Lost);
    return !onTimeout || onTimeout();
  });
}

void send(ProxyBase& proxy, const Method& method, const Message& arguments) {
  transmit(proxy, method, kNoPacketId, arguments);
  if (!method.changes) return;
  // No reply will ever tell the outcome, so the deed counts as done once it is sent.
  network().NotifyDeed(Deed::Sent);
  network().NotifyDeed(Deed::Done);
}

void listen(ProxyBase& proxy, const Method& method, Receiver onPush) {
  auto handler = [&method, onPush = std::move(onPush)](const ServiceDesc&, FrameQueue& frames) {
    receivePush(method, frames, onPush);
  };
  proxy.GetService(method.service)->RegisterFunction(method.id, std::move(handler));
}

void serve(ProxyBase& proxy, const Method& method, Server answer) {
  // Proxy and method are held by reference and must outlive the registration; the answer is moved
  // in.
  auto handler = [&proxy, &method, answer = std::move(answer)](const ServiceDesc& header,
                                                               FrameQueue& frames) {
    receiveRequest(proxy, method, header, frames, answer);
  };
  proxy.GetService(method.service)->RegisterFunction(method.id, std::move(handler));
}

void push(ProxyBase& proxy, const Method& method, const Message& arguments) {
  // The relay gets the push in place of the network; it may deliver it later or not at all.
  if (auto* relay = dynamic_cast<ProviderRelay*>(&proxy)) return relay->onPush(method, arguments);
  send(proxy, method, arguments);
}

ErrorCodes codeOf(ErrorCodes declared, const google::protobuf::UnknownFieldSet& unknown) {
  // Searches from the back, because the last occurrence of a single field is the one that counts
  // in protobuf.
  for (int i = unknown.field_count() - 1; i >= 0; --i) {
    const auto& field = unknown.field(i);
    if (field.number() == kReturnValueField && field.type() == google::protobuf::UnknownField::TYPE_VARINT) {
      // A negative number travels as a 64-bit varint; the cast to int brings 0xFFFFFFFFFFFFFFFF
      // back to -1.
      return static_cast<ErrorCodes>(static_cast<int>(field.varint()));
    }
  }
  return declared;
}

}  // namespace net::stub

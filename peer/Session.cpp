#include "peer/Session.h"

#include "Protocol/DefaultReply.h"
#include "peer/Listener.h"
#include "peer/Server.h"

namespace peer {
namespace {

// A field that announces more bytes than follow: no record can be read from it.
constexpr std::string_view kUnreadablePayload = "\x0a\x7f";
constexpr uint32_t kNoMethodId = 0;
constexpr std::string_view kItemPush = "ItemsChanged";

ServiceDesc unaskedHeader(const char* service, uint32_t methodId) {
  ServiceDesc header;
  header.set_servicename(service);
  header.set_id(methodId);
  header.set_packetid(net::kNoPacketId);
  return header;
}

}  // namespace

// The proxy needs no connection: the relay gets all that its providers would send.
Session::Session(Server& server, Listener& listener, std::string identity)
    : ProxyBase(nullptr),
      server_(server),
      listener_(listener),
      identity_(std::move(identity)),
      encrypter_(net::NetworkManager::GetEncrypter(listener.encrypterName())) {}

Session::~Session() = default;

void Session::receive(net::FrameQueue& frames) {
  if (encrypter_) encrypter_->Decrypty(frames);
  OnRecieved(frames);
}

void Session::onRequest(const net::Method& method, const ServiceDesc& header, const net::Message& arguments,
                        const Operation& run) {
  server_.noteRequest(method, arguments);
  Fault fault = server_.faults().take(method);
  answering_ = true;
  const auto reply = answer(method, fault, run);
  answering_ = false;
  // The totals that an earlier answer pushes don't know of this request, and must not arrive after its reply.
  const auto now = net::NetworkManager::Instance().Now();
  fault.delay = std::max(fault.delay, std::chrono::ceil<std::chrono::milliseconds>(heldPushesDue_ - now));
  if (!heldPushes_.empty()) heldPushesDue_ = now + fault.delay;
  if (reply && header.packetid() != net::kNoPacketId) transmit(header, *reply, fault);
  sendHeldPushes(fault.delay);
  afterRequest();
  server_.runSequels(method);
}

std::shared_ptr<const net::Message> Session::answer(const net::Method& method, const Fault& fault,
                                                    const Operation& run) {
  if (fault.reply) return fault.reply;
  const int error = fault.refusal.value_or(admission(method));
  if (error != ERR_OK) return method.kind == net::MethodKind::Call ? net::refusal(method, error) : nullptr;
  return run();
}

void Session::onPush(const net::Method& push, const net::Message& arguments) {
  if (!answering_) return sendPush(push, arguments, {});
  // A client takes only a few messages a frame, so the items of one request travel together.
  if (!heldPushes_.empty() && heldPushes_.back().method == &push && push.name == kItemPush) {
    return heldPushes_.back().arguments->MergeFrom(arguments);
  }
  heldPushes_.push_back({&push, copyOf(arguments)});
}

void Session::sendHeldPushes(std::chrono::milliseconds delay) {
  for (const HeldPush& push : std::exchange(heldPushes_, {})) sendPush(*push.method, *push.arguments, delay);
}

void Session::sendPush(const net::Method& push, const net::Message& arguments,
                       std::chrono::milliseconds delay) {
  Fault fault = server_.faults().take(push);
  // An old total must not arrive after a newer one.
  const auto now = net::NetworkManager::Instance().Now();
  lastPushDue_ = std::max(lastPushDue_, now + fault.delay + delay);
  fault.delay = std::chrono::ceil<std::chrono::milliseconds>(lastPushDue_ - now);
  transmit(unaskedHeader(push.service, push.id), arguments, fault);
}

void Session::sendHeaderError(uint32_t error) {
  transmit(unaskedHeader("Game", kNoMethodId), Int32Array(), {.headerError = error});
}

void Session::transmit(ServiceDesc header, const net::Message& payload, const Fault& fault) {
  if (fault.dropped) return;
  if (fault.headerError != 0) header.set_error(fault.headerError);
  net::FrameQueue frames;
  frames.push_back(net::MakeFrame(header));
  frames.push_back(fault.damaged ? zmq::message_t(kUnreadablePayload) : net::MakeFrame(payload));
  if (encrypter_) encrypter_->Encrypty(frames);
  listener_.send(identity_, frames, fault.delay);
}

}  // namespace peer

// What all generated requesters and providers do alike: send a call, decode a reply or a push, answer a
// request.
#pragma once

#include <functional>
#include <memory>
#include <type_traits>

#include "DataContract.pb.h"
#include "Protocol/Callbacks.h"
#include "Protocol/Method.h"
#include "net/ProxyBase.h"

namespace net::stub {

// Each gets a message of the type that its Method names.
using Receiver = std::function<void(const Message&)>;
using Server = std::function<std::unique_ptr<Message>(const Message&)>;

// A stub has no data: its proxy is another base of the same object.
template <class Stub>
ProxyBase& proxyOf(Stub& stub) {
  return dynamic_cast<ProxyBase&>(stub);
}

void addService(ProxyBase& proxy, const char* service);

// The client's half. An unusable reply leaves its call pending, to be ended by the time-out; a damaged push
// is dropped, one that only lacks required fields is delivered.
void call(ProxyBase& proxy, const Method& method, const Message& arguments, Receiver onReply,
          OnTimeout onTimeout);
void send(ProxyBase& proxy, const Method& method, const Message& arguments);
void listen(ProxyBase& proxy, const Method& method, Receiver onPush);

// The server's half. A request that is damaged or incomplete gets no answer.
void serve(ProxyBase& proxy, const Method& method, Server answer);
void push(ProxyBase& proxy, const Method& method, const Message& arguments);

// The code in a result envelope, also one that ErrorCodes does not declare and the envelope reads as ERR_OK.
ErrorCodes codeOf(ErrorCodes declared, const google::protobuf::UnknownFieldSet& unknown);

// Hands on the record itself, or the value inside a result envelope.
template <class Reply, class Result>
Receiver deliverTo(const OnResult<Result>& onResult) {
  return [onResult](const Message& received) {
    const auto& reply = static_cast<const Reply&>(received);
    if constexpr (std::is_same_v<Reply, Result>) {
      onResult(reply);
    } else if constexpr (std::is_same_v<Result, ErrorCodes>) {
      onResult(codeOf(reply.returnvalue(), reply.unknown_fields()));
    } else {
      onResult(reply.returnvalue());
    }
  };
}

// The reverse of deliverTo.
template <class Reply, class Result>
std::unique_ptr<Message> replyOf(Result result) {
  std::unique_ptr<Message> message(new Reply);
  auto& reply = static_cast<Reply&>(*message);
  if constexpr (std::is_same_v<Reply, Result>) {
    reply = std::move(result);
  } else if constexpr (std::is_same_v<Result, ErrorCodes>) {
    // The setter asserts on a number that ErrorCodes does not declare.
    reply.GetReflection()->SetEnumValue(&reply, reply.GetDescriptor()->field(0), result);
  } else {
    reply.set_returnvalue(std::move(result));
  }
  return message;
}

// While it lives, a field of the envelope points at the caller's record, which is neither copied nor freed.
template <class Envelope, class Record>
class Loan {
 public:
  using Attach = void (Envelope::*)(Record*);
  using Detach = Record* (Envelope::*)();

  Loan(Envelope& envelope, const Record& record, Attach attach, Detach detach)
      : envelope_(envelope), detach_(detach) {
    (envelope.*attach)(const_cast<Record*>(&record));
  }
  ~Loan() { (envelope_.*detach_)(); }
  Loan(const Loan&) = delete;
  Loan& operator=(const Loan&) = delete;

 private:
  Envelope& envelope_;
  Detach detach_;
};

}  // namespace net::stub

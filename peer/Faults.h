#pragma once

#include <chrono>
#include <memory>
#include <string>

#include "Protocol/Method.h"
#include "net/NetworkManager.h"
#include "peer/Script.h"

namespace peer {

// What is to go wrong with one reply or push.
struct Fault {
  // Null: any two-way call.
  const net::Method* method = nullptr;
  // The call is not carried out, and gets this error or this reply.
  std::optional<int> refusal;
  std::shared_ptr<const net::Message> reply;
  // The call is carried out, but its reply suffers.
  std::chrono::milliseconds delay{};
  bool dropped = false;
  bool damaged = false;
  uint32_t headerError = 0;
};

// A command that runs when a request has been dealt with.
struct Sequel {
  const net::Method* method;
  std::string command;
};

// All the misbehaviour that the server has been asked for.
struct Faults {
  // The next fault of that method, or one that changes nothing.
  Fault take(const net::Method& method) {
    const auto applies = [&](const Fault& fault) {
      return fault.method ? fault.method == &method : method.kind == net::MethodKind::Call;
    };
    return script.take(applies).value_or(Fault{});
  }

  Script<Fault> script;
  Script<Sequel> sequels;
  // Until then, all that arrives is thrown away.
  net::TimePoint deafUntil = net::TimePoint::min();
};

}  // namespace peer

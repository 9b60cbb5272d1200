// The remote methods of src/services.txt at run time, for code that treats them all alike.
#pragma once

#include <cstdint>
#include <span>
#include <string_view>

namespace google::protobuf {
class Message;
}

namespace net {

using Message = google::protobuf::Message;

enum class MethodKind {
  Call,    // client to server, answered once
  OneWay,  // client to server
  Push,    // server to client
};

struct Method {
  const char* service;
  std::uint32_t id;
  const char* name;
  MethodKind kind;
  // An empty argument envelope; New() makes another.
  const Message& (*arguments)();
  // An empty reply: the result record, or the envelope around a single value. Null unless a Call.
  const Message& (*reply)();
  // It changes what the player has.
  bool changes = false;
  // The player need not wait for its reply.
  bool silent = false;
};

// In the order of the table.
std::span<const Method> allMethods();

// Null if the service has no such method.
const Method* findMethod(std::string_view service, std::uint32_t id);
const Method* findMethod(std::string_view service, std::string_view name);

}  // namespace net

#pragma once

#include <functional>
#include <memory>

#include "Protocol/Method.h"

class ServiceDesc;

namespace net {

// Lets a server decide whether and when its providers answer. Where the proxy that holds a provider also
// derives from this class, the provider sends nothing itself and leaves the NetworkManager alone.
class ProviderRelay {
 public:
  // Runs the provider's method and gives its reply, null for a one-way call. Valid until onRequest returns.
  using Operation = std::function<std::unique_ptr<Message>()>;

  virtual ~ProviderRelay() = default;

  // Gets every request that could be read. To answer, now or later, send the header back with the reply.
  virtual void onRequest(const Method& method, const ServiceDesc& header, const Message& arguments,
                         const Operation& run) = 0;

  // Gets every push of a provider. To deliver it, send the arguments with no packet id.
  virtual void onPush(const Method& push, const Message& arguments) = 0;
};

}  // namespace net

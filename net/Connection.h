#pragma once

#include <functional>
#include <memory>

#include "net/FrameQueue.h"
#include "net/IEncrypter.h"
#include "net/Lifetime.h"

namespace net {

// The link between a socket and its proxy: it scrambles on the way out and unscrambles on the way in.
class Connection {
 public:
  using MessageFunction = std::function<void(FrameQueue&)>;

  // Without an encrypter, frames pass unchanged.
  Connection(MessageFunction send, std::unique_ptr<IEncrypter> encrypter);
  virtual ~Connection() = default;

  virtual void OnRecieved(MessageFunction hook);
  virtual void OnDisconnected(std::function<void()> hook);
  virtual void Recieve(FrameQueue& frames);
  virtual void Send(FrameQueue& frames);
  void NotifyDisconnected();

  Lifetime::Watch watch() const { return lifetime_.watch(); }

 private:
  MessageFunction send_;
  MessageFunction received_;
  std::function<void()> disconnected_;
  std::unique_ptr<IEncrypter> encrypter_;
  Lifetime lifetime_;
};

}  // namespace net

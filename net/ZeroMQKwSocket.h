#pragma once

#include <string>

#include "net/Frames.h"
#include "net/LinkMonitor.h"

namespace net {

class Connection;

// The ZeroMQ socket of one named connection. Nothing in it ever waits.
class ZeroMQKwSocket {
 public:
  // The constructor, Connect and Bind throw zmq::error_t when the transport refuses.
  ZeroMQKwSocket(std::string name, zmq::context_t& context, int socketType, std::string encrypterName);
  virtual ~ZeroMQKwSocket() { Disconnect(); }

  void Connect(const std::string& address);
  void Bind(const std::string& address);
  // Closes the socket and discards what has not reached the other end.
  void Disconnect();
  bool Connected() const;

  // A message that the transport can't take now is dropped whole: its call then ends in a time-out.
  void Send(FrameQueue& frames);

  const std::string& GetName() const { return name_; }
  const std::string& GetEncrypt() const { return encrypterName_; }

  virtual Connection* GetConnection() { return nullptr; }
  // Delivers waiting messages; called once per frame.
  virtual void Dispatch() = 0;
  virtual void Tick() = 0;

 protected:
  // Takes one whole message; false when there is none, also after a transport error.
  bool Receive(FrameQueue& frames);
  // Whether the transport has replaced a broken link since the last call.
  bool takeRenewal() { return Connected() && monitor_.takeRenewal(); }

 private:
  void logFailure(const char* what) const;

  zmq::socket_t socket_;
  LinkMonitor monitor_;
  int64_t bytesBeforeMessage_ = 0;
  std::string name_;
  std::string encrypterName_;
};

}  // namespace net

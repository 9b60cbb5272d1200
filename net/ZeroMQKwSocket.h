#pragma once

#include <string>

#include "net/Frames.h"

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
  // Closes the socket and discards what it has not sent yet.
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

 private:
  // How much the peer has sent over the present link; 0 when the transport doesn't count.
  int64_t bytesArrived();
  void logFailure(const char* what) const;

  zmq::socket_t socket_;
  // Tells when the link is made and lost.
  zmq::socket_t linkEvents_;
  int linkDescriptor_ = -1;
  int64_t bytesBeforeMessage_ = 0;
  std::string name_;
  std::string encrypterName_;
};

}  // namespace net

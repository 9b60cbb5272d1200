/*
 * Carries messages between a socket and its proxy, with the encrypter working in place, so the
 * queue that a caller passes in may come back changed.
 */
#include "net/Connection.h"

#include "net/Frames.h"
#include "net/Notify.h"

namespace net {

Connection::Connection(MessageFunction send, std::unique_ptr<IEncrypter> encrypter)
    : send_(std::move(send)), encrypter_(std::move(encrypter)) {}

void Connection::OnRecieved(MessageFunction hook) { received_ = std::move(hook); }

void Connection::OnDisconnected(std::function<void()> hook) { disconnected_ = std::move(hook); }

void Connection::Recieve(FrameQueue& frames) {
  // Unscrambling comes first, so that the hook sees plain frames.
  if (encrypter_) encrypter_->Decrypty(frames);
  notify(received_, frames);
}

void Connection::Send(FrameQueue& frames) {
  if (encrypter_) encrypter_->Encrypty(frames);
  send_(frames);
}

void Connection::NotifyDisconnected() { notify(disconnected_); }

}  // namespace net

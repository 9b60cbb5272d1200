/*
 * Both ways of addressing a letter look the player up and meet in send, which answers with an
 * error when the lookup gives null. Reading, deleting and taking attachments start from the
 * signed-in player's own mailbox.
 */
#pragma once

#include "peer/PlayerLink.h"

namespace peer {

// The mail box: writing, reading, deleting, and taking what is attached.
class MailCalls : public virtual PlayerLink {
 public:
  MailListMsg RecieveMail(Int) override;
  ErrorCodes SendMailByUUID(PlayerId id, Text title, Text text) override {
    return send(world().findPlayer(id), title, text);
  }
  ErrorCodes SendMailByUserName(Text name, Text title, Text text) override {
    return send(world().findPlayer(name), title, text);
  }
  ErrorCodes ProcessMail(const MailOperations& operations) override;
  ReceiveMailItemsResult ReceiveMailItem(const unsigned long long& mailId, Int index) override;

 private:
  ErrorCodes send(PlayerState* addressee, Text title, Text text);
  Email* findMail(uint64_t id);
};

}  // namespace peer

/*
 * Delivers letters into players' mailboxes and hands out what is attached to them. Sending adds
 * the letter to the addressee's state and then pushes a change notice to him, while the other
 * calls work on the signed-in player's mailbox. Attachments leave a letter through ReceiveMailItem
 * alone, which moves them into the bags and writes back the rest.
 */
#include "peer/calls/MailCalls.h"

#include "peer/Server.h"
#include "peer/calls/Reply.h"

namespace peer {
namespace {

constexpr int kAllItems = -1;

}  // namespace

MailListMsg MailCalls::RecieveMail(Int) {
  auto reply = replyWith<MailListMsg>();
  *reply.mutable_mails() = player().mailbox;
  return reply;
}

ErrorCodes MailCalls::send(PlayerState* addressee, Text title, Text text) {
  if (!addressee) return ERR_CHAR_NOT_EXIST;
  if (text.empty()) return ERR_ARGUMNET_ERROR;
  addressee->addMail(player().name(), title, text, world().now()).set_senderid(player().id());
  server().pushChange(*addressee, MailChanged);
  return ERR_OK;
}

Email* MailCalls::findMail(uint64_t id) { return findBy(*player().mailbox.mutable_mails(), id, &Email::id); }

ErrorCodes MailCalls::ProcessMail(const MailOperations& operations) {
  for (const MailOperationItem& operation : operations.ops()) {
    Email* mail = findMail(operation.id());
    // The operations run in order, and an error stops the run without undoing the earlier ones.
    if (!mail || operation.op() == GetAttach) return ERR_ARGUMNET_ERROR;
    mail->set_readed(true);
    // After this the pointer to the mail must not be used again.
    if (operation.op() == Delete) eraseBy(*player().mailbox.mutable_mails(), operation.id(), &Email::id);
  }
  return ERR_OK;
}

// What finds no room in its bag stays attached.
ReceiveMailItemsResult MailCalls::ReceiveMailItem(const unsigned long long& mailId, Int index) {
  Email* mail = findMail(mailId);
  if (!mail || index < kAllItems || index >= mail->attachments().objects_size()) {
    return replyWith<ReceiveMailItemsResult>(ERR_ITEM_DO_NOT_EXIST);
  }
  auto reply = replyWith<ReceiveMailItemsResult>();
  MailAttachment& kept = *reply.mutable_attachments();
  for (int k = 0; k < mail->attachments().objects_size(); ++k) {
    const KeyCountPair& stack = mail->attachments().objects(k);
    int left = stack.count();
    if (index == kAllItems || index == k) {
      // A kind with a negative bag takes up no slot, so it is booked in full and left becomes 0.
      if (rowOf(GetTable().item, stack.objectid()).bag < 0) {
        booked().gain(stack.objectid(), std::exchange(left, 0), Ledger::kBeyondLimits);
      } else {
        // Returns what did not fit: if 5 are attached and 3 find room, 2 stay with the letter.
        left = booked().stow(stack.objectid(), left, stack.level());
      }
    }
    if (left > 0) attach(kept, stack.objectid(), left, stack.level());
  }
  *mail->mutable_attachments() = kept;
  return reply;
}

}  // namespace peer

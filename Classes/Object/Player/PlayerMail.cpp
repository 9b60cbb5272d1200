/*
 * Keeps the mail box in step with the server. A push only marks the box as stale and posts a
 * notice; the fetched reply then replaces the whole box, clears the mark and posts the same
 * notice. In between, single mails are found by id and changed in place.
 */
#include "Classes/Object/Player/PlayerMail.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/RecordLists.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

auto& mails() { return *playerData().mailBox.mutable_mails(); }

auto withId(uint64_t id) {
  return [id](const Email& mail) { return mail.id() == id; };
}

}  // namespace

void PlayerMail::InitMail(const MailListMsg& reply) {
  playerData().mailBox = reply.mails();
  GetPlayer()->SetUpdate(kUpdateMail, false);
  engine::notices().post(notice::kMail);
}

Email* PlayerMail::GetMail(int position) const { return entryAt(mails(), position); }

// An empty box counts as read.
bool PlayerMail::CheckMailAllReaded() const {
  return std::ranges::all_of(mails(), [](const Email& mail) { return mail.readed() != 0; });
}

void PlayerMail::MailReaded(uint64_t id) {
  if (Email* mail = firstWhere(mails(), withId(id))) mail->set_readed(1);
}

void PlayerMail::DeleteMail(uint64_t id) { eraseFirst(mails(), withId(id)); }

// Replaces the whole list of attachments, so an empty one in the result leaves the mail with none.
void PlayerMail::ResetMailItems(uint64_t id, const ReceiveMailItemsResult& result) {
  if (Email* mail = firstWhere(mails(), withId(id))) *mail->mutable_attachments() = result.attachments();
}

void PlayerMail::mailChanged() {
  GetPlayer()->SetUpdate(kUpdateMail, true);
  engine::notices().post(notice::kMail);
}

}  // namespace game

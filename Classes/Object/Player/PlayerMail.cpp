#include "Classes/Object/Player/PlayerMail.h"

#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/Hooks/Share.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Object/Player/RecordLists.h"
#include "analytics/Analytics.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

auto& mails() { return *playerData().mailBox.mutable_mails(); }

auto withId(uint64_t id) {
  return [id](const Email& mail) { return mail.id() == id; };
}

void reportOperation(MailOperationType operation) {
  analytics::AnalyticsSdk::onEvent("mail-operate", {{"op", std::to_string(operation)}});
}

void gainAttributes(const MailAttachment& attached, int place) {
  for (int each = 0; each < attached.objects_size(); ++each) {
    const KeyCountPair& stack = attached.objects(each);
    const itemRecord* item = GetTable().item[static_cast<int>(stack.objectid())];
    if (item && isAttributeItem(*item) && (place == PlayerMail::kAllPlaces || place == each))
      GetPlayer()->addAttribute(item->id, stack.count());
  }
  hook::refreshResourceBar();
}

void offerTaken(const MailAttachment& before, const MailAttachment& after) {
  for (const KeyCountPair& stack : before.objects()) {
    if (std::ranges::count(after.objects(), stack.objectid(), &KeyCountPair::objectid) == 0)
      hook::offerShare(static_cast<int>(stack.objectid()));
  }
}

}  // namespace

void PlayerMail::InitMail(const MailListMsg& reply) {
  playerData().mailBox = reply.mails();
  GetPlayer()->SetUpdate(kUpdateMail, false);
  engine::notices().post(notice::kMail);
}

Email* PlayerMail::GetMail(int position) const { return entryAt(mails(), position); }

bool PlayerMail::CheckMailAllReaded() const {
  return std::ranges::all_of(mails(), [](const Email& mail) { return mail.readed() != 0; });
}

void PlayerMail::MailReaded(uint64_t id) {
  if (Email* mail = firstWhere(mails(), withId(id))) mail->set_readed(1);
}

void PlayerMail::DeleteMail(uint64_t id) { eraseFirst(mails(), withId(id)); }

void PlayerMail::ResetMailItems(uint64_t id, const ReceiveMailItemsResult& result) {
  if (Email* mail = firstWhere(mails(), withId(id))) *mail->mutable_attachments() = result.attachments();
}

void PlayerMail::mailChanged() {
  GetPlayer()->SetUpdate(kUpdateMail, true);
  engine::notices().post(notice::kMail);
}

void PlayerMail::ProcessMail(MailOperationType operation, uint64_t id) {
  MailOperations operations;
  MailOperationItem& item = *operations.add_ops();
  item.set_op(operation);
  item.set_id(id);
  item.set_param(-1);
  server().ProcessMail(operations, [operation](const ErrorCodes& error) {
    error == ERR_OK ? reportOperation(operation) : hook::showError(error);
  });
  operation == Delete ? DeleteMail(id) : MailReaded(id);
  engine::notices().post(notice::kMail);
}

void PlayerMail::ReceiveMailItem(uint64_t id, int place,
                                 std::function<void(const ReceiveMailItemsResult&)> onAnswer) {
  const Email* mail = firstWhere(mails(), withId(id));
  if (!mail) return;
  const auto book = [id, place, onAnswer = std::move(onAnswer),
                     before = mail->attachments()](const ReceiveMailItemsResult& reply) {
    if (reply.error() == ERR_OK) {
      reportOperation(GetAttach);
      offerTaken(before, reply.attachments());
      const int left = reply.attachments().objects_size();
      if (place == kAllPlaces ? left > 0 : left == before.objects_size())
        hook::showToast(TableHelper::GetLocalString("bag_full"));
      GetPlayer()->ResetMailItems(id, reply);
    } else {
      hook::showError(reply.error());
    }
    onAnswer(reply);
  };
  server().ReceiveMailItem(id, place, book);
  gainAttributes(mail->attachments(), place);
}

}  // namespace game

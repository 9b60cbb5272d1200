/*
 * Shows the player's mail as a list and swaps it for one opened mail. Rows are read from the
 * player's mail list as they are drawn, so no copy is kept here. Each mail notice runs initMails,
 * which redraws the list and the count. While a mail is open the list is hidden, not destroyed,
 * and onMailBack or onMailDel brings it back refreshed.
 */
#include "Classes/Layers/Social/SNMailLayer.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/Texts/TypedText.h"
#include "Classes/Layers/Social/SNMailDetail.h"
#include "Classes/Layers/Social/UserDetailLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/RecordLists.h"
#include "Classes/Object/Player/SocialDeeds.h"
#include "analytics/Analytics.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

using enum SNMailLayer::Row;
enum Tag { kTitleTag = 1, kUnreadTag = 100 };

// Counts from the end of the stored mails: with 5 of them, row 0 is index 4 and row 4 is index 0.
const Email* mailInRow(int row) { return GetPlayer()->GetMail(GetPlayer()->GetMailSize() - row - 1); }

}  // namespace

const Email* findMail(uint64_t mailId) {
  return firstWhere(GetPlayer()->getMailList().mails(),
                    [=](const Email& mail) { return mail.id() == mailId; });
}

bool SNMailTitle::init(const Email& mail) {
  const Rows rows(this);
  rows.add(kTitleGround);
  // Sender id 0 means the mail carries its own title; otherwise one is put together around the
  // sender's name.
  addWithinBox(kTitle, this,
               mail.senderid() == 0 ? mail.title()
                                    : localText("friend_mail_title_first") + mail.sendername() +
                                          localText("friend_mail_title_second"));
  rows.add(kDate, {.text = dateText(mail.sendtime())});
  setUnreadTag(mail.readed() == 0);
  return true;
}

void SNMailTitle::setUnreadTag(bool unread) {
  // The old mark goes first, so repeated calls never stack two.
  removeChild(kUnreadTag);
  if (unread) Rows(this).add(kUnreadMark, {.tag = kUnreadTag});
}

bool SNMailLayer::init(int priority) {
  Layer::init();
  setTouchPriority(priority);
  rows_.addAll({kGround, kCountCaption, kRule}, this);
  count_ = rows_.add<Label>(kCount);
  list_ = ListView::create(
      {.size = UIComponent::GetUISize(kList),
       .entrySize = UIComponent::GetUISize(kEntry),
       .priority = priority},
      [] { return GetPlayer()->GetMailSize(); },
      [](Node& entry, int row) { entry.add(SNMailTitle::create(*mailInRow(row)), 0, kTitleTag); });
  list_->onEntryTapped([this](int row) { openMail(row); });
  list_->setEmptyHint(rows_.add(kEmptyHint));
  addAtRow(kList, this, list_);
  notices().observe(this, notice::kMail, [this] { initMails(); });
  initMails();
  return true;
}

void SNMailLayer::initMails() {
  list_->refresh();
  count_->setText(formatText("%d/%d", GetPlayer()->GetMailSize(), MaxMailCount));
  const bool isStale = GetPlayer()->NeedUpdate(kUpdateMail);
  if (isStale) GetPlayer()->stateReader.doubt(kFetchMail);
  // isWaiting_ keeps whether the last call found the mail stale. The event is sent when stale
  // turns to fresh, so a call that finds fresh mail twice running sends nothing.
  if (std::exchange(isWaiting_, isStale) && !isStale) analytics::AnalyticsSdk::onEvent("mail-receive");
}

void SNMailLayer::openMail(int row) {
  const Email* mail = mailInRow(row);
  if (!mail) return;
  // An already read mail is not reported as opened again.
  if (mail->readed() == 0) ProcessMail(Open, mail->id());
  list_->setVisible(false);
  addAtRow(kDetailPlace, this, SNMailDetail::create(*mail, touchPriority()));
}

void SNMailLayer::onMailBack() {
  list_->setVisible(true);
  initMails();
}

void SNMailLayer::onMailDel(uint64_t mailId) {
  ProcessMail(Delete, mailId);
  onMailBack();
}

}  // namespace game

/*
 * Shows one letter with its text and attached items, and lets the player take the items, delete
 * the letter or answer it. Only the letter's id is kept: later steps find the mail anew, since it
 * may change or vanish meanwhile. isTaking_ lets one request for items run at a time, and both its
 * reply and a fresh read of the state clear it and redraw the gifts. Deleting and going back are
 * reported to the parent mailbox before the view removes itself.
 */
#include "Classes/Layers/Social/SNMailDetail.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/Items/ItemNodeWithTouch.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Reply.h"
#include "Classes/Layers/Social/SNFriendMailLayer.h"
#include "Classes/Layers/Social/SNMailLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/SocialDeeds.h"
#include "engine/base/Notices.h"
#include "engine/base/Utf8.h"
#include "engine/ui/ScrollView.h"

namespace game {
namespace {

using namespace engine;

constexpr int kTextMoreGifts = 62330;
constexpr int kGiftsInView = 4;
constexpr std::string_view kSystemSender = "system";
// Any player may write a letter, and all of it is laid out at once.
constexpr size_t kMostCharacters = 5000;

// The items that the mail held before and holds no longer.
std::vector<int> itemsTaken(const MailAttachment& before, const MailAttachment& after) {
  // Compares item ids and not counts. With items 7, 8 and 9 before and 8 after, the result is 7
  // and 9; a stack that only shrank from 5 to 3 is not listed.
  std::vector<int> taken;
  for (const KeyCountPair& stack : before.objects()) {
    if (std::ranges::count(after.objects(), stack.objectid(), &KeyCountPair::objectid) == 0)
      taken.push_back(static_cast<int>(stack.objectid()));
  }
  return taken;
}

}  // namespace

bool SNMailDetail::init(const Email& mail, int priority) {
  Layer::init();
  mailId_ = mail.id();
  setTouchPriority(priority);
  addAtRow(kTitlePlace, this, SNMailTitle::create(mail));
  rows_.add(kGround);
  addText(mail.content());
  initGift();
  rows_.add(kBack, {.onTap = [this] { touchBack(); }});
  rows_.add(kDelete, {.onTap = [this] { touchDelete(); }});
  // Letters of the game's own people have no sender whom an answer could reach.
  if (mail.senderid() != 0 && mail.sendername() != kSystemSender)
    rows_.add(kReply, {.onTap = [this] { touchReply(); }});
  notices().observe(this, notice::kStateRead, [this] { followModel(); });
  return true;
}

void SNMailDetail::addText(const std::string& content) {
  const auto text = rows_.make<Label>(kText, this);
  text->setText(utf8::prefix(content, kMostCharacters));
  const auto view = ScrollView::create(UIComponent::GetUISize(kTextView), text);
  view->setDirection(Direction::Vertical);
  // Starts at the top of the text: in a view 300 high, a text of 500 gets the offset -200, and one
  // of 100 gets 200, which puts it at the upper edge.
  view->setOffset({0, view->size().height - text->size().height});
  addAtRow(kTextView, this, view);
}

void SNMailDetail::initGift() {
  // This method runs again after every change, so the old gifts go first, even if the mail turns
  // out to have none left.
  if (gifts_) gifts_->remove();
  icons_.clearItem();
  const Email* mail = findMail(mailId_);
  if (!mail || mail->attachments().objects().empty()) return;
  gifts_ = Node::create();
  add(gifts_);

  const auto& stacks = mail->attachments().objects();
  const Size window = UIComponent::GetUISize(kGiftView);
  // Four gifts fill the window. If it is 400 wide, each gets 100, so six stacks make the content
  // 600 wide and also bring up the caption about more gifts.
  const float step = window.width / kGiftsInView;
  const auto view = ScrollView::create(window);
  view->setDirection(Direction::Horizontal);
  view->setContentSize({step * static_cast<float>(stacks.size()), window.height});
  for (int index = 0; index < stacks.size(); ++index) {
    const auto itemId = static_cast<int>(stacks[index].objectid());
    const auto icon =
        ItemNodeWithTouch::create(itemId, touchPriority() + 1, static_cast<int>(stacks[index].count()));
    icon->setTarget(this, [this, index] { take(index); });
    // The item id is also the tag by which showTaken later picks the icons that fly.
    icons_.pushItem(itemId, icon, itemId);
    const auto place = Node::create();
    place->setX(step * static_cast<float>(index));
    addAtRow(kGiftPlace, place, icon, 0, index);
    view->add(place);
  }
  addAtRow(kGiftView, gifts_, view);
  // kAllPlaces passes through the same range check in take, so it must compare below the number of
  // stacks.
  rows_.add(kTakeAll, gifts_, {.onTap = [this] { take(kAllPlaces); }});
  if (stacks.size() > kGiftsInView)
    rows_.add(kMoreGifts, gifts_, {.text = localText(kTextMoreGifts, stacks.size())});
}

void SNMailDetail::take(int index) {
  const Email* mail = findMail(mailId_);
  // The flag is set by the last test, so a missing mail or a bad index does not leave it set with
  // no request under way.
  if (!mail || index >= mail->attachments().objects_size() || std::exchange(isTaking_, true)) return;
  ReceiveMailItem(mailId_, index,
                  onReply(this, [this, before = mail->attachments()](const ReceiveMailItemsResult& reply) {
                    showTaken(before, reply);
                  }));
}

// Whatever was on its way is answered or lost, and the mail may have gone.
void SNMailDetail::followModel() {
  isTaking_ = false;
  findMail(mailId_) ? initGift() : touchBack();
}

void SNMailDetail::showTaken(const MailAttachment& before, const ReceiveMailItemsResult& reply) {
  // Cleared before the error is looked at, so that a failed attempt can be repeated.
  isTaking_ = false;
  if (reply.error() != ERR_OK) return;
  // The icons have to fly before initGift, which empties icons_ and builds the gifts anew.
  icons_.calLocation(true);
  for (const int itemId : itemsTaken(before, reply.attachments())) icons_.flyItemByTag(itemId);
  initGift();
}

void SNMailDetail::touchDelete() {
  const Email* mail = findMail(mailId_);
  // Asks first only if items are still attached; a mail that has already gone needs no question.
  mail && mail->attachments().objects_size() > 0 ? confirmDelete() : deleteMail();
}

void SNMailDetail::confirmDelete() {
  const auto question = Node::create();
  const int priority = touchPriority();
  addShade(*question);
  rows_.addAll({kQuestionPanel, kQuestion}, question);
  rows_.add(kYes, question, {.priority = priority - 2, .onTap = [this] { deleteMail(); }});
  // The button belongs to the question, so it holds it as a plain pointer and not as a reference
  // that would keep it alive.
  rows_.add(kNo, question, {.priority = priority - 2, .onTap = [node = question.get()] { node->remove(); }});
  addAtRow(kQuestionPlace, this, question, 1);
}

void SNMailDetail::deleteMail() {
  // The mailbox is told first, while this view still has its parent and its id; removal comes
  // last.
  if (auto* box = as<SNMailLayer>(parent())) box->onMailDel(mailId_);
  remove();
}

void SNMailDetail::touchBack() {
  if (auto* box = as<SNMailLayer>(parent())) box->onMailBack();
  remove();
}

void SNMailDetail::touchReply() {
  const Email* mail = findMail(mailId_);
  // The sender is searched by name among the player's friends, so a letter from anyone else ends
  // in the error toast.
  const FriendInfo* sender = mail ? GetPlayer()->GetFriendbyName(mail->sendername()) : nullptr;
  if (!sender) return toastError(ERR_FRIEND_NOT_EXIST);
  SNFriendMailLayer::openIn(*this, *sender);
}

}  // namespace game

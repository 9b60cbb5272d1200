/*
 * Builds the pop-up card of a player, and the friend's version with its extra lines and buttons.
 * The base init lays out shade, panel, card and close button; the friend's init runs it first and
 * then adds league, last login and the four choices. A choice is handed to the stored handler and
 * the card stays open, while the close button removes it directly.
 */
#include "Classes/Layers/Social/UserDetailLayer.h"

#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/Texts/TypedText.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Social/UserShotLayer.h"
#include "Classes/Util/ClientTime.h"

namespace game {
namespace {

using namespace engine;

using enum UserDetailLayer::Row;

}  // namespace

std::string dateText(int64_t time) {
  // Null is passed for the parts of the time that are not wanted. Month and day are padded, so 7
  // March 2024 gives "2024/03/07".
  int year = 0, month = 0, day = 0;
  getDetailTime(static_cast<int>(time), &year, &month, &day, nullptr, nullptr, nullptr);
  return formatText("%04d/%02d/%02d", year, month, day);
}

bool UserDetailLayer::init(const FriendInfo& info, int priority) {
  Layer::init();
  setTouchPriority(priority);
  addShade(*this);
  rows_.add(kPanel);
  const auto card = UserShotLayer::create();
  // The card must have its player before initHead and initInfo, since both read the card's own
  // copy.
  card->setInfo(&info);
  card->initHead();
  card->initInfo();
  // The lambda copies the player, because the caller's reference may be gone by the time the head
  // is tapped.
  card->setHeadTouchTarget(this, [info] { showHeroOf(info); });
  addAtRow(kCardPlace, this, card);
  rows_.add(kClose, addMenu(this), {.onTap = [this] { remove(); }});
  return true;
}

void UserDetailLayer::addLeague(const FriendInfo& info) {
  addWithinBox(kLeague, this, localText("friend_league") + info.info().leaguename());
}

void UserDetailLayer::addLoginTime(const FriendInfo& info) {
  const auto time = static_cast<int>(info.info().lastlogintime());
  int hour = 0, minute = 0;
  getDetailTime(time, nullptr, nullptr, nullptr, &hour, &minute, nullptr);
  rows_.add(kLoginTime, {.text = formatText("%s\n%s %02d:%02d", localText("friend_login_time"),
                                            dateText(time), hour, minute)});
}

bool SNFriendDetailLayer::init(const FriendInfo& info, int priority) {
  UserDetailLayer::init(info, priority);
  addLeague(info);
  addLoginTime(info);
  for (const auto& [row, state] : {std::pair(kChatButton, kChat),
                                   {kVisitButton, kVisit},
                                   {kDeleteButton, kDelete},
                                   {kMailButton, kMail}}) {
    // The handler is looked up at the tap, not here, so it can be set after init. Until then the
    // four buttons do nothing.
    rows_.add(row, {.onTap = [this, state = state] {
                if (onChoice_) onChoice_(state);
              }});
  }
  return true;
}

}  // namespace game

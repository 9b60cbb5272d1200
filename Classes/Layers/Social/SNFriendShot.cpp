/*
 * Builds the player cards that the friends' lists show. The common init lays out the picture and
 * the details; each other kind calls it first and then adds its buttons, wired to callbacks that
 * the list hands in.
 */
#include "Classes/Layers/Social/SNFriendShot.h"

#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Social/UserShotLayer.h"
#include "Classes/Object/Player/GamePlayer.h"

namespace game {
namespace {

using namespace engine;

using enum SNFriendShot::Row;
enum Icon { kNothingToReceive = 2520, kAlreadySent = 2521 };

}  // namespace

bool SNFriendShot::init(const FriendInfo& info, Size size, int priority, bool withBackground) {
  setAnchor({});
  setSize(size);
  setTouchPriority(priority);
  const auto card = UserShotLayer::create();
  card->setInfo(&info);
  if (withBackground) card->initBkg();
  card->initHead();
  card->initInfo();
  // The tap goes through a virtual method that does nothing here, so a kind of card reacts only if
  // it overrides it.
  card->setHeadTouchTarget(this, [this] { onTouchHead(); });
  add(card);
  return true;
}

bool SNFriendShotGift::init(const FriendInfo& info, Size size, int priority, Actions actions) {
  SNFriendShot::init(info, size, priority);
  // onTouchHead calls this without a test, so the head action must not be empty.
  onHead_ = actions.head;
  const uint64_t id = info.info().id();
  // Both states are read once, here; a card shows a later change only when it is built again.
  addGiftButton(kSend, kAlreadySent, !GetPlayer()->CheckHasSendPhysical(id), actions.send);
  addGiftButton(kReceive, kNothingToReceive, GetPlayer()->CheckHasReceivePhysical(id), actions.receive);
  return true;
}

void SNFriendShotGift::addGiftButton(int row, int disabledIcon, bool enabled, Action action) {
  const auto button = rows_.add<Button>(row, {.onTap = std::move(action)});
  button->setBackground(TableHelper::IconPath(disabledIcon), Button::Disabled);
  button->setEnabled(enabled);
}

bool SNFriendShotAdd::init(const FriendInfo& info, Size size, int priority, Action add) {
  SNFriendShot::init(info, size, priority);
  rows_.add(kAdd, {.onTap = std::move(add)});
  return true;
}

bool SNFriendShotPass::init(const FriendInfo& info, Size size, int priority, std::function<void(bool)> pass) {
  SNFriendShot::init(info, size, priority);
  // Both buttons need the callback, so each lambda holds its own copy.
  rows_.add(kAccept, {.tag = 0, .onTap = [pass] { pass(true); }});
  rows_.add(kRefuse, {.tag = 1, .onTap = [pass] { pass(false); }});
  return true;
}

}  // namespace game

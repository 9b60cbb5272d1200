/*
 * Carries out what the player does with friends, mail, awards, the league and his name. Gifts of a
 * single friend, unfriending, mail and awards are booked in the model right after the request is
 * sent, and the reply mainly reports or refuses. Friend requests, founding a league, league
 * purchases and renaming wait instead: their callbacks make the change once the server agrees.
 * Notices and hooks then let the screens follow the model.
 */
#include "Classes/Object/Player/SocialDeeds.h"

#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/Hooks/Share.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Object/Player/Payment.h"
#include "Classes/Object/Player/RecordLists.h"
#include "Classes/Rules/Constants.h"
#include "Classes/Rules/LeagueLevels.h"
#include "Classes/Rules/Limits.h"
#include "Classes/Rules/Prices.h"
#include "analytics/Analytics.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using analytics::AnalyticsSdk;
using engine::notices;

// Dictionary texts.
constexpr int kTextGiftTaken = 1534;
constexpr int kTextBefriended = 1536;

// Makes the callback for deeds that are booked beforehand: an event on success, a toast on
// refusal. It keeps the bare pointer, so `event` must outlive the reply; the callers pass string
// literals.
net::OnResult<ErrorCodes> showRefusalOrReport(const char* event) {
  return [event](const ErrorCodes& error) {
    error == ERR_OK ? AnalyticsSdk::onEvent(event) : toastError(error);
  };
}

// A toast says why not.
bool mayTakeGift() {
  // The day's count comes first, so a player who is at both limits hears of that one.
  if (!checkReceiveCount()) {
    toastError(ERR_FRIEND_RECEIVEPHYSICAL_FULL);
    return false;
  }
  // One point below kMostStamina still counts as room, whatever the size of the gift.
  const bool hasRoom = GetPlayer()->GetAttribute(PDT_PHYSICAL) < kMostStamina;
  if (!hasRoom) toast(localText("physical_is_full"));
  return hasRoom;
}

void gain(int itemId, int64_t count) {
  // Only attribute items are booked, with the item's id serving as the attribute's number. Other
  // items, and ids without a row, are passed over.
  const itemRecord* item = GetTable().item[itemId];
  if (item && isAttributeItem(*item)) GetPlayer()->addAttribute(item->id, count);
}

void reportMail(MailOperationType operation) {
  AnalyticsSdk::onEvent("mail-operate", {{"op", std::to_string(operation)}});
}

// Null when the mail is not in the list. The pointer leads into the player's own list, so copy
// what a callback will need later.
const Email* findMail(uint64_t id) {
  return firstWhere(GetPlayer()->getMailList().mails(), [id](const Email& mail) { return mail.id() == id; });
}

void offerTaken(const MailAttachment& before, const MailAttachment& after) {
  for (const KeyCountPair& stack : before.objects()) {
    // A stack counts as taken when its id no longer occurs in what is left. With ids 5 and 7
    // before and 7 after, only 5 is offered; a stack that merely shrank is not.
    if (std::ranges::count(after.objects(), stack.objectid(), &KeyCountPair::objectid) == 0)
      hook::offerShare(static_cast<int>(stack.objectid()));
  }
}

}  // namespace

void SendFriendPhysical(uint64_t friendId) {
  if (!GetPlayer()->GetFriend(friendId)) return;
  server().SendFriendPhysical(friendId, showRefusalOrReport("friend-physical-send"));
  addSendCount(friendId);
  notices().post(notice::kFriends);
}

void ReceiveFriendPhysical(uint64_t friendId) {
  // The friend is looked up first, so that a stranger's gift ends without a toast.
  if (!GetPlayer()->GetFriend(friendId) || !mayTakeGift()) return;
  server().ReceiveFriendPhysical(friendId, showRefusalOrReport("friend-physical-receive"));
  GetPlayer()->addAttribute(PDT_PHYSICAL, kStaminaPerGift);
  addReceiveCount(friendId);
  hook::refreshStrength();
  toastOnceDone(kTextGiftTaken);
  notices().post(notice::kFriends);
}

void HandleAllFriendPhysical() {
  if (!mayTakeGift()) return;
  // Nothing is booked here. Success puts the friend list in doubt, and the state reader fetches it
  // again.
  server().HandleAllFriendPhysical(0, [](const ErrorCodes& error) {
    AnalyticsSdk::onEvent("friend-physical-receiveall");
    // Only the server knows whose gifts there was room for.
    if (error == ERR_OK) GetPlayer()->stateReader.doubt(kFetchFriends);
  });
}

void addSendCount(uint64_t friendId) {
  // Two records change together: the mark on this friend and the total for the day.
  GetPlayer()->AddFriendSendPhysical(friendId);
  GetPlayer()->addExData(DaySendPhysical, 1);
}

void addReceiveCount(uint64_t friendId) {
  // The gift is removed along with the counting, so it is no longer there to be taken again.
  GetPlayer()->DeleteFriendReceivePhysical(friendId);
  GetPlayer()->addExData(DayReceivePhysical, 1);
}

bool checkReceiveCount() { return GetPlayer()->GetExData(DayReceivePhysical) < MaxDayReceiveCount; }

void AcceptFriendRequest(uint64_t playerId, bool accept) {
  if (!GetPlayer()->GetRequestFriend(playerId)) return;
  server().AcceptFriendRequest(playerId, accept, [playerId, accept](const ErrorCodes& error) {
    // Being friends already settles the request as well as a success does, so it goes on and the
    // request is removed.
    if (error != ERR_OK && error != ERR_FRIEND_EXIST) return toastError(error);
    GamePlayer& player = *GetPlayer();
    if (accept) {
      // The new friend is made from the stored request, so this must come before the request is
      // deleted below.
      player.AddFriend(player.GetRequestFriend(playerId));
      toastSuccess(kTextBefriended);
      notices().post(notice::kFriends);
    }
    player.DeleteRequestFriend(playerId);
    notices().post(notice::kFriendRequest);
    AnalyticsSdk::onEvent("friend-accept", {{"result", "1"}});
  });
}

void DeleteFriend(uint64_t friendId) {
  if (!GetPlayer()->GetFriend(friendId)) return;
  server().DeleteFriend(friendId, showRefusalOrReport("friend-delete"));
  GetPlayer()->DeleteFriend(friendId);
  // A gift that he has left goes with him.
  GetPlayer()->DeleteFriendReceivePhysical(friendId);
  notices().post(notice::kFriends);
}

void ReceiveActiveAward(int rowId) {
  server().ReceiveActiveAward(rowId, [](const ActiveAwardMsg& reply) {
    if (reply.error() != ERR_OK) return toastError(reply.error());
    for (const ItemPair& item : reply.items()) hook::offerShare(static_cast<int>(item.type()));
  });
  const signactiveRecord& terms = GetTable().signAward.row(rowId);
  // The row leads to an award whose items and counts are parallel arrays: slot 0 of one belongs to
  // slot 0 of the other.
  const awardRecord& award = GetTable().award.row(terms.award);
  for (size_t slot = 0; slot < std::size(award.awardItem); ++slot)
    gain(award.awardItem[slot], award.awardCount[slot]);
  // The flag is set without waiting for the reply, together with the gains.
  GetPlayer()->SetExFlag(terms.receivedFlag, true);
  hook::refreshResourceBar();
}

void ProcessMail(MailOperationType operation, uint64_t mailId) {
  MailOperations operations;
  MailOperationItem& item = *operations.add_ops();
  item.set_op(operation);
  item.set_id(mailId);
  item.set_param(-1);
  server().ProcessMail(operations, [operation](const ErrorCodes& error) {
    error == ERR_OK ? reportMail(operation) : toastError(error);
  });
  // Any operation other than Delete ends in MailReaded, in the model at once.
  operation == Delete ? GetPlayer()->DeleteMail(mailId) : GetPlayer()->MailReaded(mailId);
  notices().post(notice::kMail);
}

void ReceiveMailItem(uint64_t mailId, int place,
                     std::function<void(const ReceiveMailItemsResult&)> onAnswer) {
  const Email* mail = findMail(mailId);
  if (!mail) return;
  // A copy, because the reply is compared with the attachments as they were at the request, and
  // the mail may have changed or gone by then.
  const MailAttachment before = mail->attachments();
  server().ReceiveMailItem(mailId, place, [=](const ReceiveMailItemsResult& reply) {
    if (reply.error() != ERR_OK) {
      toastError(reply.error());
      return onAnswer(reply);
    }
    reportMail(GetAttach);
    offerTaken(before, reply.attachments());
    const int left = reply.attachments().objects_size();
    // With three stacks, taking all of them toasts if even one is left. Taking a single place
    // toasts only if all three are still there; two left means that it fitted.
    if (place == kAllPlaces ? left > 0 : left == before.objects_size()) toast(localText("bag_full"));
    GetPlayer()->ResetMailItems(mailId, reply);
    onAnswer(reply);
  });
  for (int each = 0; each < before.objects_size(); ++each) {
    const KeyCountPair& stack = before.objects(each);
    // The gains are booked ahead of the reply, for the chosen place or for each of them.
    if (place == kAllPlaces || place == each) gain(static_cast<int>(stack.objectid()), stack.count());
  }
  hook::refreshResourceBar();
}

void CreateLeague(const std::string& name, const std::string& declaration, std::function<void()> onFounded) {
  const int currency = foundingTerms().foundCostType, cost = foundingTerms().foundCostAmount;
  if (!mayPay()) return;
  // The purse is tested now but charged only in the callback, so a refusal leaves nothing to give
  // back.
  if (GetPlayer()->GetAttribute(currency) < cost)
    return toastError(currency == PDT_MONEY ? ERR_NOT_ENOUGH_MONEY : ERR_NOT_ENOUGH_GOLD);
  server().CreateLeague(name, declaration, [=](const ErrorCodes& error) {
    if (error != ERR_OK) return toastError(error);
    // The cost is booked before onFounded runs, so the caller already sees the reduced purse.
    spend(currency, cost);
    onFounded();
    AnalyticsSdk::onEvent("league-create", {{"level", std::to_string(GetPlayer()->level())}});
  });
}

void LeagueShopBuy(int offerId, std::function<void()> onBought) {
  const storeRecord& offer = GetTable().store.row(offerId);
  if (!mayPay()) return;
  if (GetPlayer()->GetAttribute(PDT_LEAGUESCORE) < offer.price) return toastError(ERR_CURRENCY_SHORTAGE);
  if (isSoldOut(offer, GetPlayer()->GetExData(offer.buyExData))) return toastError(ERR_EXCEED_THE_UP_LIMIT);
  // The offer is held by reference, so its table row has to stay in place until the reply;
  // onBought is copied.
  server().LeagueShopBuy(offerId, [&offer, onBought](const ErrorCodes& error) {
    if (error == ERR_OK) {
      spend(PDT_LEAGUESCORE, offer.price);
      // The same counter that isSoldOut has judged above; each purchase lowers it by one.
      GetPlayer()->addExData(offer.buyExData, -1);
      toastSuccess(localText("buy_ok"));
      hook::offerShare(offer.itemId);
      onBought();
    } else {
      toastError(error);
    }
    // Reported after a refusal too, unlike the success events of the other deeds that use
    // showRefusalOrReport.
    AnalyticsSdk::onEvent("league-shopbuy",
                          {{"item", std::to_string(offer.itemId)}, {"score", std::to_string(offer.price)}});
  });
}

void SetCharacterName(const std::string& name, std::function<void(int)> onAnswer) {
  server().SetCharacterName(name, [onAnswer](const SetCharNameResult& reply) {
    GamePlayer& player = *GetPlayer();
    AnalyticsSdk::onEvent("name-changed", {{"level", std::to_string(player.level())},
                                           {"result", std::to_string(reply.error())}});
    if (reply.error() == ERR_OK) {
      // The name is taken from the reply and not from the request, so the model shows what the
      // server has stored.
      player.SetName(reply.strcharname());
      spend(PDT_GOLD, kRenamingGold);
    }
    // Runs after success and refusal alike, and after the booking, so the caller finds the new
    // name and purse in place.
    onAnswer(reply.error());
  });
}

}  // namespace game

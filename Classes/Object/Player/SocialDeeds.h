// What the player does among others. Each function checks, books and sends. A refusal is told by a toast, and
// what was booked is then read again by itself.
#pragma once

#include <cstdint>
#include <functional>
#include <string>

enum MailOperationType : int;
class ReceiveMailItemsResult;

namespace game {

// Gifts of action points. Nothing happens for a stranger.
void SendFriendPhysical(uint64_t friendId);
void ReceiveFriendPhysical(uint64_t friendId);
// Takes every gift for which there is room.
void HandleAllFriendPhysical();
// The day's counts of them.
void addSendCount(uint64_t friendId);
void addReceiveCount(uint64_t friendId);
bool checkReceiveCount();

// Nothing happens unless that player has asked.
void AcceptFriendRequest(uint64_t playerId, bool accept);
void DeleteFriend(uint64_t friendId);
// Takes an award for invited friends: a row of the table of sign-in awards.
void ReceiveActiveAward(int rowId);

// `Open` marks a mail as read, and `Delete` throws it away.
void ProcessMail(MailOperationType operation, uint64_t mailId);
// Takes what is attached at that place, or all of it. `onAnswer` hears what the server has left.
void ReceiveMailItem(uint64_t mailId, int place, std::function<void(const ReceiveMailItemsResult&)> onAnswer);
inline constexpr int kAllPlaces = -1;

// Each runs its function if the server agrees.
void CreateLeague(const std::string& name, const std::string& declaration, std::function<void()> onFounded);
void LeagueShopBuy(int offerId, std::function<void()> onBought);

// Buys the player a new name. Here it is the caller who tells of a refusal.
void SetCharacterName(const std::string& name, std::function<void(int error)> onAnswer);

}  // namespace game

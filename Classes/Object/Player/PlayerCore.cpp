/*
 * Keeps the player's sign-in data, counters and flags in the shared playerData(), and a mask of
 * the groups that have gone stale. A server reply overwrites its group and clears that group's
 * bit, while the Request methods pass a fetch to the player's stateReader. Sign-in stores the
 * reply and adjusts the clock before it reports the player to analytics and the channel.
 * Conditions are judged on live figures read through callbacks.
 */
#include "Classes/Object/Player/PlayerCore.h"

#include <ctime>

#include "Classes/Bridge/AndroidInterface.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "analytics/Analytics.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

constexpr int kBitsPerWord = 32;
// In seconds: as long as a reply may take.
constexpr int kLongestJourney = 10;
// The channel is told of every server under this number.
constexpr int kChannelServerId = 1;

bool holdsExData(int index) {
  // The size is checked too, because a reply replaces the whole array and may bring fewer values
  // than MaxExDataCount.
  return index >= 0 && index < MaxExDataCount && index < playerData().exData.values_size();
}

void reportSignIn(const GamePlayer& player) {
  const std::string id = std::to_string(player.GetUUID());
  global().analyticsAccount = analytics::AnalyticsAccount::setAccount(id);
  if (global().analyticsAccount) global().analyticsAccount->setLevel(player.level());
  AndroidInterface::getInstane()->ucExtendData(id.c_str(), player.GetName().c_str(),
                                               std::to_string(player.level()).c_str(),
                                               global().serverName.c_str(), kChannelServerId);
}

}  // namespace

void PlayerCore::InitUserInfo(const UserInfoMsg& message) {
  if (!message.hasplayer()) return;
  firstLogin = message.info().lastlogintime() == 0;
  // The time of asking is not known here, so it is taken as ten seconds ago. At 1000, a server
  // time of 995 leaves the clock alone, while 985 or 1003 sets it.
  updateUserInfo(message, saturate(int64_t{global().now()} - kLongestJourney));
  SetUpdate(kUpdateFightFriends, true);
  reportSignIn(*GetPlayer());
}

void PlayerCore::updateUserInfo(const UserInfoMsg& message, int askedAt) {
  if (!message.hasplayer()) return;
  playerData().userInfo = message;
  // Cleared before the clock is judged, since the data is fresh even when the clock stays.
  SetUpdate(kUpdateAttributes, false);
  // A slow reply tells an old time, and would set the clock back.
  if (message.servertime() >= askedAt && message.servertime() <= global().now()) return;
  global().setServerTime(static_cast<int>(message.servertime()));
  global().setSubTimeServerAndClient();
}

void PlayerCore::SetUpdate(int bit, bool on) {
  // Shifting by a negative number or by 32 and more would be undefined.
  if (bit < 0 || bit >= kBitsPerWord) return;
  updateMask = on ? updateMask | 1u << bit : updateMask & ~(1u << bit);
}

bool PlayerCore::NeedUpdate(int bit) const { return hasBit(static_cast<int>(updateMask), bit); }

void PlayerCore::SetUpdateBag(int bagType, bool on) {
  // Bag type 0 uses bit 9. Unchecked, a type of -1 or 6 would touch bit 8 or 15, and 15 belongs to
  // the activity.
  if (CheckBagTypeValid(bagType)) SetUpdate(kUpdateFirstBag + bagType, on);
}

bool PlayerCore::NeedUpdateBag(int bagType) const {
  return CheckBagTypeValid(bagType) && NeedUpdate(kUpdateFirstBag + bagType);
}

void PlayerCore::InitExData(const Int32ArrayResult& reply) {
  // Replaces every counter, including changes booked locally, and triggers none of the reactions
  // in SetExData.
  playerData().exData = reply.data();
  SetUpdate(kUpdateExData, false);
}

int PlayerCore::GetExData(int index) const {
  return holdsExData(index) ? playerData().exData.values(index) : 0;
}

void PlayerCore::SetExData(int index, int value) {
  if (!holdsExData(index)) return;
  playerData().exData.set_values(index, value);
  // These reactions follow every accepted write, even one that leaves the value as it was.
  if (index == HomeFightPoint) requestRankList();
  if (index == CityDefenseCount) engine::notices().post(notice::kCityRaided);
}

void PlayerCore::addExData(int index, int64_t change) {
  // The sum is formed in 64 bits and clamped, so a counter stops at the limit of int.
  SetExData(index, saturate(GetExData(index) + change));
}

void PlayerCore::RequestExData() { GetPlayer()->stateReader.doubt(kFetchExData); }

void PlayerCore::InitExFlag(const Int32ArrayResult& reply) {
  const auto& words = reply.data().values();
  // Only whole words within MaxExFlagCount are read; flags beyond a shorter reply keep their
  // state. Flag 35 is bit 3 of word 1.
  const int count = std::min<int>(words.size(), MaxExFlagCount / kBitsPerWord) * kBitsPerWord;
  for (int flag = 0; flag < count; ++flag) {
    if (hasBit(words[flag / kBitsPerWord], flag % kBitsPerWord))
      getExFlag().SetFlag(flag);
    else
      getExFlag().CleanFlag(flag);
  }
  SetUpdate(kUpdateExFlag, false);
}

void PlayerCore::SetExFlag(int index, bool on) {
  // Clearing returns here, so only setting a VIP award flag refreshes the button.
  if (!on) return getExFlag().CleanFlag(index);
  getExFlag().SetFlag(index);
  if (index >= VIP1Award && index <= VIP10Award) hook::refreshVipButton();
}

void PlayerCore::RequestExFlag() { GetPlayer()->stateReader.doubt(kFetchExFlags); }

void PlayerCore::requestRankList() { GetPlayer()->stateReader.doubt(kFetchRankings); }

PlayerFigures PlayerCore::figures() const {
  return {.attribute = [](int type) { return GetPlayer()->GetAttribute(type); },
          .exData = [this](int slot) { return GetExData(slot); },
          .flag = [this](int number) { return hasExFlag(number); }};
}

int PlayerCore::CheckConditionById(int id) const { return checkCondition(id, figures(), global().now()); }

}  // namespace game

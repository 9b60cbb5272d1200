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

// A bound of -1 is none.
bool isWithin(int value, int lowest, int highest) {
  return (lowest == kNone || value >= lowest) && (highest == kNone || value <= highest);
}

ConditionResult checkPlayer(const conditionRecord& row, const GamePlayer& player) {
  for (size_t i = 0; i < row.attrType.size(); ++i) {
    if (row.attrType[i] == kNone) continue;
    if (!isWithin(player.GetAttribute(row.attrType[i]), row.attrMin[i], row.attrMax[i])) {
      return kConditionFailsAttribute;
    }
  }
  for (size_t i = 0; i < row.exDataIndex.size(); ++i) {
    if (row.exDataIndex[i] == kNone) continue;
    if (!isWithin(player.GetExData(row.exDataIndex[i]), row.exDataMin[i], row.exDataMax[i])) {
      return kConditionFailsExData;
    }
  }
  for (int flag : row.requiredFlags) {
    if (flag != kNone && player.GetExFlag(flag) != 1) return kConditionFailsRequiredFlag;
  }
  for (int flag : row.forbiddenFlags) {
    if (flag != kNone && player.GetExFlag(flag) != 0) return kConditionFailsForbiddenFlag;
  }
  return kConditionHolds;
}

ConditionResult checkCalendar(const conditionRecord& row, std::time_t time) {
  std::tm local{};
  localtime_r(&time, &local);
  if (!hasBit(row.monthMask, local.tm_mon)) return kConditionFailsMonth;
  if (!hasBit(row.dayMask, local.tm_mday - 1)) return kConditionFailsDay;
  if (!hasBit(row.weekdayMask, local.tm_wday)) return kConditionFailsWeekday;
  if (!hasBit(row.hourMask, local.tm_hour)) return kConditionFailsHour;
  return kConditionHolds;
}

}  // namespace

void PlayerCore::InitUserInfo(const UserInfoMsg& message) {
  if (!message.hasplayer()) return;
  firstLogin = message.info().lastlogintime() == 0;
  updateUserInfo(message);
  SetUpdate(kUpdateFightFriends, true);
  reportSignIn(*GetPlayer());
}

void PlayerCore::updateUserInfo(const UserInfoMsg& message) {
  if (!message.hasplayer()) return;
  playerData().userInfo = message;
  SetUpdate(kUpdateAttributes, false);
  // A slow reply tells an old time, and would set the clock back.
  const int64_t lag = int64_t{global().now()} - message.servertime();
  if (lag >= 0 && lag <= kLongestJourney) return;
  global().setServerTime(static_cast<int>(message.servertime()));
  global().setSubTimeServerAndClient();
}

void PlayerCore::SetUpdate(int bit, bool on) {
  if (bit < 0 || bit >= kBitsPerWord) return;
  updateMask = on ? updateMask | 1u << bit : updateMask & ~(1u << bit);
}

bool PlayerCore::NeedUpdate(int bit) const { return hasBit(static_cast<int>(updateMask), bit); }

void PlayerCore::SetUpdateBag(int bagType, bool on) {
  if (CheckBagTypeValid(bagType)) SetUpdate(kUpdateFirstBag + bagType, on);
}

bool PlayerCore::NeedUpdateBag(int bagType) const {
  return CheckBagTypeValid(bagType) && NeedUpdate(kUpdateFirstBag + bagType);
}

void PlayerCore::InitExData(const Int32ArrayResult& reply) {
  playerData().exData = reply.data();
  SetUpdate(kUpdateExData, false);
}

int PlayerCore::GetExData(int index) const {
  return holdsExData(index) ? playerData().exData.values(index) : 0;
}

void PlayerCore::SetExData(int index, int value) {
  if (!holdsExData(index)) return;
  playerData().exData.set_values(index, value);
  if (index == HomeFightPoint) requestRankList();
  if (index == CityDefenseCount) engine::notices().post(notice::kCityRaided);
}

void PlayerCore::addExData(int index, int64_t change) {
  SetExData(index, saturate(GetExData(index) + change));
}

void PlayerCore::RequestExData() { GetPlayer()->stateReader.doubt(kFetchExData); }

void PlayerCore::InitExFlag(const Int32ArrayResult& reply) {
  const auto& words = reply.data().values();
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
  if (!on) return getExFlag().CleanFlag(index);
  getExFlag().SetFlag(index);
  if (index >= VIP1Award && index <= VIP10Award) hook::refreshVipButton();
}

void PlayerCore::RequestExFlag() { GetPlayer()->stateReader.doubt(kFetchExFlags); }

void PlayerCore::requestRankList() { GetPlayer()->stateReader.doubt(kFetchRankings); }

int PlayerCore::CheckConditionById(int id) const {
  if (id == kNone) return kConditionHolds;
  const conditionRecord* row = GetTable().condition[id];
  if (!row) return kConditionUnknown;
  const ConditionResult result = checkPlayer(*row, *GetPlayer());
  return result == kConditionHolds ? checkCalendar(*row, global().now()) : result;
}

}  // namespace game

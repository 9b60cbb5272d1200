#include "Classes/Object/Player/VIPHelper.h"

#include <algorithm>

#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/SuccessToast.h"

namespace game {
namespace {

constexpr int kTextVipUp = 1725;
constexpr int kHighestLimitedAddition = 9999999;
enum SpeedCode { kAllowsSpeed2 = 1, kAllowsSpeed3 = 2 };

const vipRecord* rowOf(int vipLevel) {
  return GetTable().vip.find(vipLevel == VIPHelper::kOwn ? GetPlayer()->GetAttribute(PDT_VIPLEVEL)
                                                         : vipLevel);
}

const vipRecord* ownRow() { return rowOf(VIPHelper::kOwn); }

int speedAllowedBy(const vipRecord* row) {
  if (row && row->fightSpeed == kAllowsSpeed3) return PlayFightSpeed_3;
  if (row && row->fightSpeed == kAllowsSpeed2) return PlayFightSpeed_2;
  return PlayFightSpeed_1;
}

}  // namespace

int VIPHelper::GetExDataAddition(int counter) {
  const vipRecord* row = ownRow();
  for (size_t i = 0; row && i < row->exDataKey.size(); ++i) {
    if (row->exDataKey[i] == counter) return row->exDataAddition[i] == kNone ? 0 : row->exDataAddition[i];
  }
  return 0;
}

bool VIPHelper::IsNoLimit(int counter) {
  const vipRecord* row = ownRow();
  for (size_t i = 0; row && i < row->exDataKey.size(); ++i) {
    if (row->exDataKey[i] == counter && row->exDataAddition[i] > kHighestLimitedAddition) return true;
  }
  return false;
}

bool VIPHelper::IsCanImposeWithoutCD() {
  const vipRecord* row = ownRow();
  return row && row->levyWithoutCooldown == 1;
}

bool VIPHelper::IsCanReleasePKCoolDown() {
  const vipRecord* row = ownRow();
  return row && row->releasePkCooldown == 1;
}

float VIPHelper::GetSkillLevelupSuccessRateAddition() {
  const vipRecord* row = ownRow();
  return row && row->skillRateBonus >= 0 ? static_cast<float>(row->skillRateBonus) / kWhole : 0;
}

int VIPHelper::GetFightAccelerationLevel(int level, int vipLevel) {
  const int byLevel = GetTable().level.row(level == kOwn ? GetPlayer()->level() : level).fightSpeedCap;
  return std::max(byLevel, speedAllowedBy(rowOf(vipLevel)));
}

void VIPHelper::PropVipUp(int vipLevel) {
  toastSuccess(kTextVipUp, vipLevel);
  hook::refreshVipButton();
}

}  // namespace game

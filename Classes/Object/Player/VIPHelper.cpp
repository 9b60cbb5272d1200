/*
 * Answers what a VIP level entitles the player to. Each query resolves its level through levelOr,
 * where kOwn means the PDT_VIPLEVEL attribute, and hands it to a privilege rule or a table row. No
 * answer is kept, so a changed level counts from the next call.
 */
#include "Classes/Object/Player/VIPHelper.h"

#include <algorithm>

#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/Table.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Privileges.h"
#include "Classes/Rules/Services.h"

namespace game {
namespace {

constexpr int kTextVipUp = 1725;
constexpr int kHighestLimitedAddition = 9999999;
enum SpeedCode { kAllowsSpeed2 = 1, kAllowsSpeed3 = 2 };

int levelOr(int vipLevel) {
  return vipLevel == VIPHelper::kOwn ? GetPlayer()->GetAttribute(PDT_VIPLEVEL) : vipLevel;
}

// Codes other than 1 and 2, zero included, give PlayFightSpeed_1.
int speedAllowedBy(const vipRecord& row) {
  if (row.fightSpeed == kAllowsSpeed3) return PlayFightSpeed_3;
  if (row.fightSpeed == kAllowsSpeed2) return PlayFightSpeed_2;
  return PlayFightSpeed_1;
}

}  // namespace

int VIPHelper::GetExDataAddition(int counter) { return vipAddition(levelOr(kOwn), counter); }

int VIPHelper::GetAllowanceLeft(int counter) {
  return allowanceLeft(levelOr(kOwn), counter, GetPlayer()->GetExData(counter));
}

// The bound itself is still a limit: 9999999 is limited, 10000000 is not.
bool VIPHelper::IsNoLimit(int counter) { return GetExDataAddition(counter) > kHighestLimitedAddition; }

bool VIPHelper::IsCanImposeWithoutCD() { return levyPause(levelOr(kOwn)) == 0; }

bool VIPHelper::IsCanReleasePKCoolDown() { return isSparedArenaRest(levelOr(kOwn)); }

float VIPHelper::GetSkillLevelupSuccessRateAddition() {
  return static_cast<float>(skillRateBonus(levelOr(kOwn))) / kWhole;
}

// fightSpeedCap is compared directly with PlayFightSpeed values, while the VIP row holds codes
// that speedAllowedBy must translate first.
int VIPHelper::GetFightAccelerationLevel(int level, int vipLevel) {
  const int byLevel = GetTable().level.row(level == kOwn ? GetPlayer()->level() : level).fightSpeedCap;
  return std::max(byLevel, speedAllowedBy(vipRow(levelOr(vipLevel))));
}

void VIPHelper::PropVipUp(int vipLevel) {
  toastSuccess(kTextVipUp, vipLevel);
  hook::refreshVipButton();
}

}  // namespace game

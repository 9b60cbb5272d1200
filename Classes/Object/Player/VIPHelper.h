#pragma once

namespace game {

// The privileges of the player's VIP level. A level without a row in the VIP table has none.
class VIPHelper {
 public:
  // It stands in for the player's own level.
  static constexpr int kOwn = -1;

  VIPHelper() = delete;

  // How many more of a daily ExDataDefine counter the player may use.
  static int GetExDataAddition(int counter);
  static bool IsNoLimit(int counter);
  // What the player has left today of an allowance whose counter runs down.
  static int GetAllowanceLeft(int counter);
  // The city's levy needs no cool-down.
  static bool IsCanImposeWithoutCD();
  // The ladder's cool-down may be cleared.
  static bool IsCanReleasePKCoolDown();
  // As a share of 1.
  static float GetSkillLevelupSuccessRateAddition();
  // The fastest PlayFightSpeedLevel that the player's level or his VIP level allows.
  static int GetFightAccelerationLevel(int level = kOwn, int vipLevel = kOwn);
  // Congratulates on a new VIP level.
  static void PropVipUp(int vipLevel);
};

}  // namespace game

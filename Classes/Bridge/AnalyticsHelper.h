#pragma once

namespace game {

// Turns what the player has done into analytics reports. Call it once the server has accepted the action.
struct AnalyticsHelper {
  // `passed` is 0 for a fight and 1 for a sweep; `level` is the player's, `result` a fight's.
  static void onStage(int passed, int stageId, int level, int result);
  // The arguments of the request `BuyObjects`.
  static void onBuyObject(int type, int param0, int param1, int param2, int param3);
  static void onPurchase(const char* item, int count, double price);
  // `kind` is the type of the push: MissionAccept or MissionCompleted.
  static void onMission(int kind, int missionId, int level);
};

}  // namespace game

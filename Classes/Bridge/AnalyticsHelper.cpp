/*
 * Reports player actions to the analytics library in two forms: a plain event with its parameters,
 * and an entry in the library's own mission or item statistics. The event goes out first and needs
 * no table data. Missions and stages are entered by name, so an id without a record ends after the
 * event.
 */
#include "Classes/Bridge/AnalyticsHelper.h"

#include <string>

#include "Classes/Data/Table.h"
#include "Classes/Rules/Kinds.h"
#include "Classes/Rules/Stages.h"
#include "Classes/Util/Charset.h"
#include "analytics/Analytics.h"

namespace game {
namespace {

using analytics::AnalyticsItem;
using analytics::AnalyticsMission;
using analytics::AnalyticsSdk;
using std::to_string;

analytics::Parameters idAndLevel(int id, int level) {
  return {{"id", to_string(id)}, {"level", to_string(level)}};
}

}  // namespace

void AnalyticsHelper::onStage(int passed, int stageId, int level, int result) {
  analytics::Parameters parameters = idAndLevel(stageId, level);
  // Only a fight has a result worth reporting; a sweep's event carries just id and level.
  if (!passed) parameters["result"] = to_string(result);
  AnalyticsSdk::onEvent(passed ? "stage-pass" : "stage-fight", std::move(parameters));

  const fubenRecord* stage = GetTable().stage[stageId];
  if (!stage) return;
  const std::string task = "stage-" + GBK2Utf8(std::string_view(stageName(*stage)));
  // The stage is already over when this is called, so its beginning and its outcome are reported
  // together.
  AnalyticsMission::onBegin(task);
  if (result == kFightWon) {
    AnalyticsMission::onCompleted(task);
  } else {
    AnalyticsMission::onFailed(task, "quit");
  }
}

void AnalyticsHelper::onBuyObject(int type, int param0, int param1, int param2, int param3) {
  // Arguments 3, 100, 7 and 1 are reported as "3,100,7,1".
  const std::string all =
      to_string(param0) + "," + to_string(param1) + "," + to_string(param2) + "," + to_string(param3);
  AnalyticsSdk::onEvent("buy-object", {{"type", to_string(type)}, {"param", all}});

  // The second argument is the price in each case below; what the others mean depends on the type.
  // BT_ATTRIBUTE has the item in param2 and the count in param3, while BT_FUBEN has its count in
  // param0. A type without a case is reported by the event alone.
  const double price = param1;
  switch (type) {
    case kBuyBagSlots:
      return AnalyticsItem::onPurchase("package", 1, price);
    case BT_ATTRIBUTE:
      return AnalyticsItem::onPurchase(to_string(param2), param3, price);
    case BT_FUBEN:
      return AnalyticsItem::onPurchase("stage-times", param0, price);
    case BT_BOSS_CD:
      return AnalyticsItem::onPurchase("boss-cd", 1, price);
  }
}

void AnalyticsHelper::onPurchase(const char* item, int count, double price) {
  AnalyticsItem::onPurchase(item, count, price);
}

void AnalyticsHelper::onMission(int kind, int missionId, int level) {
  if (kind != MissionAccept && kind != MissionCompleted) return;
  const bool accepted = kind == MissionAccept;
  AnalyticsSdk::onEvent(accepted ? "mission-accept" : "mission-complete", idAndLevel(missionId, level));

  const missionRecord* mission = GetTable().mission[missionId];
  if (!mission) return;
  // Accepting and completing must build the same name, as it is what links the two reports. The
  // table's text is GBK and is converted first.
  const std::string task = GBK2Utf8(std::string_view(mission->name));
  if (accepted) {
    AnalyticsMission::onBegin(task);
  } else {
    AnalyticsMission::onCompleted(task);
  }
}

}  // namespace game

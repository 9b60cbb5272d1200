/*
 * Runs a table of reporting calls and compares what each one left in the analytics record,
 * flattened to one line of text, with the line expected for it. The record is cleared before each
 * call, so the cases do not affect one another, but they share the stage row and the mission row
 * that the test loads first.
 */
#include "Classes/Bridge/AnalyticsHelper.h"

#include "Classes/Data/Table.h"
#include "analytics/Analytics.h"

namespace game {
namespace {

// What a call has reported, as "event name key=value; begin name".
std::string reportOf(const std::function<void()>& call) {
  // The kind of a recorded call is the index here, so the order must follow the numeric values of
  // kind.
  constexpr const char* kKinds[] = {"event", "begin", "completed", "failed", "purchase"};
  analytics::clearRecord();
  call();
  std::string text;
  for (const analytics::Call& made : analytics::record()) {
    // The separator goes before each call but the first, so an empty text means that nothing at
    // all was reported, as for onMission with type 1.
    text += (text.empty() ? "" : "; ") + (kKinds[made.kind] + (" " + made.name));
    for (const auto& [key, value] : made.parameters) text += " " + key + "=" + value;
  }
  return text;
}

TEST(AnalyticsHelper, ReportsStagesPurchasesAndMissions) {
  using Helper = AnalyticsHelper;
  // Stage 101 and mission 5 are the rows that the cases can find. Stage 9 and mission 6 have none:
  // their event still goes out, but no begin, completed or failed call, because those carry the
  // code or name from the row.
  GetTable().stage.loadNamed("id=101 code=一之1");
  GetTable().mission.loadNamed("id=5 name=招兵");
  const std::pair<std::function<void()>, const char*> cases[] = {
      {[] { Helper::onStage(0, 101, 12, -1); },
       "event stage-fight id=101 level=12 result=-1; begin stage-一之1; failed stage-一之1 cause=quit"},
      {[] { Helper::onStage(1, 101, 12, 1); },
       "event stage-pass id=101 level=12; begin stage-一之1; completed stage-一之1"},
      {[] { Helper::onStage(0, 9, 12, 1); }, "event stage-fight id=9 level=12 result=1"},
      {[] { Helper::onBuyObject(0, 5, 50, 6, 7); },
       "event buy-object param=5,50,6,7 type=0; purchase package count=1 price=50"},
      {[] { Helper::onBuyObject(1, 0, 50, 2001, 3); },
       "event buy-object param=0,50,2001,3 type=1; purchase 2001 count=3 price=50"},
      {[] { Helper::onBuyObject(2, 5, 50, 6, 7); },
       "event buy-object param=5,50,6,7 type=2; purchase stage-times count=5 price=50"},
      {[] { Helper::onBuyObject(3, 5, 50, 6, 7); },
       "event buy-object param=5,50,6,7 type=3; purchase boss-cd count=1 price=50"},
      {[] { Helper::onBuyObject(4, 5, 50, 6, 7); }, "event buy-object param=5,50,6,7 type=4"},
      {[] { Helper::onMission(0, 5, 3); }, "event mission-accept id=5 level=3; begin 招兵"},
      {[] { Helper::onMission(2, 5, 3); }, "event mission-complete id=5 level=3; completed 招兵"},
      {[] { Helper::onMission(2, 6, 3); }, "event mission-complete id=6 level=3"},
      {[] { Helper::onMission(1, 5, 3); }, ""},
  };
  for (const auto& [call, report] : cases) EXPECT_EQ(reportOf(call), report);
}

}  // namespace
}  // namespace game

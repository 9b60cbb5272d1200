/*
 * Checks the record that analytics calls leave behind: their order, their values as text and the
 * limit on its length.
 */
#include "analytics/Analytics.h"

#include <gmock/gmock.h>

namespace analytics {
namespace {

TEST(Record, HoldsTheCallsInOrder) {
  EXPECT_EQ(AnalyticsAccount::setAccount(""), nullptr);
  // This account is 2^53 + 1, which a double would round to an even neighbour; it must come back
  // digit by digit.
  AnalyticsAccount::setAccount("9007199254740993")->setLevel(12);
  AnalyticsSdk::onEvent("sort-bag");
  AnalyticsMission::onBegin("黄巾之乱");
  AnalyticsMission::onFailed("黄巾之乱", "quit");
  AnalyticsItem::onPurchase("ladder-count", 2, 12.5);

  EXPECT_THAT(record(), testing::ElementsAre(
                            Call{Call::Account, "9007199254740993"},
                            Call{Call::Level, "9007199254740993", {{"level", "12"}}},
                            Call{Call::Event, "sort-bag"}, Call{Call::MissionBegin, "黄巾之乱"},
                            Call{Call::MissionFailed, "黄巾之乱", {{"cause", "quit"}}},
                            Call{Call::Purchase, "ladder-count", {{"count", "2"}, {"price", "12.5"}}}));
}

TEST(Record, ForgetsTheOldestInALongSession) {
  // Runs kRecordLength + 1 times, so event "0" drops out and "1" becomes the oldest. Entries from
  // before the loop are pushed out too.
  for (size_t i = 0; i <= kRecordLength; ++i) AnalyticsSdk::onEvent(std::to_string(i));
  ASSERT_EQ(record().size(), kRecordLength);
  EXPECT_EQ(record().front().name, "1");
}

}  // namespace
}  // namespace analytics

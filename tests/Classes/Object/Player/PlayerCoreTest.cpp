/*
 * Checks the player's core state: what a fetch fills in, what a new login clears, and what single
 * writes to counters, flags and the clock set off. A scripted server is seeded by commands or told
 * to give a certain answer, and the model is then read directly. Partial or empty messages and
 * indexes out of range must leave the rest as it was.
 */
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/NoticeNames.h"
#include "analytics/Analytics.h"
#include "tests/Classes/Object/Player/SmallGame.h"

namespace game {
namespace {

using testing::Contains;
using testing::IsEmpty;
using testing::SizeIs;

TEST(PlayerCore, TheFetchGivesWhatTheServerHolds) {
  // The flags sit near the edges of 32-bit words: 31 ends the first, 33 lies in the second, and
  // 2047 is the last index accepted.
  PlayerGame game({"exdata 200 7", "flag 31", "flag 33", "flag 2047", "clock 500"});
  EXPECT_EQ(game.differences(), "");
  EXPECT_EQ(me().GetName(), game.peer().player().name());
  EXPECT_EQ(global().getSubTimeServerAndClient(), 500);
  EXPECT_THAT(analytics::record(),
              Contains(analytics::Call{analytics::Call::Account, std::to_string(me().GetUUID())}));
  EXPECT_THAT(game.warnings(), IsEmpty());

  // The fetch leaves only the store marked for a later read.
  for (int bag = 0; bag < BAGTYPECOUNT; ++bag) EXPECT_EQ(me().NeedUpdateBag(bag), bag == STORE) << bag;
  for (int group = kUpdateAttributes; group <= kUpdateLeague; ++group)
    EXPECT_FALSE(me().NeedUpdate(group)) << group;
  EXPECT_TRUE(me().NeedUpdate(kUpdateFightFriends));
}

TEST(PlayerCore, OnlyAPlayerWhoNeverLoggedInIsNew) {
  PlayerGame game;
  UserInfoMsg message = me().getUserInfo();
  message.mutable_info()->set_lastlogintime(0);
  me().InitUserInfo(message);
  EXPECT_TRUE(me().firstLogin);
  message.mutable_info()->set_lastlogintime(5);
  me().InitUserInfo(message);
  EXPECT_FALSE(me().firstLogin);

  // The empty message would read as a last login of 0 and an empty name, so it has to be ignored
  // as a whole.
  me().InitUserInfo(UserInfoMsg());
  EXPECT_FALSE(me().firstLogin);
  EXPECT_EQ(me().GetName(), message.info().name());
}

TEST(PlayerCore, OnlyATimeFromBeforeTheQuestionOrFromTheFutureSetsTheClock) {
  PlayerGame game;
  UserInfoMsg message = me().getUserInfo();
  const int askedAt = global().now();
  // This time lies between the question and now, which a slow answer explains, so the clock must
  // stay.
  message.set_servertime(askedAt + 1);
  game.step(400);
  me().updateUserInfo(message, askedAt);
  EXPECT_EQ(global().now(), askedAt + 400);
  // The first time is older than the question, the second is ahead of the clock that the first has
  // just set.
  for (const int time : {askedAt - 1, askedAt + 500}) {
    message.set_servertime(time);
    me().updateUserInfo(message, askedAt);
    EXPECT_EQ(global().now(), time);
  }
}

TEST(PlayerCore, ARelogInForgetsTheSession) {
  SmallGame game;
  game.push("Broadcast time: 1 channelId: 1 str: 'hello'");
  me().heroPage = GamePlayer::kEvolutionPage;
  me().areaLogsLoaded = true;
  global().clearForRelogin();
  // Marks the groups for reading again, except those of bits 5, 6 and 7.
  EXPECT_EQ(me().updateMask, 0xFFFFFF1F);
  EXPECT_EQ(me().heroPage, GamePlayer::kLineupPage);
  EXPECT_TRUE(me().firstLogin);
  EXPECT_FALSE(me().areaLogsLoaded);
  EXPECT_THAT(me().commonChatData, IsEmpty());
  EXPECT_EQ(me().channelCounts[CHANNEL_WORLD], 0);
}

TEST(PlayerCore, IndexesOutOfRangeChangeNothing) {
  SmallGame game;
  const uint32_t mask = me().updateMask;
  for (int index : {-1, 2048, std::numeric_limits<int>::max()}) {
    me().SetExData(index, 5);
    me().SetExFlag(index, true);
    me().SetAttribute(index, 5, false);
    // The mask has only 32 bits, so an index like these must be turned away before it is used as a
    // shift.
    me().SetUpdate(index, true);
    me().SetUpdateBag(index, true);
    me().SetBagNowCount(index, 3);
    EXPECT_EQ(me().GetExData(index), 0);
    EXPECT_EQ(me().GetExFlag(index), -1);
    EXPECT_EQ(me().GetAttribute(index), 0);
    EXPECT_FALSE(me().NeedUpdateBag(index));
    EXPECT_EQ(me().GetFirstSpaceIndex(index), -1);
  }
  EXPECT_EQ(me().updateMask, mask);
  EXPECT_EQ(game.differences(), "");
}

TEST(PlayerCore, AShortFlagListFillsOnlyItsWords) {
  SmallGame game;
  game.given({"flag 1", "flag 40"});
  game.peer().command("reply GetPlayerExFlag Error: ERR_OK Data { Values: 5 }");
  me().RequestExFlag();
  game.settle();
  // 5 is binary 101, so flags 0 and 2 are on and flag 1 is cleared. Flag 40 lies in the second
  // word, which the answer lacks, and stays set.
  EXPECT_THAT((std::array{me().GetExFlag(0), me().GetExFlag(1), me().GetExFlag(2), me().GetExFlag(40)}),
              testing::ElementsAre(1, 0, 1, 1));
}

TEST(PlayerCore, SomeCountersAndFlagsTellTheScreens) {
  SmallGame game;
  NoticeCount raids(notice::kCityRaided);
  int vipRefreshes = 0;
  hook::refreshVipButton = [&] { ++vipRefreshes; };

  me().SetExData(CityDefenseCount, 2);
  EXPECT_EQ(raids.take(), 1);
  // Emptied first, so that the entries found below can only come from the new request.
  playerData().rankList.Clear();
  me().SetExData(HomeFightPoint, 900);
  game.settle();
  EXPECT_THAT(game.peer().requests("GetRankingList"), SizeIs(1));
  EXPECT_GT(playerData().rankList.ranklist_size(), 0);

  // Only the two flags within the VIP awards refresh the button, and clearing one below does not.
  // The unary plus turns the enumerators into ints, since the list needs a single type.
  for (int flag : {VIP1Award - 1, +VIP1Award, +VIP10Award, VIP10Award + 1}) me().SetExFlag(flag, true);
  me().SetExFlag(VIP1Award, false);
  EXPECT_EQ(vipRefreshes, 2);
}

TEST(PlayerCore, AConditionAsksForWhatThePlayerHasAndForTheServersClock) {
  // The zone is fixed before the game starts, so that the hours tested below are those of UTC.
  setenv("TZ", "UTC", 1);
  tzset();
  SmallGame game;
  // The server's clock stands at Wednesday, 15 May, 06:00.
  game.given({"attribute PDT_GOLD 50", "exdata 7 3", "flag 600", "clock 7200"});
  // Reaching a minimum exactly is enough. In hourMask, 64 is 1 << 6 for 06:00, and 16 is 1 << 4
  // for 04:00. With the server 7200 seconds ahead, 04:00 is the client's own hour, so the last row
  // would pass if the wrong clock were asked.
  const std::pair<const char*, int> cases[] = {
      {"attrType3=1 attrMin3=50 exDataIndex1=7 exDataMin1=3 requiredFlags0=600 hourMask=64", 1},
      {"attrType3=1 attrMin3=51", -1},
      {"exDataIndex1=7 exDataMin1=4", -2},
      {"requiredFlags0=5000", -3},
      {"forbiddenFlags3=600", -4},
      {"hourMask=16", -8},
  };
  for (const auto& [row, answer] : cases) {
    GetTable().condition.loadNamed(std::string("id=1 ") + row);
    EXPECT_EQ(me().CheckConditionById(1), answer) << row;
  }
}

}  // namespace
}  // namespace game

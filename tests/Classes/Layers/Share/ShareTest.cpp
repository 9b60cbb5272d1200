/*
 * Runs share offers and the awards for sharing through a SocialGame, whose taps, toasts and
 * request counts stand for player and server. Items handed to ShareToFriendLayer wait in a queue
 * that shows one offer at a time, and the chosen platform button ends in a call to the host. The
 * outcome comes back through ShareToFriend::onShareCallback, which the later tests call directly,
 * so that awards can be examined without a host.
 */
#include <gmock/gmock.h>

#include "Classes/Layers/Share/ShareOKNode.h"
#include "Classes/Layers/Share/ShareToFriendLayer.h"
#include "tests/support/SocialGame.h"

namespace game {
namespace {

using namespace engine;
using testing::ElementsAre;

constexpr int kGuanYu = 10002, kPurpleSabre = 504;

// Joins platform, text and path with bars, so a share without a screenshot ends in a bare bar.
struct RecordingHost : HostCalls {
  void share(int platform, const std::string& text, const std::string& path) override {
    shares.push_back(std::to_string(platform) + "|" + text + "|" + path);
  }
  std::vector<std::string> shares;
};

TEST(Share, OnlyPurpleHeroesAndEquipmentAreOfferedOneAfterTheOther) {
  SocialGame game;
  RecordingHost host;
  constexpr int kBlueHero = 10007, kPurpleChest = 213;
  // The first three items must be dropped without holding up the two that follow.
  for (const int item : {-1, kBlueHero, kPurpleChest, kGuanYu, kPurpleSabre})
    ShareToFriendLayer::shareItem(item);
  game.awaitText("关羽");
  // Without a renderer there is no screenshot.
  game.tapRow(ShareToFriendLayer::kTencentButton);
  EXPECT_THAT(host.shares,
              ElementsAre("1|刘玄德求贤若渴，\n喜得名将关羽！\n填写邀请码 " + GetPlayer()->GetInviteCode() +
                          "，\n与我共图大业。（来自《城与阵》）|"));
  // One close is enough for two queued items, because sharing the hero has already moved on to the
  // sabre.
  game.tapRow(ShareToFriendLayer::kClose);
  game.step();
  EXPECT_FALSE(game.find<ShareToFriendLayer>() || global().popUpShowing);
  // The colour tag, its closing brace, the percent sign and the unfinished tag at the end all go.
  EXPECT_EQ(shareContentFilter("{#00112233百}分%{#00"), "百分");
}

TEST(Share, OffersThatGoWithTheirSceneDoNotStopTheQueue) {
  SocialGame game;
  ShareToFriendLayer::shareItem(kGuanYu);
  ShareToFriendLayer::shareItem(kPurpleSabre);
  // The new scene takes the open offer away without its close button. If the queue still counted
  // it as showing, the rank offer below would never appear.
  game.show(Node::create());
  game.step();
  ShareToFriendLayer::shareRank(3);
  EXPECT_TRUE(game.withText("捷报分享"));
}

TEST(Share, ThreeSharesADayEarnTheirAwards) {
  SocialGame game;
  // Result 1 is a failure, 2 is passed over in silence and 0 is a share. The fourth share brings a
  // toast but no request, hence three claims at the end.
  const std::pair<int, std::vector<std::string>> cases[] = {
      {1, {"分享失败，请稍后再试"}}, {2, {}},
      {0, {"分享成功，获得20元宝"}}, {0, {"分享成功，获得3000银两"}},
      {0, {"分享成功，获得10元宝"}}, {0, {"分享成功，今日的奖励已领完"}}};
  for (const auto& [result, toasts] : cases) {
    ShareToFriend::onShareCallback(result);
    EXPECT_EQ(game.toasts(), toasts);
    EXPECT_FALSE(game.find<ShareOKNode>());
  }
  EXPECT_EQ(game.sent("ReceiveShareToFriendAward"), 3u);
  EXPECT_EQ(game.differences(), "");
}

TEST(Share, AClaimWhoseAnswerIsLostIsNotMadeTwice) {
  SocialGame game({"delay ReceiveShareToFriendAward 1"});
  ShareToFriend::onShareCallback(ShareToFriend::kShared);
  // The claim is still unanswered when the game leaves for the background.
  game.step();
  game.toBackground();
  game.step(3);
  game.toForeground();
  game.settle();
  EXPECT_FALSE(game.find<ShareOKNode>());
  EXPECT_EQ(game.sent("ReceiveShareToFriendAward"), 1u);
  EXPECT_EQ(game.differences(), "");
}

TEST(Share, TheNextOfferKnowsOfAnAwardThatArrivesLate) {
  SocialGame game;
  RecordingHost host;
  for (const int item : {kGuanYu, kPurpleSabre}) ShareToFriendLayer::shareItem(item);
  game.step();
  game.tapRow(ShareToFriendLayer::kTencentButton);
  // The second offer is already open here, so its row has to change in place when the award is
  // booked.
  const std::string before = game.textOfRow(ShareToFriendLayer::kAwardsClaimed);
  ShareToFriend::onShareCallback(ShareToFriend::kShared);
  game.settle();
  EXPECT_NE(game.textOfRow(ShareToFriendLayer::kAwardsClaimed), before);
}

TEST(Share, AClaimMadeBeforeTheSignInIsRenewedIsMadeAgain) {
  // The refusal leads to a second request, yet the player sees a single toast.
  SocialGame game({"refuse ReceiveShareToFriendAward ERR_NOT_LOGIN"});
  ShareToFriend::onShareCallback(ShareToFriend::kShared);
  EXPECT_THAT(game.toasts(), ElementsAre("分享成功，获得20元宝"));
  EXPECT_EQ(game.sent("ReceiveShareToFriendAward"), 2u);
}

}  // namespace
}  // namespace game

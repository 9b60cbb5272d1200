/*
 * Plays the friends, mail and nearby screens against a scripted peer that can delay or refuse a
 * named request. Most tests open the social screen, act through rows and texts, let the answers
 * arrive with settle(), and then look at toasts, requests sent and the player's data. Several
 * actions are booked in the client before the answer, so a refusal has to undo them, and
 * differences() must then be empty. Reading toasts() also empties it, which is why some tests call
 * it just to discard earlier messages.
 */
#include <gmock/gmock.h>

#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Toolkit/TextFieldCtrl.h"
#include "Classes/Layers/Social/AreaMessageLayer.h"
#include "Classes/Layers/Social/NearFriendTableView.h"
#include "Classes/Layers/Social/SNFriendShot.h"
#include "Classes/Layers/Social/SNInviteLayer.h"
#include "Classes/Layers/Social/SocialNetworkLayer.h"
#include "Classes/Layers/Social/UserShotLayer.h"
#include "tests/support/SocialGame.h"

namespace game {
namespace {

using namespace engine;
using testing::ElementsAre;

// Books the message in the client as received, without a request. The name must belong to a player
// of the peer's world, since the result of the search is dereferenced at once.
void hearFrom(SocialGame& game, const std::string& name, const std::string& text) {
  Add_Message(
      AreaMessage::kReceived, text, 0,
      {.name = name, .id = static_cast<int64_t>(game.peer().world().findPlayer(name)->id()), .face = 10013});
}

void openNearby(SocialGame& game) {
  server().GetNearData(0);
  game.openSocial();
  game.choose("附近");
}

TEST(Friends, WhoHasNoneIsShownTheInvitations) {
  SocialGame game;
  // Emptying the list before the screen opens is what makes it start with the invitations.
  GetPlayer()->getFriends().clear_info();
  game.openSocial();
  EXPECT_TRUE(game.find<SNInviteLayer>());
  game.write("填写好友的邀请码", GetPlayer()->GetInviteCode());
  game.choose("确定");
  EXPECT_THAT(game.toasts(), ElementsAre("不能填写自己的邀请码"));
  EXPECT_EQ(game.sent("SetInviteCode"), 0u);
}

TEST(Friends, TheEleventhGiftOfADayIsNotTaken) {
  // With nine gifts taken, the first tap is the tenth and goes through. The next is stopped in the
  // client, so just one request is sent.
  SocialGame game({"exdata DayReceivePhysical 9"});
  game.openSocial();
  game.tapRowBeside("孙仲谋", SNFriendShot::kReceive);
  game.toasts();
  game.tapRowBeside("江东小乔", SNFriendShot::kReceive);
  EXPECT_THAT(game.toasts(), ElementsAre(TableHelper::GetErrorString(ERR_FRIEND_RECEIVEPHYSICAL_FULL)));
  EXPECT_EQ(game.sent("ReceiveFriendPhysical"), 1u);
}

// Above the limit to which stamina recovers, there is still room for gifts.
TEST(Friends, AllGiftsAreTakenUnlessStaminaHasNoRoomForThem) {
  // At 80 the request is held back and a toast explains why. From 78 the gifts bring stamina to
  // 80, none is left waiting, and the button goes dead.
  SocialGame game({"attribute PDT_PHYSICAL 80"});
  game.openSocial();
  game.choose("全部领取");
  EXPECT_THAT(game.toasts(), ElementsAre("体力已到上限，先用掉一些再领取吧"));
  EXPECT_EQ(game.sent("HandleAllFriendPhysical"), 0u);

  game.peer().command("attribute PDT_PHYSICAL 78");
  game.settle();
  game.choose("全部领取");
  game.settle();
  EXPECT_EQ(GetPlayer()->GetAttribute(PDT_PHYSICAL), 80);
  EXPECT_EQ(GetPlayer()->GetFriendReceivePhysicalCount(), 0);
  EXPECT_FALSE(as<Button>(&game.awaitText("全部领取"))->isEnabled());
  EXPECT_EQ(game.differences(), "");
}

TEST(Friends, WhatWasBookedAheadOfARefusalIsTakenBack) {
  SocialGame game({"exdata InviteFriendCount 1"});
  // Three kinds of request will be refused, and each has its own booking to undo: the gift, the
  // removed friend and the invitation award.
  for (const std::string method : {"ReceiveFriendPhysical", "DeleteFriend", "ReceiveActiveAward"})
    game.peer().command("refuse " + method + " ERR_ARGUMNET_ERROR");
  game.openSocial();
  game.tapRowBeside("孙仲谋", SNFriendShot::kReceive);
  game.settle();
  game.tapRowBeside("江东小乔", UserShotLayer::kHeroLevel);
  game.choose("删除");
  game.settle();
  EXPECT_TRUE(game.withText("江东小乔"));
  game.choose("邀请有礼");
  game.tapRowBeside("邀请1位好友", SNInviteLayer::kReceive);
  // The row goes as soon as it is tapped and must return once the refusal has arrived.
  EXPECT_FALSE(game.withText("邀请1位好友"));
  game.settle();
  EXPECT_TRUE(game.withText("邀请1位好友"));
  EXPECT_EQ(game.differences(), "");
}

TEST(Friends, TwoAnswersOnTheirWayReachTheRightPeople) {
  SocialGame game({"delay AcceptFriendRequest 1 2"});
  game.openSocial();
  game.choose("好友申请");
  // Both buttons are released with no settling in between, so two requests are under way at once.
  // An answer has to be booked for the player it was asked about, not for whoever was tapped last.
  for (const char* name : {"西凉锦马超", "闭月貂蝉"})
    as<Button>(game.withRow(SNFriendShot::kAccept, game.awaitText(name).parent()->parent()))
        ->send(Button::Release);
  game.settle();
  EXPECT_EQ(GetPlayer()->GetFriendsCount(), 5);
  EXPECT_EQ(game.differences(), "");
}

TEST(Friends, AnInvitedPlayersLevelCountsForHisInviter) {
  SocialGame game({"attribute PDT_LEVEL 30"});
  const peer::PlayerState& inviter = *game.peer().world().findPlayer("曹孟德");
  server().SetInviteCode(inviter.id(), [](ErrorCodes) {});
  game.settle();
  // The threshold is inclusive: level 30 counts for the 30 mark and leaves the 50 mark alone.
  EXPECT_EQ(inviter.exData(InviteFriendLvl30Count), 1);
  EXPECT_EQ(inviter.exData(InviteFriendLvl50Count), 0);
}

TEST(Mail, WhatFindsNoRoomStaysAttachedAndSilverIsBookedOnce) {
  // The full bag has no place for the attached item, while the 700 silver needs none. The delay
  // keeps the first claim open during the second tap.
  SocialGame game({"bag EQUIP 11 100", "mail system 礼 收下 0 700 501 1", "delay ReceiveMailItem 1"});
  const int silver = GetPlayer()->GetAttribute(PDT_MONEY);
  game.openSocial();
  game.tapRow(SocialNetworkLayer::kMailTab);
  game.choose("礼");
  auto& takeAll = *as<Button>(&game.awaitText("领取附件"));
  takeAll.send(Button::Release);
  takeAll.send(Button::Release);
  EXPECT_THAT(game.toasts(), ElementsAre("背包已满"));
  // Two releases before the answer must add 700, not 1400. The item stays in the letter, so the
  // button to take it is still there.
  EXPECT_EQ(GetPlayer()->GetAttribute(PDT_MONEY), silver + 700);
  EXPECT_TRUE(game.withText("领取附件"));
  EXPECT_EQ(game.differences(), "");
}

TEST(Mail, ALetterThatComesWhileTheBoxIsOpenAppears) {
  SocialGame game;
  game.openSocial();
  game.tapRow(SocialNetworkLayer::kMailTab);
  game.settle();
  // The letter arrives after the box has been filled, so the open list must refresh by itself.
  game.peer().command("mail system 新到 刚刚写好");
  game.settle();
  EXPECT_TRUE(game.withText("新到"));
}

TEST(Mail, ALetterIsNeitherEmptyNorRudeAndOutlastsARefusal) {
  SocialGame game({"refuse SendMailByUUID ERR_CHAR_NOT_EXIST"});
  game.openSocial();
  game.tapRowBeside("孙仲谋", UserShotLayer::kHeroLevel);
  game.choose("写信");
  game.choose("寄出");
  EXPECT_THAT(game.toasts(), ElementsAre("请先写下想说的话"));
  game.tapNode(game.find<TextFieldCtrl>());
  game.type("有外挂吗");
  game.choose("寄出");
  // The single toast is the refusal. What was typed must still be in the box, because the next
  // attempt sends it without typing again.
  EXPECT_EQ(game.toasts().size(), 1u);
  game.choose("寄出");
  game.settle();
  EXPECT_EQ(game.peer().world().findPlayer("孙仲谋")->mailbox.mails(0).content(), "有**吗");
}

TEST(Nearby, DistancesAreRoundedUp) {
  SocialGame game;
  // The figures fit a count of whole tenths plus one: 0.85 km has 8 tenths and reads 900 m, and
  // exactly 1.0 km has 10 and reads 1.1 km.
  for (const auto& [kilometres, text] : {std::pair(0.0, "100米内"), {0.85, "900米内"}, {1.0, "1.1公里"}})
    EXPECT_EQ(NearFriendTableView::distanceText(kilometres), text);
}

TEST(Nearby, TheUnreadComeFirstAndTheOthersKeepTheirOrder) {
  SocialGame game;
  openNearby(game);
  hearFrom(game, "闭月貂蝉", "在吗");
  hearFrom(game, "曹孟德", "在吗");
  std::vector<std::string> names;
  for (const NearPlayer& each : GetPlayer()->nearPlayers.pl()) names.push_back(each.name());
  // The two who wrote move to the front, and the four others follow in their former order.
  EXPECT_THAT(names, ElementsAre("闭月貂蝉", "曹孟德", "孙仲谋", "江东小乔", "水镜先生", "弓腰孙尚香"));
}

TEST(Nearby, ATalkIsShownAsItGoesAndComesBackFromTheDevice) {
  SocialGame game;
  openNearby(game);
  game.tapRowBeside("名号 孙仲谋", NearFriendTableView::kOpenButton);
  hearFrom(game, "孙仲谋", "在吗");
  // A message for the talk that is open counts as read on arrival. One from somebody else, further
  // down, must raise the mark without appearing in this talk.
  EXPECT_FALSE(GetPlayer()->AreaIsHaveNewMessage());
  game.write(AreaMessageLayer::kBox, "不用外挂");
  game.choose("发送");
  EXPECT_EQ(game.peer().world().findPlayer("孙仲谋")->record.areamessagelist(0).content(), "不用**");
  hearFrom(game, "曹孟德", "我呢");
  EXPECT_TRUE(GetPlayer()->AreaIsHaveNewMessage());
  EXPECT_FALSE(game.withText("我呢"));
  game.tapRow(AreaMessageLayer::kClose);

  // This empties the talks held in memory, and the fetch does not bring them back, so the lines
  // seen below come from the device.
  GetPlayer()->clearForRelogin();
  game.fetch();
  EXPECT_THAT(GetPlayer()->areaMessageLists, testing::IsEmpty());
  openNearby(game);
  game.tapRowBeside("名号 孙仲谋", NearFriendTableView::kOpenButton);
  // The player's own line keeps the words as typed, although the peer has stored them masked.
  EXPECT_GT(game.awaitText("在吗").worldBox().y, game.awaitText("不用外挂").worldBox().y);
  EXPECT_EQ(game.find<TableView>()->rowCount(), 2);
}

TEST(Nearby, ATalkIsStillThereWhenTheGameStartsAnew) {
  // The folder is declared outside the loop because it must outlive the first game. The second
  // start hears nothing, so the message it shows can come from nowhere but there.
  const engine::TemporaryFolder home;
  for (const bool isFirstStart : {true, false}) {
    SocialGame game;
    game.moveHome(home.path());
    openNearby(game);
    if (isFirstStart) hearFrom(game, "孙仲谋", "在吗");
    game.tapRowBeside("名号 孙仲谋", NearFriendTableView::kOpenButton);
    game.awaitText("在吗");
  }
}

}  // namespace
}  // namespace game

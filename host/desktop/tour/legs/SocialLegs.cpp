// The social screen: friends, invitations, mail and the players nearby.
#include "Classes/Core/SceneTags.h"
#include "Classes/Layers/Chat/ChatLayer.h"
#include "Classes/Layers/Common/Items/ItemNode.h"
#include "Classes/Layers/Social/AreaMessageLayer.h"
#include "Classes/Layers/Social/NearFriendTableView.h"
#include "Classes/Layers/Social/SNFriendLayer.h"
#include "Classes/Layers/Social/SNFriendMailLayer.h"
#include "Classes/Layers/Social/SNFriendShot.h"
#include "Classes/Layers/Social/SNInviteLayer.h"
#include "Classes/Layers/Social/SNMailDetail.h"
#include "Classes/Layers/Social/SNMailLayer.h"
#include "Classes/Layers/Social/SocialNetworkLayer.h"
#include "Classes/Layers/Social/UserShotLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Scene/City/MainLayer.h"
#include "Classes/Scene/Plunder/PlunderFightLayer.h"
#include "Classes/Scene/Plunder/PlunderFightRecordLayer.h"
#include "Classes/Util/InviteCode.h"
#include "engine/draw/GlyphLabel.h"
#include "engine/scene/Director.h"
#include "host/desktop/tour/Tour.h"
#include "peer/Server.h"

namespace desktop {
namespace {

using namespace engine;
using namespace game;

// The walks look both ids up in the peer's world after the screen has acted, to see the result on
// the server's side too. kCaoCao is also the FromPlayerId written out in the message that
// walkNearby pushes, so the two must stay equal.
constexpr uint64_t kSunQuan = 5000000002, kCaoCao = 5000000007;

// The commands go to enterGame, so the world is already prepared when the social screen opens and
// no list has to refresh under the walk. Settling at the end lets the opening finish before a
// caller taps a row.
void openSocial(Tour& tour, Tour::Commands commands = {}) {
  tour.enterGame(commands);
  tour.tapRow(MainLayer::kSocialButton);
  tour.await<SocialNetworkLayer>();
  tour.settle();
}

// The field is awaited because it comes with the layer that the caller's last tap opens. The tap
// on it must precede the typing, which names no field of its own.
void writeLetter(Tour& tour, std::string_view text) {
  tour.tapNode(&tour.await<TextFieldCtrl>());
  tour.type(text);
}

void walkFriends(Tour& tour) {
  openSocial(tour, {"attribute PDT_PHYSICAL 20"});
  tour.stop("gifts", "孙仲谋");
  tour.tapRowBeside("孙仲谋", SNFriendShot::kSend);
  tour.tapRowBeside("孙仲谋", SNFriendShot::kReceive);
  // The row's own button has taken the first gift, so this takes what is left. The count of 2
  // below therefore needs both ways of taking to work.
  tour.choose("全部领取");
  tour.awaitToastsGone();
  tour.require(GetPlayer()->GetExData(DayReceivePhysical) == 2, "both gifts are taken");

  tour.choose("好友申请");
  tour.stop("requests", "西凉锦马超");
  // This is half of a pair: with requests in the list the text must be missing, and once both are
  // dealt with the same text is awaited.
  tour.require(!tour.withText("这里暂时无人"), "only an empty list says so");
  tour.tapRowBeside("西凉锦马超", SNFriendShot::kAccept);
  tour.settle();
  tour.tapRowBeside("闭月貂蝉", SNFriendShot::kRefuse);
  tour.awaitToastsGone();
  // One request was accepted and one refused, so just one name may have joined the friends. Only
  // the part before the slash is compared, which leaves the limit after it free to change.
  tour.stop("no-requests", [&] { return tour.textOfRow(SNFriendLayer::kCount).starts_with("4/"); });
  tour.awaitText("这里暂时无人");

  tour.choose("添加好友");
  tour.stop("strangers", "加好友");
  // A part of the name is enough for the search: the row tapped next bears the longer name 水镜先生.
  tour.write("输入主公名号", "水镜");
  tour.choose("搜索");
  tour.tapRowBeside("水镜先生", SNFriendShot::kAdd);
  tour.awaitToastsGone();
  tour.choose("添加好友");
  tour.stop("new-friends", "水镜先生");
  tour.tapRow(SocialNetworkLayer::kClose);
  tour.awaitRow(MainLayer::kSocialButton);
}

void walkFriendCard(Tour& tour) {
  openSocial(tour);
  tour.tapRowBeside("孙仲谋", UserShotLayer::kHeroLevel);
  tour.stop("card", "主公名帖");
  tour.choose("写信");
  writeLetter(tour, "明日午时，擂台相见。");
  tour.stop<SNFriendMailLayer>("letter");
  tour.choose("寄出");
  tour.awaitGone<SNFriendMailLayer>();
  // The letter is looked for in the receiver's mailbox in the peer's world, not on the screen. The
  // count of 1 holds only while his mailbox starts out empty.
  tour.require(tour.peer().world().findPlayer(kSunQuan)->mailbox.mails_size() == 1, "the letter arrives");

  tour.tapRowBeside("江东小乔", UserShotLayer::kHeroLevel);
  tour.choose("删除");
  tour.settle();
  tour.require(!tour.withText("江东小乔"), "the friend is gone");

  tour.tapRowBeside("常山赵子龙", UserShotLayer::kHeroLevel);
  tour.choose("私聊");
  tour.awaitText("私聊对象：常山赵子龙");
  tour.tapRow(ChatLayer::kClose);

  // The chat was opened from a friend's card and has been closed, so the social screen has to be
  // opened again from the main layer before another card can be tapped.
  tour.tapRow(MainLayer::kSocialButton);
  tour.settle();
  tour.tapRowBeside("孙仲谋", UserShotLayer::kHeroLevel);
  tour.choose("拜访");
  // The visit leads out of the own city, and the missing main layer is the sign that the scene has
  // changed. It comes last because the walk has no way back from there.
  tour.runUntil([] { return !sceneChild(scene_tag::kMainLayer); }, "his city");
}

void walkInvitations(Tour& tour) {
  // The count of 1 is what the award for one invited friend asks for, so its button can be tapped
  // without a real invitation.
  openSocial(tour, {"exdata InviteFriendCount 1"});
  tour.choose("邀请有礼");
  tour.stop("awards", "邀请1位好友");
  tour.tapRowBeside("邀请1位好友", SNInviteLayer::kReceive);
  // The buffer is zeroed and its length is passed as 15, which keeps the last byte as the
  // terminator. The array is read again in the condition below, so it has to live until that stop
  // is done.
  char code[16] = {};
  tour.write("填写好友的邀请码", itob24(kCaoCao, code, sizeof code - 1));
  tour.choose("确定");
  tour.advance(2);
  // Two results are awaited together: the inviter's code is stored with the player, and the award
  // taken before has left the list.
  tour.stop("inviter-set",
            [&] { return GetPlayer()->GetWhoInviteMe() == code && !tour.withText("邀请1位好友"); });
}

void walkMail(Tour& tour) {
  // After the title and the text come five pairs of item and count, from 0 with 8000 to 304 with
  // 2.
  openSocial(tour,
             {"mail system 开服贺礼 恭贺主公入主新城，特备薄礼，聊表心意。 0 8000 1 60 301 5 302 3 304 2"});
  tour.tapRow(SocialNetworkLayer::kMailTab);
  tour.stop("box", "开服贺礼");
  tour.choose("开服贺礼");
  tour.stop("attachments", "领取附件");
  // The item is found by its id and not by a place on the screen. A tap on it takes this one
  // attachment and leaves the others for the button below.
  tour.tapNode(findShown(director().running(), [](Node& node) {
    return as<ItemNode>(&node) && as<ItemNode>(&node)->getItemId() == PDT_MONEY;
  }));
  tour.settle();
  // The new mail is the last in the player's list. Of its five attachments one has been taken, so
  // four must remain.
  tour.require(GetPlayer()->GetMail(GetPlayer()->GetMailSize() - 1)->attachments().objects_size() == 4,
               "one is taken");
  tour.choose("领取附件");
  tour.advance(2);
  tour.require(!tour.withText("领取附件") && !tour.withText("回信"), "nothing is left to take or to answer");
  tour.choose("返回");

  tour.choose("恭迎主公回城");
  tour.tapRow(SNMailDetail::kDelete);
  tour.stop("question", "取消");
  tour.tapRow(SNMailDetail::kYes);
  tour.settle();
  // The player has two letters of his own, the ones that walkEmptyLists deletes, and the pushed
  // one makes three. Deleting one leaves 2, which also shows that the emptied gift mail stays in
  // the box.
  tour.require(tour.textOfRow(SNMailLayer::kCount) == "2/50", "the mail is gone");

  tour.choose("来自孙仲谋的信");
  tour.settle();
  tour.choose("回信");
  tour.stop("answer", "收信人：孙仲谋");
}

void walkRaidReports(Tour& tour) {
  openSocial(tour);
  tour.choose("战报");
  tour.settle();
  tour.stop<PlunderFightRecordLayer>("list");
  // In the replay the own city stands in green, and the raiders in red.
  tour.choose("回放");
  tour.await<PlunderFightLayer>();
  // The texts inside heroes and glyph labels are excused before the fight has run on, so that the
  // snapshot does not hold them to what the tour asks of other texts.
  tour.excuseTextsIn<Hero>();
  tour.excuseTextsIn<engine::GlyphLabel>();
  tour.advance(12);
  tour.snapshot("own-defence");
}

void walkNearby(Tour& tour) {
  tour.enterGame();
  // The message arrives while the social screen is still closed, so it is unread when the list
  // opens. Only then does the missing badge further down prove that opening the talk has marked it
  // as read.
  tour.command(
      R"(push PushMessage2ClientByAreaPlayer amo { FromPlayerName: "曹孟德" FromPlayerId: 5000000007 )"
      R"(GameName: "三国" ServerName: "1服" Face: 10013 Content: "天下英雄，唯使君与操耳。可愿过府一叙？" })");
  tour.settle();
  tour.tapRow(MainLayer::kSocialButton);
  tour.choose("附近");
  tour.stop("list", "名号 曹孟德");
  tour.tapRowBeside("名号 曹孟德", NearFriendTableView::kOpenButton);
  tour.require(!tour.withRow(SocialNetworkLayer::kNearbyBadge), "his message is read");
  tour.write(AreaMessageLayer::kBox, "丞相过誉了。");
  tour.choose("发送");
  tour.stop("talk", "丞相过誉了。");
  tour.tapRow(AreaMessageLayer::kClose);
  // The answer is counted in the receiver's record in the peer's world, since the own screen would
  // show the line even if it had gone nowhere.
  tour.require(tour.peer().world().findPlayer(kCaoCao)->record.areamessagelist_size() == 1,
               "the answer waits for him");
}

void walkEmptyLists(Tour& tour) {
  openSocial(tour);
  tour.tapRow(SocialNetworkLayer::kMailTab);
  for (const char* title : {"恭迎主公回城", "来自孙仲谋的信"}) {
    tour.choose(title);
    tour.tapRow(SNMailDetail::kDelete);
    // The question before deleting need not come for each letter, so its button is tapped only
    // when it is there.
    if (tour.withRow(SNMailDetail::kYes)) tour.tapRow(SNMailDetail::kYes);
    tour.settle();
  }
  tour.stop("mail", "信箱是空的");
  // The push carries no players, which empties the list of those nearby whatever the world held
  // before.
  tour.command("push SendNearData");
  tour.settle();
  tour.choose("附近");
  tour.stop("nearby", "附近暂时没有别的主公");
}

// Constructing an EnlistLeg is what makes a walk known to the tour, under the name given here.
// These objects do so before main runs and are not used afterwards.
const EnlistLeg emptyLists{{"social-empty", walkEmptyLists}};
const EnlistLeg friends{{"friends", walkFriends}};
const EnlistLeg friendCard{{"friend-card", walkFriendCard}};
const EnlistLeg invitations{{"invitations", walkInvitations}};
const EnlistLeg mail{{"mail", walkMail}};
const EnlistLeg raidReports{{"social-raids", walkRaidReports}};
const EnlistLeg nearby{{"nearby", walkNearby}};

}  // namespace
}  // namespace desktop

// The chat with its strip, and sharing.
#include "Classes/Layers/Campaign/TollGate1.h"
#include "Classes/Layers/Chat/ChatLayer.h"
#include "Classes/Layers/Chat/Chatmini.h"
#include "Classes/Layers/Share/ShareToFriendLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Scene/City/MainLayer.h"
#include "engine/base/Files.h"
#include "host/desktop/tour/Tour.h"
#include "peer/PlayerLink.h"
#include "peer/Server.h"

namespace desktop {
namespace {

using namespace engine;
using namespace game;

// Sends the line over every link the peer holds, stamped with the world's next chat time. The
// player's own league id goes along, so a guild line counts as one from his league. System lines
// have an empty speaker.
void hear(Tour& tour, const std::string& speaker, ChatChannelType channel, int vipLevel,
          const std::string& text) {
  for (peer::PlayerLink* link : tour.peer().links())
    link->Broadcast(tour.peer().world().nextChatTime(), speaker, channel, GetPlayer()->GetLeagueId(),
                    vipLevel, text);
  tour.settle();
}

// Needs the chat open. The line goes to the tab that is chosen at the time.
void say(Tour& tour, std::string_view text) {
  tour.write(ChatLayer::kBox, text);
  tour.tapRow(ChatLayer::kSend);
  tour.settle();
}

void walkChat(Tour& tour) {
  tour.enterGame();
  tour.excuseTextsIn<Chatmini>();
  // One line for each of three channels. The last one serves twice more: it must be missing from
  // the league's tab, and its speaker is later picked for a private talk.
  hear(tour, "", CHANNEL_SYSTEM, 0, "世界首领将于午时现身。");
  hear(tour, "孙仲谋", CHANNEL_GUILD, 0, "今日别忘了捐献。");
  hear(tour, "曹孟德", CHANNEL_WORLD, 5, "铜雀台广纳贤才，凡有一技之长者皆可来投，每日攻城，福利从优！");
  tour.stop<Chatmini>("strip");
  tour.tapRow(MainLayer::kChatButton);
  tour.await<ChatLayer>();
  say(tour, "桃园盟也在招人！");
  // The colon tells the line in the list, where it follows the speaker's name, from the same words
  // in the box.
  tour.stop("all", ": 桃园盟也在招人！");
  tour.choose("联盟");
  say(tour, "已捐。");
  tour.require(!tour.withText("曹孟德"), "the league's tab shows only its lines");
  tour.stop("league", ": 已捐。");

  // Back to the world's tab, since the name to be tapped does not appear in the league's.
  tour.choose("世界");
  tour.choose("曹孟德");
  tour.stop("name", "加为好友");
  tour.choose("私聊");
  tour.stop("no-private-talk", "还没有私聊");
  say(tour, "青梅煮酒，如何？");
  tour.stop("private", "私聊对象：曹孟德");
  // The count stands at 1 for the one private line said above.
  tour.require(GetPlayer()->channelCounts[CHANNEL_PRIVATE] == 1, "the server has passed the line on");

  // A line beginning with !! is carried out by the server as a command and changes the player's
  // gold.
  say(tour, "!!attribute PDT_GOLD 7777");
  tour.require(GetPlayer()->GetAttribute(PDT_GOLD) == 7777, "a command reaches the server");
  tour.tapRow(ChatLayer::kClose);
  tour.awaitRow(MainLayer::kChatButton);
  tour.await<Chatmini>();

  tour.tapRow(MainLayer::kCampaignButton);
  tour.await<TollGate1>();
  tour.tapRow(TollGate1::kRowChat);
  tour.await<ChatLayer>();
  // Heard while the chat is open, so the strip has a new line to show once it is closed.
  hear(tour, "孙仲谋", CHANNEL_WORLD, 0, "旗开得胜！");
  tour.tapRow(ChatLayer::kClose);
  tour.require(tour.await<Chatmini>().z() < TollGate1::kPanelZ, "the map's panels cover the strip");
  tour.stop<Chatmini>("campaign-strip");
}

// The offers for a rank and for a building come up in the legs of the arena and the hall.
void walkSharing(Tour& tour) {
  // The one mail carries attachments that lead to two offers to share, first for the hero and then
  // for the equipment.
  tour.enterGame({"mail system 名将来投 关云长携青龙偃月刀前来投奔。 10002 1 504 1"});
  // Taken before the sharing, so the award is checked as a gain of 20 whatever the player owned.
  const int gold = GetPlayer()->GetAttribute(PDT_GOLD);
  tour.tapRow(MainLayer::kSocialButton);
  for (const char* step : {"信件", "名将来投", "领取附件"}) {
    tour.settle();
    tour.choose(step);
  }
  tour.advance(2);
  tour.stop("hero", "每日前3次分享有奖（0/3）");
  tour.tapRow(ShareToFriendLayer::kWeChatButton);
  tour.awaitText("分享成功，获得20元宝");
  tour.require(GetPlayer()->GetAttribute(PDT_GOLD) == gold + 20, "the award is booked");
  const auto screenshot =
      Image::decode(files().read(files().writableFolder() + "shareToFriend.png").value_or(""));
  // Without drawing there is no picture to ask for; with it, the saved file must decode to an
  // image that has a width.
  tour.require(!tour.draws() || (screenshot && screenshot->width > 0), "the host gets a picture");
  // The second offer comes up by itself after the first is shared.
  tour.advance(3);
  tour.stop("equipment", "捷报分享");
  tour.tapRow(ShareToFriendLayer::kClose);
  tour.awaitGone<ShareToFriendLayer>();
}

const EnlistLeg chat{{"chat", walkChat}};
const EnlistLeg sharing{{"share", walkSharing}};

}  // namespace
}  // namespace desktop

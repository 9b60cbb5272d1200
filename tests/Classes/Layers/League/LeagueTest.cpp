/*
 * Plays the league pages against a peer whose leagues the tests change behind the client's back:
 * members join, are promoted or expelled, and donations are reset. The client learns of this only
 * by a fetch, a push or the answer to its next request, and many tests turn on that gap. Reading
 * toasts() also clears them, so each check sees only those since the last. sent() tells a refusal
 * by the client, which leaves no request, from one by the server.
 */
#include <gmock/gmock.h>

#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Toolkit/TextFieldCtrl.h"
#include "Classes/Layers/League/AllianceCheckLayer.h"
#include "Classes/Layers/League/AllianceCreateLayer.h"
#include "Classes/Layers/League/AllianceDonationLayer.h"
#include "Classes/Layers/League/AllianceListLayer.h"
#include "Classes/Layers/League/AllianceMemberLayer.h"
#include "Classes/Layers/League/AllianceShopLayer.h"
#include "Classes/Layers/League/AllianceTechLayer.h"
#include "Classes/Layers/League/NumAdjustCtrl.h"
#include "peer/PlayerLink.h"
#include "tests/support/SocialGame.h"

namespace game {
namespace {

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

std::string errorText(ErrorCodes error) { return TableHelper::GetErrorString(error); }

// Dismissing changes only the peer's side; the fetch makes the client know it. Tests about a lord
// who doesn't know yet leave the fetch out.
void leaveLeague(SocialGame& game) {
  game.peer().world().leagues.dismiss(game.peer().player());
  game.fetch();
}

// Ages are rounded up within their unit: 2999 seconds are four full tens of minutes and a part, so
// 50 minutes. The next unit begins one step early, at 3000 seconds for hours, 23 * 3600 = 82800
// for days and 29 * 86400 = 2505600 for the last text. A time in the future, or none at all,
// counts as just now.
TEST(League, TheLastLoginIsToldInItsLargestUnit) {
  SocialGame game;
  const std::pair<int, const char*> cases[] = {{-50, "10分钟内"},   {2999, "50分钟内"}, {3000, "1小时内"},
                                               {82799, "23小时内"}, {82800, "1天内"},   {2505599, "29天内"},
                                               {2505600, "30天前"}};
  for (const auto& [age, text] : cases)
    EXPECT_EQ(AllianceMemberLayer::getLoginTime(global().now() - age), text);
  EXPECT_EQ(AllianceMemberLayer::getLoginTime(0), "10分钟内");
}

// Both requests are refused without end, yet one toast is expected and, a second later, still a
// single request. A page that asked again after each failure would flood the server.
TEST(League, AServerThatKeepsFailingIsAskedOnce) {
  SocialGame game({"refuse GetLeagueMsg ERR_ARGUMNET_ERROR always",
                   "refuse GetLeagueDetailMsg ERR_ARGUMNET_ERROR always"});
  game.openInFrame<BeaconContainLayer>();
  EXPECT_THAT(game.toasts(), ElementsAre(errorText(ERR_ARGUMNET_ERROR)));
  game.advance(1);
  EXPECT_EQ(game.sent("GetLeagueMsg"), 1u);
}

TEST(League, TheListMayComeAfterTheDetails) {
  SocialGame game({"delay GetLeagueMsg 1"});
  EXPECT_EQ(game.openInFrame<BeaconContainLayer>().leagues().leagues_size(), 5);
  game.choose("联盟排行");
  EXPECT_TRUE(game.withText("铜雀台"));
}

// The client still believes he is a member when the page opens. Opening it must correct the league
// id and show what an outsider gets.
TEST(League, WhoHasBeenExpelledUnawaresGetsAnOutsidersPages) {
  SocialGame game;
  game.peer().world().leagues.dismiss(game.peer().player());
  game.openInFrame<BeaconContainLayer>();
  EXPECT_EQ(GetPlayer()->GetLeagueId(), 0);
  EXPECT_TRUE(game.withText("创建联盟") && game.withRow(AllianceListLayer::kApply));
}

// Each row also breaks a later rule, so its toast shows which check comes first: empty
// declaration, length of the name, words of the name, words of the declaration, gold. The gold is
// one short in all rows. Length is counted in characters, for seven letters fail while six Chinese
// characters, 18 bytes in UTF-8, pass.
TEST(League, FoundingIsCheckedInOrder) {
  SocialGame game({"attribute PDT_GOLD 199"});
  leaveLeague(game);
  const struct {
    const char *name, *declaration;
    std::string refusal;
  } cases[] = {{"abcdefg", "", errorText(ERR_LEAGUE_DECLARATION_EMPTY)},
               {"abcdefg", "外挂", errorText(ERR_LEAGUE_NAME_LENGTH_LIMIT)},
               {"官方", "外挂", "联盟名称含有不当词语"},
               {"一二三四五六", "外挂", "联盟宣言含有不当词语"},
               {"一二三四五六", "好", errorText(ERR_NOT_ENOUGH_GOLD)}};
  for (const auto& [name, declaration, refusal] : cases) {
    // Opened anew for each row, so that nothing typed for the last one is left in the fields.
    game.openInFrame<BeaconContainLayer>();
    game.choose("创建联盟");
    game.write(AllianceCreateLayer::kNameBox, name);
    game.tapNode(game.find<TextFieldCtrl>());
    game.type(declaration);
    game.tapRow(AllianceCreateLayer::kCreate);
    EXPECT_THAT(game.toasts(), ElementsAre(refusal));
  }
  EXPECT_EQ(game.sent("CreateLeague"), 0u);

  // A refusal by the server costs neither the price nor what was typed.
  game.peer().command("attribute PDT_GOLD 200");
  // The earlier refusals came from the client, so this is the first request that is sent. The form
  // must keep its text, as the next attempt taps the same button without typing again.
  game.peer().command("refuse CreateLeague ERR_LEAGUE_SAME_NAME_EXIST");
  game.settle();
  game.tapRow(AllianceCreateLayer::kCreate);
  EXPECT_THAT(game.toasts(), ElementsAre(errorText(ERR_LEAGUE_SAME_NAME_EXIST)));
  EXPECT_EQ(game.textOfRow(AllianceCreateLayer::kNameBox), "一二三四五六");
  EXPECT_EQ(GetPlayer()->GetAttribute(PDT_GOLD), 200);

  // The price is paid although the screen has closed.
  game.tapRow(AllianceCreateLayer::kCreate);
  game.show(Node::create());
  EXPECT_EQ(game.sent("CreateLeague"), 2u);
  EXPECT_EQ(game.differences(), "");
}

TEST(League, ARefusedApplicantStaysUnlessHeHasJoinedElsewhere) {
  SocialGame game({"refuse AcceptLeagueRequest ERR_LAEGUE_ISFULL"});
  game.openInFrame<BeaconContainLayer>();
  game.choose("入盟申请");
  game.tapRowBeside("西凉锦马超", AllianceCheckLayer::kAccept);
  EXPECT_THAT(game.toasts(), ElementsAre(errorText(ERR_LAEGUE_ISFULL)));

  // The refusal set above served for one request only, so this tap meets the server's own check.
  // He joins another league on the peer alone, which is why he is still listed and can be tapped.
  game.peer().command("join 5000000007", *game.peer().world().findPlayer("西凉锦马超"));
  game.tapRowBeside("西凉锦马超", AllianceCheckLayer::kAccept);
  EXPECT_THAT(game.toasts(), ElementsAre(errorText(ERR_LEAGUE_IS_LEAGUE_MEMBER)));
  EXPECT_FALSE(game.withText("西凉锦马超"));
}

TEST(League, APlainMemberOnlyLooksOn) {
  SocialGame game({"join 5000000002"});
  game.openInFrame<BeaconContainLayer>();
  EXPECT_FALSE(game.withText("修改宣言"));
  game.choose("孙仲谋");
  EXPECT_TRUE(game.withText("私聊") && !game.withText("降职"));
  // The first tap beside the menu only closes it.
  game.choose("入盟申请");
  // Throws away what has been shown so far.
  game.toasts();
  game.choose("入盟申请");
  // The buttons stay visible to a plain member but can't be used.
  for (const int row : {AllianceCheckLayer::kAccept, AllianceCheckLayer::kIgnoreAll})
    EXPECT_FALSE(as<Button>(&game.awaitRow(row))->isEnabled());
}

// The answers are delayed so that the second tap falls before the first is settled. The demotion
// comes first, so that there is a post to promote him back to.
TEST(League, ADoubleTapMovesAMemberByOnePost) {
  SocialGame game({"delay LeagueDemotion 1", "delay LeaguePromotion 1"});
  game.openInFrame<BeaconContainLayer>();
  for (const auto& [button, request] : {std::pair("降职", "LeagueDemotion"), {"晋升", "LeaguePromotion"}}) {
    game.choose("孙仲谋");
    // Taken once, because the button may be gone after the first tap and the second must still hit
    // the same spot.
    const Point place = game.awaitText(button).worldBox().center();
    game.tap(place);
    game.tap(place);
    EXPECT_EQ(game.sent(request), 1u) << request;
  }
}

// Cao Mengde fills the deputy's post, the next one above an elder. The client knows this from its
// own list and refuses without asking the server.
TEST(League, NobodyIsPromotedToAPostThatIsFull) {
  SocialGame game;
  game.peer().command("join 5000000001 LeagueElder", *game.peer().world().findPlayer("许褚"));
  game.peer().command("join 5000000001 LeagueDeputyChief", *game.peer().world().findPlayer("曹孟德"));
  game.openInFrame<BeaconContainLayer>();
  game.drag({600, 120}, {600, 380}, 2);
  game.advance(2);
  game.choose("许褚");
  game.choose("晋升");
  EXPECT_THAT(game.toasts(), ElementsAre("副盟主名额已满"));
  EXPECT_EQ(game.sent("LeaguePromotion"), 0u);
}

// The count grows by 5 in the first second, by 25 in the next and then by 50, until the last step
// from 180 is cut to 20 by the limit of 200.
TEST(League, AHeldButtonCountsEverFasterUpToTheMost) {
  SocialGame game;
  const auto chooser = NumAdjustCtrl::create(0);
  chooser->setNumData(0, 200, 10);
  game.show(chooser);
  game.press(game.withRow(NumAdjustCtrl::kPlusButton)->worldBox().center());
  game.advance(0.1);
  for (const int count : {5, 30, 80, 130, 180, 200}) {
    game.advance(1);
    EXPECT_EQ(chooser->getNum(), count);
  }
  game.lift();
  // A second later the count is unchanged, so lifting has stopped the counting. The box shows the
  // count times the unit given to setNumData, 3 * 10 = 30.
  chooser->showNum(3);
  game.advance(1);
  EXPECT_EQ(game.textOfRow(NumAdjustCtrl::kBox), "30");
}

TEST(League, ATypedDonationIsHeldToLimitAndPurse) {
  SocialGame game({"attribute PDT_GOLD 100"});
  game.openInFrame<BeaconContainLayer>();
  game.choose("联盟科技");
  game.tapRow(AllianceTechLayer::kDonate);
  // The first amount has 14 digits, too many for 32 bits, and must be caught as above the limit
  // instead of wrapping round. The second is within the limit but above the purse of 100, so the
  // limit is checked before the purse.
  for (const auto& [gold, refusal] :
       {std::pair("99999999999999", "今日捐献元宝已达上限"), {"110", "元宝不足"}}) {
    game.write(NumAdjustCtrl::kBox, gold);
    game.tapRow(AllianceDonationLayer::kDonate);
    EXPECT_THAT(game.toasts(), ElementsAre(refusal));
  }
  // Nine gold are less than the least that is taken.
  game.write(NumAdjustCtrl::kBox, "9");
  game.tapRow(AllianceDonationLayer::kDonate);
  EXPECT_EQ(game.textOfRow(NumAdjustCtrl::kBox), "0");
  // Set directly on the box instead of being written as a player would. Of the four taps on the
  // button only one led to a request, and it carries no gold, so neither 9 nor -500 got through.
  as<EditBox>(game.withRow(NumAdjustCtrl::kBox))->setText("-500");
  game.tapRow(AllianceDonationLayer::kDonate);
  game.settle();
  EXPECT_THAT(game.peer().requests("LeagueDonation"),
              ElementsAre(testing::EndsWith("10000 donateGoldNum: 0")));
  EXPECT_EQ(game.differences(), "");
}

TEST(League, WhoGaveMoreThanHisNewPostAllowsGivesNothingMoreToday) {
  // The day's allowance is 500000, as the next test shows, so what is left would be -100000. It
  // must count as nothing left and not pass as a number.
  SocialGame game({"exdata DayDonateSilver 600000"});
  game.openInFrame<BeaconContainLayer>();
  game.choose("联盟科技");
  game.tapRow(AllianceTechLayer::kDonate);
  game.write(NumAdjustCtrl::kBox, "10");
  game.tapRow(AllianceDonationLayer::kDonate);
  EXPECT_THAT(game.toasts(), ElementsAre("今日捐献银两已达上限"));
  EXPECT_EQ(game.sent("LeagueDonation"), 0u);
}

TEST(League, AnOpenDonationShowsTheNewDaysAllowance) {
  SocialGame game({"exdata DayDonateSilver 500000"});
  game.openInFrame<BeaconContainLayer>();
  game.choose("联盟科技");
  game.tapRow(AllianceTechLayer::kDonate);
  EXPECT_EQ(game.textOfRow(AllianceDonationLayer::kLeftToday), "今日可捐：0万银两，500元宝");
  game.peer().command("exdata DayDonateSilver 0");
  // The peer's counter is back at zero, but the open page can show it only after the client has
  // asked for the data again.
  GetPlayer()->RequestExData();
  game.settle();
  EXPECT_EQ(game.textOfRow(AllianceDonationLayer::kLeftToday), "今日可捐：50万银两，500元宝");
}

// An empty search is refused by a toast, while one that finds nothing leaves its message on the
// page.
TEST(League, ASearchInVainSaysSo) {
  SocialGame game;
  game.openInFrame<BeaconContainLayer>();
  game.choose("查找联盟");
  game.choose("查找");
  EXPECT_THAT(game.toasts(), ElementsAre("请先输入联盟名或盟主名"));
  game.write(AllianceListLayer::kSearchBox, "没有");
  game.choose("查找");
  EXPECT_TRUE(game.withText("没有找到这样的联盟"));
}

TEST(League, AnOpenShopGrowsWithItsLeagueAndClosesToWhoIsExpelled) {
  SocialGame game;
  game.openInFrame<AllianceShopLayer>();
  game.choose("三级货架");
  // Looks the button up at each call, since the page may be rebuilt between two questions.
  const auto isOpen = [&] { return as<Button>(&game.awaitRow(AllianceShopLayer::kBuy))->isEnabled(); };
  EXPECT_FALSE(isOpen());
  peer::PlayerState& lord = game.peer().player();
  peer::PlayerLink& link = *game.peer().linkOf(lord);
  game.peer().command("standing 5 0 3");
  // The command changes only the peer. The push tells the client which science has grown, and the
  // shelf must open without the page being opened again.
  link.pushValue(LeagueScienceLevelup, 0,
                 peer::scienceOf(*game.peer().world().leagues.of(lord), LS_LEAGUE_SHOP)->id());
  game.settle();
  EXPECT_TRUE(isOpen());

  game.peer().world().leagues.dismiss(lord);
  link.pushValue(LeagueChanged, 0, 0);
  game.settle();
  EXPECT_TRUE(game.withText("主公尚未加入联盟"));
  EXPECT_FALSE(game.withRow(AllianceShopLayer::kBuy));
}

// The refused purchase costs nothing. Five at 20 leave 30 of the 130 points and use up the ration,
// one at 25 leaves 5, and 30 is then too dear. That makes 1 + 5 + 1 = 7 requests, since the client
// itself turns down the sixth at 20 and the one at 30.
TEST(League, TheShopSellsWithinScoreAndTheDaysRation) {
  SocialGame game({"attribute PDT_LEAGUESCORE 130", "refuse LeagueShopBuy ERR_SHOP_ITEM_NOT_EXIST"});
  game.openInFrame<AllianceShopLayer>();
  const auto buy = [&](std::string_view price) {
    game.tapRowBeside(price, AllianceShopLayer::kBuy);
    return game.toasts();
  };
  EXPECT_THAT(buy("25贡献"), ElementsAre(errorText(ERR_SHOP_ITEM_NOT_EXIST)));
  for (int count = 0; count < 5; ++count)
    EXPECT_THAT(buy("20贡献"), ElementsAre(TableHelper::GetLocalString("buy_ok")));
  EXPECT_THAT(buy("20贡献"), ElementsAre(errorText(ERR_EXCEED_THE_UP_LIMIT)));
  buy("25贡献");
  EXPECT_THAT(buy("30贡献"), ElementsAre(errorText(ERR_CURRENCY_SHORTAGE)));
  EXPECT_EQ(game.sent("LeagueShopBuy"), 7u);
  EXPECT_EQ(game.differences(), "");

  // The server does not rely on these checks: the ration, a locked shelf, another shop's offer.
  game.peer().command("attribute PDT_LEAGUESCORE 9999");
  std::vector<ErrorCodes> answers;
  // With 9999 points the price can't be the reason for a refusal. The three offers are answered in
  // the order asked, and the callbacks write to a local, so settle() must come before it is read.
  for (const int offer : {2, 11, 400})
    server().LeagueShopBuy(offer, [&](ErrorCodes error) { answers.push_back(error); });
  game.settle();
  EXPECT_THAT(answers,
              ElementsAre(ERR_EXCEED_THE_UP_LIMIT, ERR_CONDITION_INCONFORMITY, ERR_SHOP_ITEM_NOT_EXIST));
  EXPECT_THAT(game.warnings(), IsEmpty());
}

}  // namespace
}  // namespace game

/*
 * Plays scripted walks through the game's activity pages and checks what the player gains or pays
 * on the way. A walk boots the game with commands that prepare the player, opens its page, mostly
 * through openActivity, and then alternates taps with stops that expect a certain text or layer.
 * Gold, silver, heroes and items are read from GetPlayer() before a step and compared after it, so
 * the reading has to come before the tap that changes them. The table at the end gives the walks
 * their names.
 */
#include "Classes/Core/SceneTags.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Activity/ActiveBarbarianAwardLayer.h"
#include "Classes/Layers/Activity/ActiveLayer.h"
#include "Classes/Layers/Activity/ActiveNotify.h"
#include "Classes/Layers/Activity/ActivityLayer.h"
#include "Classes/Layers/Activity/ActivityTableViewLayer.h"
#include "Classes/Layers/Activity/CardPrizeLayer.h"
#include "Classes/Layers/Activity/PageCursor.h"
#include "Classes/Layers/Activity/VIPLayer.h"
#include "Classes/Layers/Common/Dialogs/AwardLayer.h"
#include "Classes/Layers/Common/Items/FlyItemLayer.h"
#include "Classes/Layers/Common/Items/ItemNodeWithTouch.h"
#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "Classes/Layers/Hero/HeroStrips.h"
#include "Classes/Layers/Mission/StoryMission.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Kinds.h"
#include "Classes/Scene/City/MainLayer.h"
#include "Classes/Scene/Fight/FightResultLayer.h"
#include "host/desktop/tour/Tour.h"

namespace desktop {
namespace {

using namespace engine;
using namespace game;

// Level 40 clears the gate that walkCentre meets on the gossip page, which opens at level 30.
constexpr std::string_view kVeteran = "attribute PDT_LEVEL 40";
constexpr int kRaidRankingTab = 3;
constexpr Point kBelowTheCards{480, 40};
// Waited after a banner is tapped, so that callers of tapBanner find the page at rest.
constexpr double kSlideSeconds = 0.7;

ActivityLayer& openCentre(Tour& tour, Tour::Commands commands = {}) {
  tour.enterGame(commands);
  tour.tapRow(MainLayer::kActivityButton);
  return tour.await<ActivityLayer>();
}

// Drags the strip until the banner is in view, and taps it.
void tapBanner(Tour& tour, ActivityType type) {
  // The centre must be open already, since its single instance is used directly.
  const ActivityLayer& centre = *ActivityLayer::GetMySelf();
  const ScrollViewEx& strip = *centre.GetScrollView();
  const Node& banner = *centre.button(type);
  // Each round drags 200 units towards the banner: one whose box starts at x 900 lies right of
  // 480, so the finger goes from 480 to 280. Ten drags are allowed before the leg fails, so a
  // banner that never appears cannot loop for ever.
  for (int drags = 0; !strip.window().contains(banner.worldBox().center()); ++drags) {
    tour.require(drags < 10, "the banner comes into view");
    tour.drag({480, 260}, {banner.worldBox().x > 480 ? 280 : 680, 260});
    // The banner's box is read again for the next test and for the tap, so the strip must have
    // stopped gliding first.
    tour.runUntil([&] { return !strip.isGliding(); }, "the strip to rest");
    tour.advance(0.2);
  }
  // The tap toggles: it opens a closed page and closes the one that is open, which walkCentre and
  // walkRankings both use.
  tour.tapNode(&banner);
  tour.settle();
  tour.advance(kSlideSeconds);
}

void openActivity(Tour& tour, ActivityType type, Tour::Commands commands = {}) {
  openCentre(tour, commands);
  tapBanner(tour, type);
}

void tapAndSettle(Tour& tour, std::string_view widget) {
  tour.tapWidget(widget);
  tour.settle();
}

void closeAward(Tour& tour) {
  tour.tapNode(tour.await<AwardLayer>().okButton());
  tour.awaitGone<AwardLayer>();
}

// Climbs from the hero's name to the nearest LayoutLayer around it and looks for the buy button
// only in there, so that the button of another article is not taken. The hero's text must be on
// the page already or still to come.
void buyInStore(Tour& tour, std::string_view hero) {
  Node* article = &tour.awaitText(hero);
  while (article && !as<LayoutLayer>(article)) article = article->parent();
  tour.require(article, "the hero is on sale");
  tour.tapNode(as<LayoutLayer>(article)->find("buy"));
}

int gold() { return GetPlayer()->GetAttribute(PDT_GOLD); }
int heroes() { return GetPlayer()->GetBagItemsCount(HERO); }

void walkCentre(Tour& tour) {
  const ActivityLayer& centre = openCentre(tour);
  tour.stop("banners", "活动中心");
  tapBanner(tour, kActivityNotices);
  tour.drag({500, 60}, {500, 380});
  tour.advance(1);
  tour.tapRow(ActiveNotify::kOpenButton);
  // The whole list is compared, so opening the page twice would fail as well as not opening it.
  tour.require(tour.host().openedAddresses() == std::vector<std::string>{"https://example.com/heroes"},
               "the notice's page opens");
  tour.stop("notices", "活动公告");
  tapBanner(tour, kActivityNotices);
  tour.require(!centre.expandLayer(), "a second tap closes the page");

  // No command raised the level in this walk, so the page shows its lock; walkEightCards sees the
  // same page unlocked.
  tapBanner(tour, kActivityGossip);
  tour.snapshot("locked");
  tour.awaitText("主公达到30级后开放");

  tapBanner(tour, kActivityGiftCode);
  const int before = gold();
  tour.write(CardPrizeLayer::kCodeBox, "TAOYUAN");
  tour.advance(2);
  tour.stop("gift-code", "礼包兑换");
  tour.tapText("兑 换");
  tour.stop<AwardLayer>("gift");
  closeAward(tour);
  // Exactly 100 gold must arrive, so a code paid twice would fail, and the page has to close by
  // itself.
  tour.require(gold() == before + 100 && !tour.find<CardPrizeLayer>(), "the code pays once");
  tour.tapWidget("close");
  tour.awaitGone<ActivityLayer>();
}

void walkMonth(Tour& tour) {
  openActivity(tour, kActivityMonthSign, {"exdata 150 7"});
  tour.stop("first-days", "每月签到");
  // Scrolls the list to its end, as day 31 is looked for next; the line breaks in that text belong
  // to the label.
  tour.drag({500, 60}, {500, 400});
  tour.advance(1);
  tour.stop("last-days", "第\n31\n天");
}

void walkRankings(Tour& tour) {
  openActivity(tour, kActivityRanking);
  tour.stop("level", "领取奖励");
  tapAndSettle(tour, "award");
  closeAward(tour);
  tour.require(!tour.named("award")->isEnabled(), "the award is claimed once");
  // The morning's ranks are known now, so the player shows as having climbed.
  tapBanner(tour, kActivityRanking);
  // The tap before this closes the page and the one after it opens it again, so the page is built
  // with the new points, and the last stop expects these same 5000.
  tour.command("exdata HomeFightPoint 5000");
  tapBanner(tour, kActivityRanking);
  // The page may hold other lists, so the tabs are told by their horizontal direction.
  const auto* tabs = as<ListView>(findShown(tour.find<ActivityLayer>(), [](Node& node) {
    const auto* list = as<ListView>(&node);
    return list && list->direction() == Direction::Horizontal;
  }));
  tour.tapNode(tabs->entry(kRaidRankingTab));
  tour.stop("raids", "我的名次：第1名　掠夺积分：5000");
}

void walkStars(Tour& tour) {
  // One day is 86400 seconds, so the last star was saved exactly a day before the tour's start.
  // With six days in a row on record, a single tap then makes 7/7.
  const std::string yesterday = "exdata LastSaveStarTime " + std::to_string(Tour::kStartTime - 86'400);
  openActivity(tour, kActivitySaveStar, {yesterday, "exdata ContinuousSaveStarDays 6"});
  tour.stop("six", "6/7");
  tapAndSettle(tour, "juxing");
  tour.advance(2);
  tour.stop("seven", "7/7");
  // The kind of the award is read from the player's own data, so the check is not tied to one
  // item.
  tour.require(GetPlayer()->GetItemCount(GetPlayer()->GetExData(ContinuousSaveStarAward)) > 0,
               "the award arrives");
}

// Adds up three item kinds, because a draw may bring any of them and only the sum can be foretold.
int shards() {
  int sum = 0;
  for (const int kind : {405, 406, 407}) sum += GetPlayer()->GetItemCount(kind);
  return sum;
}

void walkAstrology(Tour& tour) {
  openActivity(tour, kActivityAstrology, {"attribute PDT_MONEY 300000"});
  tour.stop("free", "占星一次");
  const int shardsBefore = shards();
  tour.excuseControl("BlockLayer", "it keeps all fingers away while the draws are shown");
  tour.tapText("占星十次");
  tour.settle();
  tour.advance(5.9);
  tour.snapshot("drawing");
  tour.advance(10.5);
  // Read when the draws have been shown and compared again five seconds later. If the page had
  // taken other prices than the server, the number would change in between and the leg would fail.
  const int paidByClient = GetPlayer()->GetAttribute(PDT_MONEY);
  tour.advance(5);
  tour.settle();
  tour.require(paidByClient < 300'000 && paidByClient == GetPlayer()->GetAttribute(PDT_MONEY),
               "the page takes the prices that the server took");
  tour.require(shards() == shardsBefore + 10, "as many shards arrive as the page shows");
  tour.stop("ten", "占星十次");

  tour.choose("碎片兑换");
  const int pieces = GetPlayer()->GetItemCount(407), herbs = GetPlayer()->GetItemCount(304);
  tour.stop("exchange", "灵芝草");
  // The search starts from the parent of the herb's name, which keeps it to the exchange button of
  // that row.
  tour.tapNode(as<Widget>(tour.awaitText("灵芝草").parent())->find("duihuan"));
  tour.awaitText("兑换成功");
  tour.settle();
  // The exchange costs two pieces of kind 407: a player with 12 must see 10 afterwards.
  tour.awaitText(std::to_string(pieces - 2));
  tour.require(GetPlayer()->GetItemCount(304) == herbs + 1, "the herb arrives");
  tour.tapWidget("back");
  tour.awaitText("占星一次");
}

void walkStore(Tour& tour) {
  // The gold is set to just the hero's price of 1880, so the purchase must leave 0.
  openActivity(tour, kActivityStore, {kVeteran, "attribute PDT_GOLD 1880"});
  tour.stop("heroes", "1880");
  const int before = heroes();
  buyInStore(tour, "赵云");
  tour.awaitText(localText("buy_ok"));
  tour.settle();
  tour.require(gold() == 0 && heroes() == before + 1, "the hero is bought");
  tour.drag({880, 300}, {280, 300});
  tour.advance(2.5);
  tour.stop("for-silver", "80000");
}

void walkRecruit(Tour& tour) {
  // The sixth hero of the line-up has his mark in the last column.
  openActivity(tour, kActivityRecruit, {kVeteran, "hero 10034 12 0 2"});
  tour.stop("empty", "本次免费");
  // Looks the cell up anew at every tap, so no pointer is kept while pages and layers change. Tag
  // 0 leads to the sponsors, tag 1 to the candidates.
  const auto tapCell = [&](int tag) {
    tour.tapNode(ActivityLayer::GetMySelf()->expandLayer()->child(0)->child<BagItem>(tag));
  };
  tapCell(0);
  tour.stop<ActivitySelHeroLayer>("sponsors");
  tour.tapNode(tour.awaitText("关羽").parent());
  tour.stop("chosen", "点击查看\n可招武将");
  tapCell(1);
  tour.stop<ActivityCanGetHeroLayer>("candidates");
  tour.tapNode(as<LayoutLayer>(tour.find<ActivityCanGetHeroLayer>()->children().front())->find("close"));
  // The next recruiting is refused because the hero bag is full. The free attempt must survive
  // that, so the page has to offer it again before the counts are taken.
  tour.command("refuse RecruitHero ERR_HERO_BAG_FULL");
  tapAndSettle(tour, "Button_naxian");
  tour.awaitText("本次免费");
  const int goldBefore = gold(), heroesBefore = heroes();
  for (int recruit = 0; recruit < 3; ++recruit) {
    tapAndSettle(tour, "Button_naxian");
    tour.advance(2);
  }
  // Three recruits cost 0, 50 and 80 gold, 130 in all, and the page then asks 110 for the fourth.
  tour.require(gold() == goldBefore - 50 - 80 && heroes() == heroesBefore + 3,
               "the first is free, the next dearer");
  tour.stop("recruited", "110");
}

void walkEightCards(Tour& tour) {
  openActivity(tour, kActivityGossip, {kVeteran});
  tour.stop("face-down", "0/3");
  for (const char* card : {"item_1", "item_4", "item_6"}) tapAndSettle(tour, card);
  tour.advance(3);
  tour.stop("revealed", "3/3");
  tour.awaitText("今日已完成");
}

void walkInvasion(Tour& tour) {
  openActivity(tour, kActivitySouthernerIntrusion, {kVeteran, "hero 10028 60 1 3", "hero 10005 60 0 0"});
  tour.stop("waiting", "出兵平定");
  // Counted after the commands have added their two heroes, so that only the hero from the card
  // makes the difference.
  const int before = heroes();
  tapAndSettle(tour, "pingdinganniu");
  tour.stop<ActiveBarbarianAwardLayer>("cards");
  tour.tapWidget("danyuan_1");
  tour.advance(3.2);
  tour.snapshot("turned");
  tour.tapWidget("danyuan_2");
  // The details are recognised by the tag of the hero card in the scene, not by a text.
  tour.stop("details", [] { return sceneChild(scene_tag::kHeroCard) != nullptr; });
  tour.tapRow(HeroStrip::kClose);
  tour.advance(0.5);
  tour.tap(kBelowTheCards);
  tour.stop("done", "今日已完成");
  tour.require(heroes() == before + 1, "the turned card's hero joins");
}

void walkLostInvasion(Tour& tour) {
  openActivity(tour, kActivitySouthernerIntrusion, {"attribute PDT_LEVEL 80"});
  const int before = heroes();
  tapAndSettle(tour, "pingdinganniu");
  tour.stop<FightResultLayer>("defeat");
  // The condition itself taps twice a second, so the walk does not depend on how many taps the
  // defeat screen takes.
  tour.runUntil(
      [&] {
        tour.tap({30, 320});
        tour.advance(0.5);
        return tour.find<ActivityLayer>() != nullptr;
      },
      "the activity centre");
  tour.stop("again", "出兵平定");
  tour.require(heroes() == before && !tour.withText("今日已完成"),
               "a defeat brings nothing and uses up nothing");
  // Setting out again must leave the centre, which shows that the attempt is still there after the
  // defeat.
  tapAndSettle(tour, "pingdinganniu");
  tour.awaitGone<ActivityLayer>();
}

void walkHub(Tour& tour) {
  tour.enterGame();
  // Takes the first mission that leads to the hub; the table must contain one, and its id and name
  // are used below.
  const auto errand = std::ranges::find(GetTable().mission, kToDailyHub, &missionRecord::jumpKind);
  tour.command("mission " + std::to_string(errand->id) + " 20 35");
  tour.settle();
  tour.tapRow(MainLayer::kMissionButton);
  tour.advance(0.5);
  tour.drag({160, 120}, {160, 400});
  tour.advance(1);
  tour.choose(errand->name.utf8());
  tour.tapRow(StoryMission::kGoTo);
  tour.await<ActiveLayer>();
  // The store comes last because the purchase after the loop is made on that tab.
  for (const auto& [row, name] : {std::pair{ActiveLayer::kNoticesTab, "notices"},
                                  {ActiveLayer::kLoginAwardsTab, "login"},
                                  {ActiveLayer::kMonthSignTab, "month"},
                                  {ActiveLayer::kStoreTab, "store"}}) {
    tour.tapRow(row);
    tour.stop<ActiveLayer>(name);
  }
  tour.drag({660, 380}, {80, 380});
  tour.advance(1.5);
  const int before = gold();
  buyInStore(tour, "孙尚香");
  tour.awaitText(localText("buy_ok"));
  tour.require(gold() == before - 480, "the store sells in the hub too");
  tour.tapRow(ActiveLayer::kClose);
  tour.awaitGone<ActiveLayer>();
}

void walkVip(Tour& tour) {
  tour.enterGame();
  // The offset from the first button is the VIP level, so +2 opens the box of level 2.
  tour.tapRow(MainLayer::kFirstVipButton + 2);
  tour.stop("waiting", "贵宾2级礼包");
  const int silver = GetPlayer()->GetAttribute(PDT_MONEY);
  tour.tapText("领 取");
  tour.settle();
  tour.require(GetPlayer()->GetAttribute(PDT_MONEY) == silver + 20'000, "the box pays");
  tour.stop("claimed", "贵宾2级礼包");
  tour.drag({400, 260}, {200, 260});
  tour.awaitText("贵宾3级礼包");
  // The drag has already turned to level 3, so seven taps, for pages 4 to 10, reach the top.
  for (int page = 4; page <= 10; ++page) tour.tapRow(PageCursor::kRightArrow);
  tour.stop("top", "贵宾10级礼包");
  tour.tapRow(VIPLayer::kClose);
  tour.awaitGone<VIPLayer>();
}

// The walks are reached only through these entries, so a new walk needs its own name here.
const EnlistLeg legs[] = {EnlistLeg({"activity-centre", walkCentre}),
                          EnlistLeg({"activity-month", walkMonth}),
                          EnlistLeg({"activity-rankings", walkRankings}),
                          EnlistLeg({"activity-stars", walkStars}),
                          EnlistLeg({"activity-astrology", walkAstrology}),
                          EnlistLeg({"activity-store", walkStore}),
                          EnlistLeg({"activity-recruit", walkRecruit}),
                          EnlistLeg({"activity-eight", walkEightCards}),
                          EnlistLeg({"activity-invasion", walkInvasion}),
                          EnlistLeg({"activity-invasion-lost", walkLostInvasion}),
                          EnlistLeg({"activity-hub", walkHub}),
                          EnlistLeg({"activity-vip", walkVip})};

}  // namespace
}  // namespace desktop

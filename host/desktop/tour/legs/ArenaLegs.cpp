// The arena with its ladder, and the world boss.
#include "Classes/Core/Global.h"
#include "Classes/Layers/Activity/ActivityLayer.h"
#include "Classes/Layers/Arena/ChallengeContainLayer.h"
#include "Classes/Layers/Arena/PlayerUsedHeroLayer.h"
#include "Classes/Layers/Boss/BuyEncourage.h"
#include "Classes/Layers/Boss/WorldBossLayer.h"
#include "Classes/Layers/City/BuildCommonFrameLayer.h"
#include "Classes/Layers/Common/Dialogs/AwardLayer.h"
#include "Classes/Layers/Share/ShareToFriendLayer.h"
#include "Classes/Object/Building/ChanllengeBuilding.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Constants.h"
#include "Classes/Scene/City/HomeLayer.h"
#include "Classes/Scene/City/MainLayer.h"
#include "Classes/Scene/Fight/FightLayer.h"
#include "Classes/Scene/Fight/FightResultLayer.h"
#include "engine/base/Clock.h"
#include "engine/draw/GlyphLabel.h"
#include "host/desktop/tour/Tour.h"

namespace desktop {
namespace {

using namespace engine;
using namespace game;

// A result goes on at a tap anywhere.
constexpr Point kAnywhere{860, 400};

int gold() { return GetPlayer()->GetAttribute(PDT_GOLD); }

void tapArena(Tour& tour) {
  HomeBuildingContainer& grid = *tour.await<HomeLayer>().getHomeContainer();
  // The grid tags its children with the creation id of the building, so the arena is found
  // wherever it stands.
  tour.tapNode(grid.child(GetPlayer()->getFirstBuildCreateIdByType(BT_ARENA)));
  tour.settle();
  tour.advance(0.5);
}

// The first tap takes the day's award.
void enterArena(Tour& tour, Tour::Commands commands = {}) {
  tour.enterGame(commands);
  // The same tap is made twice: while the day's award is waiting it brings up the award, and only
  // after that is closed does it open the building's menu.
  tapArena(tour);
  tour.stop<AwardLayer>("award");
  // Takes the first shown control of either kind, Button or MenuItem, as the one that closes the
  // award.
  tour.tapNode(findShown(tour.find<AwardLayer>(),
                         [](Node& node) { return as<Button>(&node) || as<MenuItem>(&node); }));
  tour.awaitGone<AwardLayer>();
  tapArena(tour);
  tour.choose("进入");
}

// Expects the arena's own page to be open, as enterArena leaves it.
void openLadder(Tour& tour) {
  tour.tapRow(ChanllengeBuilding::kChallenge);
  tour.await<ChallengeContainLayer>();
  tour.settle();
}

void confirm(Tour& tour) {
  tour.tapText("确定");
  tour.settle();
}

// Lets the fight play, and taps through what follows until that screen is back.
template <class Screen>
void returnTo(Tour& tour) {
  // The fight must have begun, or the loop could find the screen that is just being left and
  // return too early.
  tour.await<FightLayer>();
  // Gives up after 600 rounds of one second and leaves the verdict to the await behind the loop.
  for (int second = 0; second < 600 && !tour.find<Screen>(); ++second) {
    tour.advance(1);
    // Looks again after the second has passed, so that no stray tap lands on the screen that has
    // just come back.
    if (tour.find<Screen>()) break;
    // The result's button goes first. A bright skip button is tapped in even seconds only; in odd
    // ones, such as second 3, the tap goes to kAnywhere, so a skip button that stays in view
    // cannot block the way on.
    if (Widget* ok = tour.named("ok_button"))
      tour.tapNode(ok);
    else if (Widget* skip = tour.named("skip_button"); skip && skip->isBright() && second % 2 == 0)
      tour.tapNode(skip);
    else
      tour.tap(kAnywhere);
  }
  tour.await<Screen>();
  tour.settle();
}

void lists(Tour& tour) {
  enterArena(tour);
  tour.stop("building", "每次挑战的银两");
  tour.tapRow(ChanllengeBuilding::kLevelUp);
  tour.advance(0.4);
  tour.stop("level-up", "每次挑战的银两");
  tour.tapRow(FrameSpec::kStandardBack);
  openLadder(tour);
  tour.stop("own-rank", "挑战");
  // Only the two ends of the line are compared, as the award between them may vary. Nodes without
  // text count as empty and never match. The search is repeated at each call because the tabs
  // change what is shown.
  const auto ownAward = [&tour] {
    return findShown(tour.find<ChallengeContainLayer>(), [](Node& node) {
      const std::string text = textOf(node).value_or("");
      return text.starts_with("第12名") && text.ends_with("（按住查看邻近名次）");
    });
  };
  const Node* awardLine = ownAward();
  tour.require(awardLine, "the award of the own rank is shown");
  // The neighbouring awards are shown while the finger is down, so the stop has to come before the
  // lift.
  tour.press(awardLine->worldBox().center());
  tour.stop<NearAwardLayer>("near-awards");
  tour.lift();
  tour.tapRow(ChallengeContainLayer::kTopListTab);
  tour.settle();
  tour.stop("top-list", "战力");
  tour.tapText("美周郎");
  tour.stop<PlayerUsedHeroLayer>("line-up");
  tour.tapRow(PlayerUsedHeroLayer::kCloseRow);
  tour.tapRow(ChallengeContainLayer::kRecordTab);
  tour.stop("records", "虎步夏侯渊");
  tour.require(ownAward(), "the award of a place that was looked up gives way to that of the own rank");
  tour.tapNode(findShown(tour.find<ListView>(), [](Node& node) { return as<Button>(&node) != nullptr; }));
  tour.await<FightLayer>();
  // Excused before the fight is pictured, because units and glyph labels carry texts that move
  // about during it.
  tour.excuseTextsIn<Hero>();
  tour.excuseTextsIn<GlyphLabel>();
  tour.advance(12);
  tour.snapshot("own-defence");
  returnTo<ChallengeContainLayer>(tour);
}

void challenge(Tour& tour) {
  enterArena(tour, {"timer 9 19 900", "hero 10028 60 1 3"});
  openLadder(tour);
  // Read before the extra challenge is bought, so that both payments below are counted.
  const int before = gold();
  tour.tapWidget("add_leftcount_button");
  confirm(tour);
  tour.stop("locked", "今日剩余挑战：12");
  tour.tapWidget("Panel_1");
  tour.stop("cool-down-offer", "确定");
  confirm(tour);
  // The extra challenge costs 10 and the cool-down 15, one for each minute of the 900 seconds set
  // by the timer command. It is checked before the fight is played out, so nothing won there mixes
  // in.
  tour.require(gold() == before - 10 - 15, "a challenge and fifteen minutes are paid");
  returnTo<ChallengeContainLayer>(tour);
  tour.stop("share", "捷报分享");
  tour.tapRow(ShareToFriendLayer::kClose);
  // The bought challenge made it 12, and this fight used one.
  tour.stop("won", "今日剩余挑战：11");
}

void noRecords(Tour& tour) {
  // The command gives the reply no content, so the record tab has nothing to list and shows its
  // hint.
  enterArena(tour, {"reply GetPvPLadderVideoInfo"});
  openLadder(tour);
  tour.tapRow(ChallengeContainLayer::kRecordTab);
  tour.stop("hint", "还没有战报，去“我的擂台”挑战一位对手吧");
  // Today's award was taken in enterArena, so the flag can only be up again if the game notices
  // the new day while it keeps running.
  engine::clock().advance(kSecondsInDay);
  tour.hurry(1);
  tour.settle();
  tour.require(global().canTakeLadderAward, "who stays in the game gets the next day's award too");
}

void boss(Tour& tour) {
  tour.enterGame();
  tour.tapRow(MainLayer::kActivityButton);
  tour.tapNode(tour.await<ActivityLayer>().button(kActivityWorldBoss));
  tour.settle();
  tour.advance(1);
  tour.stop("panel", "伤害榜");
  tour.choose("鼓舞");
  tour.stop<BuyEncourage>("encouragement");
  tour.tapRow(BuyEncourage::kGoldButton);
  confirm(tour);
  // Toasts would otherwise cover the page in the next picture.
  tour.awaitToastsGone();
  tour.stop("encouraged", "士气正旺，本次讨伐的伤害已提高两成");
  tour.tapRow(BuyEncourage::kClose);
  tour.tapText("出战");
  returnTo<WorldBossLayer>(tour);
  tour.advance(1);
  tour.require(GetPlayer()->getWorldBoss().selfdamage() > 0, "the attack counts");
  tour.stop("resting", "伤害榜");
  const int before = gold();
  tour.choose("加速");
  confirm(tour);
  tour.await<FightLayer>();
  // Only a drop is asked for, whatever the price of the rest is.
  tour.require(gold() < before, "the rest is paid for");
  returnTo<WorldBossLayer>(tour);
  tour.require(tour.withText(std::to_string(gold())), "the resource bar shows what is left");
}

// The sample's main screen has no button for this handler.
void bossOnTheScene(Tour& tour) {
  tour.enterGame();
  // Two rounds show that the layer can be opened again after it has been closed.
  for (const char* picture : {"panel", "again"}) {
    MainLayer::ControlButtonCallWroldBoss();
    tour.stop<WorldBossLayer>(picture);
    tour.find<WorldBossLayer>()->resetBK();
    tour.tapRow(WorldBossLayer::kCloseButton);
    tour.awaitGone<WorldBossLayer>();
  }
}

const EnlistLeg listsLeg{{"arena-lists", lists}};
const EnlistLeg challengeLeg{{"arena-challenge", challenge}};
const EnlistLeg noRecordsLeg{{"arena-no-records", noRecords}};
const EnlistLeg bossLeg{{"world-boss", boss}};
const EnlistLeg bossOnTheSceneLeg{{"world-boss-alone", bossOnTheScene}};

}  // namespace
}  // namespace desktop

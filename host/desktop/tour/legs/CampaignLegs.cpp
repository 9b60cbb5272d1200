// The campaign from its map to the result of a fight, and the stories and guide steps on the way.
#include "Classes/Core/Global.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Bag/BagLayer.h"
#include "Classes/Layers/Campaign/TollGate1.h"
#include "Classes/Layers/Campaign/TollGate2.h"
#include "Classes/Layers/Campaign/TollGate3.h"
#include "Classes/Layers/Campaign/TollGateProgress.h"
#include "Classes/Layers/Common/ResourceBar/MissionMark.h"
#include "Classes/Layers/Guide/StoryLayer.h"
#include "Classes/Layers/Guide/YindaoLayer.h"
#include "Classes/Layers/Hero/GroupLayer.h"
#include "Classes/Layers/Mission/StoryMission.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/GuideSteps.h"
#include "Classes/Scene/City/MainLayer.h"
#include "Classes/Scene/Fight/AddFriendLayer.h"
#include "Classes/Scene/Fight/FightFailGuideLayer.h"
#include "Classes/Scene/Fight/FightLayer.h"
#include "Classes/Scene/Fight/FightResultLayer.h"
#include "Classes/Scene/Fight/LevelUpLayer.h"
#include "host/desktop/tour/Newcomer.h"

namespace desktop {
namespace {

using namespace engine;
using namespace game;

// Tapping kOnTheStory moves a story on. kBesideThePanels is tapped to leave the level-up and the
// lost-fight panels without pressing one of their buttons.
constexpr Point kOnTheStory{480, 300}, kBesideThePanels{860, 300};
// firstClear looks this flag up after its victory, so the number goes with the stage chosen there.
constexpr int kFirstStarOfNextStage = 742;

// The commands go to enterGame, so the state a leg asks for is set up before the map is opened. On
// return TollGate1 is up and stages can be chosen by name.
void openMap(Tour& tour, Tour::Commands commands = {}) {
  tour.enterGame(commands);
  tour.tapRow(MainLayer::kCampaignButton);
  tour.await<TollGate1>();
}

// Needs the campaign map open with the stage in sight. The half second lets the line-up settle
// before a caller drags or taps on it; the returned reference serves only while that layer is
// open.
TollGate3& openLineUp(Tour& tour, std::string_view stage) {
  tour.choose(stage);
  tour.tapRow(TollGate2::kRowFight);
  TollGate3& lineUp = tour.await<TollGate3>();
  tour.advance(0.5);
  return lineUp;
}

// The first tap completes the line being written, and the pause lets it come to rest. Going on to
// the next line takes a further plain tap, which is why firstClear alternates the two.
void finishLine(Tour& tour) {
  tour.tap(kOnTheStory);
  tour.advance(1.1);
}

// Result is the layer expected to end the fight, so the choice of type also states who must win:
// FightResultLayer for a victory, FightFailGuideLayer for a defeat.
template <class Result>
void watchFight(Tour& tour) {
  tour.await<FightLayer>();
  // Looks once per second of the tour, for at most 600 steps; a result that comes during the 40th
  // step ends the loop before the 41st. Running out of steps is not reported here: the await below
  // makes the demand.
  for (int second = 0; second < 600 && !tour.find<Result>(); ++second) tour.advance(1);
  tour.await<Result>();
}

// Runs on the state enterGame gives without commands, and meets a chapter in each condition:
// newest, locked, with a star award waiting, and cleared.
const EnlistLeg map{{"campaign-map", [](Tour& tour) {
                       openMap(tour);
                       tour.advance(0.1);
                       tour.stop("newest-chapter", "神亭岭");
                       tour.choose("官渡之战");
                       // The chapter tapped just before is locked, so now_look must still hold the
                       // number of the chapter the map opened with.
                       tour.require(now_look == 2, "a locked chapter stays shut");
                       tour.choose("讨伐董卓");
                       tour.stop("star-award-waits", "郿坞");
                       // The award is found by its type, as the first shown PictureItem under the
                       // progress bar, not by a text.
                       tour.tapNode(findShown(&tour.await<TollGateProgress>(),
                                              [](Node& node) { return as<PictureItem>(&node) != nullptr; }));
                       tour.stop("star-award", "华雄");
                       tour.tapNode(tour.await<AwardLayer>().okButton());
                       tour.choose("黄巾之乱");
                       tour.stop("cleared-chapter", "广宗决战");
                       tour.tapRow(TollGate1::kRowClose);
                       tour.awaitRow(MainLayer::kCampaignButton);
                     }}};

// The commands put the player far into the campaign, so the map opens at its last chapter and the
// earlier ones can be visited from there.
const EnlistLeg lateChapters{
    {"campaign-late", [](Tour& tour) {
       openMap(tour, {"flags 700 786", "exdata 123 18", "exdata 124 15", "exdata 163 3", "veteran"});
       tour.stop("last-chapter", "华容道");
       tour.choose("官渡之战");
       tour.stop("entries-used-up", "乌巢");
       // The arrows bring chapters into reach that cannot be chosen by name before: left for the
       // first one, then right again for 赤壁之战.
       tour.tapRow(TollGate1::kRowLeftArrow);
       tour.choose("黄巾之乱");
       tour.tapRow(TollGate1::kRowRightArrow);
       tour.choose("赤壁之战");
       tour.choose("博望坡");
       tour.tapRow(TollGate2::kRowFight);
       // The fight button must answer with this message and not with the line-up, because the
       // player is below level 30.
       tour.stop("level-too-low", "主公达到30级才能挑战此关。\n再战已通的关卡，可得经验。");
     }}};

const EnlistLeg sweep{{"campaign-sweep", [](Tour& tour) {
                         // The experience is chosen so that the single sweep further down brings a
                         // new level; without it the wait for LevelUpLayer would not be met.
                         openMap(tour, {"exdata 160 3", "attribute PDT_EXPERIENCE 2190"});
                         tour.choose("濮阳");
                         tour.stop("one-star", "星级挑战");
                         // The finger goes 200 to the right, which turns back by one stage. The
                         // number checked is that of the stage before 濮阳.
                         tour.drag({300, 330}, {500, 330});
                         tour.advance(0.5);
                         tour.require(now_fuben == 12, "a swipe turns to the stage before");
                         tour.tapRow(TollGate2::kRowClose);
                         tour.choose("黄巾之乱");
                         tour.choose("广宗决战");
                         tour.stop("no-entries-left", "今日剩余 0 次");
                         // With no entry left, the sweep first offers one for 20 ingots. Agreeing
                         // buys it and sweeps at once, with no second press.
                         tour.tapRow(TollGate2::kRowSweep);
                         tour.stop("extra-entry", "是否花费20元宝，购买1次挑战？");
                         tour.tapText("确定");
                         tour.await<LevelUpLayer>();
                         tour.advance(1.3);
                         tour.stop<LevelUpLayer>("level-up");
                         // The level-up lies in front of the sweep's result and has to go first.
                         tour.tap(kBesideThePanels);
                         tour.stop<PassFightResultLayer>("swept");
                         // Asked while now_fuben still names the swept stage. The purchase made
                         // above was the only one of the day.
                         tour.require(IsFubenCanBuy(now_fuben) == kNoPurchaseLeft,
                                      "the day's one extra entry is counted");
                         tour.tapWidget("ok_button");
                         tour.tapText("观看战报");
                         tour.await<FightLayer>();
                       }}};

const EnlistLeg firstClear{
    {"campaign-first-clear", [](Tour& tour) {
       openMap(tour, {"hero 10028 30 1 3"});
       TollGate3& lineUp = openLineUp(tour, "神亭岭");
       tour.stop("line-up", "邀请助战");
       // Drag points are taken from the slots themselves, so they follow the layout. The first
       // drag moves a hero between two slots, the second brings a friend from the list into slot
       // 2.
       tour.drag(lineUp.slot(5)->worldBox().center(), lineUp.slot(6)->worldBox().center());
       tour.drag(tour.awaitText("大贤良师").worldBox().center(), lineUp.slot(2)->worldBox().center());
       tour.advance(0.6);
       // A negative index would mean that no friend is chosen.
       tour.require(lineUp.GetSelectedCellidx() >= 0, "a dragged friend becomes the guest");
       tour.stop("with-guest", "孙策");
       tour.tapRow(TollGate3::kRowFight);
       tour.await<StoryLayer>();
       // Two lines are completed with a step between them, so the text expected below belongs to
       // the second and is fully written.
       finishLine(tour);
       tour.tap(kOnTheStory);
       finishLine(tour);
       tour.stop("dialogue", "小霸王枪法了得，主公不可轻敌。");
       tour.tap(kOnTheStory);
       watchFight<FightResultLayer>(tour);
       tour.advance(0.6);
       tour.snapshot("victory");
       // The award follows the victory without a tap, so the victory's picture must be taken
       // before this wait.
       tour.await<FightAwardLayer>();
       tour.advance(1.6);
       tour.stop("award", "神亭岭");
       tour.tapWidget("ok_button");
       tour.await<AddFriendLayer>();
       tour.tapWidget("cancel_button");
       tour.await<TollGate1>();
       tour.require(GetPlayer()->hasExFlag(kFirstStarOfNextStage), "the stage is cleared");
       tour.stop("next-stage-open", "宛城");
     }}};

// This fight has to be lost: watchFight waits for FightFailGuideLayer alone. A change of rules or
// data that lets the player win here breaks all four legs that begin with it.
void loseAFight(Tour& tour) {
  openMap(tour, {"flags 700 780", "flag 301", "flag 302", "attribute PDT_LEVEL 36"});
  openLineUp(tour, "三江口");
  tour.tapRow(TollGate3::kRowFight);
  watchFight<FightFailGuideLayer>(tour);
  tour.advance(1.5);
}

// Both pieces of advice open the same GroupLayer, so only heroPage tells whether the right page
// was reached.
void followAdviceToHeroes(Tour& tour, std::string_view button, GamePlayer::HeroPage page) {
  tour.tapWidget(button);
  tour.await<GroupLayer>();
  tour.require(GetPlayer()->heroPage == page, "the advice leads to its page");
}

void defeat(Tour& tour) {
  loseAFight(tour);
  tour.stop<FightFailGuideLayer>("advice");
  followAdviceToHeroes(tour, "qianghua", GamePlayer::kStrengthenPage);
}

void defeatToFormation(Tour& tour) {
  loseAFight(tour);
  followAdviceToHeroes(tour, "zhenxing", GamePlayer::kLineupPage);
}

// This advice leaves the heroes' pages aside, so arrival is recognised by the smithy's own prompt.
void defeatToSmithy(Tour& tour) {
  loseAFight(tour);
  tour.tapWidget("zhuangbei");
  tour.stop("forge", "点击此处\n选择装备");
}

void defeatToTavern(Tour& tour) {
  loseAFight(tour);
  tour.tapWidget("choujiang");
  tour.stop("open", "招募十次");
}

// As long as the mission is not done, every fight leads back to its stage.
void errand(Tour& tour) {
  constexpr int kMissionStage = 14;
  // Waits for the map and the stage panel on each call, so it can be used again after the fight.
  // True only if the stage is the mission's and exactly one stage in the chapter bears the marker;
  // a second marker left behind would fail it.
  const auto isAtTheMarkedStage = [&] {
    const Node& chapter = *tour.await<TollGate1>().child(head_up_tag::kCampaignBackground);
    tour.await<TollGate2>();
    return now_fuben == kMissionStage && std::ranges::count_if(chapter.children(), [](const Node* stage) {
                                           return stage->child(kMissionMarkerTag) != nullptr;
                                         }) == 1;
  };
  tour.enterGame();
  // The healer is left to fight alone.
  for (int others = 4; others > 0; --others) GetPlayer()->Down_Hero(0, true);
  // The four heroes must be out before the mission is followed, or the fight might be won.
  tour.settle();
  tour.tapRow(MainLayer::kMissionButton);
  tour.tapRow(StoryMission::kGoTo);
  tour.require(isAtTheMarkedStage(), "the mission leads to its stage");
  tour.tapRow(TollGate2::kRowFight);
  tour.await<TollGate3>();
  tour.advance(0.5);
  tour.tapRow(TollGate3::kRowFight);
  tour.tapRow(StoryLayer::kRowSkip);
  watchFight<FightFailGuideLayer>(tour);
  tour.tap(kBesideThePanels);
  tour.require(isAtTheMarkedStage(), "a lost fight leads back to it");
  // The stage panel is closed so that the picture shows the marker on the map.
  tour.tapRow(TollGate2::kRowClose);
  tour.snapshot("marked-stage");
}

// Nothing reads these objects: constructing them when the program starts is what enlists the legs.
// Each has its own name and enters the game afresh.
const EnlistLeg afterDefeats[] = {
    EnlistLeg{{"campaign-defeat", defeat}}, EnlistLeg{{"campaign-defeat-formation", defeatToFormation}},
    EnlistLeg{{"campaign-defeat-smithy", defeatToSmithy}},
    EnlistLeg{{"campaign-defeat-tavern", defeatToTavern}}, EnlistLeg{{"campaign-errand", errand}}};

const EnlistLeg pages{{"campaign-pages", [](Tour& tour) {
                         openMap(tour, {"flag 301"});
                         tour.tapRow(MainLayer::kBagButton);
                         tour.stop("bag", "关羽");
                         tour.tapRow(BagLayer::kRowClose);
                         tour.tapRow(MainLayer::kHeroesButton);
                         tour.stop<GroupLayer>("heroes");
                       }}};

const EnlistLeg stories{{"stories", [](Tour& tour) {
                           // This story is queued by its number; the other two are looked up in
                           // the opening table.
                           constexpr int kAfterOpening = 6;
                           tour.enterGame();
                           for (const int story : {GetTable().opening.row(0).storyBefore,
                                                   GetTable().opening.row(2).storyBefore, kAfterOpening})
                             global().queuePopUp(PopUpKind::Story, story);
                           // Queued last, so the guide must wait until all three stories are over.
                           global().queuePopUp(PopUpKind::Guide, kSmithyTip);
                           finishLine(tour);
                           tour.stop<StoryLayer>("slow-text");
                           // The stories are left in turn: this tap ends the first, and the skip
                           // button ends each of the other two.
                           tour.tap(kOnTheStory);
                           tour.advance(5.5);
                           tour.snapshot("scrolling-text");
                           tour.tapRow(StoryLayer::kRowSkip);
                           finishLine(tour);
                           tour.stop("one-speaker", "诸葛亮");
                           tour.tapRow(StoryLayer::kRowSkip);
                           tour.stop<YindaoLayer>("guide");
                           obeyGuide(tour);
                           tour.awaitGone<YindaoLayer>();
                         }}};

}  // namespace
}  // namespace desktop

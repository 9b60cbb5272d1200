// The battlefield: a fight from its gates to its end, the fights with reinforcements, a new player's opening
// and the developers' screens.
#include "Classes/Data/Table.h"
#include "Classes/Layers/Campaign/TollGate1.h"
#include "Classes/Layers/Campaign/TollGate2.h"
#include "Classes/Layers/Campaign/TollGate3.h"
#include "Classes/Layers/Common/Items/HeroItemNode.h"
#include "Classes/Layers/Common/Texts/ShowText.h"
#include "Classes/Layers/Guide/StoryLayer.h"
#include "Classes/Layers/Login/NameLayer.h"
#include "Classes/Object/Unit/UnitEffects.h"
#include "Classes/Scene/City/MainLayer.h"
#include "Classes/Scene/Fight/AddFriendLayer.h"
#include "Classes/Scene/Fight/Barrage.h"
#include "Classes/Scene/Fight/BuffTestLayer.h"
#include "Classes/Scene/Fight/EditorsLayer.h"
#include "Classes/Scene/Fight/EnterFight.h"
#include "Classes/Scene/Fight/FightResourceLoadingLayer.h"
#include "Classes/Scene/Fight/FightResultLayer.h"
#include "Classes/Scene/Fight/PlacementFightLayer.h"
#include "Classes/Scene/Fight/SelfFightLayer.h"
#include "Classes/Scene/Fight/SkillEditorLayer.h"
#include "Classes/Scene/Fight/StarFightLayer.h"
#include "engine/draw/GlyphLabel.h"
#include "engine/media/SkeletonNode.h"
#include "host/desktop/tour/Tour.h"

namespace desktop {
namespace {

using namespace game;
using engine::Node;
using engine::Point;

// The number of the fight that walkSelfFight starts directly, without going through the campaign.
constexpr int kSelfFight = 903;
// Both are centres of 64-unit cells: 864 + 32 is 14 times 64. The reinforcement is dropped on the
// first, and walkStarFight then moves it to the second.
constexpr Point kFreeCell{864, 480}, kOtherFreeCell{864, 160};
constexpr double kSlideSeconds = 0.6, kBannerSeconds = 1.4;

// Drawing is what takes the time, so the moments between two stops pass in long steps.
void hurryUntil(Tour& tour, const std::function<bool()>& reached, std::string_view what,
                double seconds = 0.1) {
  // Counts game seconds, not rounds: at 0.1 a step that is about 9000 steps, at 0.5 about 1800.
  // The condition runs once before each step, so callers may let it tap as well as look.
  constexpr double kPatience = 900;
  for (double waited = 0; !reached(); waited += seconds) {
    tour.require(waited < kPatience, what);
    tour.step(seconds);
  }
}

// Steps by 0.04 instead of 0.1, so that a short moment is not stepped over, then lets the given
// time pass to reach the telling part of the animation. The condition must turn true again later
// if the moment had already passed when the call began.
void catchMoment(Tour& tour, const std::string& name, double then, const std::function<bool()>& begins) {
  hurryUntil(tour, begins, name, 0.04);
  tour.advance(then);
  tour.snapshot(name);
}

bool anyUnit(const FightLayer& fight, const std::function<bool(const Hero&)>& holds) {
  return std::ranges::any_of(fight.heroesByIndex(), [&](const auto& unit) { return holds(*unit.second); });
}

// Looks at direct children only, not at what lies deeper.
template <class Kind>
bool hasChild(const Node& node) {
  return std::ranges::any_of(node.children(), [](Node* child) { return engine::as<Kind>(child) != nullptr; });
}

// A skill card is known by its build: a child of the fight layer that itself holds a skeleton.
bool showsSkillCard(const FightLayer& fight) {
  return std::ranges::any_of(fight.children(),
                             [](Node* card) { return hasChild<engine::SkeletonNode>(*card); });
}

void excuseFloatingTexts(Tour& tour) {
  tour.excuseTextsIn<Hero>();
  tour.excuseTextsIn<engine::GlyphLabel>();
  tour.excuseTextsIn<Barrage>();
}

// Taps at least once and then every half second until the result is gone. While there is no button
// yet, the tap goes to a point at the left edge.
void dismissResult(Tour& tour) {
  hurryUntil(
      tour,
      [&] {
        const Node* ok = tour.named("ok_button");
        tour.tap(ok ? ok->worldBox().center() : Point(30, 320));
        return !tour.find<FightResultLayer>();
      },
      "the result to close", 0.5);
}

// The scenario's lord has one star there.
TollGate3& openRiverStage(Tour& tour, Tour::Commands commands = {}) {
  // Stops at the line-up and leaves the fight to the caller. Which kind of fight follows depends
  // on the flags among the commands: walkFight clears the star, walkStarFight keeps it.
  tour.enterGame(commands);
  excuseFloatingTexts(tour);
  tour.tapRow(MainLayer::kCampaignButton);
  tour.await<TollGate1>();
  tour.choose("界桥");
  tour.tapRow(TollGate2::kRowFight);
  TollGate3& lineUp = tour.await<TollGate3>();
  tour.advance(0.5);
  return lineUp;
}

void walkFight(Tour& tour) {
  // Without the star, the server fights.
  openRiverStage(tour, {"flag 736 0", "flag 739 0"});
  tour.tapRow(TollGate3::kRowFight);
  catchMoment(tour, "gates", 0.5, [&] { return tour.find<FightResourceLoadingLayer>(); });
  tour.runUntil([&] { return tour.find<FightLayer>(); }, "the battlefield");
  FightLayer& fight = tour.await<FightLayer>();
  // The field is a node of its own inside the fight layer: it grows during a skill and carries
  // numbers and missiles, while the skill cards hang on the layer.
  const Node& field = *fight.battlefieldNode();
  tour.advance(1.2);
  tour.snapshot("cards");
  // The moments are caught in the order in which they come about. Each search goes on from where
  // the last picture was taken, so changing the order may mean waiting for a later turn.
  catchMoment(tour, "banner", 0.4, [&] { return tour.withText("第1回合 我方行动"); });
  // Units rest at the centres of 64-unit cells. At x 96 the sum is 128 and the remainder 0; at x
  // 110 it is 142 and the remainder 14, so that unit is between two cells.
  catchMoment(tour, "walk", 0.05, [&] {
    return anyUnit(fight, [](const Hero& hero) { return std::fmod(hero.position().x + 32, 64) > 8; });
  });
  catchMoment(tour, "strike", 0.15,
              [&] { return anyUnit(fight, [](const Hero& hero) { return hero.child(unit_effect::kHit); }); });
  catchMoment(tour, "skill-card", 0.3, [&] { return showsSkillCard(fight); });
  catchMoment(tour, "skill", 0.45, [&] { return field.scaleX() > 1; });
  catchMoment(tour, "hit", 0.2, [&] { return hasChild<engine::GlyphLabel>(field); });
  catchMoment(tour, "missile", 0.05, [&] { return hasChild<engine::Sprite>(field); });
  // The unit has no hit points left but does not count as dead yet, which is just the time of its
  // fall.
  catchMoment(tour, "death", 0.28, [&] {
    return anyUnit(fight, [](const Hero& hero) { return hero.hp() == 0 && !hero.isDead(); });
  });

  tour.tapWidget("pause_button");
  tour.stop("paused", "点击继续");
  tour.tapWidget("pausing_image");
  // The fingers move apart, from 100 units to 200, which enlarges the field.
  tour.pinch({430, 320}, {380, 320}, {530, 320}, {580, 320});
  tour.snapshot("zoomed");
  // Two taps on the same spot bring the field back to scale 1.
  tour.tap({480, 500});
  tour.tap({480, 500});
  tour.require(fight.zoomNode()->scaleX() == 1, "a second tap to show the whole field");
  tour.tapWidget("1s_button");
  // The button is there before it can be used, so its brightness is what is waited for.
  catchMoment(tour, "skippable", 0, [&] { return tour.named("skip_button")->isBright(); });
  tour.tapWidget("skip_button");
  tour.await<FightResultLayer>();
  tour.advance(4);
  tour.snapshot("result");
  dismissResult(tour);
  tour.await<TollGate1>();
}

// The fight layer is itself the PlacementFightLayer, so finding it is not enough; isPlacing tells
// when the panel is out. It returns only after the slide, so that the hero items can be dragged.
PlacementFightLayer& awaitPanel(Tour& tour) {
  const auto placing = [&] {
    return tour.find<PlacementFightLayer>() && tour.find<PlacementFightLayer>()->isPlacing();
  };
  hurryUntil(tour, placing, "the panel of reinforcements");
  tour.advance(kSlideSeconds);
  return tour.await<PlacementFightLayer>();
}

// Takes the first hero item found, so the panel must be open and hold at least one hero.
void sendIn(Tour& tour, Point cell) { tour.drag(tour.find<HeroItemNode>()->worldBox().center(), cell); }

void walkStarFight(Tour& tour) {
  TollGate3& lineUp = openRiverStage(tour);
  tour.drag(tour.awaitText("大贤良师").worldBox().center(), lineUp.slot(2)->worldBox().center());
  tour.advance(0.6);
  tour.tapRow(TollGate3::kRowFight);
  tour.runUntil([&] { return tour.find<StarFightLayer>(); }, "the battlefield");

  const FightLayer& fight = awaitPanel(tour);
  tour.advance(0.5);
  tour.snapshot("banner");
  tour.advance(kBannerSeconds);
  // Counted before anyone is sent in. Moving the reinforcement to another cell must not add a
  // second unit, and the count is compared once the next round has been started.
  const size_t units = fight.heroesByIndex().size();
  sendIn(tour, kFreeCell);
  tour.drag(kFreeCell, kOtherFreeCell);
  tour.stop("placed", "继续战斗");
  // Pausing has to work in the middle of placing too, and must leave the reinforcement where it
  // was put.
  tour.tapWidget("pause_button");
  tour.stop("paused", "点击继续");
  tour.tapWidget("pausing_image");
  tour.tapRow(PlacementFightLayer::kNextRoundButton);
  tour.require(fight.heroesByIndex().size() == units + 1, "the reinforcement to join");

  tour.tapRow(StarFightLayer::kAutoButton);
  tour.tapWidget("1s_button");
  tour.advance(1);
  tour.snapshot("automatic");
  tour.settle();
  // Either sign will do, as the layer may be gone by the time a step ends and the words of victory
  // no longer seen.
  hurryUntil(
      tour, [&] { return !tour.find<StarFightLayer>() || tour.withText("我军大胜"); }, "the victory");
  tour.await<FightResultLayer>();
  tour.advance(1);
  tour.snapshot("won");
  dismissResult(tour);
  tour.stop<AddFriendLayer>("friend-offer");
  tour.tapWidget("add_button");
  tour.await<TollGate1>();
}

void walkSelfFight(Tour& tour) {
  tour.enterGame();
  excuseFloatingTexts(tour);
  self_fight(kSelfFight);
  tour.runUntil([&] { return tour.find<SelfFightLayer>(); }, "the battlefield");
  awaitPanel(tour);
  sendIn(tour, kFreeCell);
  tour.stop("placed", "继续战斗");
  tour.tapWidget("1s_button");
  hurryUntil(
      tour,
      [&] {
        // Whenever the panel comes out again, the round goes on without a further hero.
        // SelfFightLayer stays in place until the result is dismissed, so it can be asked at every
        // step.
        if (tour.find<SelfFightLayer>()->isPlacing()) {
          awaitPanel(tour);
          tour.tapRow(PlacementFightLayer::kNextRoundButton);
        }
        return tour.find<FightResultLayer>();
      },
      "the result");
  dismissResult(tour);
  tour.awaitGone<SelfFightLayer>();
}

void walkOpening(Tour& tour) {
  // Set before booting, so that the login screen already meets a player who is new.
  tour.options().veteran = tour.options().accounts = false;
  tour.bootToLogin();
  excuseFloatingTexts(tour);
  tour.tapText("进入游戏");
  // How many speeches each fight has.
  for (int number = 1; int speeches : {1, 2, 1}) {
    // The number is raised here, so for the rest of the round it is one ahead of the name: during
    // fight1 it is 2.
    const std::string fight = "fight" + std::to_string(number++);
    tour.await<StoryLayer>();
    tour.advance(3);
    tour.snapshot(fight + "-story");
    tour.tapText("跳过");
    tour.await<FightLayer>();
    for (int speech = 1; speech <= speeches; ++speech) {
      catchMoment(tour, fight + "-speech" + std::to_string(speech), 2.2,
                  [&] { return tour.find<ShowText>(); });
      // The speech has to go first, or the next round of the loop would take the same one for the
      // second speech.
      hurryUntil(
          tour, [&] { return !tour.find<ShowText>(); }, "the end of the speech");
    }
    // Number 2 means the first fight here, and the barrage is looked for after its only speech.
    if (number == 2) catchMoment(tour, "barrage", 2.2, [&] { return tour.find<Barrage>(); });
    // The story that ends this fight is the one the next round awaits; after the third fight it is
    // the awakening pictured below.
    hurryUntil(
        tour, [&] { return tour.find<StoryLayer>(); }, "the end of the fight");
  }
  tour.advance(2);
  tour.snapshot("awake");
  tour.tapText("跳过");
  tour.stop<NameLayer>("naming");
  tour.choose("随机");
  tour.choose("踏入乱世");
  tour.await<MainLayer>();
}

void walkEditors(Tour& tour) {
  tour.enterGame();
  excuseFloatingTexts(tour);
  // The menu is pushed over the running game, so the last Back of this walk returns to the main
  // screen.
  engine::director().push(EditorsLayer::scene());
  tour.stop<EditorsLayer>("menu");

  // Picks the first buff that has a description, so the walk does not depend on a fixed id.
  const auto loops = [](const buffRecord& buff) { return !buff.description.empty(); };
  tour.choose("BuffTestLayer");
  // The tap gives the text field the focus before anything is typed.
  tour.tap({620, 280});
  tour.type("0x" + std::to_string(std::ranges::find_if(GetTable().buff, loops)->id));
  tour.choose("Play Buff Animate");
  tour.snapshot("buff");
  tour.require(tour.find<Hero>()->buffIds().size() == 1, "the unit to carry the buff");
  tour.choose("Remove All Buff");
  tour.require(tour.find<Hero>()->buffIds().empty(), "the buff to go");
  tour.choose("play skill Animate");
  tour.snapshot("card");
  tour.advance(1.5);
  tour.choose("Back");

  tour.choose("SkillEditorLayer");
  tour.tap({864, 310});
  tour.choose("Play");
  tour.advance(1);
  tour.snapshot("mask");
  tour.advance(2);
  tour.choose("Zoom");
  tour.choose("Play");
  tour.snapshot("zoom");
  tour.choose("Back");

  tour.choose("FightDataLayer");
  tour.stop<FightDataLayer>("fight-data");
  tour.choose("Back");
  // The first Back leaves the fight data for the menu, this one leaves the menu itself.
  tour.choose("Back");
  tour.await<MainLayer>();
}

const EnlistLeg fight{{"fight", walkFight}};
const EnlistLeg starFight{{"fight-star", walkStarFight}};
const EnlistLeg selfFight{{"fight-self", walkSelfFight}};
const EnlistLeg opening{{"fight-opening", walkOpening}};
const EnlistLeg editors{{"fight-editors", walkEditors}};

}  // namespace
}  // namespace desktop

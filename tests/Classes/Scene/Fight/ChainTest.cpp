// What comes before and after a fight, and the fights that stop between their rounds.
#include <gmock/gmock.h>

#include "Classes/Bridge/HostCalls.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Activity.h"
#include "Classes/Core/Hooks/Campaign.h"
#include "Classes/Core/Hooks/Mission.h"
#include "Classes/Core/SettingKeys.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Dialogs/MessageBoxLayer.h"
#include "Classes/Layers/Common/Items/HeroItemNode.h"
#include "Classes/Layers/Guide/StoryLayer.h"
#include "Classes/Layers/Guide/YindaoLayer.h"
#include "Classes/Rules/FixedIds.h"
#include "Classes/Scene/Fight/AddFriendLayer.h"
#include "Classes/Scene/Fight/EnterFight.h"
#include "Classes/Scene/Fight/FightResultLayer.h"
#include "Classes/Scene/Fight/LevelUpLayer.h"
#include "Classes/Scene/Fight/PlacementFightLayer.h"
#include "Classes/Scene/Fight/StarFightLayer.h"
#include "engine/base/Files.h"
#include "engine/base/Settings.h"
#include "engine/ui/Widget.h"
#include "tests/Classes/Scene/Fight/FightGame.h"

namespace game {
namespace {

using namespace testing;
using engine::director;
using engine::Point;

// Starting a chain runs its first step at once, so "ab" adds a and "xyz" adds x. The next of a
// then belongs to a dropped chain and does nothing, the first call of the next of x adds y, and
// the repeated calls add nothing, which leaves axy.
TEST(FightSteps, ANextOfAnOldChainOrOneUsedBeforeMovesNothing) {
  std::string ran;
  std::vector<NextFightStep> nexts;
  const auto startChain = [&](std::string_view names) {
    clearPendingFightCallbacks();
    for (char name : names) {
      // The name is copied, since the loop variable is gone when a later step runs; ran and nexts
      // are held by reference and must outlive the chain.
      addPendingFightCallback([&, name](const NextFightStep& next) {
        ran += name;
        nexts.push_back(next);
      });
    }
    runPendingFightCallbacks();
  };
  startChain("ab");
  startChain("xyz");
  // Each next is called through a copy: a step that runs pushes its own next into the vector,
  // which may move the elements while one of them is being called.
  for (int called : {0, 1, 1, 0}) NextFightStep(nexts.at(called))();
  EXPECT_EQ(ran, "axy");
  // The step z still waits and refers to the locals of this test, so it must go before they do.
  clearPendingFightCallbacks();
}

// Fixture in which the hooks for map, stage, mission and sign-in award take the place of the real
// screens and only write a name into seen. clickThrough adds the names of the other screens, so
// that seen becomes one list in order of appearance.
struct Chain : Test {
  explicit Chain(std::initializer_list<std::string_view> commands = {}) : game(commands) {
    engine::settings().setInteger(setting::kFightSpeed, 3);
    hook::createCampaignScene = [this] { return arriveAt("map"); };
    hook::createStageScene = [this](int stage) { return arriveAt("stage " + std::to_string(stage)); };
    hook::showMissionComplete = [this](int id) { seen.push_back("mission " + std::to_string(id)); };
    hook::createSignInAward = [this] {
      seen.push_back("sign-in award");
      return engine::Node::create();
    };
    // Only where a test wants it.
    game.peer().command("flag 303 0");
    game.settle();
  }
  engine::Ref<engine::Scene> arriveAt(std::string place) {
    seen.push_back(std::move(place));
    return engine::Scene::create();
  }

  // Notes and dismisses whatever comes, until nothing has come for a while.
  void clickThrough() {
    // Thirty steps of 0.1, about 3 seconds, in which no screen is handled end the loop, so the gap
    // between two screens must stay shorter than that.
    for (int quiet = 0; quiet < 30; ++quiet) {
      game.step(0.1);
      // Pictures load in real time while the steps are simulated; without this wait the quiet
      // steps could run out behind a loading screen.
      engine::pictures().waitForWorker();
      // Taken after the step, so a name that a hook adds during the step does not restart the
      // quiet count. Only a screen handled below does.
      const size_t before = seen.size();
      // The fight is looked for last, so that one still lying beneath a later screen is not noted
      // a second time.
      if (auto* story = game.find<StoryLayer>()) {
        seen.push_back("story");
        story->SkipClick();
      } else if (game.find<AddFriendLayer>()) {
        seen.push_back("offer");
        game.tapWidget("add_button");
      } else if (game.find<LevelUpLayer>()) {
        dismiss<LevelUpLayer>("level");
      } else if (game.find<FightResultLayer>()) {
        dismiss<FightResultLayer>("result");
      } else if (auto* fight = game.find<FightLayer>()) {
        seen.push_back("fight");
        fight->completeFight();
      }
      if (seen.size() > before) quiet = 0;
    }
  }
  // Taps the ok button, or the corner at (5, 5) when there is none, until no Screen is found. The
  // tap sits in the condition and is therefore repeated before each step, so one that comes too
  // early does no harm.
  template <class Screen>
  void dismiss(const char* name) {
    seen.push_back(name);
    game.hurryUntil([&] {
      const engine::Node* ok = game.named("ok_button");
      game.tap(ok ? ok->worldBox().center() : Point(5, 5));
      return !game.find<Screen>();
    });
  }

  // The record has no units and no rounds, so there is nothing to play and only the result type
  // matters.
  static FubenResult outcome(int resultType) {
    return FightGame::recordOf("FightId: 1 RoundList {} ResultType: " + std::to_string(resultType));
  }

  // It has a story before and after, and the scenario's lord has not cleared it.
  static constexpr int kNewStage = 17;
  FightGame game;
  std::vector<std::string> seen;
};

TEST_F(Chain, AFirstWinBringsEverythingInItsOrder) {
  FubenResult won = outcome(kFightWon);
  ItemPair& experience = *won.mutable_award()->add_itemlist();
  experience.set_type(PDT_EXPERIENCE);
  // As much experience as the attribute's maximum, so that the award brings the level screen.
  experience.set_count(GetPlayer()->GetMaxAttribute(PDT_EXPERIENCE));
  FriendInfo stranger;
  stranger.mutable_info()->set_name("孙伯符");
  EnterFight(kNewStage, &won, &stranger, false);
  // Award, flag and pop-up are all booked before a single step has been played, yet their screens
  // may come only after the map.
  GetPlayer()->Do_Award(&won.award());
  GetPlayer()->SetExFlag(ex_flag::kSignInAwardDue, true);
  global().queuePopUp(PopUpKind::MissionComplete, 5);
  clickThrough();
  game.settle();

  EXPECT_THAT(seen, ElementsAre("story", "fight", "result", "offer", "map", "sign-in award", "story", "level",
                                "mission 5"));
  EXPECT_THAT(game.peer().requests("SendFriendRequestByName"), SizeIs(1));
}

TEST_F(Chain, LeavingAFightHalfwayEndsItForThePopUpsToo) {
  const FubenResult lost = outcome(kFightLost);
  EnterFight(1, &lost, nullptr, false);
  global().queuePopUp(PopUpKind::MissionComplete, 5);
  // clickThrough would dismiss the result. This loop ends with that screen still open, where the
  // queued mission must not have shown itself.
  game.hurryUntil([&] {
    if (auto* fight = game.find<FightLayer>()) fight->completeFight();
    return game.find<FightResultLayer>();
  });
  EXPECT_THAT(seen, IsEmpty());
  // The scene is replaced without dismissing the result, and that alone has to release the pop-up
  // within 0.2 seconds.
  director().replace(engine::Scene::create());
  game.advance(0.2);
  EXPECT_THAT(seen, ElementsAre("mission 5"));
}

// The opening story comes before the outcome matters, so it stays in the list.
TEST_F(Chain, ADefeatBesideAFriendBringsNeitherOfferNorClosingStory) {
  const FubenResult lost = outcome(kFightLost);
  ASSERT_TRUE(GetPlayer()->GetFriend(0));
  EnterFight(kNewStage, &lost, GetPlayer()->GetFriend(0), false);
  clickThrough();
  EXPECT_THAT(seen, ElementsAre("story", "fight", "result", "map"));
}

TEST_F(Chain, AMissionLeadsBackToItsStageUntilThatIsWonOftenEnough) {
  // Picks the first mission that leads to a stage from 1 to 10. The table must hold one, since the
  // result of the search is used unchecked.
  const auto leadsToStage = [](const missionRecord& row) {
    return row.id >= 1 && row.jumpTarget >= 1 && row.jumpTarget <= 10;
  };
  const missionRecord& mission = *std::ranges::find_if(GetTable().mission, leadsToStage);
  // Set once, on the scene that runs before the first fight; the later fights need what is left of
  // the count to be carried over to the scenes that follow.
  director().running()->setAttribute("missionId", mission.id);
  director().running()->setAttribute("missionTimes", 2);
  const std::string stage = "stage " + std::to_string(mission.jumpTarget);
  // Two wins are asked for. The first leaves one and leads to the stage, the defeat counts for
  // nothing and leads there again, and the second win leads to the map.
  for (const auto& [resultType, place] :
       {std::pair{kFightWon, stage}, {kFightLost, stage}, {kFightWon, "map"}}) {
    const FubenResult result = outcome(resultType);
    EnterFight(mission.jumpTarget, &result, nullptr, false);
    clickThrough();
    // The list keeps growing over the three fights, so only its last entry belongs to this one.
    EXPECT_EQ(seen.back(), place);
  }
}

TEST_F(Chain, FightsOverASceneGiveItBack) {
  const engine::Scene* home = director().running();
  const FubenResult fought = FightGame::computed(1, 1), walkOver = FightGame::computed(900, 1);
  // PkEnterFight ends with a result, and for the walkover shows nothing else. A watched fight has
  // no result, and ActiveEnterFight leaves the way back to its callback, which pops the scene
  // itself.
  const std::pair<std::function<void()>, std::vector<std::string>> cases[] = {
      {[&] { PkEnterFight(&fought); }, {"fight", "result"}},
      {[&] { PkEnterFight(&walkOver); }, {"result"}},
      {[&] { WatchEnterFight(&fought); }, {"fight"}},
      {[&] { ActiveEnterFight(&fought, [] { director().pop(); }); }, {"fight"}}};
  for (const auto& [enter, screens] : cases) {
    enter();
    clickThrough();
    EXPECT_EQ(std::exchange(seen, {}), screens);
    // The very same scene object must run again, so a fight has to be put over it and not in its
    // place.
    EXPECT_EQ(director().running(), home);
  }
}

TEST_F(Chain, AReplayOfTheOwnDefenceCallsTheAttackerTheEnemy) {
  const FubenResult attack = FightGame::recordOf("FightId: 1 RoundList { ActionList2 { HeroID: 0 } }");
  // The record is the same both times; only the flag decides which banner announces its
  // ActionList2.
  for (const auto& [ownDefence, banner] : {std::pair{false, "ui/layers/FightLayer/player_round.png"},
                                           {true, "ui/layers/FightLayer/enemy_round.png"}}) {
    WatchEnterFight(&attack, ownDefence);
    // The reference keeps the picture alive while the lambda compares bare pointers, which needs
    // the cache to give the sprite this same object.
    const engine::Ref<engine::Picture> wanted = engine::pictures().get(banner);
    // This wait is the check itself, as it fails the test when the banner does not come.
    game.hurryUntil([&, wanted = wanted.get()] {
      const FightLayer* fight = game.find<FightLayer>();
      return fight && std::ranges::any_of(fight->children(), [&](engine::Node* node) {
               const auto* sprite = engine::as<engine::Sprite>(node);
               return sprite && sprite->picture() == wanted;
             });
    });
    clickThrough();
  }
}

// The stage has both stories, but the last argument makes this a boss fight: neither is told, and
// the way leads to the activity hook instead of the map.
TEST_F(Chain, ABossFightEndsAtTheBossAndTellsNoStageStory) {
  hook::expandActivity = [this](engine::Node&, int) { seen.push_back("boss"); };
  const FubenResult won = outcome(kFightWon);
  EnterFight(kNewStage, &won, nullptr, true);
  clickThrough();
  EXPECT_THAT(seen, ElementsAre("fight", "result", "boss"));
}

TEST_F(Chain, TheOpeningWaitsForItsFilm) {
  // It is not handed to anything; being alive is enough for playVideo to reach it, so it has to
  // exist before the fight is entered.
  struct Cinema : HostCalls {
    void playVideo(const std::string& path, bool) override { films.push_back(path); }
    std::vector<std::string> films;
  } cinema;
  // The film is written into the writable folder, which must be among the search paths for the
  // file to be found.
  auto folders = engine::files().searchPaths();
  folders.push_back(engine::files().writableFolder());
  engine::files().setSearchPaths(folders);
  engine::files().makeFolder("iphone/video");
  engine::files().write(TableHelper::VideoPath(1), "film");

  FirstLoginEnterFight();
  game.hurryUntil([&] { return !cinema.films.empty(); });
  // Gives the story about 3 seconds to come too early, and would note it if it did.
  clickThrough();
  EXPECT_THAT(seen, IsEmpty());
  global().HandleVideoPlayFinished();
  game.await<StoryLayer>();
  EXPECT_THAT(cinema.films, SizeIs(1));
}

// Fixture for fights in which the player places heroes between the rounds. A test goes through
// enter, awaitPanel and dragIn, or through playToTheEnd, which leaves the fighting to the auto
// button.
struct StarFight : Chain {
  static constexpr int kStage = 12;
  static constexpr Point kCells[] = {{800, 544}, {864, 480}, {864, 160}};

  StarFightLayer& enter(int stage = kStage) {
    star_fight(stage, nullptr, 0);
    game.hurryUntil([&] { return game.find<StarFightLayer>(); });
    return *game.find<StarFightLayer>();
  }
  void awaitPanel(const StarFightLayer& fight) {
    game.hurryUntil([&] { return fight.isPlacing(); });
    game.advance(0.6);
  }
  // The panel's heroes, from the left.
  std::vector<HeroItemNode*> offered() {
    std::vector<HeroItemNode*> heroes;
    // The heroes are siblings of the button, and their order among the children is taken for their
    // order on the panel.
    for (engine::Node* node : game.withRow(PlacementFightLayer::kNextRoundButton)->parent()->children()) {
      if (auto* hero = engine::as<HeroItemNode>(node)) heroes.push_back(hero);
    }
    return heroes;
  }
  void dragIn(int hero, Point cell) { game.drag(offered().at(hero)->worldBox().center(), cell); }
  // Stops at the words of victory, before the result screen, so that a test can still act or
  // measure between the two.
  void playToTheEnd() {
    enter();
    game.tapRow(StarFightLayer::kAutoButton);
    game.hurryUntil([&] { return game.withText("我军大胜"); });
  }
};

TEST_F(StarFight, ReinforcementsComeWithinThePointsAndOnlyOnMarkedCells) {
  const StarFightLayer& fight = enter();
  awaitPanel(fight);
  const size_t units = fight.heroesByIndex().size();
  // Of two cards of one hero only the better is offered, and the best of all comes first.
  std::vector<int> ids;
  for (const HeroItemNode* hero : offered()) ids.push_back(tableIdOf(*hero->getItem()));
  EXPECT_EQ(ids.front(), 10012);
  EXPECT_EQ(std::ranges::count(ids, 10012), 1);

  // Hero 0 is dropped off the marked cells, then on one, then moved to another, and ends on
  // kCells[1]. Hero 2 takes kCells[2] and gives it up to hero 1. None of this brings a toast.
  dragIn(0, {300, 400});
  dragIn(0, kCells[0]);
  dragIn(0, kCells[1]);
  dragIn(2, kCells[2]);
  dragIn(1, kCells[2]);
  EXPECT_THAT(game.takeToasts(), IsEmpty());
  // kCells[0] is free again, so it is the points that refuse hero 2 now.
  dragIn(2, kCells[0]);
  EXPECT_THAT(game.takeToasts(), SizeIs(1));
  // Dragging a hero must not drag the field along.
  EXPECT_EQ(fight.zoomNode()->position(), Point());

  engine::Node& go = *game.withRow(PlacementFightLayer::kNextRoundButton);
  game.tapNode(&go);
  // The second tap must not place them again: the count grows by two, not four.
  game.tapNode(&go);
  ASSERT_EQ(fight.heroesByIndex().size(), units + 2);
  EXPECT_EQ(fight.unit(units)->getHeroDataId(), ids[0]);
  EXPECT_TRUE(fight.unit(units)->worldBox().contains(kCells[1]));
  EXPECT_EQ(fight.unit(units + 1)->getHeroDataId(), ids[1]);
}

TEST_F(StarFight, OnlyTheFingerThatDragsAHeroPlacesHim) {
  const StarFightLayer& fight = enter();
  awaitPanel(fight);
  const size_t units = fight.heroesByIndex().size();
  game.press(offered().at(0)->worldBox().center(), 0);
  game.move({600, 300}, 0);
  // A second finger touches and leaves another marked cell while the first holds the hero. If its
  // lift ended the drag, he would not stand on kCells[1] afterwards.
  game.press(kCells[2], 1);
  game.lift(1);
  game.move(kCells[1], 0);
  game.lift(0);
  game.tapRow(PlacementFightLayer::kNextRoundButton);
  ASSERT_EQ(fight.heroesByIndex().size(), units + 1);
  EXPECT_TRUE(fight.unit(units)->worldBox().contains(kCells[1]));
}

TEST_F(StarFight, WordsAndNumbersDoNotGrowWithTheField) {
  StarFightLayer& fight = enter();
  awaitPanel(fight);
  dragIn(0, kCells[1]);
  // Rounded to whole units so that tiny float differences do not count; children that are no
  // heroes or have no name label are left out.
  const auto nameHeights = [&] {
    std::vector<int> heights;
    for (engine::Node* node : fight.battlefieldNode()->children())
      if (const engine::Node* name = engine::as<Hero>(node) ? node->child(Hero::kNameTag) : nullptr)
        heights.push_back(std::lround(name->worldBox().height));
    return heights;
  };
  game.step();
  const std::vector<int> before = nameHeights();
  fight.scaleContainer(kCells[1], 3, false);
  game.step();
  EXPECT_EQ(nameHeights(), before);

  fight.unit(0)->playChangeHp({-30});
  const auto& field = fight.battlefieldNode()->children();
  const auto number =
      std::ranges::find_if(field, [](engine::Node* node) { return engine::as<engine::GlyphLabel>(node); });
  ASSERT_NE(number, field.end());
  // On a field three times as large the label keeps its own height, so its scale has to undo that
  // of the field.
  EXPECT_NEAR((*number)->worldBox().height, (*number)->size().height, 1);
}

TEST_F(StarFight, TheGuideLendsAHeroAndLeadsThroughHisPlacing) {
  constexpr int kFirstStage = 0, kLentHero = 10005;
  for (int star : {1, 2}) GetPlayer()->SetExFlag(GetTable().stage.row(kFirstStage).starFlag[star], false);
  // A lone hero does not win in one round.
  while (GetPlayer()->GetBagItemsCount(HEROUSED) > 1) GetPlayer()->DeleteBagItem(HEROUSED, 1);
  const StarFightLayer& fight = enter(kFirstStage);
  game.hurryUntil([&] { return game.find<YindaoLayer>(); });
  EXPECT_FALSE(game.withRow(StarFightLayer::kAutoButton));
  ASSERT_THAT(offered(), SizeIs(1));
  // The first step only explains, and ends with its button.
  game.advance(0.5);
  game.tapNode(findShown(game.find<YindaoLayer>(),
                         [](engine::Node& node) { return engine::as<engine::Button>(&node) != nullptr; }));
  game.advance(0.5);
  dragIn(0, kCells[1]);
  game.advance(0.5);
  game.tapRow(PlacementFightLayer::kNextRoundButton);
  game.advance(0.5);
  EXPECT_FALSE(game.find<YindaoLayer>());
  // The units are ordered by index and a new one comes last, so this is the hero just placed.
  EXPECT_EQ(fight.heroesByIndex().rbegin()->second->getHeroDataId(), kLentHero);
}

TEST_F(StarFight, AWinIsBookedAsTheServerBooksItAndLetsWaitingPopUpsCome) {
  // Turns the sign-in award back on, which the fixture has switched off at the peer.
  game.peer().command("flag 303");
  playToTheEnd();
  global().queuePopUp(PopUpKind::MissionComplete, 5);
  game.settle();
  game.await<FightResultLayer>();
  clickThrough();
  game.settle();
  EXPECT_THAT(seen, IsSupersetOf({"result", "map", "sign-in award", "mission 5"}));
  EXPECT_THAT(game.peer().requests("Client_DoFuben"), SizeIs(1));
  EXPECT_EQ(game.differences(), "");
}

TEST_F(StarFight, TheResultShowsEveryStarOfTheStage) {
  const auto& flags = GetTable().stage.row(kStage).starFlag;
  GetPlayer()->SetExFlag(flags[1], false);
  GetPlayer()->SetExFlag(flags[2], true);
  playToTheEnd();
  game.await<FightAwardLayer>();
  const size_t stars = game.named("stars_paneltitle_label_relativePosition")->children().size();
  // flags[2] was won before and flags[1] may be won by this very fight, so it is read afterwards:
  // three stars with it, two without.
  EXPECT_EQ(stars, GetPlayer()->hasExFlag(flags[1]) ? 3u : 2u);
}

TEST_F(StarFight, ARefusedVictoryIsNotCelebratedAndCostsNothing) {
  game.peer().command("refuse Client_DoFuben ERR_FUBEN_COUNT_MAX");
  playToTheEnd();
  game.await<MessageBoxLayer>();
  EXPECT_FALSE(game.find<FightResultLayer>());
  EXPECT_THAT(seen, IsEmpty());
  // The tap closes the message, after which the way leads to the map without a result.
  game.tap({480, 320});
  game.settle();
  EXPECT_THAT(seen, ElementsAre("map"));
  EXPECT_EQ(game.differences(), "");
}

TEST_F(StarFight, AnAwardThatComesAfterTheResultIsBookedAndListedAllTheSame) {
  // The result waits about 5 seconds for a report, as the test of the lost report measures; the 4
  // that are added there make 9, which is past the delay of 8.
  game.peer().command("delay Client_DoFuben 8");
  playToTheEnd();
  game.hurryUntil([&] { return game.find<FightResultLayer>(); });
  game.advance(4);
  game.settle();
  EXPECT_EQ(game.differences(), "");
  EXPECT_TRUE(game.find<engine::GlyphLabel>());
}

TEST_F(StarFight, APauseInTheLastMomentDoesNotHoldTheResultBack) {
  game.peer().command("drop Client_DoFuben");
  FightLayer& fight = enter();
  game.tapRow(StarFightLayer::kAutoButton);
  game.hurryUntil([&] { return game.withText("我军大胜"); });
  // The pause falls between the words of victory and the result. With the report dropped, the wait
  // of about 5 seconds must run on regardless to end below 6.
  fight.setPaused(true);
  EXPECT_LT(game.hurryUntil([&] { return game.find<FightResultLayer>(); }), 6);
}

TEST_F(StarFight, ALostReportHoldsTheResultUpOnlyForAWhile) {
  game.peer().command("drop Client_DoFuben");
  playToTheEnd();
  EXPECT_GT(global().waitingCount(), 0);
  // hurryUntil gives the simulated seconds it took, in steps of 0.1, so the tolerance is three
  // steps.
  EXPECT_NEAR(game.hurryUntil([&] { return game.find<FightResultLayer>(); }), 5, 0.3);
  game.advance(10);
  // The count must fall back to 0 although no reply ever comes.
  EXPECT_EQ(global().waitingCount(), 0);
  EXPECT_TRUE(game.withText("未收到回报，战利品请到背包查看"));
}

}  // namespace
}  // namespace game

/*
 * Plays fight records through the battlefield layer and checks that what is shown agrees with
 * them, whether they were computed by a simulation, written by hand as text or damaged on purpose.
 * A typical test builds a record, hands it to FightGame::play, which sets the count of completions
 * to 0, drives the time by hand and then looks at units, sounds or children of the field. The
 * speed is a stored setting, which the tests write before they play. Further tests work the speed,
 * pause and skip buttons and the zooming and dragging of the field.
 */
#include <gmock/gmock.h>

#include <cstdlib>
#include <random>

#include "Classes/Core/SettingKeys.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Object/Unit/BuildNode.h"
#include "Classes/Scene/Fight/EnterFight.h"
#include "engine/base/Files.h"
#include "engine/base/Settings.h"
#include "engine/test/NodeSearch.h"
#include "engine/ui/Widget.h"
#include "tests/Classes/Scene/Fight/FightGame.h"

namespace game {
namespace {

using namespace testing;
using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

// Fights 800 to 899 are computed with an empty lineup instead of the player's: 850 / 100 * 100 is
// 800 in whole numbers.
constexpr int kOwnSideOfFightsFrom = 800;
// Numbers and labels outlast the last blow by this much.
constexpr double kAfterglow = 4;

// Guan Yu against Zhang Fei, on the plain.
const std::string kDuel = R"(FightId: 900 ResultType: 1
  HeroList { HeroID: 0 DataID: 10002 Row: 4 Col: 8 HP: 500 HPMax: 500 Owner: Player }
  HeroList { HeroID: 1 DataID: 2006 Row: 4 Col: 7 HP: 300 HPMax: 300 Owner: Enemy } )";

void setSpeed(int speed) { engine::settings().setInteger(setting::kFightSpeed, speed); }

// The ground, the mask and the living units, each with no more than its own parts and the loops of its buffs.
void expectTidy(const FightLayer& fight) {
  // Call this only after the afterglow, since numbers and labels that still float would count as
  // children of the field.
  const engine::Node& field = *fight.battlefieldNode();
  const auto& units = fight.heroesByIndex();
  const auto onField = std::ranges::count_if(units, [](const auto& unit) { return unit.second->parent(); });
  EXPECT_EQ(field.children().size(), 2 + onField);
  // A field still shaking or zooming would miss the centre or the scale of 1.
  EXPECT_NEAR(field.position().distanceTo(engine::kDesignSize.center()), 0, 0.05);
  EXPECT_EQ(field.anchor(), engine::Point(0.5, 0.5));
  EXPECT_EQ(field.scaleX(), 1);
  // The zoom node and the line of text.
  EXPECT_EQ(fight.children().size(), 2);
  for (const auto& [index, unit] : units) {
    // A unit on water has one part more. The bound below is then, with two buffs, 3 + 1 + 2 = 6
    // children.
    const size_t boat = unit->getCurrAreaConfig().name == "水面";
    EXPECT_LE(unit->children().size(), 3 + boat + unit->buffIds().size()) << unit->getTestLog();
  }
}

TEST(Playback, EveryBattlefieldEndsAsItsSimulationDid) {
  FightGame game;
  for (const fightRecord& row : GetTable().fight) {
    SCOPED_TRACE(row.id);
    // The row's id is the seed, so each fight runs the same way every time and a failing one can
    // be repeated by its id.
    MyRandom::getInstance(row.id);
    Fight_PVE simulation(row.id, 0,
                         row.id / 100 * 100 == kOwnSideOfFightsFrom ? Lineup() : GetPlayer()->lineup());
    // Spreads the fights over the speeds 1 to 3; row 5, for instance, plays at 3.
    setSpeed(1 + row.id % 3);
    const FightLayer& fight = game.play(fightReply(simulation, kAllStars));
    game.playOut();
    // The completion is awaited first, and this extra time would also reveal a second one.
    game.advance(kAfterglow);

    EXPECT_EQ(game.completions, 1);
    EXPECT_EQ(game.won, simulation.won());
    for (HeroFight* computed : simulation.heroes) {
      const Hero& shown = *fight.unit(computed->heroIndex);
      EXPECT_EQ(shown.hp(), computed->GetDataValue(HP)) << shown.getTestLog();
      EXPECT_EQ(shown.isDead(), computed->dead) << shown.getTestLog();
      // The place and visibility of the fallen are not compared.
      if (computed->dead) continue;
      EXPECT_TRUE(shown.isVisible());
      EXPECT_EQ(shown.position().x, shown.convertRowColToPoint(computed->pos.row, computed->pos.col).x);
    }
    expectTidy(fight);
  }
  EXPECT_THAT(game.warnings(), IsEmpty());
}

TEST(Playback, ASkipAtAnyMomentCompletesOnceAndEndsAllMotionAndMarching) {
  FightGame game;
  const FubenResult result = FightGame::computed(13, 3, 4);
  setSpeed(3);
  game.play(result);
  // The first run is played to its end only to learn how long the record takes at this speed.
  const double length = game.playOut();

  std::mt19937 random(1);
  // The start, one second and a moment just before the end are fixed, and random ones fill the
  // list up to twelve. The 0.3 held back keeps the skip ahead of the natural end, and the fixed
  // seed keeps the moments the same in every run.
  std::vector<double> moments{0, 1, length - 0.3};
  while (moments.size() < 12) moments.push_back(std::uniform_real_distribution(0.0, length - 0.3)(random));
  for (double moment : moments) {
    SCOPED_TRACE(moment);
    game.sounds().clear();
    const FightLayer& fight = game.play(result);
    for (double passed = 0.1; passed < moment; passed += 0.1) game.step(0.1);
    game.tapNode(game.named("skip_button"));
    // The second tap must not complete the fight again.
    game.tapNode(game.named("skip_button"));
    EXPECT_EQ(game.completions, 1);

    game.advance(kAfterglow);
    EXPECT_EQ(game.completions, 1);
    EXPECT_FALSE(fight.hasActions());
    using Request = engine::SoundRequest;
    const auto isMarch = [](const Request& heard) { return heard.kind == Request::Effect && heard.loop; };
    // A march is a looping effect, so each one started needs a stop. There may be more stops than
    // loops, but not fewer.
    EXPECT_LE(std::ranges::count_if(game.sounds(), isMarch),
              std::ranges::count(game.sounds(), Request::StopEffect, &Request::kind));
  }
}

TEST(Playback, TheAttackedSeesHisOwnUnitInGreenAndTheOtherInRed) {
  FightGame game;
  FightLayer& fight = game.play(FightGame::recordOf(kDuel));
  // Unit 0 belongs to the Player and unit 1 to the Enemy. For the defender the sides are
  // exchanged, so unit 1 is his own and turns green.
  fight.watchAsDefender();
  const auto nameColor = [&](int unit) { return fight.unit(unit)->child(Hero::kNameTag)->color(); };
  EXPECT_EQ(nameColor(0), engine::Color(255, 0, 0));
  EXPECT_EQ(nameColor(1), engine::Color(0, 255, 0));
}

TEST(Playback, AFieldThatShakesUncoversOnlyMoreGround) {
  FightGame game;
  const FightLayer& fight = game.play(FightGame::recordOf(kDuel));
  // Moves the field up by 12, as a shake would. Some child of the zoom node must still fill the
  // screen exactly, which means a ground that does not move with the field.
  fight.battlefieldNode()->setPosition(fight.battlefieldNode()->position() + engine::Point(0, 12));
  EXPECT_TRUE(std::ranges::any_of(fight.zoomNode()->children(), [](const auto& ground) {
    return ground->worldBox() == engine::Rect({}, engine::kDesignSize);
  }));
}

TEST(Playback, AMarchSoundsOnceACell) {
  FightGame game;
  const FubenResult result = FightGame::computed(13, 3, 4);
  // Counts the cells of all moves in the three action lists of each round, to be compared with the
  // looping effects heard.
  int cells = 0;
  for (const Round& round : result.fightreturn().roundlist())
    for (const auto* turns : {&round.actionlist1(), &round.actionlist2(), &round.actionlist3()})
      for (const HeroAction& turn : *turns) cells += turn.movelist_size();
  game.play(result);
  game.playOut();
  const auto isStep = [](const engine::SoundRequest& heard) {
    return heard.kind == heard.Effect && heard.loop;
  };
  // Without this a record with no marching would pass with 0 equal to 0.
  EXPECT_GT(cells, 10);
  EXPECT_EQ(std::ranges::count_if(game.sounds(), isStep), cells);
}

TEST(Playback, EveryChapterEndsInADuelWithMusicOfItsOwn) {
  FightGame game;
  constexpr int kDuelMusic = 189, kBossStage = 1;
  const std::string duel = TableHelper::SoundPath(kDuelMusic);
  // No heroes are needed, since the layer is only created and never run; the music has to be asked
  // for at its creation.
  const FubenResult record = FightGame::recordOf("FightId: 900 ResultType: 1");
  for (const fubenRecord& stage : GetTable().stage) {
    game.sounds().clear();
    const auto fight = FightLayer::create(stage.id, &record, {}, false);
    const bool heard = std::ranges::count(game.sounds(), duel, &engine::SoundRequest::file) > 0;
    EXPECT_EQ(heard, stage.kind == kBossStage) << stage.id;
  }
}

TEST(Playback, AUnitThatFallsAndRisesInOneListStands) {
  FightGame game;
  // The 999 of damage exceed his 300 HP, and the two new buffs let him die and rise within the
  // same entry. He comes back with the 90 of the last one, and Param 20003 puts him on row 2,
  // column 3, away from his first cell at row 4, column 7.
  const FightLayer& fight = game.play(FightGame::recordOf(kDuel + R"(RoundList { RoundEnd {
    HeroIndex: 1 BuffId: 2005 hitType: HT_NORMAL Damage: 999
    NewBuff { HeroIndex: 1 BuffId: 0 hitType: HT_DIE }
    NewBuff { HeroIndex: 1 BuffId: 2005 hitType: HT_RELIVE Damage: 90 Param: 20003 } } })"));
  game.playOut();
  game.advance(kAfterglow);
  EXPECT_FALSE(fight.unit(1)->isDead());
  EXPECT_EQ(fight.unit(1)->getTestLog(), "张飞 Row:2,Col:3 HP:90 BuffId:[] ");
  expectTidy(fight);
}

TEST(Playback, PlaysWhatItCanOfABadRecord) {
  // Takes 100 from the enemy's 300, so 200 left means that the blow counted although something
  // around it was wrong.
  const std::string blow = "BuffList { HeroIndex: 1 BuffId: 2005 Damage: 100 }";
  const auto turn = [](const std::string& steps) {
    return kDuel + "RoundList { ActionList2 {" + steps + "} }";
  };
  // A missing attacker, an unknown skill or buff and an impossible cell must not swallow the blow
  // that comes with them. HT_RELIVE on a living unit sets its HP to 5 rather than adding to it. In
  // the last record two heroes share HeroID 1, and the 200 left shows that the first, with 300 HP,
  // is kept.
  const struct {
    std::string record;
    // Of the enemy; none when he is not there.
    std::optional<int> hpLeft;
  } cases[] = {
      {"", {}},
      {"FightId: 900 RoundList { ActionList2 { HeroID: 0 MoveList { Row: 1 Col: 1 } } }", {}},
      {kDuel, 300},
      {turn("HeroID: 7 AttackList { HeroID: 7 SkillId: 2002 " + blow + "}"), 200},
      {turn("HeroID: 0 SkillList { HeroID: 0 SkillId: 987654 " + blow + "}"), 200},
      {turn("HeroID: 0 AttackEndList { HeroIndex: 1 BuffId: 987654 Damage: 100 }"), 200},
      {turn("HeroID: 0 AttackEndList { HeroIndex: 7 NewBuff { HeroIndex: 1 BuffId: 2005 Damage: 100 } }"),
       200},
      {turn("HeroID: 0 MoveList { Row: 2000000000 Col: -2000000000 } AttackList { HeroID: 0 " + blow + "}"),
       200},
      {turn("HeroID: 0 MoveBeginList { HeroIndex: 0 hitType: HT_DIE } MoveList { Row: 3 Col: 8 }"
            "SkillList { HeroID: 0 SkillId: 0 } AttackList { HeroID: 0 SkillId: 2002 " +
            blow + "}"),
       200},
      {turn("HeroID: 0 AttackEndList { HeroIndex: 1 hitType: HT_RELIVE Damage: 5 Param: -2000000000 }"), 5},
      {"FightId: 987654 HeroList { HeroID: 1 DataID: 2006 Row: 99 Col: -5 HP: 300 Owner: Enemy }"
       "HeroList { HeroID: 1 DataID: 10002 HP: 1 } HeroList { HeroID: 2 DataID: 987654 Owner: Player }"
       "RoundList { RoundEnd { HeroIndex: 1 BuffId: 2005 Damage: 100 } }",
       200},
  };
  FightGame game;
  for (const auto& [record, hpLeft] : cases) {
    SCOPED_TRACE(record);
    const FightLayer& fight = game.play(FightGame::recordOf(record));
    // A bad record must not stretch the fight either, say by a march to row 2000000000.
    EXPECT_LT(game.playOut(), 10);
    game.advance(kAfterglow);
    EXPECT_EQ(game.completions, 1);
    ASSERT_EQ(fight.unit(1) != nullptr, hpLeft.has_value());
    if (!hpLeft) continue;
    EXPECT_EQ(fight.unit(1)->hp(), *hpLeft);
    // Row 99 and column -5 must still give a place on the screen.
    EXPECT_TRUE(fight.worldBox().contains(fight.unit(1)->worldBox().center()));
    expectTidy(fight);
  }
}

// Gives about one number in `rarity` another value, and now and then drops or doubles an entry of a list.
void mutate(Message& message, std::mt19937& random, unsigned rarity) {
  // Small numbers, ids that these tests also use in their records, and the limits of an int; the
  // other half of the values is drawn from 0 to 11999.
  static const int kNumbers[] = {0,    1,    2,    3,     5,     -1,      800,     801,
                                 2002, 2006, 2007, 10002, 13001, 1 << 30, INT_MAX, INT_MIN};
  const auto* fields = message.GetDescriptor();
  const auto* access = message.GetReflection();
  for (int i = 0; i < fields->field_count(); ++i) {
    const FieldDescriptor* field = fields->field(i);
    const bool hit = random() % rarity == 0;
    const int number = random() % 2 ? kNumbers[random() % std::size(kNumbers)] : random() % 12000;
    // Each repeated field is taken for a list of messages; a list of plain numbers would make the
    // reflection calls below fail.
    if (field->is_repeated()) {
      const int count = access->FieldSize(message, field);
      for (int k = 0; k < count; ++k)
        mutate(*access->MutableRepeatedMessage(&message, field, k), random, rarity);
      // The entries are mutated before the list itself changes. An empty list stays empty, having
      // nothing to drop or to double.
      if (!hit || count == 0) continue;
      if (number % 2) {
        access->RemoveLast(&message, field);
      } else {
        // count was taken before the new entry was added, so the copy is made from one of the old
        // entries and not from the blank one.
        access->AddMessage(&message, field)
            ->CopyFrom(access->GetRepeatedMessage(message, field, random() % count));
      }
    } else if (hit && field->enum_type()) {
      // Picks among the declared values, so an enum never gets a number it does not know.
      access->SetEnum(&message, field,
                      field->enum_type()->value(random() % field->enum_type()->value_count()));
    } else if (hit && field->cpp_type() == FieldDescriptor::CPPTYPE_INT32) {
      access->SetInt32(&message, field, number);
    } else if (hit) {
      // What is left is taken for a uint32, where -1 becomes 4294967295. A field of another type
      // in the record needs a branch of its own.
      access->SetUInt32(&message, field, number);
    }
  }
}

// MUTATED_FIGHTS in the environment asks for a longer run.
TEST(Playback, MutatedRecordsCompleteOnce) {
  FightGame game;
  setSpeed(3);
  const auto isUnit = [](const heroRecord& hero) { return hero.figureBuilding >= 0; };
  // The first hero of the table that is a building; the table must hold one.
  const int building = std::ranges::find_if(GetTable().hero, isUnit)->id;
  const char* wanted = std::getenv("MUTATED_FIGHTS");
  for (int seed = 0; seed < (wanted ? std::atoi(wanted) : 20); ++seed) {
    SCOPED_TRACE(seed);
    std::mt19937 random(seed);
    // Goes round the fights 1 to 30: seed 29 takes fight 30 and seed 30 takes fight 1 again.
    FubenResult result = FightGame::computed(1 + seed % 30, seed);
    FightResult& record = *result.mutable_fightreturn();
    // Turns one unit into a building, so that records which make a building march or strike are
    // tried as well.
    record.mutable_herolist(random() % record.herolist_size())->set_dataid(building);
    // The rarity lies between 3 and 42, from a record with about every third field hit to one that
    // is nearly whole.
    mutate(record, random, 3 + random() % 40);
    WatchEnterFight(&result);
    const engine::Scene* below = engine::director().below();
    game.hurryUntil([&] { return game.find<FightLayer>(); });
    // The fight is over when the scene beneath it runs again; a record that hangs fails through
    // the patience of this wait.
    game.hurryUntil([&] { return engine::director().running() == below; });
    game.log().clear();
  }
}

TEST(Playback, ABuildingReportsItsDamageAndStaysAsRuins) {
  FightGame game;
  const auto isUnit = [](const heroRecord& hero) { return hero.figureBuilding >= 0; };
  const std::string id = std::to_string(std::ranges::find_if(GetTable().hero, isUnit)->id);
  // The building, unit 2, is told to march to row 5, column 5, which it must ignore, while its
  // skill and its attack must strike: 500 - 40 - 60 leaves unit 0 with 400.
  const FightLayer& fight = game.play(FightGame::recordOf(kDuel + "HeroList { HeroID: 2 DataID: " + id +
                                                          R"( Row: 1 Col: 1 HP: 200 Owner: Enemy }
      RoundList { ActionList3 { HeroID: 2 MoveList { Row: 5 Col: 5 }
          SkillList { HeroID: 2 SkillId: 2007 BuffList { HeroIndex: 0 BuffId: 2007 Damage: 40 } }
          AttackList { HeroID: 2 SkillId: 2002 BuffList { HeroIndex: 0 BuffId: 2002 Damage: 60 } } }
        RoundEnd { HeroIndex: 2 BuffId: 2005 Damage: 120 }
        RoundEnd { HeroIndex: 2 BuffId: 2005 hitType: HT_HEALTH Damage: 35 }
        RoundEnd { HeroIndex: 2 hitType: HT_DIE } })"));
  // Throws if the unit was not made as a building.
  auto& building = dynamic_cast<BuildNode&>(*fight.unit(2));
  const engine::Point place = building.position();
  std::vector<int> changes;
  // Set before the first step so that no change is missed.
  building.onHpChanged = [&](int change) { changes.push_back(change); };
  game.playOut();
  game.advance(kAfterglow);

  // The blow takes 200 to 80 and the healing brings it to 115. The death that follows reports no
  // change of its own.
  EXPECT_THAT(changes, ElementsAre(-120, 35));
  EXPECT_EQ(fight.unit(0)->hp(), 400);
  EXPECT_TRUE(building.isDead() && building.isOnStage());
  EXPECT_EQ(building.position(), place);
  EXPECT_EQ(building.z(), 0);
  expectTidy(fight);
}

TEST(Playback, TheDumpOfARecordIndentsWhatAnEntryCauses) {
  FightGame game;
  const FubenResult result = FightGame::recordOf(R"(FightId: 7 RoundList { CurrentRound: 1 ActionList3 {
    HeroID: 2 MoveList { Row: 3 Col: 4 }
    SkillList { HeroID: 2 SkillId: 9 BuffList { HeroIndex: 1 BuffId: 5 hitType: HT_NORMAL Damage: 30
                                                NewBuff { HeroIndex: 1 hitType: HT_DIE } } } } })");
  // Entries of a BuffList get two tabs and what they cause one more. Hit types are written as
  // numbers, and fields that were left out appear as 0.
  FightLayer::printLog(&result);
  EXPECT_EQ(engine::files().read(engine::files().writableFolder() + "/attack.log"),
            "\r\nFightId:7\r\nRound 1\r\nMove heroId:2,row:3,col:4\r\nSkill heroId:2,skillId:9\r\n"
            "\t\t heroIndex:1,buffId:5,hitType:0,damage:30\r\n"
            "\t\t\t heroIndex:1,buffId:0,hitType:4,damage:0\r\n");
}

TEST(FightMenu, SpeedsGoRoundWithinWhatTheLevelAllows) {
  // At level 1 the stored 3 falls to 1, and both taps leave it there with a toast each. Level 10
  // caps it at 2 and then goes round 1 and 2, while at level 30 the impossible 7 starts at 1 and
  // three taps lead through 2 and 3 back to 1.
  const struct {
    const char* level;
    int stored;
    std::vector<int> speeds;
    size_t toasts;
  } cases[] = {{"1", 3, {1, 1, 1}, 2}, {"10", 3, {2, 1, 2}, 1}, {"30", 7, {1, 2, 3, 1}, 1}};
  for (const auto& [level, stored, speeds, toasts] : cases) {
    SCOPED_TRACE(level);
    FightGame game({"attribute PDT_VIPLEVEL 0", std::string("attribute PDT_LEVEL ") + level});
    setSpeed(stored);
    const FightLayer& fight = game.play(FightGame::recordOf(kDuel));
    for (size_t i = 0; i < speeds.size(); ++i) {
      // The button is named after the speed that is on now, so it has to be found by the previous
      // entry.
      if (i > 0) game.tapNode(game.named(std::to_string(speeds[i - 1]) + "s_button"));
      // Speed 1 gives a scale of 1.5, speed 2 gives 2.7 and speed 3 gives 3.9.
      EXPECT_NEAR(fight.timeline().scale(), speeds[i] * 1.2 + 0.3, 1e-5);
    }
    EXPECT_EQ(engine::settings().integer(setting::kFightSpeed), speeds.back());
    EXPECT_THAT(game.takeToasts(), SizeIs(toasts));
  }
}

TEST(FightMenu, PauseHoldsTheCardsAndTheRoundsAlsoOverAChangeOfSpeed) {
  FightGame game;
  game.play(FightGame::computed(5, 1));
  for (const char* speed : {"1s_button", "2s_button"}) {
    game.advance(1);
    game.tapNode(game.named("pause_button"));
    // Changing the speed during a pause must not set the fight going. The tap also moves the speed
    // to 2, which is why the second pass looks for the other button.
    game.tapNode(game.named(speed));
    // A description of the whole layer, taken after the tap, so that any node that moves in the
    // next 5 seconds shows up as a difference.
    const std::string held = engine::describeTree(game.find<FightLayer>());
    game.advance(5);
    EXPECT_EQ(engine::describeTree(game.find<FightLayer>()), held);
    game.tapNode(game.named("continue_button"));
    game.advance(3);
    EXPECT_NE(engine::describeTree(game.find<FightLayer>()), held);
  }
}

TEST(FightMenu, SkipLightsUpWhenHalfOfASideHasFallen) {
  FightGame game;
  const FightLayer& fight = game.play(FightGame::computed(9, 1), FightMenuKind::SkipLater);
  // Tapped too early, the button does nothing.
  game.tapNode(game.named("skip_button"));
  EXPECT_EQ(game.completions, 0);
  game.hurryUntil([&] { return game.named("skip_button")->isBright(); });
  int enemies = 0, fallen = 0;
  for (const auto& [index, unit] : fight.heroesByIndex()) {
    enemies += unit->getOwnerType() == Enemy;
    fallen += unit->getOwnerType() == Enemy && unit->isDead();
  }
  // Of five enemies three must have fallen, since 2 * 2 is less than 5. One at least must still
  // stand, or the button would light up only when there is nothing left to skip.
  EXPECT_GE(2 * fallen, enemies);
  EXPECT_LT(fallen, enemies);
}

TEST(FightCamera, TheFieldAlwaysCoversTheScreen) {
  FightGame game;
  FightLayer& fight = game.play(FightGame::recordOf(kDuel));
  const auto view = [&] { return fight.zoomNode()->boundingBox(); };
  const auto expectView = [&](engine::Point corner, float zoom) {
    EXPECT_NEAR(view().origin().distanceTo(corner), 0, 0.1);
    EXPECT_NEAR(view().width, 960 * zoom, 0.1);
  };
  // The fingers go from 20 apart to 760, far more than threefold, but the zoom stops at 3. The
  // field is then 2880 wide and stays centred, which puts its corner at (960 - 2880) / 2 = -960.
  game.pinch({470, 320}, {100, 320}, {490, 320}, {860, 320});
  expectView({-960, -640}, 3);
  game.advance(0.3);
  // One drag moves the field by -900 and 500, to (-1860, -140). The second would carry it past its
  // edge and is held at 960 - 2880 = -1920 and at 0.
  game.drag({900, 100}, {0, 600}, 0.5);
  game.advance(0.3);
  game.drag({900, 100}, {0, 600}, 0.5);
  expectView({-1920, 0}, 3);
  game.advance(0.3);
  game.tap({300, 300});
  // Two taps 0.3 seconds apart are single taps and change nothing; the third follows the second at
  // once, and the pair resets the zoom.
  game.advance(0.3);
  game.tap({300, 300});
  expectView({-1920, 0}, 3);
  game.tap({300, 300});
  expectView({0, 0}, 1);
  // Fingers that close would shrink the field below the screen, so the zoom stays at 1.
  game.pinch({100, 320}, {470, 320}, {860, 320}, {490, 320});
  expectView({0, 0}, 1);

  // Centring (600, 40) at zoom 2 asks for 480 - 1200 = -720 and 320 - 80 = 240. The second would
  // bare the edge of the field and is held at 0.
  fight.scaleContainer({600, 40}, 2, true);
  game.advance(0.2);
  expectView({-720, 0}, 2);
}

}  // namespace
}  // namespace game

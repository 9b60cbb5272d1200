/*
 * Interrupts the game by trips to the background, new sign-ins and faults of the peer, and checks
 * that it finds its way back. Some tests do this at chosen states, others at random moments drawn
 * from `dice`. The usual measure is the global state afterwards: no open wait, no dialog, the
 * right server and the same player.
 */
#include <random>

#include "Classes/Core/Hooks/App.h"
#include "Classes/Core/Hooks/Guide.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/SoundSystem.h"
#include "engine/base/Notices.h"
#include "engine/media/Sound.h"
#include "engine/ui/Widget.h"
#include "tests/support/BootedGame.h"

namespace game {
namespace {

using testing::IsEmpty;

// Set GAME_TEST_SEED for other random moments.
std::mt19937 dice() {
  const char* seed = std::getenv("GAME_TEST_SEED");
  // Without the variable the seed is 1, so each run draws the same moments and a failure can be
  // repeated. A text that is not a number gives seed 0.
  return std::mt19937(seed ? std::atoi(seed) : 1);
}

// The time away passes in one single step, while the game is in the background.
void leaveAndReturn(BootedGame& game, double secondsAway) {
  game.toBackground();
  game.step(secondsAway);
  game.toForeground();
}

// Until the host calls `initGame`, launching and switching to and from the background must not
// create the global state.
TEST(Lifecycle, NothingIsSetUpUntilTheHostIsReady) {
  engine::TestApp hostThatNeverAnswers;
  GameApplication application;
  hostThatNeverAnswers.launch(application);
  hostThatNeverAnswers.toBackground();
  hostThatNeverAnswers.toForeground();
  EXPECT_FALSE(Global::exists());

  hook::initGame();
  hostThatNeverAnswers.step();
  // A weak reference does not keep the scene alive, so it would turn null if the second `initGame`
  // put another scene in its place.
  const engine::Weak<engine::Scene> bootScene = engine::director().running();
  hook::initGame();
  hostThatNeverAnswers.step();
  EXPECT_TRUE(bootScene);
}

TEST(Lifecycle, MusicRestsInTheBackgroundUnlessItIsOff) {
  BootedGame game;
  game.start();
  EXPECT_TRUE(engine::sound().isMusicPlaying());
  game.toBackground();
  EXPECT_FALSE(engine::sound().isMusicPlaying());
  game.toForeground();
  EXPECT_TRUE(engine::sound().isMusicPlaying());

  global().sound().setBackgroundMusicVolume(0);
  // Cleared after the volume is set, so that whatever is recorded from here on comes from leaving
  // and returning.
  game.sounds().clear();
  leaveAndReturn(game, 1);
  EXPECT_THAT(game.sounds(), IsEmpty());
}

// Tells the queue when it goes, also with its scene.
struct QueuedStory : engine::Node {
  void onExit() override {
    Node::onExit();
    global().popUpClosed();
  }
};

TEST(Lifecycle, ANewSignInLeavesNeitherSceneNorPopUpsBehind) {
  BootedGame game;
  std::vector<int> stories;
  hook::showStory = [&](int id) {
    stories.push_back(id);
    // Only story 1 reports its end. The others would stay open, but they should never get their
    // turn.
    engine::director().top()->add(id == 1 ? engine::make<QueuedStory>() : engine::Node::create());
  };
  // Each round adds a single 1: story 1 is shown and 2 and 3 wait behind it. When the scene goes,
  // story 1 reports its end from `onExit`. If the queue still held the others at that moment, a 2
  // would appear in the list.
  for (const std::vector<int>& expected : {std::vector{1}, std::vector{1, 1}, std::vector{1, 1, 1}}) {
    game.boot();
    const engine::Weak<engine::Scene> city = engine::director().running();
    // A second scene lies on top of the city, so the new sign-in has to clear the whole stack and
    // not just the running scene.
    engine::director().push(engine::Scene::create());
    game.step();
    for (int id : {1, 2, 3}) global().queuePopUp(PopUpKind::Story, id);
    global().clearForRelogin();
    game.step();
    EXPECT_FALSE(city);
    EXPECT_EQ(stories, expected);
    // A quick second tap would not count in the next boot.
    engine::clock().advance(1);
  }
}

class LeavingTheBoot : public testing::TestWithParam<SceneState::EnumSceneState> {};

// A minute away is longer than the time-out of a request. The server list must have its proper
// size afterwards: smaller would mean a lost reply, larger one that was added twice.
TEST_P(LeavingTheBoot, LosesNothingAndDoublesNothing) {
  BootedGame game;
  game.bootTo(GetParam());
  leaveAndReturn(game, 60);
  game.boot();
  EXPECT_EQ(global().waitingCount(), 0);
  EXPECT_FALSE(global().isInBackground());
  EXPECT_FALSE(global().isNetworkDialogShown());
  EXPECT_EQ(global().serverList.servers_size(), game.peer().world().servers.servers_size());
}

INSTANTIATE_TEST_SUITE_P(, LeavingTheBoot,
                         testing::Values(SceneState::ESS_WAIT_VERSION, SceneState::ESS_VERSION_RECEIVED,
                                         SceneState::ESS_WAIT_UNIQUE_NUMBER, SceneState::ESS_WAIT_SERVER_LIST,
                                         SceneState::ESS_SHOW_ANNOUNCEMENT,
                                         SceneState::ESS_ANNOUNCEMENT_SHOWN, SceneState::ESS_LOADING_TABLES));

// What can befall a boot, besides the player's leaving.
constexpr const char* kMishaps[] = {"mute 4",
                                    "mute 25",
                                    "restart",
                                    "drop GetVersion",
                                    "damage GetVersion",
                                    "drop GetUniqueNumber",
                                    "delay GetServerList 11",
                                    "damage GetServerList",
                                    "error 7 GetVersion",
                                    "error 7 GetServerList"};

void causeMishap(BootedGame& game, std::mt19937& random) {
  // A quarter of the draws leaves the game for 0 to 199 seconds, a quarter is the channel's exit,
  // and the other half is a fault of the peer.
  switch (random() % 4) {
    case 0:
      return leaveAndReturn(game, random() % 200);
    case 1:
      return global().LoginUCSNSLoginExit();
    default:
      return game.peer().command(kMishaps[random() % std::size(kMishaps)]);
  }
}

// Plays a player who waits and presses whatever the screen offers.
void pressOnToTheLogin(BootedGame& game, std::mt19937& random) {
  // The silence grows by a quarter of a second per round and starts again when a button is found.
  // More than 20 seconds, about twice the time-out, counts as a hang.
  constexpr double kLongestSilence = 20, kGlance = 0.25;
  double silence = 0;
  while (global().booting && global().state() != SceneState::ESS_LOGON) {
    game.step(kGlance);
    silence += kGlance;
    // A dialog may have only one of the two buttons. A wrong guess costs one glance, and a later
    // round tries again.
    if (engine::Node* button = game.named(random() % 2 ? "ok_button" : "cancel_button")) {
      game.tapNode(button);
      silence = 0;
    } else if (global().state() == SceneState::ESS_ANNOUNCEMENT_SHOWN) {
      game.closeAnnouncement();
    } else if (global().state() == SceneState::ESS_LOADING_TABLES) {
      // The tables are waited for in one go, so the time this takes does not count as silence.
      game.runUntil([] { return global().state() != SceneState::ESS_LOADING_TABLES; });
    }
    if (silence > kLongestSilence) game.fail("the boot hangs without a word");
  }
}

// Each of the 40 rounds causes up to four mishaps with up to five steps after each, and then plays
// on to the login. The waits must be back at zero and the address correct before the next round
// begins.
TEST(Lifecycle, NoRunOfMishapsLeavesTheBootStuckOrTheOverlayUp) {
  BootedGame game;
  game.start();
  std::mt19937 random = dice();
  for (int round = 0; round < 40; ++round) {
    for (int mishaps = random() % 5; mishaps > 0; --mishaps) {
      causeMishap(game, random);
      for (int steps = random() % 6; steps > 0; --steps) game.step();
    }
    game.step();
    pressOnToTheLogin(game, random);
    ASSERT_EQ(global().waitingCount(), 0) << "round " << round;
    ASSERT_EQ(global().getServerAddr(), game.peer().gameAddress()) << "round " << round;
    // With the number gone the next boot has to ask for a new one, so the mishaps of
    // GetUniqueNumber can strike in later rounds too.
    global().uniqueNumber.clear();
    global().clearForRelogin();
    game.step();
  }
}

// A way to sign in, and the request by which the game renews that sign-in after a long absence.
struct Way {
  TestGame::SignInWay way;
  const char* renewal;
};

class LeavingTheGame : public testing::TestWithParam<Way> {};

TEST_P(LeavingTheGame, TwoHundredTimesLeavesThePlayerSignedInAndNoOverlay) {
  BootedGame game;
  game.boot();
  // On an empty scene whatever is left behind shows up as a child, which the check at the end
  // relies on.
  game.run(engine::Scene::create());
  const uint64_t playerId = game.signIn(GetParam().way).info().id();
  game.peer().clearRequests();
  int renewals = 0;
  engine::notices().observe(engine::director().running(), notice::kSignedInAgain, [&] { ++renewals; });

  std::mt19937 random = dice();
  for (int change = 0; change < 200; ++change) {
    // In about half of the rounds a request is under way when the player leaves.
    if (random() % 2) server().GetUserInfo(0, [](const UserInfoMsg&) {});
    for (int steps = random() % 8; steps > 0; --steps) game.step();
    leaveAndReturn(game, random() % 200);
  }
  game.settle();

  EXPECT_GT(renewals, 0);
  EXPECT_THAT(game.peer().requests(GetParam().renewal), Not(IsEmpty()));
  EXPECT_FALSE(global().isInBackground());
  EXPECT_THAT(engine::director().running()->children(), IsEmpty());
  uint64_t signedInAs = 0;
  // Asks the peer who is signed in now, since a renewal could have ended with another player than
  // the one at the start.
  server().GetUserInfo(0, [&](const UserInfoMsg& reply) { signedInAs = reply.info().id(); });
  game.settle();
  EXPECT_EQ(signedInAs, playerId);
}

INSTANTIATE_TEST_SUITE_P(, LeavingTheGame,
                         testing::Values(Way{TestGame::ByDevice, "LoginByMac"},
                                         Way{TestGame::ByAccount, "LoginByUserNamePwd"},
                                         Way{TestGame::ByChannel, "LoginUCOnPause"}));

}  // namespace
}  // namespace game

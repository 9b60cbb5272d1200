// The global state's side of the network, with plain nodes in place of the dialogs.
#include "Classes/Core/Hooks/App.h"
#include "Classes/Core/Hooks/Campaign.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/Hooks/Model.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Data/TableHelper.h"
#include "engine/base/Notices.h"
#include "engine/base/Settings.h"
#include "tests/support/TestGame.h"

namespace game {
namespace {

using engine::Node;
using engine::Ref;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

constexpr int kOverlayTag = 900;
// Seconds after which a request without a reply has brought up its dialog.
constexpr double kPastTimeOut = 10.1;

// Both dialog hooks are replaced by one function that notes the text and the answer and returns a
// bare node, so message boxes and confirm dialogs land in the same list. Nothing closes by itself:
// a test calls answer() to press the button, or removes lastDialog to make the dialog go away
// unanswered.
class Network : public testing::Test {
 protected:
  struct Dialog {
    std::string text;
    std::function<void()> answer;
  };

  Network() {
    hook::createMessageBox = [this](std::string_view text, int, std::function<void()> answer) {
      dialogs.push_back({std::string(text), std::move(answer)});
      return lastDialog = Node::create();
    };
    hook::createConfirmDialog = hook::createMessageBox.function();
  }

  static bool withOverlay() {
    hook::createWaitingLayer = [] {
      const Ref<Node> overlay = Node::create();
      overlay->setTag(kOverlayTag);
      return overlay;
    };
    return true;
  }

  static bool overlayIsUp() { return sceneChild(kOverlayTag) != nullptr; }
  void askUserInfo() {
    server().GetUserInfo(0, [this](const UserInfoMsg&) { ++replies; });
  }

  // Members are initialised in the order of their declaration, so this must stay above game: it
  // puts the overlay's hook in place before TestGame is constructed. The value itself is not used.
  bool filledBeforeTheGameStarts = withOverlay();
  TestGame game;
  std::vector<Dialog> dialogs;
  Ref<Node> lastDialog;
  int replies = 0;
};

TEST_F(Network, TheOverlayCoversCountedRequestsOnlyAndFollowsTheScene) {
  game.signIn();
  server().GetBagInfo(CARRY, [](const BagMsg&) {});
  EXPECT_FALSE(overlayIsUp());

  // The delay applies to the first of the two requests only. After half a second the second has
  // been answered and the first has not, so the overlay must stay for the one still open.
  game.peer().command("delay GetUserInfo 1");
  askUserInfo();
  askUserInfo();
  EXPECT_EQ(sceneChild(kOverlayTag)->z(), scene_z::kTop);
  game.advance(0.5);
  EXPECT_EQ(replies, 1);
  // The overlay is a child of the scene, so a new scene has to get one of its own while a request
  // is open.
  game.run(engine::Scene::create());
  EXPECT_TRUE(overlayIsUp());

  game.settle();
  EXPECT_EQ(replies, 2);
  EXPECT_FALSE(overlayIsUp());
}

TEST_F(Network, RequestsThatFailTogetherShowOneDialogAndTheCountStaysSound) {
  game.signIn();
  int friendsDropped = 0;
  hook::dropAssistingFriend = [&] { ++friendsDropped; };
  // The commands are used up in order: the first request gets no reply, the second a damaged one,
  // and the third, sent after 5 seconds, a reply due at 12. The dialog is checked at 10.1, while
  // the third is still open.
  game.peer().command("drop GetUserInfo");
  game.peer().command("damage GetUserInfo");
  game.peer().command("delay GetUserInfo 7");
  askUserInfo();
  askUserInfo();
  game.advance(5);
  askUserInfo();
  game.advance(kPastTimeOut - 5);
  ASSERT_THAT(dialogs, SizeIs(1));
  EXPECT_EQ(global().state(), SceneState::ESS_STOPPED);
  EXPECT_FALSE(overlayIsUp());
  EXPECT_GT(friendsDropped, 0);

  lastDialog->remove();
  // The late reply must not take the overlay from a newer request.
  game.peer().command("delay GetUserInfo 5");
  askUserInfo();
  // This is 13.1 seconds after the start. The reply due at 12 has arrived and is counted, while
  // the new request's reply is due at 15.1, so the overlay must still be up.
  game.advance(3);
  EXPECT_EQ(replies, 1);
  EXPECT_TRUE(overlayIsUp());
  game.settle();
  EXPECT_FALSE(overlayIsUp());
}

// Nobody has connected here. The request is neither answered nor timed out, so no dialog and no
// overlay may appear.
TEST_F(Network, ARequestWithoutAConnectionVanishes) {
  askUserInfo();
  EXPECT_FALSE(overlayIsUp());
  game.advance(kPastTimeOut);
  EXPECT_EQ(replies, 0);
  EXPECT_THAT(dialogs, IsEmpty());
}

TEST_F(Network, AServiceErrorEndsTheSessionWhenItsBoxCloses) {
  game.signIn(TestGame::ByAccount);
  global().saveLastLoginStyle(kLoginByAccount);
  global().canTakeLadderAward = true;
  bool playerCleared = false;
  hook::clearPlayerForRelogin = [&] { playerCleared = true; };
  // Two errors and one missing reply belong to the same session, and together they may bring up
  // only one box.
  game.peer().command("error 7 GetUserInfo");
  game.peer().command("error 7 GetUserInfo");
  game.peer().command("drop GetUserInfo");
  for (int i = 0; i < 3; ++i) askUserInfo();
  game.advance(1);
  ASSERT_THAT(dialogs, SizeIs(1));

  dialogs[0].answer();
  // The answer merely asks for the end. The session is torn down in the next step, not inside the
  // button's own call.
  EXPECT_EQ(game.relogins(), 0);
  game.step();
  EXPECT_EQ(game.relogins(), 1);
  EXPECT_TRUE(playerCleared);
  EXPECT_EQ(global().serverProxy(), nullptr);
  EXPECT_EQ(global().getServerAddr(), "");
  EXPECT_EQ(engine::settings().integer("LastLoginStyle", -1), 0);
  EXPECT_FALSE(global().canTakeLadderAward);
  EXPECT_FALSE(overlayIsUp());
  // The dropped request would run out of time about now. It belongs to the old session and must
  // not raise a dialog in the new one.
  game.advance(kPastTimeOut);
  EXPECT_THAT(dialogs, SizeIs(1));
}

TEST_F(Network, ASessionThatIsOverEndsAlsoWhenItsBoxLeavesWithTheScene) {
  game.signIn();
  global().showFarewell("kicked off");
  // The new scene takes the box away without its answer being called, and this alone has to end
  // the session.
  game.run(engine::Scene::create());
  game.advance(1);
  EXPECT_EQ(game.relogins(), 1);
}

TEST_F(Network, AChannelAnswerThatCameBeforeTheConnectionIsActedOnAfterIt) {
  // The result arrives before there is a connection, so it is kept and acted on once connect has
  // finished. The session "abc" is later sent as "abc@uc".
  global().LoginUCSNSLoginResult(true, "abc");
  game.connect();
  EXPECT_EQ(global().state(), SceneState::ESS_CHANNEL_ACCEPTED);

  hook::channelGameId = [] { return 77; };
  global().LoginUCByUserNamePwd();
  EXPECT_EQ(global().state(), SceneState::ESS_WAIT_CHANNEL_LOGIN);
  game.settle();
  EXPECT_EQ(global().state(), SceneState::ESS_ACCOUNT_LOGGED_IN);
  EXPECT_THAT(game.peer().requests("LoginUCBySid"), ElementsAre(R"(appID: 77 sid: "abc@uc")"));

  game.peer().command("refuse LoginUCBySid ERR_NOT_LOGIN");
  global().LoginUCByUserNamePwd();
  game.settle();
  EXPECT_EQ(global().state(), SceneState::ESS_ACCOUNT_LOGIN_FAILED);
}

TEST_F(Network, AReturnBeforeThePlayerHasEnteredSignsNobodyIn) {
  game.signIn();
  global().floatButtonHidden = true;
  // What signIn itself has sent is cleared, so any request left at the end would come from the
  // return to the foreground.
  game.peer().clearRequests();
  global().enterBackground();
  EXPECT_TRUE(global().isInBackground());
  global().enterForeground();
  game.settle();
  EXPECT_FALSE(global().isInBackground());
  EXPECT_THAT(game.peer().requests(), IsEmpty());
}

TEST_F(Network, ARenewalThatGotNoAnswerIsTriedAgainFromTheDialog) {
  game.signIn();
  const Ref<Node> listener = Node::create();
  int renewals = 0;
  engine::notices().observe(listener, notice::kSignedInAgain, [&] { ++renewals; });
  game.peer().command("drop LoginByMac");
  global().enterBackground();
  global().enterForeground();
  game.advance(kPastTimeOut);
  ASSERT_THAT(dialogs, SizeIs(1));
  // The game still counts as being in the background, because only a renewed sign-in ends that
  // state, and the one sent on the return got no reply.
  EXPECT_TRUE(global().isInBackground());

  dialogs[0].answer();
  game.settle();
  EXPECT_FALSE(global().isInBackground());
  EXPECT_EQ(renewals, 1);
}

TEST_F(Network, ASignInThatTheServerForgotIsRenewedOnceAndNoRequestIsRepeated) {
  for (const auto way : {TestGame::ByDevice, TestGame::ByAccount, TestGame::ByChannel}) {
    game.peer().world().offerPlayer(game.peer().player());
    game.signIn(way);
    game.peer().command("restart");
    game.advance(1);
    game.peer().clearRequests();
    std::vector<int> errors;
    const auto askBag = [&] {
      server().GetBagInfo(CARRY, [&](const BagMsg& bag) { errors.push_back(bag.error()); });
    };
    askBag();
    askBag();
    game.settle();
    askBag();
    game.settle();
    // Both requests made after the restart report the error to their callers and are not sent
    // again; the third, after the renewal, succeeds. The single GetUserInfo shows one renewal for
    // both, whichever way the player had signed in.
    EXPECT_THAT(errors, ElementsAre(ERR_NOT_LOGIN, ERR_NOT_LOGIN, ERR_OK));
    EXPECT_THAT(game.peer().requests("GetUserInfo"), SizeIs(1));
  }
}

TEST_F(Network, ARenewalIsTriedAgainAfterACancelledDialogAndEndsTheSessionWhenRefused) {
  game.signIn();
  game.peer().command("drop LoginByMac");
  global().enterBackground();
  global().enterForeground();
  game.advance(kPastTimeOut);
  game.peer().command("refuse LoginByMac ERR_USR_NOT_EXIST");
  // Removing the dialog without an answer also starts another try. That makes three LoginByMac:
  // the sign-in, the dropped renewal and the refused one.
  lastDialog->remove();
  game.advance(1);
  ASSERT_THAT(dialogs, SizeIs(2));
  EXPECT_EQ(dialogs[1].text, TableHelper::GetErrorString(ERR_USR_NOT_EXIST));
  EXPECT_THAT(game.peer().requests("LoginByMac"), SizeIs(3));
}

TEST_F(Network, OneSlowReplyBringsNoSignIn) {
  game.signIn();
  // The reply is due at 12 seconds, after the dialog has appeared. It shows that the connection is
  // alive, and the one LoginByMac counted is that of signIn.
  game.peer().command("delay GetUserInfo 12");
  askUserInfo();
  game.advance(20);
  EXPECT_THAT(dialogs, SizeIs(1));
  EXPECT_THAT(game.peer().requests("LoginByMac"), SizeIs(1));
}

TEST_F(Network, AnOutageIsToldOnceAndEndsByItself) {
  game.signIn();
  game.peer().clearRequests();
  // The peer is silent for 40 seconds. The dialog comes at 10.1, the loop ends at 35.1 and the
  // last wait at 60.1, well after the outage. The tries in between show neither an overlay nor
  // another dialog.
  game.peer().command("mute 40");
  askUserInfo();
  game.advance(kPastTimeOut);
  ASSERT_THAT(dialogs, SizeIs(1));
  lastDialog->remove();
  dialogs[0].answer();
  for (int second = 0; second < 25; ++second) {
    game.advance(1);
    EXPECT_FALSE(overlayIsUp());
  }
  // A touch tells that someone is still using the phone; without a recent one, a lost sign-in is
  // not renewed, as the next test shows.
  game.tap({1, 1});
  game.advance(25);
  EXPECT_THAT(dialogs, SizeIs(1));
  EXPECT_THAT(game.peer().requests("LoginByMac"), SizeIs(1));
  EXPECT_TRUE(global().isSignedIn());
}

TEST_F(Network, AnIdlePhoneLeavesTheAccountToTheDeviceThatHasItNow) {
  game.signIn();
  game.tap({1, 1});
  game.advance(60);
  game.peer().command("restart");
  game.peer().clearRequests();
  // The restarted peer no longer knows the sign-in, but the last touch was a minute ago. The
  // renewal therefore waits for the tap below, so that an unattended phone does not take the
  // account back.
  server().GetBagInfo(CARRY, [](const BagMsg&) {});
  game.advance(60);
  EXPECT_THAT(game.peer().requests("LoginByMac"), IsEmpty());
  game.tap({1, 1});
  game.settle();
  EXPECT_THAT(game.peer().requests("LoginByMac"), SizeIs(1));
}

TEST_F(Network, FaultsAreLoggedAndTrafficIsNot) {
  game.signIn();
  EXPECT_EQ(game.log().count("called"), 0);
  game.peer().command("damage GetUserInfo");
  askUserInfo();
  game.advance(1);
  // The comparison covers the whole list, so the damaged reply has to be the only warning of the
  // session.
  EXPECT_THAT(game.warnings(), ElementsAre("GetUserInfo got a damaged reply."));
}

}  // namespace
}  // namespace game

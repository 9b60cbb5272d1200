/*
 * Calls the game's bridge with a real Java VM as host and compares what the Java stubs have
 * recorded, in order. In the tests that use answerInEveryStep the stubs also answer, and the
 * answers are followed into the global state, the hooks and the peer's requests. Where a test has
 * both a game and a VM, the VM is made second and so destroyed first, which drops the queued
 * answers while the game still exists. As each VM needs a process of its own, these tests cannot
 * share one.
 */
#include "Classes/Bridge/AndroidInterface.h"
#include "Classes/Bridge/AndroidInterfaceJni.h"
#include "Classes/Bridge/ShareToFriend.h"
#include "Classes/Bridge/VideoPlayerForAndroid.h"
#include "Classes/Bridge/WebViewForAndroid.h"
#include "Classes/Core/Hooks/Model.h"
#include "Classes/Core/Hooks/Share.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Util/Format.h"
#include "tests/Classes/Bridge/JavaVm.h"
#include "tests/support/BootedGame.h"

namespace game {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

AndroidInterface& bridge() { return *AndroidInterface::getInstane(); }

// playingVideo takes the object and its delegate as two pointers, and Film is both, so the test
// passes the same address twice.
struct Film : engine::Object, VideoPlayerLayerDelegate {
  Film() : Object(Static) {}
  void moviePlaybackFinished() override { ++endings; }
  void movieSkiped() override {}
  int endings = 0;
};

TEST(JavaBridge, EveryCallReachesItsStub) {
  JavaVm java;
  VideoPlayerForAndroid().playFile("iphone/video/CG.mp4");
  bridge().playVideo("b", true);
  bridge().showEditText("名", 1, -2);
  const auto webView = WebViewForAndroid::create();
  // Java gets whole pixels, cut off and not rounded: 1.9 becomes 1, 2.5 becomes 2 and 300.7
  // becomes 300.
  webView->showWebView("http://a/b", 1.9f, 2.5f, 300.7f, 400);
  // This address leaves no trace in the list below. The one updateURL there comes from
  // showWebView, which first displays the view and then passes its own address. The message "for
  // developers" is likewise absent.
  webView->updateURL("http://other");
  webView->removeWebView();
  bridge().showMsgBox("for developers");
  showMsgBox_jni("hello");
  bridge().exitGame();
  startLocation_jni();
  bridge().startLocation();
  shareFB_jni("a", "b");
  EXPECT_EQ(bridge().getMainExpansionFile(), "/expansion/main.obb");
  EXPECT_EQ(bridge().getCpId(), 11);
  EXPECT_EQ(bridge().getGameId(), 22);
  EXPECT_EQ(bridge().getServerId(), 33);
  bridge().initSDK();
  bridge().loginUC();
  bridge().logoutUC();
  bridge().exitUC();
  bridge().showFloatButton();
  bridge().hideFloatButton();
  // The emoji lies outside the range of a single UTF-16 unit, and JNI's own UTF-8 functions use
  // another encoding for it, so it shows that the text is converted properly. The byte FF is not
  // valid UTF-8 and arrives as U+FFFD.
  bridge().ucExtendData("7", "关羽😀\xFF", "12", "洛阳", 1);

  EXPECT_THAT(
      java.takeCalls(),
      ElementsAre("playVideo(iphone/video/CG.mp4, false)", "playVideo(b, true)", "showEditText(名, 1, -2)",
                  "displayWebView(1, 2, 300, 400)", "updateURL(http://a/b)", "removeWebView()",
                  "ShowMsg(hello)", "exitGame()", "startLocation()", "startGetLocation()",
                  "sharePublish(a, b)", "GetMainExpansionFile()", "getCpId()", "getGameId()", "getServerId()",
                  "initSDK()", "loginUC()", "logoutUC()", "exitUC()", "showFloatButton()",
                  "hideFloatButton()", "ucExtendData(7, 关羽😀\uFFFD, 12, 洛阳, 1)"));
}

TEST(JavaBridge, TheWebViewShowsWebPagesOnly) {
  JavaVm java;
  for (const char* address :
       {"file:///data/data/com.vexa/settings.plist", "javascript:alert(1)", "", "https://a"})
    WebViewForAndroid::create()->showWebView(address, 1, 2, 3, 4);
  const std::string view = "displayWebView(1, 2, 3, 4)";
  // The view is displayed for all four addresses, but an address is passed on only if it is a web
  // one, so the file path, the script and the empty text leave an empty view.
  EXPECT_THAT(java.takeCalls(), ElementsAre(view, view, view, view, "updateURL(https://a)"));
}

TEST(JavaBridge, ATextThatJavaCannotHoldIsLeftOut) {
  engine::LogRecorder log;
  JavaVm java;
  // 16 << 20 is 16,777,216 characters. Even at one byte each, that is twice the heap of 8 MB that
  // JavaVm allows.
  showMsgBox_jni(std::string(16 << 20, 'x'));
  // One argument that does not fit drops the whole call, including the short "a". The next call
  // must work again, which it could not with a Java exception still pending.
  shareFB_jni("a", std::string(16 << 20, 'x'));
  showMsgBox_jni("short");
  EXPECT_THAT(java.takeCalls(), ElementsAre("ShowMsg(short)"));
  EXPECT_EQ(log.count("is too long"), 2);
}

TEST(JavaBridge, CallsLeaveNoReferencesBehindAndWorkOnAnyThread) {
  JavaVm java;
  // Together they would not fit into the VM's heap.
  const std::string text(200'000, 'x');
  // Fifty texts of 200,000 characters are at least 10,000,000 bytes, and the heap has 8,388,608. A
  // local reference left behind by each call would keep its text from being collected. Taking the
  // calls in each round empties the stubs' record as well.
  for (int i = 0; i < 50; ++i) {
    showMsgBox_jni(text);
    ASSERT_EQ(java.takeCalls().size(), 1u);
  }
  // A JNIEnv is valid only on its own thread, and the VM does not know a thread started from C++
  // until it is attached. The bridge therefore cannot reuse the environment of the main thread.
  std::thread([] { EXPECT_EQ(bridge().getCpId(), 11); }).join();
}

TEST(JavaBridge, EveryEntryIsCalledFromJava) {
  TestGame game;
  JavaVm java;
  java.answerInEveryStep();

  // This film ends before playingVideo is set, so its end has to pass without a delegate to tell.
  bridge().playVideo("nobody waits for it", false);
  game.step();
  Film film;
  global().playingVideo = {&film, &film};
  bridge().playVideo("film", false);
  EXPECT_EQ(film.endings, 0);
  game.step();
  EXPECT_EQ(film.endings, 1);
  ASSERT_NE(global().getConfigStr(), "");
  EXPECT_THAT(java.takeCalls(), Contains("configured(" + global().getConfigStr() + ")"));

  std::vector<engine::Point> places;
  hook::setPlayerLocation = [&](float latitude, float longitude) { places.push_back({latitude, longitude}); };
  startLocation_jni();
  startGetLocation_jni();
  bridge().showEditText("text", 0, 0);
  shareFB_jni("a", "b");
  game.step();
  // The two questions are answered through different entries that end in the same hook, in the
  // order of asking. All four numbers are exact as floats, so they can be compared without a
  // tolerance.
  EXPECT_THAT(places, ElementsAre(engine::Point(34.5, 112.25), engine::Point(30.5, 104.25)));
  EXPECT_EQ(game.log().count("AndroidInterface::showEditTextFinish()"), 1);
  java.run("com/qelvor/brisan/FaceBookLogin", "signInAndOut");
  EXPECT_EQ(global().platformLoginState, PlatformLoginState::None);

  java.run("com/qelvor/brisan/InterfaceManageUC", "cancelLogin");
  EXPECT_EQ(global().state(), SceneState::ESS_CHANNEL_REFUSED);
  // A refusal is not final: the next sign-in replaces it with the accepted state and the session
  // from Java.
  bridge().loginUC();
  game.step();
  EXPECT_EQ(global().state(), SceneState::ESS_CHANNEL_ACCEPTED);
  EXPECT_THAT(global().userName, testing::StartsWith("java-session"));

  bridge().logoutUC();
  game.runUntil([&] { return game.relogins() == 1; }, "the new boot");
}

TEST(JavaBridge, TheModelTellsTheChannelWhoPlaysAndTheServerWhere) {
  TestGame game;
  JavaVm java;
  java.answerInEveryStep();
  // The level must be set before signIn, whose reply carries it. It comes back as the 12 in
  // ucExtendData.
  game.peer().command("attribute PDT_LEVEL 12");
  const UserInfoMsg user = game.signIn();
  GetPlayer()->InitUserInfo(user);
  EXPECT_THAT(java.takeCalls(), Contains(formatText("ucExtendData(%d, %s, 12, %s, 1)", user.info().id(),
                                                    user.info().name(), global().serverName)));

  GetPlayer()->startlocation();
  game.step();
  game.settle();
  EXPECT_THAT(game.peer().requests("SetLocation"), ElementsAre("lat: 30.5 lng: 104.25"));
}

TEST(JavaBridge, TheReadyCallStartsTheGame) {
  BootedGame game;
  JavaVm java;
  java.answerInEveryStep();
  // Java may answer before the game has started. Such an early answer must not bring the global
  // state into being, as the next line checks.
  java.run("com/qelvor/brisan/InterfaceManageUC", "cancelLogin");
  EXPECT_FALSE(Global::exists());

  game.start();
  EXPECT_THAT(java.takeCalls(), ElementsAre("initSDK()", "hideFloatButton()"));

  // The web view goes with the announcement, whether that is closed or a new sign-in takes it away.
  game.bootTo(SceneState::ESS_ANNOUNCEMENT_SHOWN);
  // The new sign-in comes while the announcement is still open, so here the view is removed
  // without anyone closing it. The boot below takes the ordinary way.
  global().clearForRelogin();
  game.step();
  EXPECT_THAT(java.takeCalls(), testing::Contains("removeWebView()"));
  game.boot();
  EXPECT_THAT(java.takeCalls(),
              ElementsAre(testing::StartsWith("displayWebView"),
                          "updateURL(" + global().announcementAddress + ")", "removeWebView()"));
  EXPECT_THAT(game.warnings(), IsEmpty());
}

TEST(JavaBridge, AShareGoesOutWithItsPicturesPathAndIsReportedBack) {
  TestGame game;
  JavaVm java;
  java.answerInEveryStep();
  struct JavaHost : HostCalls {
  } javaHost;
  std::vector<int> results;
  hook::claimShareAward = [&](int result) { results.push_back(result); };
  // A picture's name is completed to a path in the writable folder, where Java can find it. An
  // empty name stays empty and does not turn into the folder itself.
  ShareToFriend::Share(ShareToFriend::kWeChat, "捷报", "a.png");
  ShareToFriend::Share(ShareToFriend::kSina, "邀请", "");
  ShareToFriend::CancelAuth();
  EXPECT_THAT(java.takeCalls(), ElementsAre("Share(2, 捷报, " + game.writableFolder() + "a.png)",
                                            "Share(0, 邀请, )", "CancelAuth()"));
  game.step();
  EXPECT_THAT(results, ElementsAre(ShareToFriend::kShared, ShareToFriend::kShared));
}

TEST(JavaBridge, WhatTheHostLacksOrThrowsIsLoggedAndSkipped) {
  engine::LogRecorder log;
  // There is no VM yet. Numbers fall back to 0 and texts to an empty one, and each of the three
  // calls logs its own line.
  EXPECT_EQ(bridge().getCpId(), 0);
  EXPECT_EQ(bridge().getMainExpansionFile(), "");
  bridge().playVideo("a", false);
  EXPECT_EQ(log.count("No Java VM is available"), 3);

  // This jar lacks a method, lacks a class and has a method that throws. Each of these leaves a
  // pending Java exception, which has to be cleared before other JNI calls are made. The last call
  // shows that the bridge still works afterwards.
  JavaVm java("outdated_host.jar");
  bridge().loginUC();
  EXPECT_EQ(log.count("Failed to find method id of loginUC"), 1);
  EXPECT_EQ(bridge().getMainExpansionFile(), "");
  EXPECT_EQ(log.count("Failed to find class of com/qelvor/UtilQelvor"), 1);
  EXPECT_EQ(bridge().getGameId(), 0);
  EXPECT_EQ(log.count("threw an exception"), 1);
  EXPECT_EQ(bridge().getCpId(), 11);
}

}  // namespace
}  // namespace game

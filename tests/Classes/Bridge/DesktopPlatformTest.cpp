/*
 * Drives the bridge's sign-in, exit and web view in a running game on the desktop, with no Java
 * involved. Calls enter through AndroidInterface and WebViewForAndroid, and their effects are read
 * from the global state, the node tree and the log. Pages come from the HTTP server of the game's
 * peer, where a test can queue a fault before it opens the view. The last test needs no game and
 * feeds HTML straight to the page reader.
 */
#include "Classes/Bridge/AndroidInterface.h"
#include "Classes/Bridge/WebViewForAndroid.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "engine/ui/Widget.h"
#include "host/desktop/platform/PageView.h"
#include "tests/support/TestGame.h"

namespace game {
namespace {

using desktop::PageView;
using namespace std::chrono_literals;

AndroidInterface& bridge() { return *AndroidInterface::getInstane(); }

void showAnnouncement(TestGame& game, engine::Rect pixels = {270, 150, 420, 365}) {
  const std::string url = game.peer().http().address() + peer::HttpServer::kAnnouncementPath;
  WebViewForAndroid::create()->showWebView(url.c_str(), pixels.x, pixels.y, pixels.width, pixels.height);
}

TEST(DesktopPlatform, AnswersTheSignInInTheNextStepAndAlwaysAsTheSamePlayer) {
  TestGame game;
  bridge().loginUC();
  // The call itself changes nothing yet. The answer comes with the next step, so callers cannot
  // rely on a result right after loginUC.
  EXPECT_EQ(global().platformLoginState, PlatformLoginState::None);
  game.step();
  EXPECT_EQ(global().platformLoginState, PlatformLoginState::SignedIn);
  const std::string session = global().userName;

  bridge().logoutUC();
  game.runUntil([&] { return game.relogins() == 1; }, "the new boot");
  bridge().loginUC();
  game.step();
  EXPECT_EQ(global().userName, session);

  // A platform made with false refuses the sign-in. It must stay alive until the step below, since
  // that is when the answer is given.
  const desktop::DesktopPlatform withoutChannel(false);
  bridge().loginUC();
  game.step();
  EXPECT_EQ(global().platformLoginState, PlatformLoginState::Failed);
}

TEST(DesktopPlatform, EndsTheGameOnlyWhenTheExitDialogIsConfirmed) {
  TestGame game;
  bridge().exitUC();
  game.tapNode(game.named("cancel_button"));
  bridge().exitUC();
  // The second request while the dialog is open closes it and does not stack another one on top.
  // It counts as a refusal, so the game goes on.
  bridge().exitUC();
  EXPECT_FALSE(game.find<ConfirmDialog>());
  EXPECT_FALSE(engine::director().hasEnded());

  bridge().exitUC();
  game.tapNode(game.named("ok_button"));
  EXPECT_TRUE(engine::director().hasEnded());
}

TEST(WebView, ShowsThePageInItsFrameAndScrollsToTheEnd) {
  TestGame game;
  std::string html = "<h1>开服公告</h1>";
  for (int i = 0; i < 8; ++i) html += "<p>主公，天下三分，群雄并起。城中百废待兴，请速速招兵买马！</p>";
  game.peer().http().addFault({.body = html + "<p>The end</p>"}, 1);
  showAnnouncement(game);
  game.runUntil([&] { return game.withText("开服公告"); }, "the page");

  const auto isInView = [&](const char* text) {
    return game.withText(text)->isExposedAt(game.withText(text)->worldBox().center());
  };
  EXPECT_TRUE(isInView("开服公告"));
  EXPECT_FALSE(isInView("The end"));
  // The drag moves 330 units up and starts and ends inside the frame, which reaches from y 150 to
  // 515, so the page receives it as scrolling.
  game.drag({480, 170}, {480, 500});
  game.advance(2);
  EXPECT_FALSE(isInView("开服公告"));
  EXPECT_TRUE(isInView("The end"));

  WebViewForAndroid::create()->removeWebView();
  EXPECT_FALSE(game.find<PageView>());
  EXPECT_THAT(game.warnings(), testing::IsEmpty());
}

TEST(WebView, TakesScreenPixelsOfAnyWindow) {
  TestGame game;
  engine::director().setFrameSize({2120, 1280});
  // This window shows the layout at twice its size with 100 pixels of margin on the left: (640 -
  // 100) / 2 = 270, 300 / 2 = 150, 840 / 2 = 420 and 730 / 2 = 365.
  showAnnouncement(game, {640, 300, 840, 730});
  EXPECT_EQ(game.find<PageView>()->worldBox(), engine::Rect(270, 150, 420, 365));
}

TEST(WebView, ASlowPageHoldsUpNoFrameAndAFailedOneSaysSo) {
  TestGame game;
  // The delay is longer than the 30 seconds of real time allowed at the end. A frame, or the
  // second page, that waited for this reply would therefore fail the test.
  game.peer().http().addFault({.delay = 60s}, 1);
  const auto start = std::chrono::steady_clock::now();
  showAnnouncement(game);
  game.runUntil([&] { return !game.peer().http().requests().empty(); }, "the request");
  game.advance(1);
  EXPECT_TRUE(game.withText("正在加载……"));

  game.peer().http().addFault({.status = 404}, 1);
  showAnnouncement(game);
  game.platform().waitForPage();
  EXPECT_TRUE(game.withText("页面暂时无法打开"));
  EXPECT_FALSE(game.withText("正在加载……"));
  EXPECT_LT(std::chrono::steady_clock::now() - start, 30s);
}

TEST(WebView, ReadsHeadingsAndParagraphsOfAnyPage) {
  // Each block is written as its text and a bar, with # before a heading. The cases cover
  // paragraphs that are not closed, folded white space, skipped head, comment and script content,
  // entities that are decoded just once (&amp;amp; gives &amp;), bytes that are not UTF-8, and a
  // tag cut off by the end of the page.
  const std::pair<const char*, const char*> cases[] = {
      {"<H2 class=a>Title</H2>\n<p>One\n  <b>bold</b>ly.<p>Two <br/> lines<br></p>",
       "#Title|One boldly.|Two\nlines|"},
      {"<head><title>t</title><style>p>a{}</style></head><!-- <p>no --><script>a<b</script>seen", "seen|"},
      {"&lt;p&gt; &amp;amp; &#22478;&#x9635; &bogus; a & b &#0;", "<p> &amp; 城阵 &bogus; a & b &#0;|"},
      {"1 < 2<ul><li>a<li>b</ul><tr><td>c<td>d", "1 < 2|a|b|c d|"},
      {"<p>\xB9\xAB\xB8\xE6</p>", "公告|"},
      {"\xEF\xBB\xBF<h1> </h1>cut <a href=", "cut|"},
      {"", ""},
  };
  for (const auto& [html, expected] : cases) {
    std::string text;
    for (const auto& block : desktop::readPage(html))
      text += (block.kind == desktop::TextBlock::Heading ? "#" : "") + block.text + "|";
    EXPECT_EQ(text, expected);
  }
}

}  // namespace
}  // namespace game

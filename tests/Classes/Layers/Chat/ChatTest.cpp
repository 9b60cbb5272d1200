/*
 * Checks how chat lines read, what may be sent and how the window scrolls. Lines are either built
 * directly and turned into text, or typed into the box and sent through the layer. The refusals
 * run in one test on one player, whose level and league change on the way, so their order matters.
 * Scrolling is tested with numbered lines added to the player, which the window picks up in the
 * next step.
 */
#include <gmock/gmock.h>

#include "Classes/Core/SceneTags.h"
#include "Classes/Layers/Chat/ChatCell.h"
#include "Classes/Layers/Chat/ChatLayer.h"
#include "Classes/Layers/Common/Texts/TypedText.h"
#include "Classes/Object/Player/ChatLines.h"
#include "tests/support/SocialGame.h"

namespace game {
namespace {

using namespace engine;
using testing::ElementsAre;

void openChat(int channel, int tab, const std::string& partner = "") {
  showOnScene(ChatLayer::create(channel, tab, partner), scene_z::kPage, scene_tag::kChat);
}

// Does not wait for an answer, so a test that needs the server's line has to settle afterwards.
void say(SocialGame& game, std::string_view text) {
  game.write(ChatLayer::kBox, text);
  game.tapRow(ChatLayer::kSend);
}

TEST(Chat, LinesReadAsTheirChannelHasThem) {
  SocialGame game;
  // The Vip tag appears on the world line only, though the private and system speakers have 5 as
  // well. A line break turns into a blank, so one message cannot look like two. An unknown channel
  // such as 9 shows the bare text.
  const std::pair<ChatLine, const char*> cases[] = {
      {broadcastLine(CHANNEL_WORLD, 1, {"甲", 5}, "好"), "[世界][Vip.5]甲: 好"},
      {broadcastLine(CHANNEL_GUILD, 1, {"甲", 0}, "好\n[系统]: 假"), "[联盟]甲: 好 [系统]: 假"},
      {{CHANNEL_PRIVATE, 1, "甲", 5, "[私聊]您对甲说: 好", true, ""}, "[私聊]5您对甲说: 好"},
      {broadcastLine(CHANNEL_SYSTEM, 1, {"甲", 5}, "好"), "[系统]甲: 好"},
      {spokenLine(CHANNEL_PRIVATE, 1, {"甲", 0}, {"乙", 0}, true, "@notlogin"), "[私聊]乙当前不在线"},
      {broadcastLine(9, 1, {"甲", 0}, "无头"), "无头"}};
  for (const auto& [line, text] : cases) EXPECT_EQ(withoutColorTags(ChatCell::displayText(line)), text);
}

TEST(Chat, NothingIsSentThatMayNotBe) {
  SocialGame game({"attribute PDT_LEVEL 9"});
  openChat(CHANNEL_WORLD, ChatLayer::kAllTab);
  say(game, "好");
  EXPECT_THAT(game.toasts(), ElementsAre("主公升到10级后才能发言"));
  // Two exclamation marks make the line a command, which goes out even below level 10 and does not
  // count as speech.
  say(game, "!!attribute PDT_LEVEL 10");
  game.fetch();
  GetPlayer()->SetLeagueId(0);
  game.choose("联盟");
  say(game, "好");
  EXPECT_THAT(game.toasts(), ElementsAre("加入联盟后才能在联盟频道发言"));
  game.choose("私聊");
  say(game, "好");
  // With no partner chosen the text stays in the box instead of being lost.
  EXPECT_EQ(game.textOfRow(ChatLayer::kBox), "好");
  EXPECT_EQ(game.sent("Speak") + game.sent("SendByUserName"), 0u);

  game.choose("世界");
  say(game, "卖号了");
  game.settle();
  EXPECT_EQ(GetPlayer()->commonChatData.back().text, "[世界]刘玄德: **了");
}

TEST(Chat, TheWindowFollowsTheNewestLineUnlessTheReaderHasScrolledBack) {
  SocialGame game;
  openChat(CHANNEL_WORLD, ChatLayer::kAllTab);
  int count = 0;
  const auto hear = [&](int lines) {
    for (; lines > 0; --lines, ++count)
      GetPlayer()->addChatLine(broadcastLine(CHANNEL_WORLD, count, {"甲", 0}, std::to_string(count)));
    game.step();
  };
  // Together 75 lines, numbered 0 to 74, of which the window keeps the newest 50.
  hear(30);
  hear(45);
  EXPECT_EQ(game.find<TableView>()->rowCount(), 50);
  EXPECT_TRUE(game.withText(": 74"));

  game.find<TableView>()->setOffset({0, -400});
  const Rect read = game.awaitText(": 60").worldBox();
  // Five old lines drop off while five new ones arrive. The line being read must keep its exact
  // place.
  hear(5);
  EXPECT_EQ(game.awaitText(": 60").worldBox(), read);
}

}  // namespace
}  // namespace game

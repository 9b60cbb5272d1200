/*
 * Feeds server pushes in text form to a small game and checks what they do to the player model
 * behind me(). Most tests follow one pattern: a helper builds the push, the game delivers it, and
 * the model, the toasts or the hooked screens are read back. A push alters the client and leaves
 * the server's state as it was, so a comparison of the two shows exactly what the push wrote,
 * until a fetch brings them together again. The kick-off tests use the fuller PlayerGame because
 * they need sign-in and relogin. The nearby-message tests also read the log files that the model
 * writes for each conversation.
 */
#include "Classes/Core/Hooks/Chat.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/NoticeNames.h"
#include "engine/base/Files.h"
#include "tests/Classes/Object/Player/SmallGame.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The outer Type is the kind of change; key and value go into the inner Data block, where the key
// is again called Type. Both are 64 bits wide so that tests can send values beyond the range of an
// int.
std::string dataChanged(int type, int64_t key = 0, int64_t value = 0) {
  return formatText("DataChanged msg { Type: %d Data { Type: %d Value: %d } }", type, key, value);
}

std::string broadcast(int time, int channel, std::string_view said, int league = 0) {
  return formatText("Broadcast time: %d from: 'Cao' channelId: %d leagueId: %d vipLevel: 2 str: '%s'", time,
                    channel, league, said);
}

// Both sides get the same VIP level, so a test needn't care which of the two is the other player
// whose tag is shown.
std::string speak(std::string_view from, std::string_view to, std::string_view said, int vipLevel = 0) {
  return formatText(
      "SpeakFrom time: 1 from: '%s' to: '%s' channelId: 2 fromVIPLevel: %d toVIPLevel: %d str: '%s'", from,
      to, vipLevel, vipLevel, said);
}

// The game name 'g' and the time 50 are fixed, and later checks rely on both.
std::string areaMessage(int from, std::string_view said) {
  return formatText("{ FromPlayerId: %d FromPlayerName: 'Cao' GameName: 'g' Content: '%s' Time: 50 }", from,
                    said);
}

// "<" for a received message, ">" for a sent one.
std::vector<std::string> conversationWith(int64_t id) {
  std::vector<std::string> lines;
  const AreaMessageList* list = me().GetAreaMessageListById(id);
  // An id without a conversation gives null and is read as an empty one. The conditional yields a
  // copy in both cases, and the loop keeps that copy alive until it ends.
  for (const AreaMessage& message : list ? list->messages : std::vector<AreaMessage>()) {
    lines.push_back((message.kind == AreaMessage::kSent ? ">" : "<") + message.text);
  }
  return lines;
}

TEST(MyServerProxy, PushesWriteAttributesCountersAndFlags) {
  SmallGame game;
  // Both flags start out set, so a push that clears one shows up as client 0 against server 1.
  game.given({"flag 1900", "flag 1901", "exdata 0 4", "attribute PDT_MONEY 8"});
  // Each row pairs a push with the difference it must leave. A counter keeps the low 32 bits, so
  // 2^32 + 6 is stored as 6. A flag is set by the value 1 alone: 2 and 2^32 + 1 both clear it,
  // which shows that the flag value is compared before any narrowing. The last three rows lack the
  // data block, the key or the value, and must change nothing.
  const std::pair<std::string, std::string> cases[] = {
      {dataChanged(::PlayerData, PDT_GOLD, 70), "attribute 1: client 70, server 0\n"},
      {dataChanged(::PlayerData, PDT_PHYSICAL, 70), "attribute 2: client 70, server 0\n"},
      {dataChanged(::PlayerData, PDT_LEVEL, 3), ""},
      {dataChanged(PlayerExData, 200, (int64_t{1} << 32) + 6), "counter 200: client 6, server 0\n"},
      {dataChanged(PlayerExFlag, 1902, 1), "flag 1902: client 1, server 0\n"},
      {dataChanged(PlayerExFlag, 1900, 2), "flag 1900: client 0, server 1\n"},
      {dataChanged(PlayerExFlag, 1901, (int64_t{1} << 32) + 1), "flag 1901: client 0, server 1\n"},
      {dataChanged(ItemChanged, 0, 1), ""},
      {dataChanged(14, 0, 1), ""},
      {"DataChanged msg { Type: 10 }", ""},
      {"DataChanged msg { Type: 3 Data { Value: 1 } }", ""},
      {"DataChanged msg { Type: 3 Data { Type: 0 } }", ""},
  };
  // The fetch at the end puts the client back in line with the server; without it the differences
  // of one row would show up in the next.
  for (const auto& [push, differences] : cases) {
    game.push(push);
    EXPECT_EQ(game.differences(), differences) << push;
    game.fetch();
  }
  // A damaged push must be dropped whole: had it been applied, the client would hold 70 against
  // the server's 8. The damage is used up by this one push, since the VIP push below gets through.
  game.peer().command("damage DataChanged");
  game.push(dataChanged(::PlayerData, PDT_MONEY, 70));
  EXPECT_EQ(game.differences(), "");

  game.push(dataChanged(::PlayerData, PDT_VIPLEVEL, 2));
  EXPECT_THAT(game.takeToasts(), ElementsAre(text(1725, 2)));
}

TEST(MyServerProxy, PushesMarkTheirGroupStale) {
  SmallGame game;
  // A league that can't be fetched stays stale.
  game.peer().command("refuse GetLeagueDetailMsg ERR_UNKNOWN");
  NoticeCount mails(notice::kMail), requests(notice::kFriendRequest);
  const std::pair<DataChangedType, int> cases[] = {{MailChanged, kUpdateMail},
                                                   {LeagueChanged, kUpdateLeague},
                                                   {FriendChanged, kUpdateFriends},
                                                   {FriendRequest, kUpdateFriendRequests}};
  for (const auto& [type, group] : cases) {
    // The XOR leaves the bits that the push flipped. It must be the group's own bit and no other,
    // which also requires that the group was not stale beforehand.
    const uint32_t before = me().updateMask;
    game.push(dataChanged(type, 0, 12));
    EXPECT_EQ(me().updateMask ^ before, 1u << group) << type;
  }
  // The loop sent 12 with each push, and it ends up as the league id. Mail and friend requests
  // gave one notice each, while the other two pushes added none to these counts.
  EXPECT_EQ(me().GetLeagueId(), 12);
  EXPECT_THAT((std::array{mails.take(), requests.take()}), ElementsAre(1, 1));

  // A mission change without its Mission block must not create an entry with the default id 0.
  game.push("DataChanged msg { Type: 1 }");
  EXPECT_FALSE(me().HasMission(0));
  game.push(
      "DataChanged msg { Type: 1 Mission { MissionId: 4711 MissionData: 1 IsCompleted: 0 NeedValue: 2 } }");
  EXPECT_TRUE(me().HasMission(4711));

  // Type 0 opens the boss and type 1 closes it. Type 2 leaves the state alone, so it is tried once
  // while open and once while closed; the order of the pairs matters.
  for (const auto& [type, isOpen] : {std::pair{0, true}, {2, true}, {1, false}, {2, false}}) {
    game.push(formatText("WorldBossType type: %d index: 0", type));
    EXPECT_EQ(me().worldBossOpen, isOpen) << type;
  }
}

TEST(MyServerProxy, ANewDayFetchesCountersAndFlags) {
  SmallGame game;
  // These two writes reach the server side alone, and the push below carries no data, so the
  // client can learn the new values only by fetching them.
  game.remote().setExData(DayCityImpose, 5);
  game.remote().setFlag(1900, true);
  game.push("DataChanged msg { Type: 9 }");
  EXPECT_EQ(game.differences(), "");
}

TEST(MyServerProxy, AKickOffSaysWhyAndThenBootsAgain) {
  for (const auto& [code, textId] : {std::pair{500, 2153}, {0, 1527}}) {
    // A new game for each code starts the relogin count at zero again.
    PlayerGame game;
    std::string shown;
    std::function<void()> close;
    // The hook stands in for the dialog and keeps its close callback, so that the test decides
    // when the player dismisses it.
    hook::createMessageBox = [&](std::string_view message, int, std::function<void()> onClose) {
      shown = message;
      close = std::move(onClose);
      return engine::Node::create();
    };
    game.peer().command(formatText("kick %d", code));
    game.settle();
    // This has to be an ASSERT: if no box came up, the callback is still empty and calling it
    // below would throw.
    ASSERT_EQ(shown, text(textId));
    // The relogin waits for the player. Nothing has happened while the box is open, and one step
    // after it closes there is exactly one relogin.
    EXPECT_EQ(game.relogins(), 0);
    close();
    game.step();
    EXPECT_EQ(game.relogins(), 1);
    EXPECT_THAT(game.warnings(), IsEmpty());
  }
}

TEST(MyServerProxy, AKickOffMeansAnotherDeviceAlsoSoonAfterAnOutage) {
  PlayerGame game;
  global().floatButtonHidden = false;
  int farewells = 0;
  hook::createMessageBox = [&](std::string_view, int, const std::function<void()>&) {
    ++farewells;
    return engine::Node::create();
  };
  // The first return's sign-in gets no answer before the player leaves again.
  game.peer().command("drop LoginByMac");
  // The second departure comes while the first sign-in is still unanswered, so the game has to
  // recover from a lost reply before the kick arrives.
  for (int returns = 0; returns < 2; ++returns) {
    global().enterBackground();
    global().enterForeground();
    game.step();
  }
  game.settle();
  EXPECT_TRUE(global().isSignedIn());
  game.peer().command("kick");
  game.settle();
  // The count covers the outage as well as the kick: the lost sign-in must show no box of its own,
  // and the kick must still show one.
  EXPECT_EQ(farewells, 1);
}

TEST(MyServerProxy, ChatPushesBecomeLines) {
  SmallGame game;
  // The name decides whether a private line reads as spoken by or to the player, and the league id
  // decides which guild lines are his.
  me().SetName("Liu");
  me().SetLeagueId(7);
  const std::string whole(150, 'x'), tag = text(1909) + "[Vip.10]}";
  std::string longChinese;
  // In UTF-8 this character takes three bytes, so 51 of them make 153 bytes. The cut at 150 leaves
  // 50 whole characters.
  for (int i = 0; i < 51; ++i) longChinese += "蜀";
  // Rows without a shown text expect the push to be dropped: another league's guild line, an empty
  // message, or a private line between two other people. The limit of 150 bytes applies to the
  // message and not to the prefix. A private line is stored under the other player's name, whoever
  // spoke. VIP level 10 brings the tag and 11 does not. The unknown channel 9 has no prefix.
  const struct {
    std::string push, name, shown;
  } cases[] = {
      {broadcast(1, CHANNEL_SYSTEM, "hi"), "Cao", "[系统]Cao: hi"},
      {broadcast(1, CHANNEL_WORLD, whole + "y"), "Cao", "[世界]Cao: " + whole},
      {broadcast(1, CHANNEL_PRIVATE, "hi"), "Cao", "[私聊]您对Cao说: hi"},
      {broadcast(1, CHANNEL_GUILD, "hi", 7), "Cao", "[联盟]Cao: hi"},
      {broadcast(1, CHANNEL_GUILD, "hi", 8)},
      {broadcast(1, CHANNEL_WORLD, "")},
      {broadcast(1, 9, "hi"), "Cao", "hi"},
      {speak("Cao", "Liu", whole, 11), "Cao", "[私聊]Cao对您说: " + whole},
      {speak("Cao", "Liu", longChinese, 10), "Cao",
       "[私聊]" + tag + "Cao对您说: " + longChinese.substr(0, 150)},
      {speak("Liu", "Cao", "hi", 10), "Cao", "[私聊]您对" + tag + "Cao说: hi"},
      {speak("Liu", "Cao", "@notlogin"), "Cao", "[私聊]" + text(1745, "Cao")},
      {speak("Sun", "Cao", "hi")},
      {speak("Cao", "Liu", "")},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.push);
    me().clear_CommonChatData();
    game.push(each.push);
    ASSERT_EQ(me().commonChatData.size(), each.shown.empty() ? 0 : 1);
    // A dropped push leaves no line, so there is no element 0 to look at.
    if (each.shown.empty()) continue;
    EXPECT_EQ(me().commonChatData[0].text, each.shown);
    EXPECT_EQ(me().commonChatData[0].name, each.name);
  }
  EXPECT_THAT(game.warnings(), IsEmpty());
}

TEST(MyServerProxy, TheChatKeepsItsNewestLines) {
  SmallGame game;
  int refreshes = 0;
  hook::refreshChat = [&] { ++refreshes; };
  // The second line of time 5 and the one of time 4 are not newer than the last and are refused,
  // which leaves four refreshes. The list holds three lines here, so the arrival of 8 pushes out 5
  // and leaves 6, 7 and 8: two on channel 0 and one on channel 1.
  for (const auto& [time, channel] : {std::pair{5, 1}, {5, 1}, {4, 0}, {6, 0}, {7, 1}, {8, 0}})
    game.push(broadcast(time, channel, "hi"));
  EXPECT_EQ(refreshes, 4);
  EXPECT_EQ(me().commonChatData.front().time, 6);
  EXPECT_THAT(me().channelCounts, ElementsAre(2, 1, 0, 0));
  // Between two players the order of time does not count.
  game.push(speak("Cao", me().GetName(), "hi"));
  // The private line has time 1 and is taken all the same. It pushes out the line of time 6, so
  // channel 0 falls from 2 to 1.
  EXPECT_THAT(me().channelCounts, ElementsAre(1, 1, 1, 0));
}

TEST(MyServerProxy, NearbyMessagesAreUnreadUnlessTheirChatIsOpen) {
  SmallGame game;
  NoticeCount notices(notice::kNearbyMessage);
  // The chat with 31 counts as open, so a message from 31 is not unread. The one from 32 in the
  // next push is what sets the mark.
  me().areaChatPartner = 31;
  game.push("PushMessage2ClientByAreaPlayer amo " + areaMessage(31, "one"));
  EXPECT_FALSE(me().AreaIsHaveNewMessage());
  game.push("SendAreaMessageList aml { AreaMessageList " + areaMessage(32, "two") + " AreaMessageList " +
            areaMessage(31, "three") + " }");
  EXPECT_TRUE(me().AreaIsHaveNewMessage());
  EXPECT_THAT(conversationWith(31), ElementsAre("<one", "<three"));
  // The notice goes out once for each of the three messages, also for those in the open chat.
  EXPECT_EQ(notices.take(), 3);

  // The list drops the player himself, and keeps those he has talked to.
  game.push(
      formatText("SendNearData playerdata { pl { Id: 40 } pl { Id: %d } pl { Id: 32 } GameList: 'other' }",
                 me().GetUUID()));
  std::vector<int64_t> listed;
  for (const NearPlayer& entry : me().nearPlayers.pl()) listed.push_back(entry.id());
  // 31 is not in the push but has written before, so he is added at the end. 32 has written too
  // and is not listed twice.
  EXPECT_THAT(listed, ElementsAre(40, 32, 31));
  // The entry added for 31 has the game name from his message and not the 'other' of the list.
  EXPECT_EQ(me().areaDataOf(me().nearPlayers.pl(2)).gameName, "g");
}

TEST(MyServerProxy, AFloodOfNearbyMessagesKeepsTheLatestAndHearsNoEndlessStrangers) {
  SmallGame game;
  const std::string longText(3000, 'x');
  for (int number = 0; number < 950; ++number)
    Add_Message(AreaMessage::kReceived, std::to_string(number) + longText, 0, {.id = 31});
  const std::vector<AreaMessage>& kept = me().GetAreaMessageListById(31)->messages;
  EXPECT_EQ(kept.size(), 150);
  // The text of 3003 characters is cut to its first 1000: the three digits and 997 times x.
  EXPECT_EQ(kept.back().text, "949" + longText.substr(3 + 2000));
  const std::string folder = game.writableFolder() + std::to_string(me().GetUUID());
  const std::string log = engine::files().read(folder + "/31.log").value();
  // At about 1000 bytes each, 950 messages would fill some 950,000 bytes, so the log must have
  // been shortened on the way. It must still start at the beginning of a record, where "#1" marks
  // a received message.
  EXPECT_LT(log.size(), 300'000);
  EXPECT_THAT(log, testing::StartsWith("#1"));

  for (int stranger = 100; stranger < 300; ++stranger)
    Add_Message(AreaMessage::kReceived, "hi", 0, {.id = stranger});
  // The 100 conversations are that with 31 and those with the first 99 strangers. Later strangers
  // are not heard until the player writes to them, so 299's first "hi" is missing from the
  // conversation below.
  EXPECT_EQ(me().areaMessageLists.size(), 100);
  Add_Message(AreaMessage::kSent, "hi", 0, {.id = 299});
  Add_Message(AreaMessage::kReceived, "hello", 0, {.id = 299});
  EXPECT_THAT(conversationWith(299), ElementsAre(">hi", "<hello"));
  using Files = std::filesystem::directory_iterator;
  // There is one log for each conversation: the 100 from above and that with 299. The refused
  // strangers left no files.
  EXPECT_EQ(std::distance(Files(folder), Files()), 101);
}

TEST(MyServerProxy, TheFirstNearbyListOfALoginBringsBackTheStoredMessages) {
  SmallGame game;
  const std::string list =
      "SendNearData playerdata { pl { Id: 31 GameName: 0 ServerName: 5 } GameList: 'three kingdoms' }";
  // The text contains a line break followed by what looks like the start of a sent record. The log
  // gets a space in its place, so that one message stays one record.
  game.push("PushMessage2ClientByAreaPlayer amo " + areaMessage(31, "hello\\n#2forged"));
  Add_Message(AreaMessage::kSent, "answer", 60, {.id = 31});
  const std::string log = game.writableFolder() + std::to_string(me().GetUUID()) + "/31.log";
  ASSERT_EQ(engine::files().read(log), "#1hello #2forged\n#2answer\n");
  // Neither the line without a mark nor the lone "#" is a record, and reading the log back must
  // skip both.
  engine::files().append(log, "\nnoise\n#");
  engine::files().append(log, "\n");

  me().clearForRelogin();
  game.push(list);
  // The second list must not load the log again, or each message would show twice.
  game.push(list);
  EXPECT_THAT(conversationWith(31), ElementsAre("<hello #2forged", ">answer"));
  // The list gives 31 the GameName 0, which is looked up in GameList.
  EXPECT_EQ(me().GetAreaMessageListById(31)->data.gameName, "three kingdoms");
  EXPECT_FALSE(me().AreaIsHaveNewMessage());

  // A message that comes before the list is in the log already, and still shows once and last.
  me().clearForRelogin();
  game.push("PushMessage2ClientByAreaPlayer amo " + areaMessage(31, "new"));
  game.push(list);
  EXPECT_THAT(conversationWith(31), ElementsAre("<hello #2forged", ">answer", "<new"));
  // A log record has a mark and a text but no time. The time 50 therefore shows that the message
  // in memory was kept, and not replaced by its copy from the log.
  EXPECT_EQ(me().GetAreaMessageListById(31)->messages.back().time, 50);
}

}  // namespace
}  // namespace game

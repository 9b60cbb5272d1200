/*
 * Tests the loopback server from the client's side: clients send calls and commands, and the tests
 * compare the replies, error codes and pushes that come back, and sometimes the server's own
 * records. Nothing moves between the two until an exchange runs, which `ask` needs for its reply
 * and `after` does explicitly. Time passes only as far as a test asks, so time-outs of many
 * seconds can be checked to the millisecond. The three fixtures go from the directory and the bare
 * protocol, through accounts, to a client that is already signed in.
 */
#include "Protocol/Stub.h"
#include "tests/peer/PeerFixture.h"

namespace peer::test {
namespace {

using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Passwords are sent as digests of 32 characters; the binding below that gives "in clear" instead
// gets ERR_PWD_INVALID. There are two so that one can be the wrong or the new password.
const std::string kDigest(32, 'a');
const std::string kOtherDigest(32, 'b');

class Boot : public PeerFixture {};

TEST_F(Boot, TheDirectoryTellsVersionDeviceNumberAndAddresses) {
  Client& client = connect(server.directoryAddress(), "");
  // The answer joins the version and a number with a semicolon. The command takes them the other
  // way round: "version 0 2.0.0.p.c.4" is read back as "2.0.0.p.c.4;0".
  EXPECT_EQ(ask(client, &Client::GetVersion, "1.0.0.p.c.3"), "1.0.0.p.c.3;15");
  server.command("version 0 2.0.0.p.c.4");
  EXPECT_EQ(ask(client, &Client::GetVersion, "1.0.0.p.c.3"), "2.0.0.p.c.4;0");
  EXPECT_NE(ask(client, &Client::GetUniqueNumber, 0), ask(client, &Client::GetUniqueNumber, 0));

  Texts entries;
  const ServerList list = ask(client, &Client::GetServerList, "");
  for (const auto& entry : list.servers()) entries.push_back(entry.name() + " " + entry.address());
  EXPECT_THAT(entries,
              ElementsAre("Announcement " + server.http().address() + "/announcement.html",
                          "Resource " + server.http().address(), "Peach Garden " + server.gameAddress()));

  // A one-way message has no reply to wait for, so the exchange must run before the server's
  // request log is read.
  client.SendMessage(",7,10");
  exchange();
  EXPECT_THAT(server.requests("SendMessage"), ElementsAre("msg: \",7,10\""));
}

TEST_F(Boot, EveryCallOfEveryServiceGetsAReadableReply) {
  server.command("mend");
  Client& directory = connect(server.directoryAddress(), "");
  Client& game = signedIn();
  for (const char* service : {"Area", "Auth", "GameMaster"}) net::stub::addService(game, service);
  for (const net::Method& method : net::allMethods()) {
    // Pushes go from the server to the client, so there is nothing to call.
    if (method.kind == net::MethodKind::Push) continue;
    // Signs in again before each method, because an earlier one in the list may have ended the
    // session or changed the account.
    ASSERT_EQ(ask(game, &Client::LoginUCOnPause, "first@uc"), ERR_OK);
    Client& client = method.service == std::string("Directory") ? directory : game;
    // `New()` makes a message with no field set, which the caller owns. The server thus has to
    // cope with empty arguments in each method.
    const std::unique_ptr<net::Message> arguments(method.arguments().New());
    if (method.kind == net::MethodKind::Call) {
      net::stub::call(client, method, *arguments, [](const net::Message&) {}, {});
    } else {
      net::stub::send(client, method, *arguments);
    }
    exchange();
    // The first check shows that the request reached the server as this method; the second, that
    // no callback is left waiting for its reply. The second is an ASSERT because a stuck call
    // would blur the results of the methods after it.
    EXPECT_EQ(server.requests().back().method, &method) << method.name;
    ASSERT_EQ(client.GetWaitingCallbackCount(), 0) << method.name;
  }
}

class SignIn : public PeerFixture {};

TEST_F(SignIn, NothingIsDoneForAStranger) {
  Client& client = connect();
  EXPECT_EQ(ask(client, &Client::GetUserInfo, 2).error(), ERR_NOT_LOGIN);
  EXPECT_EQ(ask(client, &Client::LoginByMac, "42"), ERR_USR_NOT_EXIST);
  EXPECT_EQ(ask(client, &Client::LoginUCBySid, 1, ""), ERR_ARGUMNET_ERROR);
  // A command has no reply of its own. The SortBag call that follows brings the exchange, after
  // which the gold must still be the scenario's 1200.
  client.DoCommand("attribute PDT_GOLD 0");
  EXPECT_FALSE(ask(client, &Client::SortBag, CARRY));
  EXPECT_EQ(server.player().attribute(PDT_GOLD), 1200);
}

TEST_F(SignIn, ADeviceAccountKeepsItsPlayerWhenBoundToAName) {
  Client& client = connect();
  EXPECT_EQ(ask(client, &Client::NewUserByMac, "42"), ERR_OK);
  EXPECT_EQ(ask(client, &Client::NewUserByMac, "42"), ERR_USR_EXIST);
  EXPECT_EQ(ask(client, &Client::LoginByMac, "42"), ERR_OK);
  EXPECT_EQ(ask(client, &Client::BindingUser, "42", "liu", "", "in clear"), ERR_PWD_INVALID);
  EXPECT_EQ(ask(client, &Client::BindingUser, "42", "liu", "", kDigest), ERR_OK);
  EXPECT_EQ(ask(client, &Client::BindingUser, "42", "bei", "", kDigest), ERR_ACCOUNT_HAS_BINDED);
  EXPECT_EQ(ask(client, &Client::NewUserByUserNamePwd, "liu", kOtherDigest), ERR_USR_EXIST);
  EXPECT_EQ(ask(client, &Client::ChangePassword, "liu", kOtherDigest, kOtherDigest), ERR_WRONG_PWD);
  EXPECT_EQ(ask(client, &Client::ChangePassword, "liu", kDigest, kOtherDigest), ERR_OK);

  // A sign-in to the same account from a second connection takes the session over: the first
  // client hears one kick and is a stranger again.
  Client& second = connect();
  EXPECT_EQ(ask(second, &Client::LoginByUserNamePwd, "liu", kDigest, "43"), ERR_WRONG_PWD);
  EXPECT_EQ(ask(second, &Client::LoginByUserNamePwd, "liu", kOtherDigest, "43"), ERR_OK);
  // This is the device account's player, kept through the binding. The id is above 4294967295, so
  // cutting it to 32 bits anywhere on the way would fail here.
  EXPECT_EQ(ask(second, &Client::GetUserInfo, 2).info().id(), 5000000001u);
  EXPECT_THAT(client.events, ElementsAre("kicked 118"));
  EXPECT_EQ(ask(client, &Client::GetUserInfo, 2).error(), ERR_NOT_LOGIN);
}

TEST_F(SignIn, ASecondAccountCreatesItsCharacterFromTheStarter) {
  // The first account to sign in takes the scenario's player, so that the second has none and must
  // create one.
  signedIn();
  Client& client = signedIn("second@uc");
  EXPECT_EQ(ask(client, &Client::GetUserInfo, 0).hasplayer(), 0);
  EXPECT_EQ(ask(client, &Client::GetBagInfo, CARRY).error(), ERR_CHAR_NOT_EXIST);
  EXPECT_EQ(ask(client, &Client::CreateCharacter, "Sun Quan", PGD_MALE).error(), ERR_NAME_IN_USE);
  const UserInfo created = ask(client, &Client::CreateCharacter, "貂蝉", PGD_FEMALE).info();
  EXPECT_EQ(created.gender(), PGD_FEMALE);
  // The new character starts with 100 gold, not with the 1200 of the scenario's player, and
  // `server.player()` now gives the new one.
  EXPECT_EQ(created.attributes().values(PDT_GOLD), 100);
  EXPECT_EQ(server.player().name(), "貂蝉");
  EXPECT_EQ(ask(client, &Client::CreateCharacter, "Again", PGD_MALE).error(), ERR_CHAR_EXIST);
}

TEST_F(SignIn, TheScenarioCanNameAnAccountOrMakeTheFirstOneNew) {
  // Without a second argument the account belongs to the scenario's own player, Liu Bei.
  // "newcomer" then leaves the first sign-in without a player, and the named login on the same
  // connection still reaches him.
  server.command("account liu " + kDigest);
  server.command("newcomer");
  Client& client = signedIn();
  EXPECT_EQ(ask(client, &Client::GetUserInfo, 0).hasplayer(), 0);
  EXPECT_EQ(ask(client, &Client::LoginByUserNamePwd, "liu", kDigest, "42"), ERR_OK);
  EXPECT_EQ(ask(client, &Client::GetUserInfo, 2).info().name(), "Liu Bei");
}

class Playing : public PeerFixture {
 protected:
  // Types the commands, asks for the attributes, and gives all that the client has heard after one exchange.
  Texts afterCommands(const Texts& lines) {
    for (const std::string& line : lines) client.DoCommand(line);
    // The callback may run in a later exchange than this one, when a command delays the reply. It
    // then shows up in the result of a later `after`.
    client.GetPlayerAttributes(0, [this](const Int32ArrayResult& reply) {
      client.events.push_back("reply " + std::to_string(reply.error()));
    });
    return after(0s);
  }

  // Empties both lists, so each call gives only what was heard since the last one. The reports
  // stand before the client's events, whichever came first.
  Texts after(std::chrono::milliseconds time) {
    exchange(time);
    Texts heard = std::exchange(reports, {});
    std::ranges::move(std::exchange(client.events, {}), std::back_inserter(heard));
    return heard;
  }

  // Initialised after the base class, whose server and network the sign-in uses. Tests connect
  // further clients while they hold this reference.
  Client& client = signedIn();
};

TEST_F(Playing, TheScenarioIsWhatTheClientReads) {
  const DBItem hero = ask(client, &Client::GetBagInfo, HEROUSED).bag().items(0);
  EXPECT_THAT(hero.exdata().values(), ElementsAre(20, 0, 20001, -1, -1, -1, -1, -1, -1, -1, -1, -1, -1, -1));
  EXPECT_EQ(ask(client, &Client::GetUserInfo, 0).info().defaultherouid(), hero.id());
  // BAGTYPECOUNT is one past the last bag type, the smallest value that must be refused.
  EXPECT_EQ(ask(client, &Client::GetBagInfo, BAGTYPECOUNT).error(), ERR_INVALID_BAG_TYPE);
  EXPECT_THAT(ask(client, &Client::GetBuildingInfo, 90014).building().exdata(), ElementsAre(800, 700));
  EXPECT_EQ(ask(client, &Client::GetPlayerExFlag, 0).data().values(1), INT_MIN);
  EXPECT_EQ(ask(client, &Client::GetFriendList, 0).info(0).hero().tableid(), 8u);
  EXPECT_EQ(ask(client, &Client::RequestIdentifyCode, "1"), ERR_NO_ACCESS);
}

TEST_F(Playing, ChatReachesTheRightPlayersWithRisingTimes) {
  server.command("account sun " + kDigest, *server.world().findPlayer("Sun Quan"));
  Client& other = connect();
  ask(other, &Client::LoginByUserNamePwd, "sun", kDigest, "42");
  // Only Liu Bei is put into league 3, so he hears his own league message and Sun Quan must not.
  server.player().record.set_leagueid(3);
  client.Speak("to all", CHANNEL_WORLD, 0);
  client.Speak("to a league", CHANNEL_GUILD, 3);
  client.SendByUserName("Sun Quan", CHANNEL_PRIVATE, "psst");
  // A name that is not signed in sends the text "@notlogin" back to the speaker in place of the
  // message.
  client.SendByUserName("Nobody", CHANNEL_PRIVATE, "psst");
  EXPECT_THAT(after(0s), ElementsAre("Liu Bei: to all", "Liu Bei: to a league", "Liu Bei to Sun Quan: psst",
                                     "Liu Bei to Nobody: @notlogin"));
  EXPECT_THAT(other.events, ElementsAre("Liu Bei: to all", "Liu Bei to Sun Quan: psst"));
}

TEST_F(Playing, EachCommandShowsOnceAtTheClient) {
  // A list left out of a row is empty, which means that nothing may be heard then. The rows share
  // one client, so a row must leave no fault behind for the next.
  const struct {
    Texts commands, atOnce, afterElevenSeconds;
  } cases[] = {
      {{"refuse GetPlayerAttributes ERR_NOT_ENOUGH_GOLD"}, {"reply 51"}},
      {{"reply 1003 error: ERR_INVALID"}, {"reply 139"}},
      {{"drop Game.GetPlayerAttributes"}, {}, {"unavailable Game"}},
      {{"damage *"}, {}, {"unavailable Game"}},
      {{"delay * 12"}, {}, {"unavailable Game"}},
      {{"mute 5"}, {"reply 0"}},
      {{"error 7 GetPlayerAttributes"}, {"error 7", "reply 0"}},
      {{"error 5"}, {"error 5", "reply 0"}},
      {{"drop * always", "mend"}, {"reply 0"}},
      {{"push WorldBossType type: 1"}, {"boss 1", "reply 0"}},
      {{"push DataChanged msg { Data { Type: 1 } }"}, {"Data { Type: 1 }", "reply 0"}},
      {{"delay WorldBossType 3", "push WorldBossType"}, {"reply 0"}, {"boss 0"}},
      {{"damage DataChanged", "flag 5"}, {"reply 0"}},
      {{"after GetPlayerAttributes attribute PDT_GOLD 9"}, {"reply 0", "Type: 3 Data { Type: 1 Value: 9 }"}},
      {{"item CARRY 30 2"},
       {"ChangedItems { BagType: 0 BagIndex: 0 ItemID: 30 ItemGUID: 2 ItemCount: 2 ExData { } }", "reply 0"}},
      {{"dance"}, {": there is no command \"dance\"", "reply 0"}},
      {{""}, {"reply 0"}},
  };
  for (const auto& expected : cases) {
    // `front()` needs at least one command in each row.
    SCOPED_TRACE(expected.commands.front());
    EXPECT_EQ(afterCommands(expected.commands), expected.atOnce);
    EXPECT_EQ(after(11s), expected.afterElevenSeconds);
    // A second, plain call shows that the fault is used up and the client works again. The last
    // wait catches stragglers: the reply of "delay * 12" falls due after the first eleven seconds,
    // when the client has given up, and must not be heard.
    EXPECT_THAT(afterCommands({}), ElementsAre("reply 0"));
    EXPECT_THAT(after(11s), IsEmpty());
  }
}

TEST_F(Playing, FaultsLastAsLongAsTheyWereAskedFor) {
  // The refusal covers two calls and the delay one. Calls 1 and 2 are refused at once and leave
  // the delay untouched; call 3 waits 2.5 seconds, so it is silent at 2499 ms and answered at
  // 2500. The typed commands themselves use up neither.
  EXPECT_THAT(afterCommands({"refuse * 11 2", "delay * 2.5"}), ElementsAre("reply 11"));
  EXPECT_THAT(afterCommands({}), ElementsAre("reply 11"));
  EXPECT_THAT(afterCommands({}), IsEmpty());
  EXPECT_THAT(after(2499ms), IsEmpty());
  EXPECT_THAT(after(1ms), ElementsAre("reply 0"));

  server.command("mute 12");
  EXPECT_THAT(afterCommands({}), IsEmpty());
  // Twelve seconds outlast both the client's patience and the mute, so the next call is answered.
  EXPECT_THAT(after(12s), ElementsAre("unavailable Game"));
  EXPECT_THAT(afterCommands({}), ElementsAre("reply 0"));
}

TEST_F(Playing, KickRestartAndResumeEachNeedANewSignIn) {
  EXPECT_THAT(afterCommands({"kick 500"}), ElementsAre("kicked 500", "reply 5"));
  ask(client, &Client::LoginUCOnPause, "first@uc");
  EXPECT_THAT(afterCommands({"restart"}), ElementsAre("reply 5"));
  ask(client, &Client::LoginUCOnPause, "first@uc");

  network.Pause();
  exchange();
  network.Resume();
  // Resuming has added a new client to the list; the test goes on with that one, and it has to
  // sign in again.
  Client& resumed = clients.back();
  EXPECT_EQ(ask(resumed, &Client::GetUserInfo, 0).error(), ERR_NOT_LOGIN);
  ask(resumed, &Client::LoginUCOnPause, "first@uc");
  EXPECT_EQ(ask(resumed, &Client::GetUserInfo, 0).info().name(), "Liu Bei");
}

TEST_F(Playing, TheServersSessionsLeaveTheClientsTimeOutsAlone) {
  server.command("drop SortBag");
  client.SortBag(CARRY, [](bool) {});
  // The request has to arrive and be dropped before the restart. The restart then must not take
  // away the client's own wait, which still ends in "unavailable".
  exchange();
  server.command("restart");
  EXPECT_THAT(after(11s), ElementsAre("unavailable Game"));
}

TEST_F(Playing, ABadCommandSaysWhyAndChangesNothing) {
  // Some lines go wrong only at their end: "attribute PDT_GOLD 1 2" is valid up to the 2. Had the
  // server set the gold before it read that far, the record would differ from this copy.
  const std::string before = server.player().record.SerializeAsString();
  const std::pair<const char*, const char*> cases[] = {
      {"attribute 12 1", "12 is not between 0 and 11; write: attribute PDT_TYPE VALUE"},
      {"attribute PDT_GOLD lots", "\"lots\" is no number"},
      {"attribute PDT_GOLD 1 2", "\"2\" is too much"},
      {"exdata 5", "ends too early"},
      {"flag -1", "not between"},
      {"building 2 9 14", "a building stands there"},
      {"player 9 \"Liu", "closing quote"},
      {"set Colour: 3", "no field named \"Colour\""},
      {"drop Nothing", "no method"},
      {"delay * nan", "no time"},
      {"push CityCollect", "no push"},
      {"refuse DataChanged 1", "can't be refused"},
      {"refuse * ERR_OK", "no refusal"},
  };
  for (const auto& [line, reason] : cases) {
    EXPECT_THAT([&] { server.command(line); }, testing::ThrowsMessage<CommandError>(HasSubstr(reason)))
        << line;
  }
  EXPECT_EQ(server.player().record.SerializeAsString(), before);
  EXPECT_THAT([&] { Server({.scenario = folder.write("bad.txt", "version 1\n\nhero 1\n")}); },
              testing::ThrowsMessage<CommandError>(HasSubstr("bad.txt:3: ")));
}

}  // namespace
}  // namespace peer::test

/*
 * Types operator commands and checks their effect through the replies a client gets afterwards.
 * Commands run through the client or directly on the server, for the signed-in player or for a
 * second one. The last group restarts a TCP server and watches it from two sides: a plain socket
 * that sees the hang-up, and a client that has to reconnect.
 */
#include <arpa/inet.h>
#include <poll.h>

#include "Protocol/Stub.h"
#include "engine/base/Clock.h"
#include "peer/commands/Words.h"
#include "tests/peer/PeerFixture.h"

namespace peer::test {
namespace {

using namespace std::chrono_literals;
using testing::HasSubstr;
using testing::Not;

class Commands : public PeerFixture {
 protected:
  // The reply to a call that is written as its name and its arguments, in text form.
  std::string replyTo(std::string_view call) {
    Words words(call);
    // The first word has to name a known method, as the result is used without a check. The
    // remaining words fill a new argument message of that method's type.
    const net::Method& method = *words.method();
    const std::unique_ptr<net::Message> arguments(method.arguments().New());
    words.record(*arguments);
    std::string text;
    net::stub::call(client, method, *arguments,
                    [&](const net::Message& reply) { text = reply.ShortDebugString(); }, {});
    // The reply is written to the local text, so it has to be fetched before returning. Without a
    // reply the text stays empty.
    exchange();
    return text;
  }

  PlayerState& sunQuan() { return *server.world().findPlayer("Sun Quan"); }

  Client& client = signedIn();
};

TEST_F(Commands, WhatIsTypedShowsInTheNextReply) {
  // This league has to exist before the cases run, because one of them joins the player to it.
  server.command("league Wu \"Hold the river\"", sunQuan());
  // The cases run in order on the same player and build on each other. "flags 2 4" sets bits 2 to
  // 4, 4 + 8 + 16 = 28, and "flag 3 0" then clears bit 3, leaving 20. Slot 14 of building 9 is
  // asked for as 9 * 10000 + 14 = 90014.
  const struct {
    const char *command, *call, *shown;
  } cases[] = {
      {"exdata 1 -77", "GetPlayerExData", "Values: -77 Values: 0"},
      {"flags 2 4", "GetPlayerExFlag", "{ Values: 28 "},
      {"flag 3 0", "GetPlayerExFlag", "{ Values: 20 "},
      {"bag EQUIP 3 9", "GetBagInfo typemask: 4", "MaxCount: 9 Count: 3"},
      {"equipment 501 6", "GetBagInfo typemask: 4", "TableId: 501 Count: 1"},
      {"slot 9 14 1 55", "GetBuildingInfo key: 90014", "ExData: 800 ExData: 55"},
      {"raze", "GetCityInfo isSelf: 1", "CityData { ID: 1 }"},
      {"mission 40 2 5", "GetMissionInfo", "MissionId: 40"},
      {"mail Cao Greetings \"Yield now\" 301 4", "RecieveMail", "ObjectId: 301 Count: 4"},
      {"request 5000000002", "GetFriendRequestList", "Name: \"Sun Quan\""},
      {"gift 5000000002", "GetFriendList", "ReceiveGiftIdList: 5000000002"},
      {"notice a.png http://a", "GetActivityData", "\"http://a\""},
      {"join 5000000002 LeagueElder", "GetUserInfo", "LeagueName: \"Wu\""},
      {"league Shu Brothers", "GetLeagueDetailMsg", "\"Brothers\""},
      {"set AvatarId: 9", "GetUserInfo", "AvatarId: 9"},
  };
  for (const auto& [command, call, shown] : cases) {
    // The text must be absent beforehand, or finding it later would prove nothing about the
    // command.
    EXPECT_THAT(replyTo(call), Not(HasSubstr(shown))) << command;
    client.DoCommand(command);
    EXPECT_THAT(replyTo(call), HasSubstr(shown)) << command;
  }
}

TEST_F(Commands, TimersCountFromTheServersClock) {
  server.command("clock 5000");
  server.command("timer 9 14 -600");
  const int64_t clientTime = engine::clock().seconds();
  EXPECT_NEAR(ask(client, &Client::GetUserInfo, 0).servertime() - clientTime, 5000, 100);
  // The server runs 5000 s ahead and the timer lies 600 s before its clock, so 4400 s remain
  // against the client's time. The tolerance of 100 covers the time the test itself takes.
  EXPECT_NEAR(ask(client, &Client::GetBuildingInfo, 90014).building().lasttime() - clientTime, 4400, 100);
}

TEST_F(Commands, OtherPlayersCanApplyAndComeNear) {
  server.command("league Shu Brothers");
  server.command("apply 5000000001", sunQuan());
  EXPECT_THAT(replyTo("GetLeagueDetailMsg"), HasSubstr("5000000002"));

  // Positions are typed in ten-thousandths of a degree: 305000 becomes 30.5 and -12500 becomes
  // -1.25.
  server.command("location 305000 -12500", sunQuan());
  client.GetNearData(0);
  exchange();
  EXPECT_THAT(client.events.back(), HasSubstr("Lat: 30.5 Lng: -1.25"));
}

TEST_F(Commands, AMergedRecordLeavesThePlayerWholeEnoughToBeSaved) {
  // These lines would change the player's id or touch lists the record depends on, so they are
  // refused with an exception.
  for (const char* line : {"set Id: 5", "set Bags {}", "set Attributes { Values: 1 }",
                           "set ExData { Values: 1 }", "set ExDataFlag { Values: 1 }"}) {
    EXPECT_THROW(server.command(line), CommandError) << line;
  }
  server.command("set City { Buildings { Id: 3 } }");
  // A message that lacks a required field cannot be serialized, so the half-filled building must
  // not leave one missing.
  EXPECT_TRUE(server.player().record.IsInitialized());
}

// A plain TCP connection to a server's port: unlike a client's socket, it shows a hang-up.
class Line {
 public:
  explicit Line(const std::string& address) {
    // Only the port is taken from the address, from behind the last colon; the connection always
    // goes to the local machine.
    const sockaddr_in place{.sin_family = AF_INET,
                            .sin_port = htons(std::stoi(address.substr(address.rfind(':') + 1))),
                            .sin_addr = {htonl(INADDR_LOOPBACK)}};
    accepted_ = connect(socket_, reinterpret_cast<const sockaddr*>(&place), sizeof place) == 0;
  }
  ~Line() { close(socket_); }

  bool accepted() const { return accepted_; }
  // The bytes that come next: 0 at a hang-up, -1 when nothing happens.
  ssize_t listen() const {
    // Well below the 30 s after which the transport hangs up on a silent stranger by itself.
    constexpr int kPatienceMilliseconds = 15000;
    pollfd watched{.fd = socket_, .events = POLLIN};
    char bytes[256];
    // A hang-up also makes the socket readable, and read() then gives 0. A poll that runs out or
    // fails gives -1.
    return poll(&watched, 1, kPatienceMilliseconds) == 1 ? read(socket_, bytes, sizeof bytes) : -1;
  }

 private:
  // Opened by its initializer, and so before the constructor's body connects it.
  int socket_ = socket(AF_INET, SOCK_STREAM, 0);
  bool accepted_;
};

class Restart : public PeerFixture {
 protected:
  // A request may be lost with the connection, so it is repeated.
  ErrorCodes insist(const std::function<void(net::OnResult<ErrorCodes>)>& call) {
    const auto limit = std::chrono::steady_clock::now() + 60s;
    // The result is shared with each callback, because the answer to an earlier attempt may come
    // after this function has returned. The call may reach the server more than once, so it has to
    // bear repetition.
    const auto code = std::make_shared<std::optional<ErrorCodes>>();
    while (!*code && std::chrono::steady_clock::now() < limit) {
      call([code](ErrorCodes result) { *code = result; });
      std::this_thread::sleep_for(10ms);
      exchange();
    }
    // Throws if no answer came within the 60 s.
    return code->value();
  }
};

TEST_F(Restart, OverTcpItHangsUpAndTheClientComesBackAsAStranger) {
  Server remote({.scenario = folder.write("remote.txt", kScenario), .transport = Transport::Tcp});
  Client& client = connect(remote.gameAddress(), net::SimpleEncrypter::kName);
  ASSERT_EQ(insist([&](auto reply) { client.LoginUCBySid(1, "first@uc", reply); }), ERR_OK);
  const Line line(remote.gameAddress());
  ASSERT_TRUE(line.accepted());
  // The greeting is awaited first, so that the end heard later belongs to an established
  // connection.
  ASSERT_GT(line.listen(), 0) << "the transport's greeting";

  remote.command("restart");
  ssize_t heard;
  do heard = line.listen();
  while (heard > 0);
  EXPECT_EQ(heard, 0);
  // The client reconnects by itself, but the restarted server no longer knows its login.
  EXPECT_EQ(insist([&](auto reply) { client.QuitLeague(0, reply); }), ERR_NOT_LOGIN);
}

}  // namespace
}  // namespace peer::test

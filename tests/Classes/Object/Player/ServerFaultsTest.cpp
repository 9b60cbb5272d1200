// The whole client against a server that misbehaves.
#include <gmock/gmock.h>

#include "Classes/Core/Hooks/Common.h"
#include "peer/Session.h"
#include "tests/Protocol/RandomTraffic.h"
#include "tests/support/PlayerGame.h"

namespace game {
namespace {

// Sends the line as the chat does with what follows "!!", asks for the user information, and notes what the
// player gets to see from then until the request's time is over.
std::string outcomeOf(const std::string& line) {
  // A reply delayed by 3 seconds lies between the two: it is still awaited at the first look and
  // has arrived at the second.
  constexpr double kSoon = 1, kPastTimeOut = 10;
  PlayerGame game({"attribute PDT_GOLD 50"});
  std::string seen;
  // Serves both hooks. It notes the name and returns a bare node in place of a dialog, so no
  // button is ever pressed and none of the callbacks runs.
  const auto box = [&seen](const char* name) {
    return [&seen, name](std::string_view, int, std::function<void()>) {
      seen += name;
      return engine::Node::create();
    };
  };
  hook::createConfirmDialog = box("network dialog; ");
  hook::createMessageBox = box("farewell; ");

  // The command must go first, so that the fault is already in force when the request below
  // arrives.
  server().DoCommand(line);
  server().GetUserInfo(0, [&](const UserInfoMsg& reply) { seen += ErrorCodes_Name(reply.error()) + "; "; });
  game.advance(kSoon);
  if (global().waitingCount() > 0) seen += "waiting; ";
  game.advance(kPastTimeOut);
  EXPECT_EQ(global().waitingCount(), 0) << line;
  return seen + "gold " + std::to_string(GetPlayer()->GetAttribute(PDT_GOLD));
}

// The outcome lists events in the order they are seen. For the delay of 3 seconds that is
// "waiting" after one second, then ERR_OK, then the gold, which stays 50 unless a push changes it.
TEST(ServerFaults, EachCanBeAskedForFromTheChat) {
  const std::pair<const char*, const char*> cases[] = {
      {"refuse GetUserInfo ERR_NO_ACCESS", "ERR_NO_ACCESS; gold 50"},
      {"refuse GetUserInfo 300", "waiting; network dialog; gold 50"},
      {"delay GetUserInfo 3", "waiting; ERR_OK; gold 50"},
      {"drop GetUserInfo", "waiting; network dialog; gold 50"},
      {"damage GetUserInfo", "waiting; network dialog; gold 50"},
      {"push DataChanged msg { Type: 3 Data { Type: 1 Value: 70 } }", "ERR_OK; gold 70"},
      {"error 7", "farewell; ERR_OK; gold 50"},
      {"kick", "farewell; ERR_NOT_LOGIN; gold 50"},
      {"restart", "ERR_NOT_LOGIN; gold 50"},
  };
  for (const auto& [line, outcome] : cases) EXPECT_EQ(outcomeOf(line), outcome) << line;
}

// The model may drift from the server while the pushes arrive. What counts is that it survives
// them and that one fetch brings it back.
TEST(ServerFaults, PushesWithAnyValuesDoNoHarmThatAFetchCannotUndo) {
  constexpr int kRounds = 150;
  PlayerGame game;
  net::RandomTraffic traffic;
  const auto session = game.peer().sessions().front();
  for (int round = 0; round < kRounds; ++round) {
    for (const net::Method& push : net::allMethods()) {
      // Being kicked off is left out, since all rounds use the one session taken at the start.
      if (push.kind != net::MethodKind::Push || push.name == std::string_view("NotifyKickOff")) continue;
      const std::unique_ptr<net::Message> arguments(push.arguments().New());
      // Random bytes often fail to parse, and the library would log each failure.
      const google::protobuf::LogSilencer quiet;
      // The result is ignored on purpose: whatever fields could be read are pushed, even if
      // required ones are missing.
      arguments->ParsePartialFromString(traffic.record(*arguments->GetDescriptor()));
      session->onPush(push, *arguments);
    }
    // Settling after each round lets requests that the pushes have caused finish before the next
    // ones arrive.
    game.settle();
  }
  game.fetch();
  EXPECT_EQ(game.differences(), "");
}

}  // namespace
}  // namespace game

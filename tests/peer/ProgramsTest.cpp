/*
 * Starts the built server and the console client as separate programs and checks what the client
 * prints about the sample player. The server chooses a free port and announces its address, which
 * is passed to the client.
 */
#include <signal.h>

#include <cstdio>

#include "tests/peer/PeerFixture.h"

namespace peer::test {
namespace {

using testing::Contains;
using testing::HasSubstr;
using testing::StartsWith;

// Empty at the end of the output.
std::string nextLine(FILE* output) {
  std::string line;
  for (int letter; (letter = std::fgetc(output)) != EOF && letter != '\n';) line += static_cast<char>(letter);
  return line;
}

TEST(Programs, TheConsoleClientReadsTheSamplePlayerOverTcp) {
  FILE* server = popen("echo $$; exec build/test/bin/peer --scenario build/pack/scenario.txt --port 0", "r");
  // The shell prints its own process id and exec keeps that id for the server, so the signal below
  // reaches the server and not a shell around it.
  const pid_t serverId = std::stoi(nextLine(server));
  const std::string announced = nextLine(server);
  const std::string address = announced.substr(announced.find(' ') + 1);

  FILE* client = popen(("build/test/bin/peer_client " + address).c_str(), "r");
  Texts lines;
  for (std::string line; !(line = nextLine(client)).empty();) lines.push_back(line);
  EXPECT_EQ(pclose(client), 0);
  EXPECT_THAT(lines, Contains(StartsWith("group ")).Times(17));
  EXPECT_THAT(lines, Contains(AllOf(StartsWith("group city: Error: ERR_OK"), HasSubstr("Buildings {"))));

  kill(serverId, SIGTERM);
  while (!nextLine(server).empty()) continue;
  EXPECT_EQ(pclose(server), 0);
}

}  // namespace
}  // namespace peer::test

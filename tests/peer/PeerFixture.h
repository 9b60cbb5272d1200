/*
 * Runs a real server and real clients in one process and one thread, so that a test decides when
 * time passes and when messages travel. PeerFixture starts the server from a scenario file,
 * connect() or signedIn() adds a client, and ask() makes a call and pumps the network until the
 * reply is there. Clients write what the server pushes to them into a list of texts, which tests
 * compare. Nothing moves between the two sides unless exchange() runs.
 */
#pragma once

#include <gmock/gmock.h>
#include <stdlib.h>

#include <fstream>

#include "ChatKwServiceRequester.h"
#include "DirectoryKwServiceRequester.h"
#include "GameKwServiceRequester.h"
#include "LoginKwServiceRequester.h"
#include "net/ProxyBase.h"
#include "net/SimpleEncrypter.h"
#include "peer/Server.h"

namespace peer::test {

using Texts = std::vector<std::string>;

// A folder that goes with the test.
struct TempFolder {
  TempFolder() {
    // mkdtemp replaces the six X in place, so it needs this writable string and not a literal.
    std::string pattern = testing::TempDir() + "peer-XXXXXX";
    path = mkdtemp(pattern.data());
  }
  ~TempFolder() { std::filesystem::remove_all(path); }

  std::filesystem::path write(const std::string& name, const std::string& bytes) const {
    std::filesystem::create_directories((path / name).parent_path());
    // The temporary stream is closed at the end of the statement, so the bytes are on disk before
    // the path is returned.
    std::ofstream(path / name, std::ios::binary) << bytes;
    return path / name;
  }

  std::filesystem::path path;
};

// A client made of the real requesters. It writes the pushes that it gets into `events`.
struct Client : net::ProxyBase,
                net::DirectoryKwServiceRequester,
                net::LoginKwServiceRequester,
                net::GameKwServiceRequester,
                net::ChatKwServiceRequester {
  using Int = const int&;
  using Text = const std::string&;

  explicit Client(net::Connection* connection) : ProxyBase(connection) {
    DirectoryKwServiceRequester::Init();
    LoginKwServiceRequester::Init();
    GameKwServiceRequester::Init();
    ChatKwServiceRequester::Init();
  }

  void OnDisconnected() override {}
  void MissionChangedMsg(const MissionChangedInfo& info) override { note(info); }
  void DataChanged(const DataChangedMsg& message) override { note(message); }
  void ItemsChanged(const ItemsChangedMsg& message) override { note(message); }
  void SendNearData(const NearPlayerList& list) override { note(list); }
  void PushMessage2ClientByAreaPlayer(const Area_Message_One& message) override { note(message); }
  void SendAreaMessageList(const Area_Message_List& list) override { note(list); }
  void NotifyKickOff(const unsigned& reason) override {
    events.push_back("kicked " + std::to_string(reason));
  }
  void WorldBossType(Int type, Int) override { events.push_back("boss " + std::to_string(type)); }
  void Broadcast(const long long& time, Text from, Int, Int, Int, Text text) override {
    hear(time, from, text);
  }
  void SpeakFrom(const long long& time, Text from, Text to, Int, Int, Int, Text text) override {
    hear(time, from + " to " + to, text);
  }

  void note(const net::Message& message) { events.push_back(message.ShortDebugString()); }
  void hear(long long time, Text who, Text text) {
    // Stores the new time and compares it with the one before, so two chat messages with equal
    // times fail as well. The first is compared with 0.
    EXPECT_GT(time, std::exchange(lastChatTime, time));
    events.push_back(who + ": " + text);
  }

  Texts events;
  long long lastChatTime = 0;
};

// A server in the process with two players, on a clock that the test moves.
class PeerFixture : public testing::Test {
 protected:
  static constexpr const char* kScenario = R"(
    version 15
    server "Peach Garden" SS_RECOMMEND
    starter
    attribute PDT_GOLD 100
    player 5000000001 "Liu Bei"   # a remark
    attribute PDT_GOLD 1200
    flag 63
    hero 7 20 2 1
    building 1 9 14 800 700
    friend 5000000002
    player 5000000002 "Sun Quan"
    hero 8 22 1 1
    !!refuse RequestIdentifyCode ERR_NO_ACCESS
  )";

  // The initializer writes the scenario through folder, which works because folder is declared
  // before server. For the same reason the folder is removed only after the server is gone.
  explicit PeerFixture(const char* scenarioFile = nullptr)
      : server({.scenario = scenarioFile ? scenarioFile : folder.write("scenario.txt", kScenario)}) {
    // The network manager is a shared instance and not a member, so the fixture installs callbacks
    // that point to itself.
    network.SetClock([this] { return now; });
    network.OnServiceUnavailable(
        [this](const std::string& name) { reports.push_back("unavailable " + name); });
    network.RegisterNetworkErrorCallback(
        [this](uint32_t code) { reports.push_back("error " + std::to_string(code)); });
  }

  Client& connect(const std::string& address, const char* encrypter) {
    // The callback must have run by the time Connect returns, as the new client is then taken from
    // the end of the list. A deque keeps references to earlier clients valid when another is added
    // at the end.
    network.OnPeerConnected(
        [this](const std::string&, net::Connection* link) { clients.emplace_back(link); });
    network.Connect(std::to_string(clients.size()), address, net::kDealerSocket, false, encrypter);
    return clients.back();
  }

  Client& connect() { return connect(server.gameAddress(), net::SimpleEncrypter::kName); }

  // The server's turn, then the client's.
  void exchange(std::chrono::milliseconds later = {}) {
    now += later;
    network.Run();
    network.Run();
  }

  // Makes the call and gives its reply, which must come in one exchange.
  template <typename Requester, typename... Parameters>
  auto ask(Client& client, void (Requester::*method)(Parameters...), const auto&... arguments) {
    using OnResult = std::decay_t<std::tuple_element_t<sizeof...(arguments), std::tuple<Parameters...>>>;
    // The callback comes right after the given arguments in the method's parameter list, so their
    // number is its index there: with two arguments it is parameter 2, counted from 0. Passing an
    // empty OnResult lets the compiler deduce Result from it.
    return [&]<typename Result>(const net::OnResult<Result>&) {
      std::optional<Result> reply;
      (client.*method)(arguments..., [&](const Result& result) { reply = result; }, {});
      exchange();
      // Throws when no reply has come, which ends the test instead of going on with an empty
      // result.
      return reply.value();
    }(OnResult());
  }

  Client& signedIn(const std::string& session = "first@uc") {
    Client& client = connect();
    EXPECT_EQ(ask(client, &Client::LoginUCBySid, 1, session), ERR_OK);
    return client;
  }

  net::NetworkManager& network = net::NetworkManager::Instance();
  net::TimePoint now;
  TempFolder folder;
  Server server;
  std::deque<Client> clients;
  Texts reports;
};

}  // namespace peer::test

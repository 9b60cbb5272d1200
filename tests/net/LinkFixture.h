/*
 * Lets a test play client and server in turn. The client's side speaks through TextProxy, the
 * server's through serverTakes and serverSends, and frame() runs the network once between them.
 * What happens is collected as short texts such as "push hello", which frame() hands over and
 * clears. The server can answer only after a message has reached it, since it learns the client's
 * address from that.
 */
#pragma once

#include <gmock/gmock.h>

#include "Common.pb.h"
#include "net/Connection.h"
#include "net/Frames.h"
#include "net/NetworkManager.h"
#include "net/ProxyBase.h"
#include "net/SimpleEncrypter.h"

namespace net::test {

using Texts = std::vector<std::string>;

constexpr const char* kLink = "Login&Game";
constexpr const char* kService = "Game";
constexpr uint32_t kCallId = 1010;
constexpr uint32_t kPushId = 1074;

// XOR with the same mask undoes itself, so this both scrambles a payload and makes a received one
// readable.
inline std::string masked(std::string bytes) {
  for (char& byte : bytes) byte = static_cast<char>(byte ^ SimpleEncrypter::kMask);
  return bytes;
}

inline DBString record(const std::string& text) {
  DBString value;
  value.set_value(text);
  return value;
}

inline std::string payload(const std::string& text) { return masked(record(text).SerializeAsString()); }

// Unlike the payload, the header is not masked.
inline std::string header(uint32_t methodId, uint32_t packetId, const char* service = kService) {
  return MakeHeaderFrame(service, methodId, packetId).to_string();
}

// A proxy with one call and one push, both carrying a text. It writes what happens into `events`.
class TextProxy : public ProxyBase {
 public:
  TextProxy(Connection* connection, Texts& events) : ProxyBase(connection), events_(events) {
    AddService(std::make_unique<ServiceDispatcher>(kService));
    // A push that does not parse completely leaves no event. The handler refers to the caller's
    // list, which must outlive the proxy.
    GetService(kService)->RegisterFunction(kPushId, [&events](const ServiceDesc&, FrameQueue& frames) {
      if (DBString text; ParseFront(frames, text) == Parsed::Complete)
        events.push_back("push " + text.value());
    });
  }

  void OnDisconnected() override { events_.push_back("lost"); }

  // Sends the text and returns the packet id, which the test passes to reply(). Answering
  // call("a") with "b" adds the event "a -> b", and only then runs afterReply.
  uint32_t call(
      const std::string& text, ServiceDispatcher::TimeoutCallback onTimeout = {},
      std::function<void()> afterReply = [] {}) {
    const uint32_t packetId = NetworkManager::Instance().GetNextPacketId();
    FrameQueue frames = MakeMessage(kService, kCallId, packetId, record(text));
    Send(frames);
    const auto onReply = [&events = events_, text, afterReply](const ServiceDesc&, FrameQueue& reply) {
      DBString answer;
      if (ParseFront(reply, answer) != Parsed::Complete) return false;
      events.push_back(text + " -> " + answer.value());
      afterReply();
      return true;
    };
    // Reply and timeout are registered under the same packet id, so both belong to this one call.
    GetService(kService)->RegisterCallback(packetId, onReply, text);
    GetService(kService)->RegisterTimeout(packetId, std::move(onTimeout));
    return packetId;
  }

 private:
  Texts& events_;
};

// A scrambled connection to a bare ROUTER socket in the same loop, on a clock that the test moves.
class LinkFixture : public testing::Test {
 protected:
  explicit LinkFixture(const char* endpoint = "inproc://server") {
    // Without this, closing the socket could leave unsent messages that hold up the end of the
    // context.
    server.set(zmq::sockopt::linger, 0);
    server.bind(endpoint);
    // Each reading first moves the clock by tickPerReading. At 0 time stands still within a frame;
    // at 1 s, three readings give 1, 2 and 3 s later, which lets time pass inside a single Run.
    network.SetClock([this] { return now += tickPerReading; });
    // Every new connection gets a new proxy, which replaces the last one.
    network.OnPeerConnected([this](const std::string&, Connection* connection) {
      proxy = std::make_unique<TextProxy>(connection, events);
      events.push_back("connected");
    });
    network.OnServiceUnavailable(
        [this](const std::string& name) { events.push_back("unavailable " + name); });
    network.RegisterResumeCallback([this](const std::string& name) { events.push_back("resumed " + name); });
    network.RegisterNetworkErrorCallback(
        [this](uint32_t code) { events.push_back("error " + std::to_string(code)); });
    // Waits must come in pairs: beginning one id twice, or ending one that never began, fails the
    // test.
    network.RegisterWaitCallback([this](bool begins, uint32_t packetId, const auto&, const auto&) {
      EXPECT_TRUE(begins ? waiting.insert(packetId).second : waiting.erase(packetId) == 1) << packetId;
    });
    // The socket is asked for its real address, so an endpoint with a wildcard port works too.
    connect(server.get(zmq::sockopt::last_endpoint));
    // Events from connecting are dropped, so a test starts with an empty list.
    events.clear();
  }

  ~LinkFixture() override {
    // The proxy goes first, because calls still open must have ended their waits by the time the
    // set is checked.
    proxy.reset();
    EXPECT_THAT(waiting, testing::IsEmpty());
    // The manager is shared by all tests, so the link is taken down before the next fixture
    // connects under the same name.
    network.Disconnect(kLink);
  }

  void connect(const std::string& address, const char* encrypter = SimpleEncrypter::kName) {
    network.Connect(kLink, address, kDealerSocket, false, encrypter);
  }

  // The frames of the next message at the server, whose sender is answered from then on; none when it has
  // none.
  Texts serverTakes() {
    FrameQueue frames;
    if (!ReceiveFrames(server, frames)) return {};
    // A ROUTER socket puts the sender's identity in front of each message. It is kept for the
    // answer and left out of the texts.
    client = frames.front().to_string();
    frames.pop_front();
    Texts texts;
    for (const zmq::message_t& frame : frames) texts.push_back(frame.to_string());
    return texts;
  }

  // First takes and discards all messages that wait at the server, so the answer goes to the
  // latest sender. A test that wants to see them must call serverTakes before.
  void serverSends(const Texts& texts) {
    while (!serverTakes().empty()) continue;
    FrameQueue frames;
    // The ROUTER uses this first frame to choose the receiver and does not pass it on.
    frames.emplace_back(client);
    for (const std::string& text : texts) frames.emplace_back(text);
    ASSERT_TRUE(SendFrames(server, frames));
  }

  void reply(uint32_t packetId, const std::string& text) {
    serverSends({header(kCallId, packetId), payload(text)});
  }
  void push(const std::string& text) { serverSends({header(kPushId, kNoPacketId), payload(text)}); }

  // Runs one frame after that time, and gives the events since the last one.
  Texts frame(std::chrono::milliseconds later = {}) {
    // The clock moves before the network runs, so timeouts that fall due within `later` are seen
    // in this very frame.
    now += later;
    network.Run();
    return std::exchange(events, {});
  }

  NetworkManager& network = NetworkManager::Instance();
  zmq::socket_t server{*network.GetContext(), zmq::socket_type::router};
  std::string client;
  TimePoint now;
  std::chrono::seconds tickPerReading{0};
  Texts events;
  std::set<uint32_t> waiting;
  std::unique_ptr<TextProxy> proxy;
};

}  // namespace net::test

/*
 * Plays both ends of a link: a proxy sends requests through the network manager, and the test
 * answers from the server's socket or sends damaged bytes. A call gives back its packet id, a
 * reply finds its call by that id, and frame() moves the clock on, runs the network once and
 * returns the events that came of it. Time is therefore simulated, except over TCP, where the
 * transport's own thread has to be waited for in real time. The groups cover the bytes on the
 * wire, the deadlines, setup and teardown, and real connections.
 */
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <thread>

#include "tests/net/LinkFixture.h"

namespace net::test {
namespace {

using namespace std::chrono_literals;
using namespace std::string_literals;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

class Wire : public LinkFixture {};

TEST_F(Wire, OnlyThePayloadIsScrambledAndOnlyUnderTheExactName) {
  proxy->call("a");
  // The header frame stays readable and the payload keeps its length of three bytes. The header's
  // last byte is the packet id: it goes from 1 here to 2 below, so the numbering runs on over a
  // new connection.
  EXPECT_THAT(serverTakes(), ElementsAre("\x0a\x04Game\x10\xf2\x07\x18\x01", "\xad\xa6\xc6"));

  // The space and the line break around the address are tolerated. A name that is not exactly the
  // encrypter's leaves the payload plain instead of failing the connection.
  connect(" inproc://server\r\n", "simple");
  proxy->call("a");
  EXPECT_THAT(serverTakes(), ElementsAre("\x0a\x04Game\x10\xf2\x07\x18\x02",
                                         "\x0a\x01"
                                         "a"));
}

TEST_F(Wire, RepliesFindTheirCallsInAnyOrderAndOnlyOnce) {
  const uint32_t first = proxy->call("first"), second = proxy->call("second");
  EXPECT_THAT(waiting, SizeIs(2));
  reply(second, "2");
  reply(first, "1");
  reply(first, "again");
  // Events follow the order of the replies, not of the calls. The third reply finds its call
  // already settled and is dropped.
  EXPECT_THAT(frame(), ElementsAre("second -> 2", "first -> 1"));
  EXPECT_THAT(waiting, IsEmpty());
  // 11 s is past the ten-second limit, so a time-out left behind by an answered call would show
  // here.
  EXPECT_THAT(frame(11s), IsEmpty());
}

TEST_F(Wire, APushIdWinsOverAPendingPacketId) {
  // The header carries the push id together with the packet id of a waiting call. The message must
  // count as a push and leave that call open.
  serverSends({header(kPushId, proxy->call("a")), payload("news")});
  EXPECT_THAT(frame(), ElementsAre("push news"));
  EXPECT_EQ(proxy->GetWaitingCallbackCount(), 1);
}

TEST_F(Wire, AHeaderErrorIsReportedAndTheReplyStillDelivered) {
  // The suffix s is needed because the literal holds a zero byte, at which a plain C string would
  // end. An error field of 0 is no error; the 7 below is reported ahead of its reply.
  serverSends({header(kCallId, proxy->call("a")) + "\x20\x00"s, payload("fine")});
  serverSends({header(kCallId, proxy->call("b")) + "\x20\x07", payload("faulty")});
  EXPECT_THAT(frame(), ElementsAre("a -> fine", "error 7", "b -> faulty"));
}

TEST_F(Wire, AFrameTakesTenMessages) {
  proxy->call("hello");
  for (int i = 1; i <= 11; ++i) push(std::to_string(i));
  // Eleven pushes are queued and one frame handles ten. The eleventh is kept for the next frame,
  // not dropped.
  EXPECT_THAT(frame(), SizeIs(10));
  EXPECT_THAT(frame(), ElementsAre("push 11"));
}

TEST_F(Wire, DamagedMessagesLeaveTheRequestToItsTimeOut) {
  const uint32_t id = proxy->call("a");
  // Each entry spoils one thing: the header, the service, the packet id, the payload or the number
  // of frames. None may settle the call or raise an event, so the request is still there to time
  // out.
  const Texts damaged[] = {
      {"\xff\xff", payload("bad header")},
      {"\x0a\x04Game\x18\x01", payload("no method id")},
      {header(kCallId, id, "Chat"), payload("another service")},
      {header(kCallId, id + 1), payload("another packet")},
      {header(kCallId, id), masked("\xff")},
      {header(kCallId, id), ""},
      {masked(header(kCallId, id))},
      {masked(header(kPushId, kNoPacketId))},
      {""},
  };
  for (const Texts& message : damaged) serverSends(message);
  EXPECT_THAT(frame(), IsEmpty());
  // A request is overdue only after more than 10 s, so 10001 ms is the first whole millisecond at
  // which it is given up.
  EXPECT_THAT(frame(10001ms), ElementsAre("unavailable Game"));
}

TEST_F(Wire, OfThreeFramesTheSecondIsThePayload) {
  // The record goes out unmasked although this link scrambles payloads, and still reads as
  // "plain": a payload that is not the last frame is taken as it is.
  serverSends({header(kCallId, proxy->call("a")), record("plain").SerializeAsString(), "trailer"});
  EXPECT_THAT(frame(), ElementsAre("a -> plain"));
}

// A peer that speaks the transport's own language, and so can send what no socket would.
TEST_F(Wire, APeerWhoseMessageNeverEndsIsHungUpOn) {
  constexpr auto kPatience = 20s;
  zmq::socket_t peer(*network.GetContext(), zmq::socket_type::stream);
  peer.set(zmq::sockopt::linger, 0);
  peer.bind("tcp://127.0.0.1:*");
  connect(peer.get(zmq::sockopt::last_endpoint));
  zmq::message_t caller;
  // A stream socket announces a new connection with the routing id of its peer. That id has to be
  // the first frame of whatever is sent back, which is why sends() puts it in front.
  ASSERT_TRUE(peer.recv(caller));
  const auto sends = [&](const std::string& bytes) {
    FrameQueue frames;
    frames.emplace_back(caller.to_string());
    frames.emplace_back(bytes);
    return SendFrames(peer, frames);
  };
  // The transport's greeting has to be exactly 64 bytes: 1 + 8 + 7 + 48. In the command after it,
  // the length byte 0x1c is 28, the sum of 6 + 12 + 4 + 6, and must change with the text.
  sends("\xff"s + std::string(8, '\0') + "\x7f\x03\0NULL"s + std::string(48, '\0') +
        "\x04\x1c\x05READY\x0bSocket-Type\0\0\0\x06ROUTER"s);

  // Each pair of bytes is a frame of length 0 flagged as having another to follow, so the message
  // has no last frame. One send carries 32768 of them.
  std::string emptyFrames;
  while (emptyFrames.size() < 1 << 16) emptyFrames += "\x01\0"s;
  std::string fault;
  network.RegisterFaultLogger([&](const std::string& text) { fault = text; });
  for (const auto end = std::chrono::steady_clock::now() + kPatience;
       fault.empty() && std::chrono::steady_clock::now() < end;) {
    sends(emptyFrames);
    frame();
  }
  // The logger writes to a local variable, so it has to be taken away before the test returns.
  network.RegisterFaultLogger(nullptr);
  EXPECT_THAT(fault, testing::HasSubstr("without end"));
}

class Deadlines : public LinkFixture {};

TEST_F(Deadlines, TheCallerDecidesWhetherALateRequestIsGivenUp) {
  const auto answering = [this](bool giveUp) {
    return [this, giveUp] {
      events.push_back("asked");
      return giveUp;
    };
  };
  const struct {
    ServiceDispatcher::TimeoutCallback onTimeout;
    Texts whenDue, afterLateReply;
  } cases[] = {
      {nullptr, {"unavailable Game"}, {}},
      {answering(true), {"asked", "unavailable Game"}, {}},
      {answering(false), {"asked"}, {"a -> late"}},
  };
  for (const auto& expected : cases) {
    const uint32_t id = proxy->call("a", expected.onTimeout);
    // Exactly 10 s is not yet late; one millisecond more is. The 60 s further on show that the
    // caller is asked once, not again and again.
    EXPECT_THAT(frame(10s), IsEmpty());
    EXPECT_EQ(frame(1ms), expected.whenDue);
    EXPECT_THAT(waiting, IsEmpty());
    EXPECT_THAT(frame(60s), IsEmpty());
    reply(id, "late");
    EXPECT_EQ(frame(), expected.afterLateReply);
  }
}

TEST_F(Deadlines, TheTimeOutIsFixedWhenTheCallGoesOut) {
  network.SetServiceUnreacherableDuration(50000);
  proxy->call("patient");
  // Shortening the limit afterwards does not touch the call already made: it keeps its 50 s and
  // fails 1 ms later.
  network.SetServiceUnreacherableDuration(10000);
  EXPECT_THAT(frame(50s), IsEmpty());
  EXPECT_THAT(frame(1ms), ElementsAre("unavailable Game"));
}

TEST_F(Deadlines, APlainHeartbeatFollowsThirtySecondsWithoutInputAndKeepsTheLink) {
  const Texts heartbeat = {"\x0a\x09HeartBeat\x10\x00\x18\x00"s, ""};
  frame(30s);
  EXPECT_THAT(serverTakes(), IsEmpty());
  frame(1ms);
  EXPECT_EQ(serverTakes(), heartbeat);

  // Even an unreadable message counts as input. It is read in the 20 s frame, and the next 30 s
  // are not yet more than thirty, so no heartbeat is due.
  serverSends({"anything counts"});
  frame(20s);
  frame(30s);
  EXPECT_THAT(serverTakes(), IsEmpty());
  // Five hours in a single step bring one heartbeat and no "lost" event, so a long pause between
  // two frames does not cost the link.
  EXPECT_THAT(frame(5h), IsEmpty());
  EXPECT_EQ(serverTakes(), heartbeat);
}

TEST_F(Deadlines, ALostLinkSendsNothingUntilTrafficBringsANewConnection) {
  // Now time passes at each reading of the clock, so it also runs on within a frame, and that does
  // lose the link.
  tickPerReading = 151s;
  EXPECT_THAT(frame(), ElementsAre("lost"));
  tickPerReading = 0s;
  EXPECT_THAT(serverTakes(), SizeIs(2)) << "the heartbeat";

  proxy->call("unheard");
  EXPECT_THAT(serverTakes(), IsEmpty());
  push("back");
  EXPECT_THAT(frame(), ElementsAre("connected", "push back"));
}

TEST_F(Deadlines, AFrameRunsMessagesThenEventsThenEndTicksThenListeners) {
  const auto note = [this](const char* text) { return [this, text] { events.push_back(text); }; };
  const int listener = network.AddAfterRunListener(note("listener"));
  // A callback registered while the end ticks run waits for the next frame. "end" does not come
  // again there, so a callback runs once.
  network.RegisterEndTickCallback([&] {
    events.push_back("end");
    network.RegisterEndTickCallback(note("next end"));
  });
  // A due time may be given as a span or as a point in time. "later" is registered first but runs
  // second, because the due time decides.
  network.RegisterTimedEvent(2s, note("later"), "Chat");
  network.RegisterTimedEvent(now + 500ms, note("earlier"), "Chat");
  network.RegisterTimedEvent(1s, note("cleared"), "Login");
  network.ClearTimedEvent("Login");
  reply(proxy->call("a"), "b");
  EXPECT_THAT(frame(3s), ElementsAre("a -> b", "earlier", "later", "end", "listener"));
  network.RemoveAfterRunListener(listener);
  EXPECT_THAT(frame(), ElementsAre("next end"));
}

class Lifecycle : public LinkFixture {};

TEST_F(Lifecycle, ResumeBringsANewProxyAndNothingOfTheOldCalls) {
  const uint32_t old = proxy->call("before");
  serverTakes();
  const std::string oldIdentity = client;
  proxy->Clear();
  EXPECT_THAT(waiting, IsEmpty());
  network.Pause();
  proxy->call("while paused");
  EXPECT_THAT(serverTakes(), IsEmpty());

  network.Resume();
  const uint32_t fresh = proxy->call("after");
  // The stale reply reaches the new link, but its packet id belongs to no call there. The 11 s at
  // the end show that neither the old call nor the one made while paused times out.
  reply(old, "stale");
  reply(fresh, "fine");
  push("news");
  EXPECT_NE(client, oldIdentity);
  EXPECT_THAT(frame(), ElementsAre("connected", "resumed Login&Game", "after -> fine", "push news"));
  EXPECT_THAT(frame(11s), IsEmpty());
}

TEST_F(Lifecycle, ADestroyedProxyHearsNothingAndLeavesOtherProxiesTheirTimeOuts) {
  TextProxy other(nullptr, events);
  other.call("other");
  reply(proxy->call("a"), "b");
  proxy.reset();
  // The single event belongs to the other proxy. The destroyed one reports neither the reply on
  // its way nor a time-out.
  EXPECT_THAT(frame(11s), ElementsAre("unavailable Game"));
}

TEST_F(Lifecycle, AHandlerMayTearDownWhatIsCallingIt) {
  const std::function<void()> teardowns[] = {
      [&] { proxy->Clear(); },
      [&] { proxy.reset(); },
      [&] { network.Pause(); },
      [&] { network.Disconnect(kLink); },
      [&] { connect("inproc://server"); },
      [&] { network.ClearAllTimedEvent(); },
  };
  for (const auto& teardown : teardowns) {
    // Connecting anew gives each half of a round a live link and proxy, since the teardown before
    // may have destroyed them.
    connect("inproc://server");
    reply(proxy->call("a", {}, teardown), "b");
    // A second message lies behind the reply, so the network still has work in hand when the
    // handler tears things down.
    push("next");
    EXPECT_THAT(frame(), testing::Contains("a -> b").Times(1));

    connect("inproc://server");
    // The comma runs the teardown inside the time-out callback and then answers that the call is
    // given up.
    proxy->call("a", [&] { return teardown(), true; });
    frame(11s);
    EXPECT_THAT(waiting, IsEmpty());
    serverTakes();
  }
}

TEST_F(Lifecycle, ARefusedAddressIsReportedAndLeavesNoConnection) {
  for (const char* address : {"", "127.0.0.1:5000", "tcp://127.0.0.1", "smoke://signal"}) {
    EXPECT_TRUE(network.Refuses(address)) << address;
    connect(address);
    // Resuming must not revive a refused link: a second attempt would add a second event.
    network.Resume();
    EXPECT_THAT(frame(), ElementsAre("unavailable Login&Game")) << address;
  }
  network.Connect(kLink, "inproc://server", kDealerSocket, true, "");
  EXPECT_THAT(frame(), ElementsAre("unavailable Login&Game"));
}

TEST_F(Lifecycle, ABoundSocketReportsNoPeer) {
  network.Bind(kLink, "inproc://bound", kDealerSocket, false, "");
  EXPECT_THAT(frame(), IsEmpty());
  // The name is already taken by the first socket, so this bind fails and is reported under its
  // own link name.
  network.Bind("Second", "inproc://bound", kDealerSocket, false, "");
  EXPECT_THAT(frame(), ElementsAre("unavailable Second"));
}

TEST_F(Lifecycle, SendingWithoutAServerNeverBlocks) {
  constexpr int kMoreThanTheSocketHolds = 2500;
  connect("tcp://127.0.0.1:1");
  events.clear();
  for (int i = 0; i < kMoreThanTheSocketHolds; ++i) proxy->call("a");
  // Requests beyond what the socket holds are not forgotten: all 2500 end in a time-out.
  EXPECT_THAT(frame(11s), SizeIs(kMoreThanTheSocketHolds));
}

TEST(Exit, FromInsideARunDoesNotWaitForTheSockets) {
  const auto exitInHandler = [] {
    NetworkManager& network = NetworkManager::Instance();
    network.OnPeerConnected(
        [](const std::string&, Connection* connection) { connection->OnDisconnected([] { std::exit(0); }); });
    // The clock gains an hour at each reading, so the link counts as lost within the single Run
    // below and the handler exits from there.
    network.SetClock([now = TimePoint()]() mutable { return now += 1h; });
    network.Connect(kLink, "tcp://127.0.0.1:1", kDealerSocket, false, "");
    network.Run();
  };
  EXPECT_EXIT(exitInHandler(), testing::ExitedWithCode(0), "");
}

class OverTcp : public LinkFixture {
 protected:
  OverTcp() : LinkFixture("tcp://127.0.0.1:*") {
    network.RegisterLinkRenewedCallback(
        [this](const std::string& name) { events.push_back("renewed " + name); });
  }
  // The callback holds this fixture, and the network manager outlives it.
  ~OverTcp() override { network.RegisterLinkRenewedCallback({}); }

  // The transport works in a thread of its own, in its own time.
  bool happens(const std::function<bool()>& what) {
    // This waits about ten seconds at most. The condition is evaluated anew at each try, so one
    // that calls frame() or serverTakes() uses up what it sees.
    for (int tries = 0; tries < 1000; ++tries) {
      if (what()) return true;
      std::this_thread::sleep_for(10ms);
    }
    return false;
  }
};

TEST_F(OverTcp, ABrokenLinkIsReplacedAndTheGameHearsOfItOnce) {
  const std::string address = server.get(zmq::sockopt::last_endpoint);
  proxy->call("a");
  ASSERT_TRUE(happens([this] { return !serverTakes().empty(); }));
  EXPECT_THAT(frame(), IsEmpty());

  server.close();
  server = zmq::socket_t(*network.GetContext(), zmq::socket_type::router);
  server.set(zmq::sockopt::linger, 0);
  // Closing a socket finishes in the background, so the port may stay taken for a while. zmq_bind
  // reports that as a result, which lets the loop try again.
  ASSERT_TRUE(happens([&] { return zmq_bind(server.handle(), address.c_str()) == 0; }));
  ASSERT_TRUE(happens([this] { return frame() == Texts{"renewed Login&Game"}; }));
  EXPECT_THAT(frame(), IsEmpty());
}

TEST_F(OverTcp, TheLongestListOfPlayersComesThrough) {
  constexpr size_t kPlayers = 5000, kBytesEach = 400;
  const uint32_t id = proxy->call("");
  ASSERT_TRUE(happens([this] { return !serverTakes().empty(); }));
  reply(id, std::string(kPlayers * kBytesEach, 'a'));
  EXPECT_TRUE(happens([this] { return !frame().empty(); }));
}

// One that is closed in order would go on delivering what it holds.
TEST_F(OverTcp, ALinkThatIsGivenUpIsBrokenOff) {
  const int listener = socket(AF_INET, SOCK_STREAM, 0);
  sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
  socklen_t size = sizeof address;
  ASSERT_EQ(bind(listener, reinterpret_cast<sockaddr*>(&address), size), 0);
  ASSERT_EQ(listen(listener, 1), 0);
  ASSERT_EQ(getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size), 0);
  connect("tcp://127.0.0.1:" + std::to_string(ntohs(address.sin_port)));
  const int link = accept(listener, nullptr, nullptr);
  char byte;
  // The first byte of the transport's greeting proves that the link is up before it is broken off.
  ASSERT_EQ(recv(link, &byte, 1, 0), 1);

  network.Disconnect(kLink);
  ssize_t received;
  // Bytes already under way are read first. An orderly close would then give 0, a broken
  // connection gives -1.
  do received = recv(link, &byte, 1, 0);
  while (received > 0);
  EXPECT_EQ(received, -1);
  close(link);
  close(listener);
}

}  // namespace
}  // namespace net::test

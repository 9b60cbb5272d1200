#include <sys/time.h>

#include <csignal>

#include "Protocol/Stub.h"
#include "tests/Protocol/Ends.h"
#include "tests/Protocol/RandomTraffic.h"
#include "tests/net/LinkFixture.h"

namespace net::test {
namespace {

using namespace std::chrono_literals;

// Noise and damaged messages of every method between the valid ones, to the generated requesters, over TCP
// and under a hail of signals. It runs for a moment; SOAK_SECONDS=300 ./test protocol.Soak makes it long.
class Soak : public LinkFixture {
 protected:
  static constexpr int kCallsPerRound = 8;
  static constexpr int kNoisePerCall = 5;

  Soak() : LinkFixture("tcp://127.0.0.1:*") {
    network.OnPeerConnected([this](const std::string&, Connection* link) { requesters.emplace(link); });
    connect(server.get(zmq::sockopt::last_endpoint));
    struct sigaction interrupt {};
    interrupt.sa_handler = [](int) {};
    sigaction(SIGALRM, &interrupt, nullptr);
    interruptEvery(500us);
  }
  ~Soak() override { interruptEvery(0us); }

  static void interruptEvery(std::chrono::microseconds period) {
    const itimerval timer{{0, period.count()}, {0, period.count()}};
    setitimer(ITIMER_REAL, &timer, nullptr);
  }

  uint32_t lastPacketId() const { return *waiting.rbegin(); }

  void makeValidCall(const std::string& text) {
    requesters->GetVersion(
        text, [this](const std::string& reply) { requesters->pushes.push_back("reply " + reply); });
    validCalls[lastPacketId()] = text;
    while (client.empty()) serverTakes();
  }

  // A valid reply and a valid push that both carry the text, behind a stretch of noise.
  void answerAmidNoise(uint32_t id, const std::string& text) {
    const std::string replyHeader = headerOf(*findMethod("Directory", "GetVersion"), id);
    for (int i = 0; i < kNoisePerCall; ++i) serverSends(noise(replyHeader));
    serverSends({replyHeader, payload(text)});
    serverSends({headerOf(*findMethod("GameMaster", "AccountUnavailable"), kNoPacketId), payload(text)});
  }

  // Pumps until the last of the expected messages has come, and gives those that are not noise.
  Texts validMessagesUpTo(const std::string& last) {
    Texts valid;
    const auto limit = std::chrono::steady_clock::now() + 60s;
    while ((valid.empty() || valid.back() != last) && std::chrono::steady_clock::now() < limit) {
      frame();
      if (requesters->pushes.empty()) std::this_thread::yield();
      std::ranges::copy_if(std::exchange(requesters->pushes, {}), std::back_inserter(valid),
                           [](const std::string& text) { return text.find("valid ") != std::string::npos; });
    }
    return valid;
  }

  std::optional<Client> requesters;
  std::map<uint32_t, std::string> validCalls;
  // Of the calls that get a mutated reply.
  long made = 0, answered = 0, timedOut = 0;

 private:
  static std::string headerOf(const Method& method, uint32_t packetId) {
    return header(method.id, packetId, method.service);
  }

  // Never a readable reply to a valid call: that would be as good as the real one.
  Texts noise(const std::string& replyHeader) {
    if (traffic_.below(5) == 0) return {replyHeader, masked("\x07" + traffic_.bytes())};
    Texts frames = anyMessage();
    if (traffic_.below(4) == 0) frames[0] = traffic_.mutated(frames[0]);
    if (traffic_.below(4) == 0) frames.resize(1 + traffic_.below(3), traffic_.bytes());
    ServiceDesc parsed;
    const google::protobuf::LogSilencer quiet;
    parsed.ParsePartialFromString(frames.size() == 1 ? masked(frames[0]) : frames[0]);
    return validCalls.contains(parsed.packetid()) ? noise(replyHeader) : frames;
  }

  // As often a push as the reply to a call that is made for it.
  Texts anyMessage() {
    const bool isPush = traffic_.below(2) == 0;
    const Method& method = anyMethod(isPush ? MethodKind::Push : MethodKind::Call);
    const Message& type = isPush ? method.arguments() : method.reply();
    return {headerOf(method, isPush ? kNoPacketId : call(method)),
            masked(traffic_.mutated(traffic_.record(*type.GetDescriptor())))};
  }

  const Method& anyMethod(MethodKind kind) {
    const Method& method = allMethods()[traffic_.below(allMethods().size())];
    return method.kind == kind ? method : anyMethod(kind);
  }

  uint32_t call(const Method& method) {
    ++made;
    const auto onReply = [this](const Message& reply) { answered += reply.IsInitialized(); };
    stub::call(*requesters, method, method.arguments(), onReply, [this] { return ++timedOut > 0; });
    return lastPacketId();
  }

  RandomTraffic traffic_;
};

TEST_F(Soak, NothingValidIsLostAmongRandomAndMutatedFrames) {
  const char* seconds = std::getenv("SOAK_SECONDS");
  const auto end = std::chrono::steady_clock::now() + (seconds ? 1000ms * std::atoi(seconds) : 500ms);
  long calls = 0;
  do {
    Texts expected;
    validCalls.clear();
    for (int i = 0; i < kCallsPerRound; ++i) makeValidCall("valid " + std::to_string(++calls));
    for (const auto& [id, text] : validCalls) {
      answerAmidNoise(id, text);
      expected.insert(expected.end(), {"reply " + text, text});
    }
    ASSERT_EQ(validMessagesUpTo(expected.back()), expected);
    frame(11s);
    ASSERT_THAT(waiting, testing::IsEmpty());
    ASSERT_EQ(answered + timedOut, made) << "every call ends once, with a complete reply or in its time-out";
  } while (std::chrono::steady_clock::now() < end);
  std::printf("%ld valid messages among %ld others; of the mutated replies %ld were readable and %ld not\n",
              2 * calls, kNoisePerCall * calls, answered, timedOut);
}

}  // namespace
}  // namespace net::test

/*
 * Mixes valid replies and pushes with noise on one TCP link and checks that the valid ones arrive
 * complete and in order. Each round makes eight calls, sends five noise messages before each
 * answer, and pumps frames until the last expected event has come. Only events containing "valid"
 * are compared, because some noise is left intact and gets delivered. A signal timer runs
 * throughout to interrupt system calls.
 */
#include <sys/time.h>

#include <csignal>
#include <random>

#include "tests/net/LinkFixture.h"

namespace net::test {
namespace {

using namespace std::chrono_literals;

// Noise and damaged messages between the valid ones, over TCP, under a hail of signals. It runs for a moment;
// SOAK_SECONDS=300 ./test net.Soak makes it long.
class Soak : public LinkFixture {
 protected:
  static constexpr int kCallsPerRound = 8;
  static constexpr int kNoisePerCall = 5;

  Soak() : LinkFixture("tcp://127.0.0.1:*") {
    struct sigaction interrupt {};
    interrupt.sa_handler = [](int) {};
    // The handler has to be in place before the timer starts, since an unhandled SIGALRM ends the
    // process. Without SA_RESTART, interrupted calls return to their caller.
    sigaction(SIGALRM, &interrupt, nullptr);
    interruptEvery(500us);
  }
  ~Soak() override { interruptEvery(0us); }

  static void interruptEvery(std::chrono::microseconds period) {
    // The first pair is the interval, the second the time to the first signal. A period of zero
    // stops the timer.
    const itimerval timer{{0, period.count()}, {0, period.count()}};
    setitimer(ITIMER_REAL, &timer, nullptr);
  }

  size_t below(size_t limit) { return random_() % limit; }

  std::string randomBytes() {
    // One string in fifty may reach 19999 bytes, the others at most 39. Empty ones occur too.
    std::string bytes(below(below(50) == 0 ? 20000 : 40), 0);
    for (char& byte : bytes) byte = static_cast<char>(random_());
    return bytes;
  }

  std::string mutated(std::string bytes) {
    // The input must not be empty, or below() would divide by zero.
    const size_t at = below(bytes.size());
    switch (below(5)) {
      case 0:
        bytes[at] = static_cast<char>(bytes[at] ^ (1 << below(8)));
        return bytes;
      case 1:
        return bytes.substr(0, at);
      case 2:
        return bytes.insert(at, randomBytes());
      case 3:
        return randomBytes();
      default:
        return bytes;
    }
  }

  // Never a readable reply to a pending call: that would be as valid as the real one.
  Texts noise(uint32_t pendingId) {
    // A fitting header with a payload that cannot be parsed: a message cannot begin with 0x07,
    // because field number 0 does not exist.
    if (below(4) == 0) return {header(kCallId, pendingId), masked("\x07" + randomBytes())};
    Texts frames = {mutated(header(kPushId, kNoPacketId)), mutated(payload("noise"))};
    // One frame drops the payload, two keep it, three add random bytes.
    frames.resize(1 + below(3), randomBytes());
    FrameQueue asReceived;
    // A lone frame is unmasked on arrival like a payload, so the check has to read it in that
    // form.
    asReceived.emplace_back(frames.size() == 1 ? masked(frames[0]) : frames[0]);
    ServiceDesc parsed;
    ParseFront(asReceived, parsed);
    return waiting.contains(parsed.packetid()) ? noise(pendingId) : frames;
  }

  // Pumps until the last of the expected events has come, and gives those that are not noise.
  Texts validEventsUpTo(const std::string& last) {
    Texts valid;
    const auto limit = std::chrono::steady_clock::now() + 60s;
    // After 60 s the incomplete list is returned, and the comparison fails instead of hanging.
    while ((valid.empty() || valid.back() != last) && std::chrono::steady_clock::now() < limit) {
      const Texts happened = frame();
      if (happened.empty()) std::this_thread::yield();
      std::ranges::copy_if(happened, std::back_inserter(valid),
                           [](const std::string& event) { return event.find("valid") != std::string::npos; });
    }
    return valid;
  }

 private:
  std::mt19937 random_{1};
};

TEST_F(Soak, NothingValidIsLostAmongRandomAndMutatedFrames) {
  const char* seconds = std::getenv("SOAK_SECONDS");
  const auto end = std::chrono::steady_clock::now() + (seconds ? 1000ms * std::atoi(seconds) : 500ms);
  long calls = 0;
  do {
    Texts expected;
    for (int i = 0; i < kCallsPerRound; ++i) {
      const std::string text = "valid " + std::to_string(++calls);
      // The call comes first because the server learns the client's address from what it takes.
      const uint32_t id = proxy->call(text);
      while (client.empty()) serverTakes();
      for (int n = 0; n < kNoisePerCall; ++n) serverSends(noise(id));
      reply(id, "answer");
      push(text);
      expected.insert(expected.end(), {text + " -> answer", "push " + text});
    }
    ASSERT_EQ(validEventsUpTo(expected.back()), expected);
    // Going past the ten-second limit shows that no call of this round is left open.
    ASSERT_THAT(frame(11s), testing::IsEmpty());
  } while (std::chrono::steady_clock::now() < end);
  std::printf("%ld valid messages among %ld others\n", 2 * calls, kNoisePerCall * calls);
}

}  // namespace
}  // namespace net::test

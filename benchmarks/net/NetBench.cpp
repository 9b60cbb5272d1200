// What the stubs and the network runtime add to a round trip over loopback TCP, and what a frame without
// traffic costs.
#include <cstdio>

#include "Common.pb.h"
#include "DirectoryKwServiceRequester.h"
#include "Protocol/Method.h"
#include "net/Frames.h"
#include "net/NetworkManager.h"
#include "net/ProxyBase.h"
#include "net/SimpleEncrypter.h"

namespace {

using Clock = std::chrono::steady_clock;
using Microseconds = std::chrono::duration<double, std::micro>;

const std::string kArgument = "a typical small argument";
constexpr int kRoundTrips = 20000;
constexpr int kOutstanding = 100;
constexpr int kPipelinedRequests = 200000;
constexpr int kIdleFrames = 200000;
constexpr double kRatioLimit = 1.3;
constexpr double kIdleLimitMicroseconds = 20;

// Sends every message back as it came, on a thread and a context of its own, like a server in another
// process.
class EchoServer {
 public:
  EchoServer() {
    // Without linger, closing the socket drops unsent messages, so the context can end without
    // waiting for them.
    socket_.set(zmq::sockopt::linger, 0);
    // The star lets the system pick a free port. The real address is known only after binding,
    // which is why it is asked for afterwards.
    socket_.bind("tcp://127.0.0.1:*");
    address = socket_.get(zmq::sockopt::last_endpoint);
    // With the same socket on both sides, the proxy sends each message back where it came from:
    // the router puts the sender's identity in front, and that frame leads the reply to the same
    // client.
    thread_ = std::jthread([this] { zmq_proxy(socket_.handle(), socket_.handle(), nullptr); });
  }
  // The shutdown makes zmq_proxy return; without it the join would wait forever. Members go in
  // reverse order, so the thread is joined before its socket and context are destroyed, and
  // thread_ has to stay the last of them.
  ~EchoServer() { context_.shutdown(); }

  std::string address;

 private:
  zmq::context_t context_;
  zmq::socket_t socket_{context_, zmq::socket_type::router};
  std::jthread thread_;
};

// The argument of GetVersion has the same bytes as its reply, so an echo answers it.
class EchoProxy : public net::ProxyBase, public net::DirectoryKwServiceRequester {
 public:
  explicit EchoProxy(net::Connection* connection) : ProxyBase(connection) { Init(); }
  void OnDisconnected() override {}

  void call() {
    GetVersion(kArgument, [](const std::string&) {});
  }

  // Runs the network without pause until at most this many replies are missing, and returns at
  // once if that is so already.
  void pumpUntilOutstanding(int count) {
    while (GetWaitingCallbackCount() > count) net::NetworkManager::Instance().Run();
  }
};

// The same two frames with nothing but ZeroMQ, polled without pause as well.
class BareClient {
 public:
  explicit BareClient(const std::string& address) {
    // Header and payload are built once here, so a timed round trip contains only sending and
    // receiving. The echo does not look into the header, so the same one can be sent each time.
    const net::Method& method = *net::findMethod("Directory", "GetVersion");
    header_ = net::MakeHeaderFrame(method.service, method.id, 1).to_string();
    DBString argument;
    argument.set_value(kArgument);
    payload_ = argument.SerializeAsString();
    socket_.connect(address);
  }

  // Only the first frame is polled for. ZeroMQ delivers the parts of a message together, so the
  // second is there as soon as the first is.
  void roundTrip() {
    socket_.send(zmq::buffer(header_), zmq::send_flags::sndmore);
    socket_.send(zmq::buffer(payload_));
    zmq::message_t frame;
    while (!socket_.recv(frame, zmq::recv_flags::dontwait)) continue;
    (void)socket_.recv(frame);
  }

 private:
  zmq::socket_t socket_{*net::NetworkManager::Instance().GetContext(), zmq::socket_type::dealer};
  std::string header_;
  std::string payload_;
};

double microsecondsOf(auto work) {
  const auto start = Clock::now();
  work();
  return Microseconds(Clock::now() - start).count();
}

// Takes a copy, because sorting would disturb the caller's order. The list must not be empty; of
// an even count, such as 20000, it gives the upper middle, index 10000.
double median(std::vector<double> values) {
  std::ranges::sort(values);
  return values[values.size() / 2];
}

// The two take turns, so that the machine's load hits both alike.
void measureRoundTrip(EchoProxy& proxy, const std::string& address) {
  BareClient bareClient(address);
  std::vector<double> bare, ours;
  for (int i = 0; i < kRoundTrips; ++i) {
    bare.push_back(microsecondsOf([&] { bareClient.roundTrip(); }));
    ours.push_back(microsecondsOf([&] {
      proxy.call();
      proxy.pumpUntilOutstanding(0);
    }));
  }
  std::printf("round trip, median: %.1f us; bare ZeroMQ echo: %.1f us; ratio %.2f (limit %.1f)\n",
              median(ours), median(bare), median(ours) / median(bare), kRatioLimit);
}

void measureThroughput(EchoProxy& proxy) {
  const double time = microsecondsOf([&] {
    for (int i = 0; i < kPipelinedRequests; ++i) {
      // Waiting until 99 are left makes room for one more call, so there are at most 100
      // outstanding.
      proxy.pumpUntilOutstanding(kOutstanding - 1);
      proxy.call();
    }
    // The last replies belong to the measured time as well.
    proxy.pumpUntilOutstanding(0);
  });
  // The time is in microseconds: 200000 requests in 2000000 of them make 100000 a second.
  std::printf("%d outstanding: %.0f requests a second\n", kOutstanding, kPipelinedRequests / time * 1e6);
}

void measureIdleFrame(EchoProxy& proxy, const std::string& address) {
  net::NetworkManager& network = net::NetworkManager::Instance();
  proxy.Clear();
  network.Connect("Directory", address, net::kDealerSocket, false, "");
  const double time = microsecondsOf([&] {
    for (int i = 0; i < kIdleFrames; ++i) network.Run();
  });
  std::printf("frame without traffic, two connections: %.2f us (limit %.0f)\n", time / kIdleFrames,
              kIdleLimitMicroseconds);
}

}  // namespace

int main() {
  // Declared first and so destroyed last, after the proxy that talks to it.
  EchoServer server;
  net::NetworkManager& network = net::NetworkManager::Instance();
  std::optional<EchoProxy> proxy;
  // The proxy has to be there when Connect() returns, as it is used right after.
  network.OnPeerConnected(
      [&](const std::string&, net::Connection* connection) { proxy.emplace(connection); });
  network.Connect("Login&Game", server.address, net::kDealerSocket, false, net::SimpleEncrypter::kName);
  // The handler is taken away again, so that the second connection in measureIdleFrame() does not
  // replace the proxy.
  network.OnPeerConnected(nullptr);

  measureRoundTrip(*proxy, server.address);
  measureThroughput(*proxy);
  measureIdleFrame(*proxy, server.address);
}

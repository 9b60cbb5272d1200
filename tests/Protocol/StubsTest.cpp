/*
 * Drives the client and server ends of the Kw services against each other in memory, comparing
 * encoded bytes, replies, pushes, timeouts and logged events. The Stubs fixture takes queued
 * frames from one end and gives them to the other by hand, so a test can reorder, replace or delay
 * them. Both ends report to the one NetworkManager, whose callbacks append to a shared list, and
 * its clock is a fixture field that moves only when a test moves it. Frames go from a call into
 * the sender's queue, through exchange or answerWith, and on to the handler.
 */
#include <gmock/gmock.h>

#include "ChatKwServiceDefaults.h"
#include "DirectoryKwServiceDefaults.h"
#include "GameKwServiceDefaults.h"
#include "GameMasterKwServiceDefaults.h"
#include "Protocol/ProviderRelay.h"
#include "net/NetworkManager.h"
#include "tests/Protocol/Ends.h"
#include "tests/Protocol/Hex.h"

namespace net {
namespace {

using namespace std::chrono_literals;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;
using testing::StartsWith;

constexpr auto ignore = [](const auto&) {};
// The top bit is set, so the number prints with a minus sign if it passes through a signed 64-bit
// type anywhere between provider and caller.
constexpr unsigned long long kDeviceNumber = 0xFEDCBA9876543210;
// A negative int32 goes on the wire sign-extended to 64 bits, so -1 takes ten varint bytes: nine
// of FF, then 01.
const std::string kMinusOne = "FF FF FF FF FF FF FF FF FF 01";

// The answering end, with all four services on one object. The methods overridden here give
// results that depend on their arguments, so a test can tell that the arguments arrived; the
// defaults bases serve the rest.
struct Server : End,
                GameKwServiceDefaults,
                ChatKwServiceDefaults,
                DirectoryKwServiceDefaults,
                GameMasterKwServiceDefaults {
  Server() {
    GameKwServiceProvider::Init();
    ChatKwServiceProvider::Init();
    DirectoryKwServiceProvider::Init();
    GameMasterKwServiceProvider::Init();
  }

  BuildingOperateResult CityCollect(const int& key) override {
    auto result = leastRecord<BuildingOperateResult>();
    // The hundreds count the calls and the remainder is the key: the first call with key 5 gives
    // 105, a second would give 205.
    result.add_datas(++collections * 100 + key);
    return result;
  }
  ErrorCodes QiangHua(const int&, const int&, const Int32Array& fed) override {
    // Hands the first fed value back as the code without checking that the enum declares it, which
    // lets a test send 300. The array must hold at least one value.
    return static_cast<ErrorCodes>(fed.values(0));
  }
  void Speak(const std::string& text, const int& channel, const int& league) override {
    // The sender id is 1099511627776, too large for 32 bits, so a narrowed field would show in the
    // push.
    Broadcast(1LL << 40, "Liu", channel, league, 9, text);
  }
  unsigned long long GetUniqueNumber(const int&) override { return kDeviceNumber; }
  std::string GetVersion(const std::string& version) override { return version + ";10"; }

  int collections = 0;
};

template <class Array>
Array arrayOf(std::initializer_list<int> values) {
  Array array;
  for (const int value : values) {
    // The repeated field is named values in Int32Array and items in the other array types. The
    // choice has to be made at compile time, because neither branch compiles for the other kind.
    if constexpr (std::is_same_v<Array, Int32Array>) {
      array.add_values(value);
    } else {
      array.add_items(value);
    }
  }
  return array;
}

ServiceDesc headerOf(const FrameQueue& frames) {
  ServiceDesc header;
  ParseFront(frames, header);
  return header;
}

// Without a payload, the message is its header alone.
FrameQueue message(const Method& method, uint32_t packetId, const std::optional<std::string>& payload) {
  FrameQueue frames;
  frames.push_back(MakeHeaderFrame(method.service, method.id, packetId));
  // A payload of no bytes still adds a second frame, while nullopt adds none. Receivers treat the
  // two differently, and several tests depend on it.
  if (payload) frames.emplace_back(fromHex(*payload));
  return frames;
}

// Connects a Client and a Server without a network and records what the NetworkManager reports. As
// both ends share that manager, events interleaves the traffic of both in the order it happened.
class Stubs : public testing::Test {
 protected:
  Stubs() {
    const auto traffic = [this](const char* direction) {
      // The direction is copied into the returned callback, which outlives this constructor. A
      // two-way call gives, for example, "sent Game.CityCollect two-way", a one-way call "sent
      // Chat.Speak".
      return [this, direction](bool twoWay, const std::string& service, const std::string& method) {
        events.push_back(direction + service + "." + method + (twoWay ? " two-way" : ""));
      };
    };
    network.SetClock([this] { return now; });
    network.RegisterSendCallback(traffic("sent "));
    network.RegisterRecievedCallback(traffic("received "));
    network.RegisterLogger([this](const std::string& text) { events.push_back(text); });
    network.OnServiceUnavailable(
        [this](const std::string& name) { events.push_back(name + " unavailable"); });
  }
  // The manager is a singleton that outlives the fixture, and its callbacks hold this. They have
  // to be replaced here, and pending timed events dropped, or the next test would call into a
  // destroyed object.
  ~Stubs() override {
    network.ClearAllTimedEvent();
    network.SetClock([] { return std::chrono::steady_clock::now(); });
    network.RegisterSendCallback({});
    network.RegisterRecievedCallback({});
    network.RegisterLogger({});
    network.OnServiceUnavailable({});
  }

  // One round only: requests first, then the replies and pushes they caused. A request that the
  // client sends while handling a reply stays in its queue.
  void exchange() {
    while (!client.sent.empty()) server.receive(client.takeSent());
    while (!server.sent.empty()) client.receive(server.takeSent());
  }
  // Plays the server for one request: takes it from the client and replies under the same service,
  // method id and packet id, with a payload of the test's choice. The client must have sent
  // something before.
  void answerWith(const std::optional<std::string>& payload) {
    const ServiceDesc header = headerOf(client.takeSent());
    client.receive(message(*findMethod(header.servicename(), header.id()), header.packetid(), payload));
  }
  void passTimeout() {
    // The extra millisecond puts the clock past the deadline, not on it, before Run looks for
    // calls that are due.
    now += std::chrono::milliseconds(NetworkManager::kDefaultRequestTimeout) + 1ms;
    network.Run();
  }

  NetworkManager& network = NetworkManager::Instance();
  TimePoint now;
  std::vector<std::string> events;
  Client client;
  Server server;
};

TEST_F(Stubs, CallsEncodeAsTheServersExpect) {
  FightFriends friends;
  // The outer field has length 6 and holds three varints. The FubenFight and RemoveFightFriend
  // rows expect these same eight bytes nested once more.
  ASSERT_TRUE(friends.ParseFromString(fromHex("0A 06 08 05 10 01 18 02")));
  // Only cmd is set. The client sends the command as it is, but a provider that gets the same
  // bytes ignores them, as AProviderIgnoresRequestsThatItCannotRead shows.
  GMCommand incomplete;
  incomplete.set_cmd("a");

  Client& c = client;
  // Each payload lists the arguments as fields numbered from 1, and zeros and empty strings are
  // written out as well. In CityCollect, 100012 becomes AC 8D 06, which is 44 + 13 * 128 + 6 *
  // 16384.
  const struct {
    std::function<void()> call;
    // An id is unique only within its service: Area and Auth both have a method 5000.
    const char* service;
    uint32_t id;
    std::string payload;
  } cases[] = {
      {[&] { c.Move_item(0, 3, 1, 0, 5, ignore); }, "Game", 1001, "08 00 10 03 18 01 20 00 28 05"},
      {[&] { c.GetPlayerAttributes(0, ignore); }, "Game", 1003, "08 00"},
      {[&] { c.BuildingCreate(3, 10, 12, 0, 0, ignore); }, "Game", 1004, "08 03 10 0A 18 0C 20 00 28 00"},
      {[&] { c.EquipEnhance(0, (1LL << 32) + 5, ignore); }, "Game", 1009, "08 00 10 85 80 80 80 10"},
      {[&] { c.CityCollect(100012, ignore); }, "Game", 1010, "08 AC 8D 06"},
      {[&] { c.CityGuard(1, 2, -1, ignore); }, "Game", 1012, "08 01 10 02 18 " + kMinusOne},
      {[&] { c.GetCityInfo(1, 0, ignore); }, "Game", 1018, "08 01 10 00"},
      {[&] {
         // The array travels as a nested message of length 4 whose values each carry their own tag
         // 08. They are not packed.
         c.QiangHua(2, 5, arrayOf<Int32Array>({3, 7}), ignore);
       },
       "Game", 1019, "08 02 10 05 1A 04 08 03 08 07"},
      {[&] { c.QiangHua(2, 5, {}, ignore); }, "Game", 1019, "08 02 10 05 1A 00"},
      {[&] { c.HeroEquipAction(1, 3, 300, 5, ignore); }, "Game", 1027, "08 01 10 03 18 AC 02 20 05"},
      {[&] { c.SellItem(0, 5, 3, ignore); }, "Game", 1028, "08 00 10 05 18 03"},
      {[&] { c.LadderPK(0, "abc", ignore); }, "Game", 1033, "08 00 12 03 61 62 63"},
      {[&] { c.SendMailByUUID(5, "", "abc", ignore); }, "Game", 1049, "08 05 12 00 1A 03 61 62 63"},
      {[&] { c.HeroSkillLevelup(2, 1000, 15, arrayOf<Int64Array>({1001}), ignore); }, "Game", 1052,
       "08 02 10 E8 07 18 0F 22 03 08 E9 07"},
      {[&] { c.FubenFight(101, friends, ignore); }, "Game", 1054, "08 65 12 08 0A 06 08 05 10 01 18 02"},
      {[&] { c.CreateLeague("abc", "", ignore); }, "Game", 1059, "0A 03 61 62 63 12 00"},
      {[&] { c.CreateCharacter("abc", 1, ignore); }, "Game", 1071, "0A 03 61 62 63 10 01"},
      {[&] { c.LeagueDonation(3, 10000, 0, ignore); }, "Game", 1079, "08 03 10 90 4E 18 00"},
      {[&] { c.UseGiftItem(0, 7, 300, ignore); }, "Game", 1081, "08 00 10 07 18 AC 02"},
      {[&] { c.SetLocation(1.5f, 2); }, "Game", 1086, "0D 00 00 C0 3F 15 00 00 00 40"},
      {[&] { c.SendMessage2WorkerByAreaPlayer(5, "hi"); }, "Game", 1091, "08 05 12 02 68 69"},
      {[&] { c.DoCommand(""); }, "Game", 1099, "0A 00"},
      {[&] { c.ReceiveMailItem(1, -1, ignore); }, "Game", 1100, "08 01 10 " + kMinusOne},
      {[&] {
         // The nested length 0F is 15: four bytes for 30005 with its tag, and eleven for -1 with
         // its tag.
         c.FightHome(7, arrayOf<Int32Array>({30005, -1}), ignore);
       },
       "Game", 1103, "08 07 12 0F 08 B5 EA 01 08 " + kMinusOne},
      {[&] { c.CityPlungerTecUp(120007, 4, ignore); }, "Game", 1124, "08 C7 A9 07 10 04"},
      {[&] { c.Client_DoFuben(101, 2, false, ignore); }, "Game", 1145, "08 65 10 02 18 00"},
      {[&] { c.RemoveFightFriend(friends, ignore); }, "Game", 1146, "0A 08 0A 06 08 05 10 01 18 02"},
      {[&] { c.BindingUser("1", "a", "", "b", ignore); }, "Login", 2005, "0A 01 31 12 01 61 1A 00 22 01 62"},
      {[&] { c.LoginCommonAndroid("a", ignore); }, "Login", 2090, "0A 01 61"},
      {[&] { c.Speak("hi", 1, 0); }, "Chat", 3000, "0A 02 68 69 10 01 18 00"},
      {[&] { c.GetUniqueNumber(0, ignore); }, "Directory", 4001, "08 00"},
      {[&] { c.SetDataToArea("", 0, 0, 0, 0, 0, 0, "", "", 0); }, "Area", 5000,
       "0A 00 10 00 1D 00 00 00 00 25 00 00 00 00 28 00 30 00 38 00 42 00 4A 00 50 00"},
      {[&] { c.GetPublicKey("", "a", "b", ignore); }, "Auth", 5000, "0A 00 12 01 61 1A 01 62"},
      {[&] { c.SendBathCommand(incomplete, ignore); }, "GameMaster", 10027, "0A 03 0A 01 61"},
  };
  for (const auto& one : cases) {
    one.call();
    const FrameQueue frames = client.takeSent();
    // One frame for the header and one for the payload. A wrong count ends the test, since the
    // checks below read both ends of the queue.
    ASSERT_EQ(frames.size(), 2u) << one.id;
    EXPECT_EQ(headerOf(frames).servicename(), one.service) << one.id;
    EXPECT_EQ(headerOf(frames).id(), one.id);
    EXPECT_EQ(toHex(frames.back().to_string_view()), one.payload) << one.id;
  }
}

TEST_F(Stubs, OnlyTwoWayCallsDrawPacketIdsAndWait) {
  // Asking for an id uses one up, so the next two-way call gets last + 1. Speak comes between the
  // two others and must not take one, which leaves last + 2 for LoginByMac.
  const uint32_t last = network.GetNextPacketId();
  client.CityCollect(5, ignore);
  client.Speak("hi", 1, 0);
  client.LoginByMac("1", ignore);

  EXPECT_EQ(headerOf(client.takeSent()).ShortDebugString(),
            "ServiceName: \"Game\" Id: 1010 PacketId: " + std::to_string(last + 1));
  // The header of a one-way call: "Chat", then 3000 as B8 17 (56 + 23 * 128), then a packet id of
  // 0.
  EXPECT_EQ(toHex(client.takeSent().front().to_string_view()), "0A 04 43 68 61 74 10 B8 17 18 00");
  EXPECT_EQ(headerOf(client.takeSent()).packetid(), last + 2);
  EXPECT_EQ(client.GetWaitingCallbackCount(), 2);
}

TEST_F(Stubs, ACallReachesTheProviderAndItsReplyTheCaller) {
  client.CityCollect(5, [&](const BuildingOperateResult& result) {
    events.push_back("result " + std::to_string(result.datas(0)));
  });
  exchange();
  // Time passes after the reply has come. The exact list below then also proves that an answered
  // call no longer times out, as no "unavailable" entry follows.
  passTimeout();
  EXPECT_THAT(events, ElementsAre("sent Game.CityCollect two-way", "CityCollect called.",
                                  "CityCollect called from client.", "received Game.CityCollect two-way",
                                  "result 105"));
}

TEST_F(Stubs, AOneWayCallIsNotAnsweredAndAPushReachesItsHandler) {
  client.Speak("hi", 3, 7);
  exchange();
  // The broadcast arguments run together: the sender id, Liu, channel 3, league 7, the fixed 9 and
  // the text.
  EXPECT_THAT(client.pushes, ElementsAre("1099511627776Liu379hi"));
  EXPECT_THAT(events,
              ElementsAre("sent Chat.Speak", "Speak called.", "sent Chat.Broadcast", "Broadcast called.",
                          "Broadcast called from server.", "received Chat.Broadcast"));
}

TEST_F(Stubs, SingleValuesReachTheirOwnCallersInAnyOrder) {
  std::vector<std::string> results;
  const auto keepNumber = [&](auto value) { results.push_back(std::to_string(value)); };
  client.GetUniqueNumber(0, keepNumber);
  // B9 cannot begin a UTF-8 character, so this string comes back whole only if no step validates
  // or converts it.
  client.GetVersion("\xB9\xD8", [&](const std::string& version) { results.push_back(version); });
  client.SortBag(0, keepNumber);
  client.QiangHua(0, 0, arrayOf<Int32Array>({ERR_HERO_SAMEHERO}), keepNumber);
  client.QiangHua(0, 0, arrayOf<Int32Array>({300}), keepNumber);
  // The last call is now served first. Each result can find its caller only by packet id, hence
  // the reversed order of the expected results.
  std::reverse(client.sent.begin(), client.sent.end());
  exchange();
  EXPECT_THAT(results, ElementsAre("300", "54", "1", "\xB9\xD8;10", std::to_string(kDeviceNumber)));
}

TEST_F(Stubs, AnUndeclaredCodeNeverReadsAsSuccess) {
  // Without a readable field 1 the code is ERR_OK; this covers another field number and a wrong
  // wire type too. If the field occurs twice, the last one counts. Undeclared numbers such as 197,
  // 300 and -1 must arrive as themselves, not fall back to the default.
  const std::pair<std::string, int> cases[] = {
      {"", ERR_OK},      {"08 00", ERR_OK},       {"08 F4 03", ERR_ACCOUNT_FREEZED},
      {"08 C5 01", 197}, {"08 " + kMinusOne, -1}, {"08 00 08 AC 02", 300},
      {"10 07", ERR_OK}, {"0A 01 07", ERR_OK},
  };
  for (const auto& [payload, expected] : cases) {
    // Starts empty for each payload, so a callback that never ran also fails the comparison, even
    // where ERR_OK is expected.
    std::optional<int> code;
    client.PlayerShopBuy(0, [&](ErrorCodes result) { code = result; });
    answerWith(payload);
    EXPECT_EQ(code, expected) << payload;
  }
}

// An oversized list must not cost the caller the whole reply: the message is still delivered, with
// some of its items. The test leaves the exact limit open and only asks for at most 10,000 of the
// 100,000 sent.
TEST_F(Stubs, AListThatNobodyCouldReadIsCutOnArrival) {
  constexpr int kSent = 100'000;
  GotGiftMsg reply;
  reply.set_error(ERR_OK);
  for (int i = 0; i < kSent; ++i) {
    ItemPair& item = *reply.mutable_items()->add_itemlist();
    item.set_type(i);
    item.set_count(1);
    item.set_level(0);
  }
  int arrived = 0;
  client.ExchangeGift("code", [&](const GotGiftMsg& gift) { arrived = gift.items().itemlist_size(); });
  answerWith(toHex(reply.SerializeAsString()));
  EXPECT_GT(arrived, 0);
  EXPECT_LE(arrived, kSent / 10);
}

TEST_F(Stubs, AnUnusableReplyLeavesTheCallToItsTimeout) {
  // Cut short, an end-group tag, no Error, an undeclared Error, no payload at all.
  for (const std::optional<std::string>& payload :
       {std::optional<std::string>("08"), {"08 00 0C"}, {""}, {"08 AC 02"}, {std::nullopt}}) {
    SCOPED_TRACE(payload.value_or("no frame"));
    int timeouts = 0;
    events.clear();
    // Returning true from the timeout handler gives the call up, so the next payload starts with
    // no call waiting. The reply callback must not run at all.
    client.CityCollect(
        5, [](const auto&) { FAIL(); }, [&] { return ++timeouts > 0; });
    answerWith(payload);
    // The bad reply was consumed without ending the call, which still waits for a usable one or
    // its timeout.
    EXPECT_EQ(client.GetWaitingCallbackCount(), 1);
    passTimeout();
    EXPECT_EQ(timeouts, 1);
    EXPECT_EQ(events.back(), "Game unavailable");
    EXPECT_THAT(events, Not(Contains(StartsWith("received"))));
  }
}

TEST_F(Stubs, ALateReplyArrivesOnlyWhereTheCallerWaitedOn) {
  bool patientGotReply = false;
  client.SortBag(0, [](bool) { FAIL(); });
  // Returning false from the timeout handler keeps the call waiting, so its late reply is
  // delivered. The call above has no handler and is given up at the timeout, after which its reply
  // must be dropped.
  client.SortBag(
      0, [&](bool) { patientGotReply = true; }, [] { return false; });
  passTimeout();
  exchange();
  EXPECT_TRUE(patientGotReply);
  // Two calls ran out of time, but the service is reported unavailable once.
  EXPECT_THAT(events, Contains("Game unavailable").Times(1));
}

TEST_F(Stubs, DamagedPushesAreDroppedAndIncompleteOnesDelivered) {
  const struct {
    const char* method;
    std::optional<std::string> payload;
    std::vector<std::string> delivered;
    // The number of "received" entries. It can differ from the deliveries: DataChanged with "0A
    // 00" reaches its handler without such an entry.
    int notifications;
  } cases[] = {
      {"NotifyKickOff", "08 F4 03", {"kick 500"}, 1}, {"NotifyKickOff", "", {"kick 0"}, 1},
      {"DataChanged", "", {"DataChangedMsg{}"}, 1},   {"DataChanged", "0A 00", {"DataChangedMsg{}"}, 0},
      {"DataChanged", "0A 05 08 0A", {}, 0},          {"NotifyKickOff", std::nullopt, {}, 0},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.method + (" " + c.payload.value_or("no frame")));
    events.clear();
    client.pushes.clear();
    client.receive(message(*findMethod("Game", c.method), kNoPacketId, c.payload));
    EXPECT_EQ(client.pushes, c.delivered);
    // This entry comes first in every row, even when the push is then dropped.
    EXPECT_EQ(events.front(), c.method + std::string(" called from server."));
    EXPECT_THAT(events, Contains(StartsWith("received")).Times(c.notifications));
  }
}

TEST_F(Stubs, AProviderEchoesTheWholeHeader) {
  ServiceDesc header = headerOf(message(*findMethod("GameMaster", "Hi"), 77, {}));
  // The error and the packet id 77 must both come back, so the provider has to return the header
  // it got and not build a new one from service and id.
  header.set_error(5);
  FrameQueue request;
  request.push_back(MakeFrame(header));
  // An empty payload frame. Without a second frame the provider would ignore the request.
  request.emplace_back();
  server.receive(std::move(request));
  EXPECT_EQ(server.takeSent().front().to_string(), header.SerializeAsString());
}

// The three requests are a varint cut short, a header without payload, and a command that lacks
// required fields. None may run its method, draw a reply or leave an entry in the log.
TEST_F(Stubs, AProviderIgnoresRequestsThatItCannotRead) {
  server.receive(message(*findMethod("Game", "CityCollect"), 1, "08"));
  server.receive(message(*findMethod("Game", "CityCollect"), 2, std::nullopt));
  server.receive(message(*findMethod("GameMaster", "SendBathCommand"), 3, "0A 03 0A 01 61"));
  EXPECT_EQ(server.collections, 0);
  EXPECT_TRUE(server.sent.empty());
  EXPECT_THAT(events, IsEmpty());
}

TEST_F(Stubs, EveryGameCallIsServedWithItsOwnReplyType) {
  struct : End, GameKwServiceDefaults {
  } plain;
  plain.Init();
  for (const Method& method : allMethods()) {
    if (method.service != std::string_view("Game")) continue;
    plain.receive(message(method, 1, ""));
    // Only methods of kind Call are answered. takeSent below empties the queue again, so each
    // method starts from zero.
    ASSERT_EQ(plain.sent.size(), method.kind == MethodKind::Call ? 1u : 0u) << method.name;
    if (plain.sent.empty()) continue;
    EXPECT_EQ(plain.takeSent().back().to_string(), defaultReply(method)->SerializeAsString()) << method.name;
  }
}

TEST_F(Stubs, ARelayDecidesWhenAReplyLeaves) {
  // Runs each request at once but keeps the reply, and keeps pushes too, so the test decides when
  // and in which order they reach the client.
  struct : Server, ProviderRelay {
    void onRequest(const Method&, const ServiceDesc& header, const Message&, const Operation& run) override {
      held = MakeMessage(header.servicename(), header.id(), header.packetid(), *run());
    }
    void onPush(const Method& push, const Message& arguments) override {
      held = MakeMessage(push.service, push.id, kNoPacketId, arguments);
    }
    // There is room for one message. The reply has to be moved out before the push below takes its
    // place.
    FrameQueue held;
  } slow;
  int collected = 0;
  client.CityCollect(5, [&](const BuildingOperateResult& result) { collected = result.datas(0); });
  // Drops the entry for the client's own send, so the list checked below shows that neither the
  // held request nor the held push was reported.
  events.clear();

  slow.receive(client.takeSent());
  FrameQueue reply = std::move(slow.held);
  slow.NotifyKickOff(500);
  EXPECT_TRUE(slow.sent.empty());
  EXPECT_THAT(events, IsEmpty());

  // The push was made after the reply but goes first; both must still find their handlers.
  client.receive(std::move(slow.held));
  client.receive(std::move(reply));
  EXPECT_THAT(client.pushes, ElementsAre("kick 500"));
  EXPECT_EQ(collected, 105);
}

}  // namespace
}  // namespace net

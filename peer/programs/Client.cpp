// A console client: boots against a directory, signs in as a device and prints the groups of the player's
// state.
#include <cstdio>

#include "Common.pb.h"
#include "DataContract.pb.h"
#include "DirectoryKwServiceRequester.h"
#include "GameKwServiceRequester.h"
#include "LoginKwServiceRequester.h"
#include "net/NetworkManager.h"
#include "net/ProxyBase.h"
#include "net/SimpleEncrypter.h"

namespace {

// Goes to the directory with both the version request and the server list request, so the two
// answers are for the same client version.
constexpr const char* kGameVersion = "1.0.0.console.local.1";
constexpr int kPlaceholder = 0;
constexpr std::chrono::milliseconds kPumpInterval{1};

// One network manager serves the whole program, so a handler set on it applies to whichever
// connection comes next, and one call of Run serves them all.
net::NetworkManager& network = net::NetworkManager::Instance();

struct DirectoryProxy : net::ProxyBase, net::DirectoryKwServiceRequester {
  explicit DirectoryProxy(net::Connection* connection) : ProxyBase(connection) { Init(); }
  void OnDisconnected() override {}
};

// It is gone before a push could matter.
struct GameProxy : net::ProxyBase, net::LoginKwServiceRequester, net::GameKwServiceRequester {
  // Both requester bases have an Init, so each call has to name its base; a bare Init() would be
  // ambiguous here.
  explicit GameProxy(net::Connection* connection) : ProxyBase(connection) {
    LoginKwServiceRequester::Init();
    GameKwServiceRequester::Init();
  }
  void OnDisconnected() override {}
  void MissionChangedMsg(const MissionChangedInfo&) override {}
  void DataChanged(const DataChangedMsg&) override {}
  void ItemsChanged(const ItemsChangedMsg&) override {}
  void SendNearData(const NearPlayerList&) override {}
  // The other pushes are dropped, but this one throws. An exception that gets as far as main is
  // printed and ends the program with status 1.
  void NotifyKickOff(const unsigned&) override { throw std::runtime_error("kicked off"); }
  void PushMessage2ClientByAreaPlayer(const Area_Message_One&) override {}
  void SendAreaMessageList(const Area_Message_List&) override {}
};

// The proxy is made inside the peer-connected handler, out of the link that the handler is given.
// The handler therefore has to run before Connect returns; if it hasn't, the result is null.
template <typename Proxy>
std::unique_ptr<Proxy> connect(const std::string& name, const std::string& address, const char* encrypter) {
  std::unique_ptr<Proxy> proxy;
  network.OnPeerConnected([&](const auto&, net::Connection* link) { proxy = std::make_unique<Proxy>(link); });
  network.Connect(name, address, net::kDealerSocket, false, encrypter);
  // The handler refers to the local `proxy`, so it must be taken off before this function returns.
  // Otherwise a later connection would write to a variable that is gone.
  network.OnPeerConnected(nullptr);
  return proxy;
}

// Pumps the network on the calling thread until the proxy has no callback waiting. It has no time
// limit: it ends when the count reaches zero or when something throws.
void awaitReplies(const net::ProxyBase& proxy) {
  while (proxy.GetWaitingCallbackCount() > 0) {
    std::this_thread::sleep_for(kPumpInterval);
    network.Run();
  }
}

// The callback keeps a reference, so the variable must outlive the reply. Callers declare it
// before the request and call awaitReplies before it goes out of scope.
template <typename Value>
auto into(Value& kept) {
  return [&kept](const Value& reply) { kept = reply; };
}

// The callbacks of printGroups choose between these two by the type of the reply. A reply that is
// a plain number would convert to bool and print as yes or no, so it would need an overload of its
// own.
std::string text(const google::protobuf::Message& reply) { return reply.ShortDebugString(); }
std::string text(bool reply) { return reply ? "yes" : "no"; }

struct Boot {
  std::string device;
  std::string gameAddress;
};

// Sends its three requests together and reads the results only after awaitReplies. The directory's
// proxy lives just for this call, so it is gone before the game is connected.
Boot boot(const std::string& directoryAddress) {
  const auto directory = connect<DirectoryProxy>("Directory", directoryAddress, "");
  std::string version;
  unsigned long long device = 0;
  ServerList list;
  directory->GetVersion(kGameVersion, into(version));
  directory->GetUniqueNumber(kPlaceholder, into(device));
  directory->GetServerList(kGameVersion, into(list));
  awaitReplies(*directory);
  std::printf("version: %s\ndevice: %llu\nservers: %s\n", version.c_str(), device, text(list).c_str());
  // Takes the first entry that is neither of the two named here: out of Announcement, Resource and
  // S1 it returns the address of S1. An empty list ends in the exception below.
  for (const auto& entry : list.servers()) {
    if (entry.name() != "Announcement" && entry.name() != "Resource")
      return {std::to_string(device), entry.address()};
  }
  throw std::runtime_error("the list names no game server");
}

// The account request and the login write to the same `error`, so the reply that comes last
// decides. With replies in the order of the requests, that is the login, and a refusal to make the
// account again doesn't matter.
void signIn(GameProxy& game, const std::string& device) {
  ErrorCodes error = ERR_OK;
  game.NewUserByMac(device, into(error));
  game.LoginByMac(device, into(error));
  UserInfoMsg user;
  game.GetUserInfo(PFD_ANDROID, into(user));
  awaitReplies(game);
  if (error != ERR_OK) throw std::runtime_error("the sign-in was refused with " + std::to_string(error));
  // A new character's reply replaces `user`, so the second wait has to come before the printing.
  // For a player who exists already nothing was sent, and that wait returns at once.
  if (!user.hasplayer()) game.CreateCharacter("Guest" + device, PGD_MALE, into(user));
  awaitReplies(game);
  std::printf("player: %s\n", text(user).c_str());
}

void printGroups(GameProxy& game) {
  // The callback holds its own copy of the name, because the argument of `print` is gone by the
  // time awaitReplies delivers the reply.
  const auto print = [](const std::string& group) {
    return [group](const auto& reply) { std::printf("group %s: %s\n", group.c_str(), text(reply).c_str()); };
  };
  for (const PlayerBagType bag : {CARRY, HERO, HEROUSED, EQUIP, PIECE}) {
    game.GetBagInfo(bag, print("bag " + PlayerBagType_Name(bag)));
  }
  game.GetCityInfo(true, 0, print("city"));
  game.GetPlayerExData(kPlaceholder, print("extra data"));
  game.GetPlayerExFlag(kPlaceholder, print("flags"));
  game.GetActivityData(kPlaceholder, print("activities"));
  game.AskHaveWorldBoss(0, print("world boss"));
  game.GetLeagueDetailMsg(kPlaceholder, print("league"));
  game.GetMissionInfo(kPlaceholder, print("missions"));
  game.RecieveMail(kPlaceholder, print("mail"));
  game.GetFriendRequestList(kPlaceholder, print("friend requests"));
  game.GetFriendList(kPlaceholder, print("friends"));
  game.GetCanPvPLadderAward(kPlaceholder, print("ladder award"));
  game.GetRankingList(kPlaceholder, print("rankings"));
  awaitReplies(game);
}

}  // namespace

// The function's try block covers the whole body, so the game proxy is already destroyed when the
// handler prints the error.
int main(int count, char** values) try {
  if (count != 2) throw std::runtime_error("give the directory's address, as in tcp://127.0.0.1:5000");
  network.OnServiceUnavailable(
      [](const std::string& name) { throw std::runtime_error(name + " is unavailable"); });
  const Boot booted = boot(values[1]);
  const auto game = connect<GameProxy>("Login&Game", booted.gameAddress, net::SimpleEncrypter::kName);
  signIn(*game, booted.device);
  printGroups(*game);
  return 0;
} catch (const std::exception& error) {
  std::fprintf(stderr, "peer_client: %s\n", error.what());
  return 1;
}

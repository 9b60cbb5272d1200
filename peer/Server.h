#pragma once

#include <deque>
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "peer/Faults.h"
#include "peer/HttpServer.h"
#include "peer/SaveFile.h"
#include "peer/World.h"
#include "peer/commands/CommandError.h"

namespace peer {

class Listener;
class PlayerLink;
class Session;

enum class Transport {
  // No network between client and server: what one sends in a frame, the other has at its next turn, however
  // loaded the machine is. A call made between two frames is answered in the second frame after it.
  InProcess,
  // TCP on 127.0.0.1, for a client in another process.
  Tcp,
};

struct Options {
  // A file of commands, one a line. Empty: a world without players or servers. The tables beside it are
  // loaded, unless the process has some already.
  std::filesystem::path scenario;
  Transport transport = Transport::InProcess;
  // 0 takes a free one. The game and HTTP ports are always free ones: the directory tells them.
  uint16_t directoryPort = 0;
  // The file in which accounts, players and leagues outlast the server. Empty: they don't.
  std::filesystem::path saveFile;
};

// A request as it arrived, whatever became of it.
struct Request {
  const net::Method* method;
  std::unique_ptr<net::Message> arguments;

  // The arguments on one line: `buildingKey: 100012 useGold: 0`.
  std::string text() const { return arguments->ShortDebugString(); }
};

// The loopback server: directory, game connection and HTTP. While it lives it takes its turn at the end of
// every NetworkManager::Run, on that thread and on that clock.
//
//   peer::Server server({.scenario = "build/pack/scenario.txt"});
//   ... give server.directoryAddress() to the game as "url_directory_server", and run frames ...
//   server.command("refuse CityCollect ERR_COLLECT_MAX");
//   server.player().attribute(PDT_WOOD);
//
// `peer --help` lists the commands. They come from the scenario, from chat lines that begin with "!!", or
// from command().
class Server {
 public:
  // Throws std::runtime_error, naming the port or the scenario's line.
  explicit Server(const Options& options);
  ~Server();

  const std::string& directoryAddress() const;
  const std::string& gameAddress() const;

  // Throws CommandError. Commands about a player's state mean the player in play, unless one is given.
  void command(std::string_view line) { command(line, player()); }
  void command(std::string_view line, PlayerState& subject);

  PlayerState& player() { return world_.player(); }
  World& world() { return world_; }
  HttpServer& http() { return http_; }
  Faults& faults() { return faults_; }

  // The latest requests, the oldest first; and the arguments of those that bear one name.
  const std::deque<Request>& requests() const { return requests_; }
  std::vector<std::string> requests(std::string_view methodName) const;
  void clearRequests() { requests_.clear(); }
  // Hears of every request as it arrives.
  std::function<void(const Request&)> onRequest;

  // The signed-in clients: as players, and as connections.
  std::vector<PlayerLink*> links() const;
  std::vector<std::shared_ptr<Session>> sessions() const;
  // Null while that player is away.
  PlayerLink* linkOf(const PlayerState& player) const;
  // Tells a player who is there to ask again.
  void pushChange(const PlayerState& player, DataChangedType type) const;
  // Call it before another boss takes the place of the present one.
  void payBossAttackers();
  // Forgets who is signed in and the replies that were held back. The world stays.
  void restart();
  // The link stands still for that long.
  void stall(std::chrono::milliseconds time);

  // The sessions call these before and after they deal with a request.
  void noteRequest(const net::Method& method, const net::Message& arguments);
  void runSequels(const net::Method& method);
  // Whether the world boss is up.
  void tellOfBoss(PlayerLink& link);

 private:
  void loadScenario(const std::filesystem::path& path);
  void pump();
  void keepTime();
  // Tells every client when the world boss has come or gone.
  void announceBoss();

  World world_;
  Faults faults_;
  HttpServer http_;
  std::deque<Request> requests_;
  std::unique_ptr<Listener> directory_;
  std::unique_ptr<Listener> game_;
  std::optional<SaveFile> saveFile_;
  bool unsaved_ = false;
  bool bossAnnounced_ = false;
  int64_t lastSecond_ = 0;
  int afterRunListener_;
};

std::unique_ptr<net::Message> copyOf(const net::Message& message);

}  // namespace peer

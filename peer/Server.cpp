/*
 * Builds a world from a scenario and a saved game, then serves it from a hook that the network
 * manager runs. Each turn brings the world up to date, announces a change of the boss, and then
 * lets both listeners work. Requests and commands mark the world unsaved; the next new second
 * writes it, and the destructor writes what is left.
 */
#include "peer/Server.h"

#include <fstream>

#include "Classes/Rules/Kinds.h"
#include "engine/base/Log.h"
#include "net/SimpleEncrypter.h"
#include "peer/DirectorySession.h"
#include "peer/GameSession.h"
#include "peer/Listener.h"
#include "peer/PlayerLink.h"
#include "peer/commands/Command.h"

namespace peer {
namespace {

constexpr size_t kRequestsKept = 1000;
constexpr uint16_t kFreePort = 0;
constexpr const char* kTableFolder = "config";

// The counter is static because in-process names must differ between servers too: the first takes
// peer-1 and peer-2, the next peer-3 and peer-4. Over TCP, port 0 becomes "*", for which ZeroMQ
// picks a free port.
std::string endpoint(Transport transport, uint16_t port) {
  static int lastNumber = 0;
  if (transport == Transport::InProcess) return "inproc://peer-" + std::to_string(++lastNumber);
  return "tcp://127.0.0.1:" + (port == kFreePort ? "*" : std::to_string(port));
}

}  // namespace

Server::Server(const Options& options) : http_(kFreePort) {
  directory_ =
      std::make_unique<Listener>(endpoint(options.transport, options.directoryPort), "",
                                 [this](Listener& listener, const std::string& identity) {
                                   return std::make_shared<DirectorySession>(*this, listener, identity);
                                 });
  game_ = std::make_unique<Listener>(endpoint(options.transport, kFreePort), net::SimpleEncrypter::kName,
                                     std::bind_front(makeGameSession, std::ref(*this)));
  if (!options.scenario.empty()) loadScenario(options.scenario);
  if (!options.saveFile.empty()) {
    // Read after the scenario, whose world is the one to keep when there is no usable file.
    saveFile_.emplace(options.saveFile).read(world_);
    // A world that goes on should not draw the same lots after every start.
    world_.dice.seed(std::random_device()());
  }
  // Registered last: if a step above throws, the destructor doesn't run, and the hook would stay
  // behind with a dangling pointer.
  afterRunListener_ = net::NetworkManager::Instance().AddAfterRunListener([this] { pump(); });
}

Server::~Server() {
  net::NetworkManager::Instance().RemoveAfterRunListener(afterRunListener_);
  if (saveFile_ && unsaved_) saveFile_->write(world_);
}

const std::string& Server::directoryAddress() const { return directory_->address(); }

const std::string& Server::gameAddress() const { return game_->address(); }

void Server::command(std::string_view line, PlayerState& subject) {
  keepTime();
  // Set after keepTime, which may save and clear the flag, and before the command, so that one
  // which throws halfway is saved too.
  unsaved_ = true;
  CommandTarget target{*this, &subject};
  runCommand(target, line);
}

void Server::loadScenario(const std::filesystem::path& path) {
  std::ifstream file(path);
  if (!file) throw std::runtime_error("can't read the scenario " + path.string());
  if (GetTable().level.empty()) GetTable().loadFolder(path.parent_path() / kTableFolder);
  // The starter may have been built before the tables were loaded, so the effects of its level are
  // applied here, ahead of the first command.
  world_.starter.followAttribute(PDT_LEVEL);
  CommandTarget target{*this, &world_.starter};
  std::string line;
  for (int number = 1; std::getline(file, line); ++number) {
    try {
      runCommand(target, line);
    } catch (const CommandError& error) {
      throw CommandError(path.string() + ":" + std::to_string(number) + ": " + error.what());
    }
  }
}

void Server::keepTime() {
  // Passes once per new second: after 99, turns at 100, 100 and 101 get through on the first and
  // third.
  if (std::exchange(lastSecond_, world_.now()) == world_.now()) return;
  // His return needs the tables, which a game in the same process has not loaded before somebody signs in.
  if (world_.boss.checkUp(world_.now()) != ERR_OK && !sessions().empty()) {
    payBossAttackers();
    world_.boss.returnIfDue(world_);
  }
  for (PlayerLink* link : links()) link->keepTime();
  if (saveFile_ && std::exchange(unsaved_, false)) saveFile_->write(world_);
}

void Server::payBossAttackers() {
  for (const PlayerState* paid : world_.boss.payAttackers(world_)) pushChange(*paid, MailChanged);
}

void Server::announceBoss() {
  const bool isUp = world_.boss.checkUp(world_.now()) == ERR_OK;
  // The flag changes before the links are told, since tellOfBoss reads it.
  if (std::exchange(bossAnnounced_, isUp) == isUp) return;
  for (PlayerLink* link : links()) tellOfBoss(*link);
}

void Server::tellOfBoss(PlayerLink& link) {
  link.WorldBossType(bossAnnounced_ ? game::kBossCame : game::kBossGone, world_.boss.index());
}

void Server::pump() {
  keepTime();
  announceBoss();
  // Measured on the network clock, as stall is, and not in the world's seconds.
  const bool deaf = net::NetworkManager::Instance().Now() < faults_.deafUntil;
  directory_->pump(deaf);
  game_->pump(deaf);
}

std::vector<std::string> Server::requests(std::string_view methodName) const {
  std::vector<std::string> texts;
  for (const Request& request : requests_) {
    if (request.method->name == methodName) texts.push_back(request.text());
  }
  return texts;
}

std::vector<std::shared_ptr<Session>> Server::sessions() const {
  auto signedIn = game_->sessions();
  std::erase_if(signedIn, [](const auto& session) { return !session->signedIn(); });
  return signedIn;
}

std::vector<PlayerLink*> Server::links() const {
  std::vector<PlayerLink*> all;
  // Callers don't check for null, so each session of game_ must be a PlayerLink. The pointers own
  // nothing; don't keep them.
  for (const auto& session : sessions()) all.push_back(dynamic_cast<PlayerLink*>(session.get()));
  return all;
}

PlayerLink* Server::linkOf(const PlayerState& player) const {
  for (PlayerLink* link : links()) {
    // Compares addresses: pass the world's own player, not a copy.
    if (link->account()->player == &player) return link;
  }
  return nullptr;
}

void Server::pushChange(const PlayerState& player, DataChangedType type) const {
  if (PlayerLink* link = linkOf(player)) link->pushChange(type);
}

void Server::stall(std::chrono::milliseconds time) {
  const net::TimePoint end = net::NetworkManager::Instance().Now() + time;
  directory_->stall(end);
  game_->stall(end);
}

void Server::restart() {
  directory_->restart();
  game_->restart();
}

void Server::noteRequest(const net::Method& method, const net::Message& arguments) {
  unsaved_ = true;
  if (requests_.size() == kRequestsKept) requests_.pop_front();
  // Copied, so that the record doesn't depend on the caller's message. Request 1001 pushes out the
  // first.
  requests_.push_back({&method, copyOf(arguments)});
  if (onRequest) onRequest(requests_.back());
}

void Server::runSequels(const net::Method& method) {
  // Taken first: a sequel may leave another for the next request of the same method.
  std::vector<std::string> lines;
  // Matches the address of the method, whereas requests() compares names.
  const auto follows = [&](const Sequel& sequel) { return sequel.method == &method; };
  while (const auto sequel = faults_.sequels.take(follows)) lines.push_back(sequel->command);
  for (const std::string& line : lines) {
    try {
      command(line);
    } catch (const CommandError& error) {
      engine::log(engine::LogLevel::Warning, "peer", "after %s: %s", method.name, error.what());
    }
  }
}

std::unique_ptr<net::Message> copyOf(const net::Message& message) {
  // New makes an empty message of the same concrete type, so CopyFrom loses no fields.
  std::unique_ptr<net::Message> copy(message.New());
  copy->CopyFrom(message);
  return copy;
}

}  // namespace peer

/*
 * Answers a client's questions before play: which servers there are, what number its device gets
 * and which version is current. The answers are put together on each call from the server's world
 * and addresses.
 */
#include "peer/DirectorySession.h"

#include "peer/Server.h"

namespace peer {
namespace {

void addEntry(ServerList& list, const std::string& name, const std::string& address,
              ServerStatus state = SS_FINE) {
  ServerList::ServerInfo& entry = *list.add_servers();
  entry.set_name(name);
  entry.set_address(address);
  entry.set_state(state);
}

}  // namespace

DirectorySession::DirectorySession(Server& server, Listener& listener, const std::string& identity)
    : Session(server, listener, identity) {
  Init();
}

ServerList DirectorySession::GetServerList(const std::string&) {
  ServerList list;
  addEntry(list, "Announcement", server_.http().address() + HttpServer::kAnnouncementPath);
  addEntry(list, "Resource", server_.http().address());
  for (const auto& entry : server_.world().servers.servers()) {
    // Every game server in the list gets the same address; they differ in name and state.
    addEntry(list, entry.name(), server_.gameAddress(), entry.state());
  }
  return list;
}

unsigned long long DirectorySession::GetUniqueNumber(const int&) {
  return server_.world().nextDeviceNumber();
}

std::string DirectorySession::GetVersion(const std::string& clientVersion) {
  const World& world = server_.world();
  // Without a set game version the client's own is echoed: "1.2" with resource version "7" gives
  // "1.2;7".
  return (world.gameVersion.empty() ? clientVersion : world.gameVersion) + ";" + world.resourceVersion;
}

}  // namespace peer

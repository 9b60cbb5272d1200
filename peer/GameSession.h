#pragma once

#include <memory>
#include <string>

namespace peer {

class Listener;
class Server;
class Session;

// A client of the game connection: every service but the directory, with all the families of peer/calls.
std::shared_ptr<Session> makeGameSession(Server& server, Listener& listener, const std::string& identity);

}  // namespace peer

#pragma once

#include <span>
#include <string>
#include <string_view>

#include "peer/commands/Words.h"

// The one language of the scenario file, of "!!" chat lines and of tests.
namespace peer {

class PlayerState;
class Server;

struct CommandTarget {
  Server& server;
  // The player whom state commands describe. "player" and "starter" change it for a scenario's later lines.
  PlayerState* subject;
};

struct Command {
  const char* name;
  const char* parameters;
  const char* purpose;
  void (*run)(CommandTarget&, Words&);
};

// A new group needs an entry in Command.cpp.
std::span<const Command> worldCommands();
std::span<const Command> playerCommands();
std::span<const Command> rivalCommands();
std::span<const Command> faultCommands();

// An empty line or a remark does nothing; a leading "!!" is skipped. Throws CommandError.
void runCommand(CommandTarget& target, std::string_view line);
std::string commandHelp();

}  // namespace peer

/*
 * Finds the command a line names in the four groups, runs it on the target and then refills the
 * city's stores. The help text is built from the same tables, so a command added to a group
 * appears in both.
 */
#include "peer/commands/Command.h"

#include "peer/rules/City.h"

namespace peer {
namespace {

// Blanks, and the "!!" of a line that was copied from the chat.
constexpr std::string_view kLeadIn = " \t!";
// Usages are padded to this width; one of 50 characters still gets a single blank before its
// purpose.
constexpr size_t kUsageWidth = 44;
constexpr std::array kGroups = {worldCommands, playerCommands, rivalCommands, faultCommands};

std::string usage(const Command& command) {
  return command.name + std::string(*command.parameters ? " " : "") + command.parameters;
}

// Names must match exactly, and the first match in group order wins.
const Command& commandNamed(const std::string& name) {
  for (const auto group : kGroups) {
    for (const Command& command : group()) {
      if (name == command.name) return command;
    }
  }
  throw CommandError("there is no command \"" + name + "\"");
}

}  // namespace

void runCommand(CommandTarget& target, std::string_view line) {
  // For a line of blanks the search gives npos, which min turns into the line's length: nothing is
  // left and the call returns.
  line.remove_prefix(std::min(line.find_first_not_of(kLeadIn), line.size()));
  Words words(line);
  if (words.done()) return;
  const Command& command = commandNamed(words.word());
  try {
    command.run(target, words);
  } catch (const CommandError& error) {
    // Only errors from the command itself gain the usage; an unknown name is thrown before the
    // try. Either way the refill is skipped.
    throw CommandError(error.what() + ("; write: " + usage(command)));
  }
  // Any of them may have changed the city, and the client expects its stores to hold what the player has.
  refillStores(*target.subject);
}

std::string commandHelp() {
  std::string help;
  for (const auto group : kGroups) {
    for (const Command& command : group()) {
      std::string line = usage(command);
      line.resize(std::max(line.size() + 1, kUsageWidth), ' ');
      help += "  " + line + command.purpose + "\n";
    }
    help += "\n";
  }
  return help +
         "A number may be an enumerator (PDT_GOLD, ERR_NOT_LOGIN). A text with blanks stands in double "
         "quotes.\n"
         "METHOD is a name, Service.Name, an id, or * for any call. TIMES is a count or \"always\"; once "
         "without.\n"
         "RECORD is the text form of Protocol Buffers: msg { Type: 4 }. PATH is any part of a download's "
         "path.\n";
}

}  // namespace peer
